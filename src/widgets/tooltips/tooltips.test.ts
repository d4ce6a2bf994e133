/*
 * Opens tips through ToolTipManager and checks what a player would see in them: options, buttons,
 * texts, colours and heights. The helper show leaves the opened tip in a shared variable, and
 * part, mechLine and options read from it, so a tip must be opened before they are used. Spies are
 * restored after each test, but what is assigned to the caches or to GameProxy.hero stays, so a
 * test sets up what it depends on.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { skillTable } from '#core/tables/t_skill';
import { Color } from '#core/values/Color';
import type { GComponent } from '#engine/interface/GComponent';
import type { GTextField } from '#engine/interface/GTextField';
import type { Refused } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { TPlayer, TPlayerRole } from '#protocol/playerrows';
import { HeroGodEquipUtil } from '#rules/heroes/HeroGodEquipUtil';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { ItemUtil, ToolTipTypeEnum } from '#rules/items/ItemUtil';
import type { GButton } from '#ui/parts/GButton';
import { Alert, AlertType } from '#ui/views/Alert';
import { openWidgets, owned, press } from '../../../test/openWidgets';
import { ToolTipSouceEnum as From, ToolTipManager } from './ToolTipManager';

const FRAGMENT = 410301;
const role = record(TPlayerRole, { roleId: 7, heroId: 10505 });
let tip: { view: GComponent; isShow: boolean };

beforeAll(openWidgets);
afterEach(() => void vi.restoreAllMocks());

/**
 * The kind of tip is derived from the item, so a test names only the item, where it is shown and
 * the extra data.
 */
const show = (item = owned(FRAGMENT), source = From.None, extData?: unknown): void => {
  tip = ToolTipManager.show({ type: ItemUtil.getToolTipType(item), data: item, source, extData })!;
};
const part = <T = GButton>(name: string): T => tip.view.getChild(name) as T;
const mechLine = (line: number): string => part<GComponent>(`cell_${line}`).getChild<GComponent>('txt_value')!.text;
const options = (): GButton[] => part<GComponent>('list_btn').children as GButton[];

test.each([
  ['fragment in the bag', FRAGMENT, From.Pack, '来源 详情 合成'],
  ['fragment for any hero of a race', 402014, From.Pack, '来源 合成'],
  ['fragment among rewards', FRAGMENT, From.None, ''],
  ['prop in the bag', 501002, From.Pack, '使用'],
  ['prop as a cost', 304201, From.Cost, '来源'],
  ['sword in the bag', 211001, From.Pack, '出售 穿戴'],
  ['worn sword', 211001, From.Role, '卸下 更换'],
])('what can be done with a %s', (_, id, source, titles) => {
  show(owned(id), source);
  // Splitting an empty string gives one empty entry. The filter drops it, so '' in the table
  // stands for no options at all.
  expect(options().map((each) => each.title)).toEqual(titles.split(' ').filter(Boolean));
});

// A hero takes 30 parts, so 65 make two heroes and use 60, with 5 left over. 29 make none, and the
// notice appears instead.
test.each([
  [65, 60, undefined],
  [29, undefined, '碎片不足'],
])('%i parts of a hero that needs 30: %s are put together, or it says that they are too few', (count, used, said) => {
  const use = vi.fn();
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  Dispatcher.on(LocalEventName.PackUseItem, null, use);
  Cache.pack.itemPack.setbag([owned(FRAGMENT, count).data as never]);
  show(owned(FRAGMENT, count), From.Pack);
  // The third option is the one for composing, as the first row of the table above shows for this
  // fragment.
  part<GComponent>('list_btn').event('clickItem', options()[2]);
  // The tip closes once the parts are used and stays open when the notice is shown, hence the
  // check against said.
  expect([use.mock.calls[0]?.[1], roll.mock.lastCall?.[0], tip.isShow]).toEqual([used, said, !!said]);
  // Restoring the mocks doesn't remove a listener from the Dispatcher, so it is taken off by hand.
  Dispatcher.off(LocalEventName.PackUseItem);
});

test.each([
  ['cube in the bag', 205201, 1, From.None, true],
  ['cube of an own hero', 205201, 1007, From.Role, true],
  ["cube of somebody else's hero", 205201, 0, From.None, false],
  ['robot in the bag', 820101, 1, From.Pack, true],
  ['robot in the collection', 820101, 0, From.None, false],
])('whether a %s can be changed', (_, id, bagType, source, isOwned) => {
  show(owned(id, 1, { bagType }), source);
  // The tips switch a controller page here and don't set visible on the button, so internalVisible
  // is what tells the difference.
  expect(part(id === 205201 ? 'recastBtn' : 'btn_futi').internalVisible).toBe(isOwned);
});

test.each([
  ['another star', 'btn_linghe', 820109, 820110],
  ['the furnace for cubes', 'compoundBtn', 205501, 205601],
])('what is already the best leads no more to %s', (_, button, lower, best) => {
  // The better item is shown second, so the button must also vanish when it was visible just
  // before.
  const leads = [lower, best].map((id) => {
    show(owned(id), From.Pack);
    return part(button).visible;
  });
  expect(leads).toEqual([true, false]);
});

test('the bag hears which rune shall be taken apart', () => {
  const heard = vi.fn();
  Dispatcher.on(LocalEventName.RuneNotiCompose, null, heard);
  // Answers the question with yes at once, so the press below runs all the way to the event.
  vi.spyOn(Alert, 'show').mockImplementation((_, options) => void options?.callBack?.(AlertType.YES));
  show(owned(205201), From.Pack);
  press(part('decompoundBtn'));
  expect(heard.mock.calls).toEqual([[205201]]);
  Dispatcher.off(LocalEventName.RuneNotiCompose);
});

test('a cube shows its skills, also after one that has none', () => {
  // The cube without skills comes both before and after the one with two, which proves that the
  // list shrinks back to 0.
  const heights = [[], [11001, 11002], []].map((skills) => {
    show(owned(205201, 1, { extend: JSON.stringify({ sk: skills }) }));
    return part('skillList').height;
  });
  expect(heights).toEqual([0, expect.toSatisfy((height) => height > 0), 0]);
});

// The heights are those of ToolTipRune: 717 with rolled attributes, 290 without.
test.each([
  ['in the bag', 1, [11001], 717],
  ["on somebody else's hero", 0, [11001, 11002, 11003], 717],
  ['that has rolled nothing', 0, [], 290],
])('a cube %s has the height of all such cubes, and all its parts fit in', (_, bagType, sk, height) => {
  // The height follows the attributes and not the skills, so the cube that has rolled nothing gets
  // no atr either.
  const atr = sk.length ? { attr: { 1: { 1: 120 }, 2: { 5: 350 } } } : undefined;
  show(owned(205201, 1, { bagType, extend: JSON.stringify({ sk, atr }) }));
  const blocks = part<GComponent>('blocks');
  // The lower edge of the blocks must not pass the window's: y plus height may be at most 717 or
  // 290.
  expect([tip.view.height, blocks.y + blocks.height <= height]).toEqual([height, true]);
});

test('one raise at a time; a refusal frees the button again', () => {
  // Never answers by itself, so the weapon stays locked after the first press until the test calls
  // the refusal.
  const sent = vi.fn((_role: number, _weapon: number, _refused: Refused): void => {});
  GameProxy.hero = { upgradeMoNengEquip: sent } as never;
  // Plenty of the material: if it were short, riseEquip would hide the tip and send nothing.
  Cache.pack.itemPack.setbag([owned(308001, 999).data as never]);
  show(owned(270001, 1, { bagType: 1007 }), From.None, role);
  press(part('btn_rise'));
  press(part('btn_rise'));
  expect(sent).toHaveBeenCalledTimes(1);
  // The third argument is the handler for refusals. Calling it plays the server's answer and frees
  // the button for the third press.
  sent.mock.calls[0]![2](31, '');
  press(part('btn_rise'));
  expect(sent).toHaveBeenCalledTimes(2);
});

test.each([
  ['an improved copy pays for no star', 5, 0],
  ['a fresh copy pays for a star', 1, 1],
])('%s', (_, level, stars) => {
  const WEAPON = 271401;
  const sent = vi.fn();
  GameProxy.hero = { starMoNengEquip: sent } as never;
  vi.spyOn(notices, 'roll').mockReturnValue();
  // The only copy in the bag has the level of the case, 5 or 1. Both share the weapon's id, so a
  // count by id alone couldn't tell them apart.
  Cache.pack.itemPack.setbag([owned(WEAPON, 1, { extend: JSON.stringify({ level }) }).data as never]);
  // At level 10 a star is due for this weapon, so the press goes to starMoNengEquip and not to the
  // upgrade by level.
  show(owned(WEAPON, 1, { bagType: 1007, extend: JSON.stringify({ level: 10 }) }), From.None, role);
  press(part('btn_rise'));
  expect(sent).toHaveBeenCalledTimes(stars);
});

test('a refined line of a mech says what it gives, speed like all else', () => {
  const half = (first: number, second: number): object => ({ f: { first, second }, s: 5000 });
  const extend = JSON.stringify({ stage: 2, stageAttr: { 1: half(1, 3), 2: half(2, 1) } });
  show(owned(610051, 1, { extend }), From.Pack);
  expect([2, 3].map(mechLine)).toEqual(['5.0', '3.0%']);
});

test('a mech gives critical damage in percent, as where it is chosen and refined', () => {
  show(owned(630011), From.Pack);
  expect(mechLine(1)).toBe('1.81%');
});

test.each([
  ['an own hero', 3, true, 0],
  ['an own hero with another pair', 3, true, 9],
  ["somebody else's hero with the same number", 4, false, 0],
])('only the suits of own heroes are lit: %s', (_, playerId, isLit, other) => {
  const piece = owned(610051);
  Cache.role.playerInfo = record(TPlayer, { playerId: 3 });
  // Without an id no suit is worn. With another suit given, the piece's own moves from index 0 to
  // index 2 and must still be found there.
  vi.spyOn(HeroGodEquipUtil, 'getSuit').mockImplementation((id) => {
    if (!id) return [0, 0, 0, 0, 0, 0];
    return other ? [other, 10, piece.suit, 10, 0, 0] : [piece.suit, 10, 0, 0, 0, 0];
  });
  // This kind of tip takes its extra data as a list with the hero first. Only the playerId differs
  // from the shared role, so the same roleId must not be enough to light the suit.
  show(piece, From.None, [record(TPlayerRole, { ...role, playerId }), 1, true, true]);
  const name = part<GComponent>('item_1').getChild<GTextField>('txt_name')!;
  expect(name.color === '#009900').toBe(isLit);
});

// A skill with a buff is shown first and one without it second, so a text left over from the first
// would make the second check fail.
test('nothing stays of the skill that was shown before', () => {
  const shown = [true, false].map((hasBuff) => {
    const row = skillTable.all().find((each) => !!each.buffId === hasBuff)!;
    tip = ToolTipManager.show({ type: ToolTipTypeEnum.Skill, data: new SkillInfo(row) })!;
    return part<{ text: string }>('txt_buff').text !== '';
  });
  expect(shown).toEqual([true, false]);
});

test('of several worn suits only that is lit which counts', () => {
  const worn = [216001, 225001, 235001].map((id) => owned(id));
  // Mimics the hero's equipment, keyed by subtype, with all three pieces worn at once.
  const getEquips = (): unknown => new Map(worn.map((piece) => [piece.subtype, piece]));
  vi.spyOn(Cache.pack, 'getPackRoleCache').mockReturnValue({ getEquips } as never);
  const lit = worn.map((piece) => {
    show(piece, From.Role, role);
    const steps = part<GComponent>('equipSuit').getChild<GComponent>('list_item')!.children as GComponent[];
    return steps.map((step) => step.getChild<GTextField>('txt_activeNum')!.color === Color.Green);
  });
  // One row for each piece, one value for each step of its suit. Only the first piece has steps
  // lit, two of three, although the others are worn as well.
  expect(lit).toEqual([
    [true, true, false],
    [false, false, false],
    [false, false, false],
  ]);
});
