import { expect, test } from 'vitest';
import { honest, pageCalls } from '../../testCalls';
import { type Caller, testWorld } from '../../testWorld';
import { families } from '../families';
import { bag } from '../goods/bag';
import { HOUR, MINUTE } from './calendar';

/** Records that change by themselves over time: clocks, guilds, bosses and letters about them, and markets with opening hours. */
const MOVING = [
  'bag',
  'server',
  'onlinereward',
  'guilds',
  'magicboss',
  'mail',
  'midastouch',
  'secureareacopy',
  'transcendencygame',
];
/** Calls that have a daily limit. */
const DAILY = [
  'campaign',
  'copies',
  'crossteam',
  'dailysign',
  'elementtemple',
  'failgift',
  'fivestarhero',
  'friend',
  'guild',
  'missions',
  'referral',
  'shops',
  'timedgifts',
  'trialtower',
  'voyage',
];

/** Fields about other people, who come and go. */
const PEOPLE = ['miniPlayer', 'offlineDt'];
const withoutPeople = (key: string, value: unknown): unknown => (PEOPLE.includes(key) ? 0 : value);

const LEAVES = /leaveGuild|quitTeam/;

/** Makes every call of a page once, except those that leave or remove somebody. */
function tryAll(player: Caller, friend: Caller): void {
  const { uid } = player.session.of(bag).stacks[0]!;
  for (const { call, args } of pageCalls)
    if (!LEAVES.test(call)) player.tries(call, ...args.map(({ type }) => honest(type, friend.session.player.id, uid)));
}

test('what a day allows begins anew at midnight, and at no other hour', async () => {
  const place = await testWorld(Date.parse('2026-09-08T00:01:00+08:00'));
  const [player, friend] = [place.grown('anna', 60), place.grown('ben', 60)];
  player.come();
  const look = (): Map<string, string> =>
    place.world.act(
      () =>
        new Map(
          families.map(({ name, data = [] }) => [
            name,
            JSON.stringify(
              data.map(([, record]) => record(player.session)),
              withoutPeople,
            ),
          ]),
        ),
    );
  look();
  tryAll(player, friend);
  // sees all battles to their end
  player.leave();
  player.come();
  player.wait(MINUTE);
  let before = look();
  const changed = Array.from({ length: 24 }, () => {
    player.wait(HOUR);
    const now = look();
    const names = [...now.keys()].filter((name) => now.get(name) !== before.get(name));
    before = now;
    return names;
  });
  const midnight = changed.pop()!;
  const odd = changed.flatMap((names, i) =>
    names.filter((name) => !MOVING.includes(name)).map((name) => `${name} at ${i + 1} o'clock`),
  );
  expect(odd).toEqual([]);
  expect(DAILY.filter((name) => !midnight.includes(name))).toEqual([]);
});
