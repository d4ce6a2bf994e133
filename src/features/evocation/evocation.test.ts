/*
 * Checks which way a press on a draw button takes, what is presented after a draw, and how the
 * screens treat hurried taps and small drags. The purse, the hero bag and the lottery request are
 * replaced by mocks that write what happened into `told`: a notice's text, a panel's name or the
 * kind of draw. A test sets `purse` or `places`, acts, and reads `told`, which is emptied before
 * each test.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { notices } from '#core/device/notices';
import { PanelType } from '#core/screens/PanelType';
import { heroTable } from '#core/tables/t_hero';
import { summonLotteryTable } from '#core/tables/t_summon_lottery';
import { summonPoolTable } from '#core/tables/t_summon_pool';
import { stage } from '#engine/stage/Stage';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SSummonData, SSummonGain } from '#protocol/summon';
import { MoneyId } from '#rules/player/MoneyId';
import { Draw } from '#rules/summon/draws';
import { percentOf } from '#rules/summon/shareOf';
import { GButton } from '#ui/parts/GButton';
import { ViewManager } from '#ui/ViewManager';
import { openGame, tapAfter } from '../../../test/openWidgets';
import './screens';
import { draw, drawAgain } from './draw';
import type { Arrival } from './lotteryC2S';
import { EvocationMainView } from './views/EvocationMainView';
import { EvocationRewardEndShowView } from './views/resultViews';

const [FREE, HIGH, SCORE] = [100, 200, 400];
const [TICKET, FRIENDSHIP] = [301002, 110050001];
const told: unknown[] = [];
let purse: Record<number, number> = {};
let places = 50;

beforeAll(async () => {
  await openGame(['Evocation']);
  // Money and items share one purse, since a cost may be either; an id that isn't in it counts as
  // 0.
  vi.spyOn(Cache.role.money, 'getMoney').mockImplementation((id) => purse[id] ?? 0);
  vi.spyOn(Cache.pack.itemPack, 'getItemCountById').mockImplementation((id) => purse[id] ?? 0);
  vi.spyOn(Cache.player, 'leftHeroBagSize', 'get').mockImplementation(() => places);
  vi.spyOn(notices, 'roll').mockImplementation((text) => void told.push(text));
  vi.spyOn(notices, 'short').mockReturnValue();
  vi.spyOn(ViewManager, 'showView').mockImplementation((_, panel) => void told.push(PanelType[panel!]));
  vi.spyOn(GameProxy.evocation, 'lottery').mockImplementation((_, kind) => void told.push(Draw[kind]));
});
beforeEach(() => {
  told.length = 0;
  // The free draw of pool 200 counts as used here, while pool 100 still has one. Otherwise the
  // single draws from pool 200 below would end as Free before any price was looked at.
  Cache.evocation.evocationInfo = record(SSummonData, { freeLottery: { [HIGH]: true } });
});

const QUESTION = 'EvocationUseTipView';
const POOR = '钻石不足请充值';
// Each row expects exactly one entry in `told`. Pool 200 takes 150 diamonds for one draw: with 150
// the question opens, with 149 the notice comes instead. Nine tickets don't pay for ten draws, so
// that row falls back on diamonds, of which there are none.
test.each<[what: string, pool: number, kind: Draw, owns: typeof purse, happens: string]>([
  ['a free draw comes before tickets', FREE, Draw.Once, { 301001: 5 }, 'Free'],
  ['tickets are spent without a question', HIGH, Draw.Ten, { [TICKET]: 10 }, 'Ten'],
  ['diamonds in their place are confirmed', HIGH, Draw.Once, { [MoneyId.diamond]: 150 }, QUESTION],
  ['too few diamonds, one draw', HIGH, Draw.Once, { [MoneyId.diamond]: 149 }, POOR],
  ['too few diamonds, ten draws', HIGH, Draw.Ten, { [TICKET]: 9 }, POOR],
  ['anything else is confirmed, too', FREE, Draw.Ten, { [FRIENDSHIP]: 100 }, QUESTION],
  ['the score pool is for a VIP level', SCORE, Draw.Once, { 110170001: 1000 }, 'VIP1才可进行积分召唤'],
])('%s', (_, id, kind, owns, happens) => {
  purse = owns;
  draw(summonPoolTable.where({ id })[0]!, kind);
  expect(told).toEqual([happens]);
});

test('once confirmed, diamonds are spent without a question that day, and always below the last results', () => {
  purse = { [MoneyId.diamond]: 1500 };
  const pool = summonPoolTable.where({ id: HIGH })[0]!;
  // False stands for a day on which the player has agreed, so the first draw asks nothing. True
  // would make `draw` open the question, but `drawAgain` doesn't look at it.
  const isExpired = vi.spyOn(LocalStorageUtil, 'isAlertExpire').mockReturnValue(false);
  draw(pool, Draw.Once);
  isExpired.mockReturnValue(true);
  drawAgain(pool, Draw.Ten);
  // Nine places are too few for ten heroes, so the last press ends in a notice and no third draw.
  places = 9;
  drawAgain(pool, Draw.Ten);
  places = 50;
  expect(told).toEqual(['Once', 'Ten', '英雄背包空间不足']);
});

test('who is rare or new is shown alone, the best first, as often as drawn', async () => {
  // One hero each of five, four and three stars. The first two are already owned, so the five-star
  // hero is shown alone for its rarity and the three-star hero for being new. The four-star hero
  // is neither and drops out.
  const [best, known, fresh] = [5, 4, 3].map((star) => summonLotteryTable.where({ poolId: HIGH, star })[0]!);
  Cache.player.activeHeros = { [best!.heroId]: 5, [known!.heroId]: 4 };
  const lotteryIds = [fresh, known, best, fresh].map((row) => row!.id);
  vi.spyOn(GameProxy.evocation, 'lottery').mockImplementationOnce((_, _kind, done) =>
    done(record(SSummonGain, { lotteryIds })),
  );
  const show = vi.spyOn(ViewManager, 'showView');
  purse = { [TICKET]: 10 };
  draw(summonPoolTable.where({ id: HIGH })[0]!, Draw.Ten);
  // The view opens only after the promise of the summon film has settled, so the call has to be
  // waited for.
  await vi.waitFor(() => expect(show.mock.lastCall?.[1]).toBe(PanelType.EvocationNewHeroShowView));
  const { worth } = show.mock.lastCall![2] as Arrival;
  expect(worth!.map(({ heroId, isNew }) => [heroId, isNew])).toEqual([
    [best!.heroId, false],
    [fresh!.heroId, true],
    [fresh!.heroId, true],
  ]);
});

test('taps that hurry through the heroes do not pay for more of them', () => {
  purse = { [MoneyId.diamond]: 1500 };
  const pool = summonPoolTable.where({ id: HIGH })[0]!;
  const results = new EvocationRewardEndShowView();
  // A tap elsewhere comes first, so that the pauses below are counted from a known moment.
  tapAfter(0, new GButton());
  results.show({ heroes: [], pool });
  const { ten_btn } = results.view;
  told.length = 0;
  // The counts add up over the taps: those after 300 and a further 400 draw nothing, and the
  // third, 400 later, draws once.
  const drawn = [300, 400, 400].map((pause) => {
    tapAfter(pause, ten_btn);
    return told.length;
  });
  expect(drawn).toEqual([0, 0, 1]);
});

test('taps that hurry through the heroes do not lead to one of them', () => {
  const results = new EvocationRewardEndShowView();
  tapAfter(0, new GButton());
  results.show({ heroes: [{ heroId: heroTable.all()[0]!.id }] });
  const hero = results.view.list_heroes.getChildAt(0) as GButton;
  told.length = 0;
  // Here, too, the counts add up: only the tap after the long pause of 900 opens anything.
  const led = [300, 300, 900].map((pause) => {
    tapAfter(pause, hero);
    return told.length;
  });
  expect(led).toEqual([0, 0, 1]);
});

test('chances are written with at most four decimal places', () => {
  // The second argument is an upper limit, not a fixed width: 1/300 is cut to 0.3333%, while 0.02
  // gives 2% without zeros at the end.
  expect([1 / 300, 0.005, 0.02, 0.07].map((share) => percentOf(share, 4))).toEqual(['0.3333%', '0.5%', '2%', '7%']);
  expect([0.125, 0.0375, 1 / 3].map((share) => percentOf(share, 2))).toEqual(['12.5%', '3.75%', '33.33%']);
});

test.each([
  ['a mouse that has dragged the altar a little turns it', false, 1, 2],
  ['a finger may slip as far', true, 1, 1],
  ['a finger turns it, too', true, 17, 2],
])('%s', (_, isFinger, way, place) => {
  stage.isFinger = isFinger;
  const altar = new EvocationMainView();
  altar.show();
  // Swipes are ignored while the cards rise, so the entrance is brought to its end first.
  altar['entrance']?.complete();
  altar.view.btn_scroll.event('down', { stageX: 360 });
  // The pointer goes `way` to the left, which leads to the next pool: from place 1, where the
  // altar opens, to place 2.
  stage.event('up', { type: 'up', stageX: 360 - way });
  expect(altar.view.poolList.selectedIndex).toBe(place);
});
