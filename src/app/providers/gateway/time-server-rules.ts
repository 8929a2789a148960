const MAX_INTERVAL = 259_200;

/** Four numbers, on request with the width of the network behind them: "10.0.0.1/24". */
export function isValidIpAddress(text: string): boolean {
  const [address = '', width, ...more] = text.split('/');
  if (more.length || (width !== undefined && !isWithin(width, 1, 32))) return false;
  const parts = address.split('.');
  if (parts.length !== 4 || parts[0] === '0' || address === '0.0.0.0') return false;
  return parts.every((part) => isWithin(part, 0, 254));
}

export function checkDomain(text: string): boolean {
  return /^[a-z\d][a-z\d.-]*\.[a-z]{2,4}$/i.test(text);
}

export function isValidInterval(text: string): boolean {
  return isWithin(text, 0, MAX_INTERVAL);
}

function isWithin(text: string, min: number, max: number): boolean {
  return /^\d+$/.test(text) && Number(text) >= min && Number(text) <= max;
}
