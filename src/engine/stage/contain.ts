const told = new WeakSet<object>();

/** Tells a mistake as any uncaught error, but not before all else has had its turn. */
export function tellLater(error: unknown): void {
  if (error instanceof Object) told.add(error);
  setTimeout(() => {
    throw error;
  });
}
/** Whether the game went on after this error. */
export const wasContained = (error: unknown): boolean => error instanceof Object && told.has(error);

/** Runs the part of one family; its mistake is told and leaves the others alone. */
export function contain(run: () => void): boolean {
  try {
    run();
    return true;
  } catch (error) {
    tellLater(error);
    return false;
  }
}
