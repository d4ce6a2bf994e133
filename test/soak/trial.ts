/** A test that is repeated many times. Calls `lose` for each failure, and returns the number of tries. */
export type Trial = (lose: (why: unknown) => void, terms: Terms) => Promise<number>;
/** Options of a run. */
export interface Terms {
  seed?: number | undefined;
  days?: number | undefined;
}
