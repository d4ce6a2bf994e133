import { expect, test } from 'vitest';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { Identity } from '#net/Identity';
import { MoneyId } from '#rules/player/MoneyId';
import { type Caller, testWorld } from '../../testWorld';
import { bag, give } from '../goods/bag';
import { setVip } from '../people/player';
import { addActivity } from '../rules/guild/life';
import { mail } from '../rules/mail';
import { dayOf, HOUR, weekdayOf } from './calendar';

const HALF = HOUR / 2;
const DAYS = ['Mon', 'Tue', 'Wed', 'Thu', 'Fri', 'Sat', 'Sun'];
const DAILY = DAYS.join(' ');
const CLOSED = ['FeatureClosed', 'CopyClosed', 'ActivityNotStarted', 'ActivityEnded', 'Settling'] as const;

const temple = (race: number) => (player: Caller) =>
  player.refusal('RPC_ElementPalace_Proxy.async_sweepPalaceCopy', 1501, race, 99);
/** When something is open, as its help text says, and a call for it that is refused then, too, or changes nothing. */
const OPEN: Record<string, [hours: string, call: (player: Caller) => number]> = {
  'cross-server arena': [
    'Tue Thu 0-24, Sat 0-23',
    (player) => player.refusal('RPC_CrossArena_Proxy.async_challenge', new Identity(1, 1, 1, 999_999), false),
  ],
  ladder: ['Sat 0-24, Sun 0-23', (player) => player.refusal('RPC_SkyLadder_Proxy.async_challenge', 1701, 9999)],
  'grade match': [`${DAILY} 0-23`, (player) => player.refusal('RPC_GradeMatch_Proxy.async_challenge', 2301)],
  'trading centre': ['Sat Sun 0-24', (player) => player.refusal('RPC_MarketPlace_Proxy.async_publish', 0, [], '')],
  'magic boss': [`${DAILY} 12-23.5`, (player) => player.refusal('RPC_MagicField_Proxy.async_challengeMagicField', 3)],
  'guild boss': [
    'Mon Tue Wed Thu Fri Sat 0-24, Sun 0-23',
    (player) => player.refusal('RPC_Guild_Proxy.async_sweepGuildCopy', 2),
  ],
  'guild war': ['Fri 10-20', (player) => player.refusal('RPC_GuildBattle_Proxy.async_challenge', 99, 1)],
  'boxes of the guild war': [
    'Fri 10-24, Sat 0-4',
    (player) => player.refusal('RPC_GuildBattle_Proxy.async_getTreasureInfo'),
  ],
  'first temple': ['Mon Sat Sun 0-24', temple(1)],
  'second temple': ['Tue Sat Sun 0-24', temple(2)],
  'third temple': ['Wed Sat Sun 0-24', temple(3)],
  'fourth temple': ['Thu Sat Sun 0-24', temple(4)],
  'fifth temple': ['Fri Sat Sun 0-24', temple(5)],
};

/** Attempts that are gone at midnight, of contests that pause: the call that sells one, and the call that takes it. */
const SOLD = [
  ['RPC_Guild_Proxy.async_buyGuildCopyNum', 'RPC_Guild_Proxy.async_challengeGuildCopy', 1],
  ['RPC_GradeMatch_Proxy.async_buyChallenge', 'RPC_GradeMatch_Proxy.async_challenge', 2301],
] as const;

/** When letters come to somebody who takes part in everything, by their sender and title. */
const LETTERS: Record<string, string> = {
  '竞技场 昨日排名奖励': `${DAILY} 0`,
  '竞技场 赛季排名奖励': 'Mon 0',
  '竞技决赛 本届成绩': 'Sat 12',
  '跨服竞技场 没领走的奖励': 'Wed Fri Sun 0',
  '跨服竞技场 排名奖励': 'Sat 23',
  '跨服排位赛 本周排名奖励': 'Sun 23',
  '魔能首领 熔火猎犬王的伤害排名': `${DAILY} 23.5`,
  '联盟竞赛 参战奖励': 'Fri 20',
  '启明号值班室 联盟竞赛没领的奖励': 'Sat 4',
  '启明号值班室 灭火徽记兑成了金币': 'Mon 0',
  '联盟首领 本周伤害排名': 'Sun 23',
  '联盟首领 本周击败排名': 'Sun 23',
  '补给官 每日补给': `${DAILY} 0`,
};

/** Fights wherever that is possible now, and sees all battles to their end. */
function takePart(player: Caller): void {
  const [, [rival]] = player.call('RPC_CrossArena_Proxy.async_getCrossArenaInfo');
  const { players } = player.call('RPC_SkyLadder_Proxy.async_getSkyLadderInfo')[0];
  player.refusal('RPC_CrossArena_Proxy.async_challenge', rival!.entityId, true);
  player.refusal('RPC_SkyLadder_Proxy.async_challenge', 1701, players.find(({ name }) => !name)?.rank ?? 0);
  player.refusal('RPC_MagicField_Proxy.async_challengeMagicField', 1);
  for (const boss of [1, 2]) player.refusal('RPC_Guild_Proxy.async_challengeGuildCopy', boss);
  player.leave();
  player.come();
}
/** Half hours of a day in words, such as `10-20`. */
function spansOf(halves: readonly number[]): string {
  const starts = halves.filter((half) => !halves.includes(half - 1));
  const ends = halves.filter((half) => !halves.includes(half + 1));
  return starts.map((start, i) => `${start / 2}-${(ends[i]! + 1) / 2}`).join(' ');
}
/** Joins days with the same hours. */
function inWords(hours: readonly string[]): string {
  const kinds = [...new Set(hours)].filter(Boolean);
  return kinds.map((each) => `${DAYS.filter((_, i) => hours[i] === each).join(' ')} ${each}`).join(', ');
}

test('a week opens everything when its help text says, sells only what can be used, and pays each prize once', async () => {
  const place = await testWorld(Date.parse('2026-11-02T00:00:01+08:00'));
  place.world.live(1);
  const player = place.grown('anna', 60);
  player.come();
  place.world.act(() => {
    setVip(player.session, 0);
    // enough for a war
    addActivity(player.session, 700);
  });
  const begin = place.world.now;
  const closed = CLOSED.map((name) => ErrorCodeConfig.getErrorId(name));
  /** The half hours of each day at which it is open, for each of them. */
  const open = Object.keys(OPEN).map(() => DAYS.map((): number[] => []));
  const sold = new Set<string>();
  const useless: string[] = [];
  for (const day of DAYS.keys())
    for (let half = 0; half < 48; half++) {
      place.world.act(() => {
        // who can't pay for the last boss doesn't fight him all day
        player.session.of(bag).money = {};
      });
      if (half === 26) takePart(player);
      for (const [i, [, call]] of Object.values(OPEN).entries())
        if (!closed.includes(call(player))) open[i]![day]!.push(half);
      for (const [buy, use, what] of SOLD)
        player.whatIf(() => {
          give(player.session, [{ id: MoneyId.diamond, count: 10_000 }]);
          if (!player.tries(buy)) return;
          sold.add(buy);
          if (closed.includes(player.refusal(use, what))) useless.push(`${buy} on ${DAYS[day]} at ${half / 2}`);
        });
      player.wait(HALF);
    }
  const hours = Object.keys(OPEN).map((what, i) => [what, inWords(open[i]!.map(spansOf))]);
  expect(hours).toEqual(Object.entries(OPEN).map(([what, [promised]]) => [what, promised]));

  expect([sold.size, useless]).toEqual([SOLD.length, []]);

  const came: Record<string, string[]> = {};
  for (const { sender, title, sent } of player.session.of(mail).letters) {
    // the guild beats its bosses whenever it is strong enough
    if (sent < begin || title.endsWith('倒下了')) continue;
    const days = (came[`${sender} ${title}`] ??= DAYS.map(() => ''));
    days[weekdayOf(sent) - 1] += Math.floor((sent - dayOf(sent)) / HALF) / 2;
  }
  expect(Object.fromEntries(Object.entries(came).map(([what, days]) => [what, inWords(days)]))).toEqual(LETTERS);
  place.close();
});
