/** The header's value. One byte a character, as every server expects; UTF-8 where one needs more. */
export function basicAuthorization(username: string, password: string): string {
  const account = `${username}:${password}`;
  const latin = !/[^\u0000-\u00ff]/.test(account);
  return `Basic ${btoa(latin ? account : String.fromCharCode(...new TextEncoder().encode(account)))}`;
}
