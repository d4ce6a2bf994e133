/*
 * Plays the dress, board and career calls as players would and checks the answers, pushes and
 * refusal codes. All tests share one world, built once before them and closed after them. Its
 * clock is only moved forward, so time that passes in one test has passed for the next ones too.
 * Each test joins players of its own, which keeps their states apart.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import type { ErrorCodeName } from '#core/tables/t_error_code';
import { CMD_MESSAGE_DATA_PACK } from '#protocol/game';
import { CMD_PLAYER_DRESS_SHOW } from '#protocol/player';
import { Deed } from '#rules/missions/Deed';
import { type TestWorld, testWorld } from '../../../testWorld';
import { give, owned } from '../../goods/bag';
import { heroes } from '../../people/heroes';
import { neighboursOf } from '../../people/neighbours';
import { miniOf } from '../../people/people';
import { identityOf } from '../../people/player';
import { handup } from '../handup';

let place: TestWorld;
beforeAll(async () => {
  place = await testWorld();
  place.world.live(1);
});
afterAll(() => place.close());
const [AVATAR, FRAME, TITLE, MEDAL, COMPANION] = [1, 2, 3, 4, 6];
/**
 * Refusals are compared by number; 0 stands for a call that went through.
 */
const code = (name: ErrorCodeName): number | undefined => ErrorCodeConfig.getErrorId(name);

test('what was earned can be worn, and others see it', () => {
  const anna = place.join('anna');
  const { session } = anna;
  const wear = (kind: number, id: number, slot = 0): number =>
    anna.refusal('RPC_Game_Proxy.async_equipDressShow', kind, id, slot);
  place.world.act(() => session.report(Deed.Login));
  expect(anna.last(CMD_PLAYER_DRESS_SHOW)!.equipMap).toMatchObject({ 1: 110101, 2: 20001, 5: 50001 });
  // None of these is earned yet, and all three must fail for that same reason. The first and third
  // are tried again further down.
  expect([wear(FRAME, 20003), wear(AVATAR, 20001), wear(MEDAL, 40001)]).toEqual(Array(3).fill(code('ConditionNotMet')));

  // The progress is written straight into the state instead of being played. The frame and the
  // medal refused above can be worn from here on.
  place.world.act(() => Object.assign(session.of(handup), { checkpoint: 31 }));
  expect(owned(session, 110100001)).toBe(10);
  expect([wear(FRAME, 20003), wear(MEDAL, 40001, 1), wear(COMPANION, 60002)]).toEqual([0, 0, 0]);
  // The medal already sits in slot 1, so a second slot must not take it.
  expect(wear(MEDAL, 40001, 2)).toBe(code('BadParameter'));
  const card = miniOf(session);
  expect(card.dressShows).toMatchObject({ 2: 20003, 6: 60002 });
  // Slots count from 0, so the medal worn in slot 1 is the middle one of three.
  expect(card.equipMedals).toEqual([0, 40001, 0]);
  expect(anna.last(CMD_PLAYER_DRESS_SHOW)!.medalLevel).toBe(2);

  // Taken after the other pieces are on, so that the rise below comes from the title alone.
  const power = heroes.power(session);
  expect(wear(TITLE, 30002)).toBe(0);
  expect(heroes.power(session)).toBeGreaterThan(power);
});

test('a frame that is lent goes with its time, and costs its item', () => {
  const berta = place.join('berta');
  const { session } = berta;
  // Without the item the activation has to fail; the exact reason is left open here.
  expect(berta.refusal('RPC_Game_Proxy.async_activeDressShow', 20006)).not.toBe(0);
  place.world.act(() => give(session, '1120006#1'));
  berta.call('RPC_Game_Proxy.async_activeDressShow', 20006);
  berta.call('RPC_Game_Proxy.async_equipDressShow', FRAME, 20006, 0);
  expect(miniOf(session).dressShows[FRAME]).toBe(20006);
  // Eight days outlast a single loan. Nobody takes the frame off: the card must by itself show
  // 20001 again, the frame worn from the start.
  place.conditions.clockAhead += 8 * 86_400_000;
  expect(miniOf(session).dressShows[FRAME]).toBe(20001);
});

// The columns are name, dress id, item id, days to let pass, and items left after two uses.
test.each([
  ['a frame that is won twice is lent twice as long', 20006, 1120006, 13, 0],
  ['a title that is owned is not spent again', 30008, 1130008, 0, 1],
])('%s', (name, id, itemId, days, left) => {
  const player = place.join(name);
  const { session } = player;
  place.world.act(() => give(session, `${itemId}#2`));
  const use = (): number => player.refusal('RPC_Game_Proxy.async_activeDressShow', id);
  // With nothing left over, `left && ...` is 0, so the second use must succeed too. With one left,
  // it must be refused and the item kept.
  expect([use(), use(), owned(session, itemId)]).toEqual([0, left && code('RewardTaken'), left]);
  // The test above shows one loan gone after 8 days, so a frame still wearable after 13 proves
  // that the second use added time. The title needs no wait.
  place.conditions.clockAhead += days * 86_400_000;
  // Only two dress ids occur in the table, so the id is enough to pick the kind.
  expect(player.refusal('RPC_Game_Proxy.async_equipDressShow', id === 20006 ? FRAME : TITLE, id, 0)).toBe(0);
});

test('nobody has written on a board before its server opened', () => {
  const { world, join } = place;
  // Uses a server of its own, because the guests' messages are dated up to three days back and
  // only a young server can show that they are held to its opening.
  const dora = join('dora', 3);
  world.live(3);
  const [neighbour] = neighboursOf(world, 3);
  const [{ messages }] = dora.call('RPC_Game_Proxy.async_getMessageInfo', identityOf(neighbour!));
  // An empty board passes as well: what counts is that no message is older than the server.
  expect(Object.values(messages).filter(({ time }) => time < world.server(3).opened)).toEqual([]);
});

test('neighbours answer on their boards, and boards can be closed', () => {
  const clara = place.join('clara');
  const dora = place.join('dora');
  const neighbour = neighboursOf(place.world, 1)[3]!;
  const board = (who = identityOf(neighbour)) =>
    Object.values(clara.call('RPC_Game_Proxy.async_getMessageInfo', who)[0].messages);
  const leave = (who: typeof neighbour, text: string): number =>
    clara.refusal('RPC_Game_Proxy.async_leaveMessages', identityOf(who), 0, text);
  // This first look is what fills the board, so the count already includes the guests.
  const guests = board().length;
  expect(guests).toBeGreaterThan(0);
  expect(leave(neighbour, '你好！(#biaoqing1)')).toBe(0);
  // One message is Clara's and the other is the neighbour's reply, written within the same call.
  expect(board()).toHaveLength(guests + 2);
  // Messages are keyed by number and whole-number keys come out in rising order, so the last two
  // are the newest.
  expect(board().at(-2)!.content).toBe('你好！(#biaoqing1)');
  expect(board().at(-1)).toMatchObject({ messageFrom: neighbour.player.name, messageTo: 'clara' });
  // The clock has not been moved since the first message, so the pause of 20 seconds still holds.
  expect(leave(neighbour, '再来一次')).toBe(code('TooFast'));

  place.conditions.clockAhead += 60_000;
  // Permission 1 admits friends only, and the two have not become friends.
  dora.call('RPC_Game_Proxy.async_setMessagePermission', 1);
  expect(dora.last(CMD_MESSAGE_DATA_PACK)!.second).toBe(1);
  expect(leave(dora.session, '你好')).toBe(code('BoardClosed'));
});

test('a career tells of chapters in their order, also those of neighbours', () => {
  const emma = place.join('emma');
  // Records arrive grouped by kind; this joins the groups into one list, with the times in order
  // only inside each group.
  const lines = (who = emma.session) =>
    Object.values(emma.call('RPC_Game_Proxy.async_getCareerInfo', identityOf(who))[0].record).flatMap(
      ({ recordOfType }) => recordOfType,
    );
  // Checkpoint 22 means floor(21 / 10) = 2 finished chapters, which with the start makes the three
  // lines expected below.
  place.world.act(() => Object.assign(emma.session.of(handup), { checkpoint: 22 }));
  place.world.act(() => emma.session.report(Deed.Login));
  const told = lines().map(({ content }) => content);
  expect(told.slice(0, 3)).toEqual([
    '登上启明号，成为指挥官',
    '走完晨港外环，身后又亮了一盏长灯',
    '走完碎石航道，身后又亮了一盏长灯',
  ]);
  // Nothing is stored for a neighbour, so this goes through the computed career, which has at
  // least its start.
  expect(lines(neighboursOf(place.world, 1)[0]).length).toBeGreaterThan(0);
});
