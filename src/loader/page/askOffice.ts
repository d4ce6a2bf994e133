const TRIES = 3;
const PAUSE = 1000;
/** Milliseconds in which there must be an answer, however often it is asked for. */
const SILENCE = 10_000;

/** Asks the operator's back end; null when it doesn't answer in time, so that the player can be told soon. */
export async function askOffice<T>(address: string, read: (answer: Response) => Promise<T>): Promise<T | null> {
  const signal = AbortSignal.timeout(SILENCE);
  for (let left = TRIES; left > 0 && !signal.aborted; left--) {
    try {
      const answer = await fetch(address, { cache: 'no-store', signal });
      if (answer.ok) return await read(answer);
    } catch {
      // no connection, or not a valid answer
    }
    if (left > 1) await new Promise((wait) => setTimeout(wait, PAUSE));
  }
  return null;
}

export const asJson = <T>(answer: Response): Promise<T> => answer.json() as Promise<T>;
