/** How code below the interface tells the player something; the widgets replace these with toasts and dialogs. */
export const notices = {
  roll(_text: string): void {},
  /** Stays until it is read. */
  tell(_text: string): void {},
  /** Goes on where the player presses the button that leads there. */
  ask(_text: string, _button: string, _agreed: () => void, _otherwise?: string): void {},
  /** Names what the player has too little of, and the road to it. `back` follows where he buys diamonds and returns. */
  short(_itemId: number, _back?: () => void): void {},
};
