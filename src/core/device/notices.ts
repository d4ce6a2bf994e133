/** How code below the interface tells the player something; the widgets replace these with toasts and dialogs. */
export const notices = {
  roll(_text: string): void {},
  /** Takes such a message away before its time, since it holds no longer. */
  end(_text: string): void {},
  /** Stays until the player closes it. */
  tell(_text: string): void {},
  /** Asks a question; `_agreed` runs if the player presses the button. */
  ask(_text: string, _button: string, _agreed: () => void, _otherwise?: string): void {},
  /** Tells which item is missing and how to get it. `_back` runs when the player returns from buying diamonds. */
  short(_itemId: number, _back?: () => void): void {},
};
