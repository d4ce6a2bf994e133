/** How the floors below the interface reach the player; the widgets put their toasts in place. */
export const notices = {
  roll(_text: string): void {},
};
