import type { CopyRow } from '#core/tables/t_copy';

type Request = (copy: CopyRow, params: never) => void;
const requests = new Map<number, Request>();

/** Sets the request that starts battles of a copy type. */
export function enterBy<P>(copyType: number, request: (copy: CopyRow, params: P) => void): void {
  requests.set(copyType, request);
}
export const requestOf = (copyType: number): Request | undefined => requests.get(copyType);
