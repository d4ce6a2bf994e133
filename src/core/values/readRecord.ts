export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Reads a stored text, which may hold anything: what is no record of JSON counts as an empty one. */
export function readRecord(text?: string | null, damaged?: () => void): Record<string, unknown> {
  try {
    const value: unknown = JSON.parse(text || '{}');
    if (isRecord(value)) return value;
  } catch {}
  damaged?.();
  return {};
}
