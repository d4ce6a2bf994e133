/** How views stack: which ones an opening view closes. */
export enum ViewIndex {
  /** Never stacked, never closed by others. */
  Zero,
  /** Closes the other stacked views when it opens. */
  One,
  Two,
  Three,
}
