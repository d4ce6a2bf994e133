/** Where the page's scripts meet: names on the page's global scope. */
export type RunParameters = Record<string, unknown>;

export interface PageGlobals {
  /** Parameters of this run, and those that the address and the platform table gave. */
  params: RunParameters;
  urlParams: RunParameters;
  /** The container's own idea of the page's address and channel. */
  OPEN_DATA?: { appurl?: string; channel?: string };
}

/** The same in the browser and in Node. */
export const page = globalThis as unknown as PageGlobals;
