/** What the server sends at the login of a player of some weeks: 200 heroes, 500 items in the bag, 300 missions. */
const NOW = 1_650_000_000_000;

const list = <T>(count: number, make: (i: number) => T): T[] => Array.from({ length: count }, (_, i) => make(i));
/**
 * JSON text with the keys from 1 to `count` and values below 900,000. For `i` 1 the first two are
 * 7919 and 7919 + 104729 = 112648.
 */
const attributes = (count: number, i: number): string =>
  JSON.stringify(Object.fromEntries(list(count, (at) => [at + 1, (i * 7919 + at * 104729) % 900_000])));

/**
 * Every value follows from the index, so both ways get the same data in each run. Three of four
 * heroes have an empty `entityShows`.
 */
export const heroes = list(200, (i) => ({
  playerId: 20_417,
  roleId: 5_000 + i,
  heroId: 1001 + (i % 60),
  stage: i % 12,
  level: 1 + (i % 300),
  star: i % 16,
  combat: 12_345 * i,
  curMagic: 0,
  maxCombat: 12_400 * i,
  lastMaxCombat: 12_345 * i,
  entityShows: i % 4 ? '' : `{"skin":${i},"name":"青梧"}`,
  basicAttrs: attributes(4, i),
  totalAttrs: attributes(16, i),
  skinId: 0,
  isLock: i % 9 ? 0 : 1,
}));

/**
 * The ids start at 2 to the power of 40, too large for 32 bits but still exact as plain numbers.
 */
export const items = list(500, (i) => ({
  itemUid: 1_099_511_627_776 + i,
  itemId: 300_000_001 + i * 7,
  itemNum: 1 + ((i * 37) % 999),
  bagType: 1 + (i % 6),
  extend: i % 3 ? '' : `{"lv":${i % 90},"exp":${i * 77}}`,
  createDt: NOW - i * 3_600_000,
}));

export const missions = list(300, (i) => ({
  playerId: 20_417,
  missionId: 10_001 + i * 3,
  status: i % 5,
  extend: `{"1":${i}}`,
  requestDt: i % 2 ? NOW - i * 60_000 : 0,
}));
