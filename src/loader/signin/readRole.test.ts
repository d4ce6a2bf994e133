/*
 * Runs one JSON answer through `readRole` and compares the whole record.
 */
import { expect, test } from 'vitest';
import { TPlayer0 } from '#protocol/loginserver';
import { readRole } from './readRole';

test('a role is read from what the login server tells; the rest stays empty', () => {
  // `create_dt` isn't a field that is read, and a null `exp` leaves the record's own value.
  const told = {
    player_id: 12,
    name: '安娜',
    last_maxCombat: 900,
    level_dt: '2026-01-30 08:05:00',
    create_dt: 1,
    exp: null,
  };
  expect(readRole(JSON.stringify(told))).toEqual(
    Object.assign(new TPlayer0(), {
      playerId: 12,
      name: '安娜',
      lastMaxCombat: 900,
      levelDt: new Date(2026, 0, 30, 8, 5).getTime(),
    }),
  );
});
