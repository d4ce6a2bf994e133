/** Runs the part of one family; its mistake is told as any uncaught error and leaves the others alone. */
export function contain(run: () => void): boolean {
  try {
    run();
    return true;
  } catch (error) {
    setTimeout(() => {
      throw error;
    });
    return false;
  }
}
