/** Tells the player something before the game's own dialogs exist; the loader brings the look. */
export const pageAlert = {
  /** Returns what takes it back. */
  show(text: string, _closed?: () => void): () => void {
    alert(text);
    return () => {};
  },
};
