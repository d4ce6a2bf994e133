/** Something the game must survive many times. Tells each loss, and answers how often it was tried. */
export type Trial = (lose: (why: unknown) => void, terms: Terms) => Promise<number>;
/** What can be asked for instead of the usual. */
export interface Terms {
  seed?: number | undefined;
  days?: number | undefined;
}
