/** A switch that the page was started with; one that nobody set is off. */
export const runParameter = (name: string): boolean =>
  Boolean((globalThis as { params?: Record<string, unknown> }).params?.[name]);
