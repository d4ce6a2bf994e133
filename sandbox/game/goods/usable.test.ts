/*
 * Plays on a test world with one joined player and checks that using an item yields what its
 * description says. The main test finds the first entry of PROMISES whose pattern fits the
 * description, and that entry uses the item and compares the gains. The other test fills the bag
 * and expects a box to be refused. World and player are shared by all cases, so money and heroes
 * pile up from item to item, and checks measure differences instead of totals.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { checkpointTable } from '#core/tables/t_checkpoint';
import { dropTable } from '#core/tables/t_drop';
import type { ErrorCodeName } from '#core/tables/t_error_code';
import { heroTable } from '#core/tables/t_hero';
import { type ItemRow, itemTable } from '#core/tables/t_item';
import { itemEquipTable } from '#core/tables/t_item_equip';
import { itemGiftTable } from '#core/tables/t_item_gift';
import { CMD_QUICK_HANG_UP_PROP } from '#protocol/player';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemType } from '#rules/items/ItemType';
import { readRewards } from '#rules/items/rewardText';
import { MoneyId } from '#rules/player/MoneyId';
import { type Caller, type TestWorld, testWorld } from '../../testWorld';
import { heroes } from '../people/heroes';
import { bag, give, hasRoom, owned } from './bag';

/** Kinds of things that open where they lie; all others are worn or lead to a screen. */
const OPENED = [ItemType.Prop, ItemType.Gift, ItemType.Fragment];
const BLIND_BOX = 501034;
const RUNE_IN_IT = 205301;

let place: TestWorld;
let player: Caller;
beforeAll(async () => {
  place = await testWorld();
  player = place.join('anna');
});
afterAll(() => place.close());

const code = (name: ErrorCodeName): number | undefined => ErrorCodeConfig.getErrorId(name);
const uidOf = (id: number): number => player.session.of(bag).stacks.find((stack) => stack.id === id)!.uid;
/**
 * Money and stacks go into one map by item id. The keys of money are strings and become numbers
 * first, and several stacks of one id add up: 40 and 5 give 45.
 */
const belongings = (): Map<number, number> => {
  const { money, stacks } = player.session.of(bag);
  const all = new Map(Object.entries(money).map(([id, count]) => [Number(id), count]));
  for (const { id, num } of stacks) all.set(id, (all.get(id) ?? 0) + num);
  return all;
};
/** What so many pieces bring that are used at once. */
function use(row: ItemRow, count: number, value = 0): Record<number, number> {
  place.world.act(() => {
    // An empty bag leaves room for the gains and makes sure that uidOf finds the stack given here.
    player.session.of(bag).stacks = [];
    give(player.session, [{ id: row.id, count }]);
  });
  const uid = uidOf(row.id);
  const before = belongings();
  // Forgetting the used item makes whatever is left of it count as a gain. If one of two boxes
  // stayed in the bag, the result would hold its id with 1 and the comparison would fail.
  before.delete(row.id);
  player.call('RPC_Bag_Proxy.async_use', 1, uid, count, value);
  const gains = [...belongings()].map(([id, now]) => [id, now - (before.get(id) ?? 0)] as const);
  return Object.fromEntries(gains.filter(([, more]) => more));
}
const times = (row: ItemRow, boxes: number): Record<number, number> =>
  Object.fromEntries(row.contentsList.map(({ id, count = 1 }) => [id, count * boxes]));
const sum = (gains: Record<number, number>): number => Object.values(gains).reduce((all, each) => all + each, 0);

/**
 * The blank in front makes indexOf count from one: 白 is 1 and 红 is 6, just as 三 is 3 in STARS.
 */
const COLORS = ' 白绿蓝紫橙红金';
const STARS = ' 一二三四五六';
const RACES = ['', '人族', '异能', '机械', '神族', '魔族'];
/** What the words of items promise, and how it is kept. */
const PROMISES: [words: RegExp, keep: (row: ItemRow, word: string) => void][] = [
  [/^打开后获得：\[item\]$/, (row) => expect(use(row, 2)).toEqual(times(row, 2))],
  [
    /^打开后随机获得其中一种：\[item\]$/,
    (row) => {
      const gains = use(row, 40);
      // Dividing by the size of a portion gives how often it was drawn: 60 pieces in portions of 5
      // mean 12 draws. Whole numbers that add up to 40 prove that each box gave exactly one
      // portion.
      const drawn = row.contentsList.map(({ id, count = 1 }) => (gains[id] ?? 0) / count);
      expect([sum(drawn), drawn.every(Number.isInteger)]).toEqual([40, true]);
      expect(drawn.filter(Boolean).length).toBeGreaterThan(1);
    },
  ],
  [
    /任选一/,
    (row) => {
      expect(row.contentsList.length).toBeGreaterThan(1);
      // The place of each content goes along as the chosen value, and nothing but that content may
      // arrive.
      for (const { id, count = 1, place: chosen } of row.contentsList)
        expect(use(row, 1, chosen)).toEqual({ [id]: count });
    },
  ],
  [
    /随机获得一件(.)色装备/,
    (row, color) => {
      const gains = use(row, 3);
      expect(sum(gains)).toBe(3);
      for (const id of Object.keys(gains))
        expect(ItemConfig.getCfg(Number(id))).toMatchObject({ type: ItemType.Equipment, color: COLORS.indexOf(color) });
    },
  ],
  [
    /立刻获得(\d+)小时挂机收益/,
    (row, hours) => {
      const coins = [1, 3].map((cards) => {
        use(row, cards);
        return player.last(CMD_QUICK_HANG_UP_PROP)!.maps[MoneyId.coin]!;
      });
      const finds = readRewards(dropTable.get(checkpointTable.get(1)!.dropId)!.rewards);
      // The expected coins follow from the drop of checkpoint 1. With 10 coins per minute, three
      // cards of 2 hours bring 3 * 2 * 60 * 10 = 3600.
      const perMinute = finds.find(({ id }) => id === MoneyId.coin)!.count;
      expect(coins).toEqual([1, 3].map((cards) => cards * Number(hours) * 60 * perMinute));
    },
  ],
  [
    /^集齐(\d+)片，/,
    (row, pieces) => {
      const { heroes: known } = player.session.of(heroes);
      // The length is taken before the use, so that the slice below holds only the newcomers; this
      // relies on new heroes being added at the end.
      const before = known.length;
      use(row, Number(pieces) * 2);
      expect(owned(player.session, row.id)).toBe(0);
      const come = player.session.of(heroes).heroes.slice(before);
      const [, star = ''] = /([一二三四五六])星/.exec(row.desc) ?? [];
      // The empty first race must be skipped, since every text includes an empty string.
      const phyle = RACES.findIndex((race) => race && row.desc.includes(race));
      // Words that name a star fix the star, and the race if there is one; without a star the item
      // stands for one particular hero. Twice the pieces must bring exactly two that fit.
      const called = {
        ...(star && { star: STARS.indexOf(star) }),
        ...(phyle > 0 && { phyle }),
        ...(!star && { id: ItemConfig.heroIdOf(row.id) }),
      };
      expect(come.map(({ heroId }) => heroTable.get(heroId))).toMatchObject([called, called]);
    },
  ],
];

test('every item that can be opened gives what its words promise', () => {
  const rows = [itemTable, itemGiftTable, itemEquipTable].flatMap((table) => table.all() as readonly ItemRow[]);
  const openable = rows.filter((row) => row.useType % 2 && OPENED.includes(row.type));
  // A kept promise returns an empty list, which flatMap drops, while a broken or unknown one
  // returns a line of text. One run therefore names all failing items instead of stopping at the
  // first.
  const unkept = openable.flatMap((row) => {
    const [words, keep] = PROMISES.find(([each]) => each.test(row.desc)) ?? [];
    if (!words) return `${row.id} ${row.name}: ${row.desc}`;
    try {
      keep!(row, words.exec(row.desc)![1] ?? '');
      return [];
    } catch (error) {
      return `${row.id} ${row.name}: ${(error as Error).message}`;
    }
  });
  expect(unkept).toEqual([]);
});

test('a box stays closed while there is no room for what it holds', () => {
  const { session } = player;
  place.world.act(() => {
    // The box must go in first, as the loop below leaves no room for another rune.
    give(session, [{ id: BLIND_BOX, count: 1 }]);
    while (hasRoom(session, [{ id: RUNE_IN_IT, count: 1 }])) give(session, [{ id: RUNE_IN_IT, count: 1 }]);
  });
  expect(player.refusal('RPC_Bag_Proxy.async_use', 1, uidOf(BLIND_BOX), 1, 0)).toBe(code('BagFull'));
  expect(owned(session, BLIND_BOX)).toBe(1);
});
