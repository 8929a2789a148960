/** Whether the login form takes this as a name, a password or an address; blanks around it don't count. */
export function isLoginText(text: string): boolean {
  return text.trim().length >= 2;
}
