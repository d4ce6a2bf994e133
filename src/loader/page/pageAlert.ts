/** Tells the player something before the game's own dialogs exist; the loader brings the look. */
export const pageAlert = {
  show(text: string, _closed?: () => void): void {
    alert(text);
  },
};
