/*
 * Lets months pass for one grown player and checks that what is kept for her stays within its
 * limits without losing anything of worth: letters and their gifts, red packets, blocked players,
 * questions to the customer service and milestones. The tests share one world and one player, made
 * once before them, and the clock only moves ahead, so each begins with what the earlier ones left
 * behind. They therefore compare with a state taken beforehand or use things of their own.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test } from 'vitest';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { missionTable } from '#core/tables/t_mission';
import { Identity } from '#net/Identity';
import { SPlayerFeedbackBaseInfo } from '#protocol/game';
import { PacketStatus } from '#rules/guild/PacketStatus';
import { sumRewards } from '#rules/items/rewardText';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MOST_BLOCKED } from '#rules/player/blackList';
import { FriendOper } from '#rules/player/FriendOper';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { letters, write } from '../goods/letters';
import { found } from '../people/guilds';
import { identityOf } from '../people/player';
import { FOREIGN } from '../people/strangers';
import { complete } from '../rules/mission';
import { tellCareer } from '../rules/playerzone/playercareer';
import { DAY } from './calendar';

const WEEKLY = 9005;
let place: TestWorld;
let anna: Caller;
beforeAll(async () => {
  place = await testWorld();
  anna = place.grown('anna', 40);
});
/**
 * Jumps over the days at once and then wakes the player, so whatever happens on waking happens
 * once for each jump, however long it is.
 */
const later = (days: number): void => {
  place.conditions.clockAhead += days * DAY;
  place.world.wake(anna.session);
};

test('gifts that nobody fetches for months stay, in few letters', () => {
  // The sum over all letters, so that joining several letters into one makes no difference, but a
  // lost gift does.
  const gifts = () => sumRewards(anna.session.of(letters).letters.map((letter) => letter.gifts));
  // Day by day, since one jump of 120 days would wake the player only once.
  for (let day = 0; day < 120; day++) later(1);
  const before = gifts();
  const [list] = anna.call('RPC_Mail_Proxy.async_getMailList');
  expect(list.length).toBeLessThanOrEqual(60);
  // Asking for the list may tidy up the letters, but must not cost a gift.
  expect(gifts()).toEqual(before);
  anna.call(
    'RPC_Mail_Proxy.async_fetchMailAttachment',
    list.filter(({ hasAttach }) => hasAttach).map(({ id }) => id),
  );
  expect(anna.call('RPC_Mail_Proxy.async_getMailList')[0].some(({ hasAttach }) => hasAttach)).toBe(false);
});

test('letters without gifts stay for as long, and are as many, as their page says', () => {
  // The limits come from the text that players read. The whole match comes first and is skipped;
  // if the wording of the page changes, the pattern finds nothing and the test fails here.
  const [, days, most] = /邮件保存(\d+)天，最多(\d+)封/
    .exec(readFileSync('content/interface/Mail.ui', 'utf8'))!
    .map(Number);
  const titles = (): string[] => anna.call('RPC_Mail_Proxy.async_getMailList')[0].map(({ title }) => title);
  const told = (title: string): void => write(anna.session, { sender: '小灯', title, content: '', gifts: '' });
  // One letter too many: with a limit of 50 the titles run from 0 to 50, and the last one written
  // is the one followed below.
  place.world.act(() => Array.from({ length: most! + 1 }, (_, i) => told(`${i}`)));
  expect(titles()).toHaveLength(most!);
  // Checked a day before the limit and a day after it, for 30 days on day 29 and day 31, to keep
  // clear of the exact moment.
  later(days! - 1);
  expect(titles()).toContain(`${most}`);
  later(2);
  expect(titles()).not.toContain(`${most}`);
});

test('red packets that wait for a guild are one for each mission, and as much worth as all', () => {
  for (let week = 0; week < 3; week++) {
    place.world.act(() => complete(anna.session, [WEEKLY], MissionStatus.Committed));
    later(7);
  }
  const [own] = anna.call('RPC_Guild_Proxy.async_getMyRedBag');
  const waiting = own.filter(({ taskId, status }) => taskId === WEEKLY && status === PacketStatus.Own);
  // Three weeks of the same mission make one packet: if it is worth 100 each time, a single one of
  // 300 must wait.
  expect(waiting.map(({ totalPropCount }) => totalPropCount)).toEqual([3 * missionTable.get(WEEKLY)!.redPacket]);
  place.world.act(() => found(anna.session, '望海'));
  anna.call('RPC_Guild_Proxy.async_giveRedBag', waiting[0]!.id);
  const [detail] = anna.call('RPC_Guild_Proxy.async_queryRedBag', waiting[0]!.id);
  // Handing it to the new guild must not shrink it to the worth of one week.
  expect(detail.totalPropCount).toBe(waiting[0]!.totalPropCount);
});

test('the black list has as many places as its screen says', () => {
  const oper = (id: number, how = FriendOper.Blacken): number =>
    anna.refusal('RPC_Friend_Proxy.async_oper', how, new Identity(1, 1, FOREIGN, id));
  for (let id = 1; id <= MOST_BLOCKED; id++) expect(oper(id)).toBe(0);
  // The number 999 has to lie above `MOST_BLOCKED`, or this player would be on the list already.
  expect(oper(999)).toBe(ErrorCodeConfig.getErrorId('BlackListFull'));
  // The order counts: forgiving one frees the place that the next call then fills.
  expect([oper(1, FriendOper.Forgive), oper(999)]).toEqual([0, 0]);
});

test('the last questions to the customer service are kept, each with its first words', () => {
  const ask = (num: number, words: string): number =>
    anna.call('RPC_Game_Proxy.async_feedback', num, words, true, new SPlayerFeedbackBaseInfo())[0];
  // The number 0 opens a new question, and the answer is the number under which more can be added
  // to it.
  const asked = Array.from({ length: 80 }, () => ask(0, '登不上'));
  expect(new Set(asked).size).toBe(80);
  for (let i = 0; i < 80; i++) ask(asked.at(-1)!, `${i}`);
  const [{ feedback }] = anna.call('RPC_Game_Proxy.async_getFeedbackData', 0);
  // Only the latest 50 of 80 remain. Number-like keys are listed in ascending order, so this also
  // expects later questions to have higher numbers.
  expect(Object.keys(feedback).map(Number)).toEqual(asked.slice(-50));
  const words = feedback[asked.at(-1)!]!.data.map(({ content }) => content);
  // Of the 81 entries in the last question fewer than 60 are kept, but the opening words and the
  // newest must be among them.
  expect([words[0], words.at(-1), words.length < 60]).toEqual(['登不上', '79', true]);
});

test('the same place in a later season is no new milestone', () => {
  const count = (): number =>
    Object.values(anna.call('RPC_Game_Proxy.async_getCareerInfo', identityOf(anna.session))[0].record).flatMap(
      ({ recordOfType }) => recordOfType,
    ).length;
  const before = count();
  place.world.act(() => {
    // The places alternate between 1 and 2 for twenty seasons, so only the first two reports may
    // add an entry.
    for (let season = 0; season < 20; season++) tellCareer(anna.session, 'ArenaRank', 1 + (season % 2));
  });
  expect(count()).toBe(before + 2);
});
