import type { CopyRow } from '#core/tables/t_copy';

type Request = (copy: CopyRow, params: never) => void;
const requests = new Map<number, Request>();

/** How the battles of a copy type are asked for. Its family says it once. */
export function enterBy<P>(copyType: number, request: (copy: CopyRow, params: P) => void): void {
  requests.set(copyType, request);
}
export const requestOf = (copyType: number): Request | undefined => requests.get(copyType);
