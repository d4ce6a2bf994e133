const told = new WeakSet<object>();

/** Reports an error like any uncaught one, but after everything else has run. */
export function tellLater(error: unknown): void {
  if (error instanceof Object) told.add(error);
  setTimeout(() => {
    throw error;
  });
}
/** Whether the game went on after this error. */
export const wasContained = (error: unknown): boolean => error instanceof Object && told.has(error);

/** Runs something of one family. An error in it is reported and doesn't stop the others. */
export function contain(run: () => void): boolean {
  try {
    run();
    return true;
  } catch (error) {
    tellLater(error);
    return false;
  }
}
