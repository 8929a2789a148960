/** How long the gateway has been running: "1 hour 1 minute 0 second". */
export function upTimeText(milliseconds: number): string {
  const seconds = Math.max(0, milliseconds) / 1000;
  const minutes = Math.floor(seconds / 60);
  const hours = Math.floor(minutes / 60);
  const days = Math.floor(hours / 24);
  const parts = [
    part(days, 'day'),
    part(hours % 24, 'hour'),
    part(minutes % 60, 'minute'),
    part(Math.round(seconds % 60), 'second'),
  ];
  if (hours < 1) return parts.slice(minutes < 1 ? 3 : 2).join('');
  // A full hour names its days, even when there are none.
  return parts.slice(days < 1 && minutes % 60 > 0 ? 1 : 0).join('');
}

function part(count: number, unit: string): string {
  return `${count} ${unit}${count < 2 ? '' : 's'} `;
}
