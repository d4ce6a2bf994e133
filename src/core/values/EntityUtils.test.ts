/*
 * Checks name prefixes and the comparison of identities against a player put into the Cache.
 */
import { expect, test } from 'vitest';
import { Identity } from '#net/Identity';
import { Cache } from '../cache/Cache';
import { EntityUtils } from './EntityUtils';

test('who is who, seen from player 7 of server 5', () => {
  Object.assign(Cache, { role: { entityId: new Identity(1, 1, 5, 7) } });
  const prefix = (proxy: number, server: number, own = false): string =>
    EntityUtils.getCrossCopyPreName(new Identity(1, proxy, server, 9), own);
  // Proxy 2 with server 5 still gets both parts, because equal server numbers match only within
  // one proxy. Proxy 0 gets no prefix at all.
  expect([prefix(2, 12), prefix(2, 5), prefix(1, 12), prefix(1, 5), prefix(1, 5, true), prefix(0, 3)]).toEqual([
    '跨服_12服·',
    '跨服_5服·',
    '12服·',
    '',
    '本服',
    '',
  ]);
  expect(EntityUtils.isMySelf(EntityUtils.createEntityId(7))).toBe(true);
  expect([5, 1].map((type) => EntityUtils.isMyMirror(new Identity(type, 1, 5, 7)))).toEqual([true, false]);
  expect(EntityUtils.isSameEntity(null, undefined)).toBe(false);
});
