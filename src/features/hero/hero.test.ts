/*
 * Tests hero windows, pages and cache rules by setting the shared Cache, showing a view, pressing
 * its buttons and reading texts, lists or spied calls. The setup loads the interface package and
 * offers the row classes before any window is built, since the tests cast list rows to those
 * classes. Requests that a test would send are replaced by spies. No hook here resets Cache
 * between tests, so a test has to set whatever it depends on.
 */
import { readFileSync } from 'node:fs';
import { beforeAll, expect, test, vi } from 'vitest';
import { Cache } from '#core/cache/Cache';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { heroTalentTable } from '#core/tables/t_hero_talent';
import { UIPackage } from '#engine/interface/UIPackage';
import { stage } from '#engine/stage/Stage';
import { Tween } from '#engine/stage/Tween';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SPlayerItem } from '#protocol/bag';
import { SFightAttribute } from '#protocol/cards';
import { SRoleMech } from '#protocol/mech';
import { SRoleCombatData } from '#protocol/player';
import { TPlayer, TPlayerRole } from '#protocol/playerrows';
import type { AttrInfo } from '#rules/heroes/AttrInfo';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroMoNengUtil } from '#rules/heroes/HeroMoNengUtil';
import { MONENG } from '#rules/heroes/mayWear';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemData } from '#rules/items/ItemData';
import { ToolTipTypeEnum } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { GButton } from '#ui/parts/GButton';
import type { GList } from '#ui/parts/GList';
import { UIExtensionManager } from '#ui/parts/UIExtensionManager';
import { ViewManager } from '#ui/ViewManager';
import { LayerManager } from '#ui/views/LayerManager';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { ToolTipManager } from '#widgets/tooltips/ToolTipManager';
import type { ToolTipMoNengEquip } from '#widgets/tooltips/ToolTipMoNengEquip';
import { carry, openWidgets, owned, press } from '../../../test/openWidgets';
import { PlayerProxy } from '../player/PlayerProxy';
import './hero';
import { HeroCommentWindow } from './views/commentWindows';
import { HeroGodEquipSlotEditWindow } from './views/godPlanEditor';
import {
  HeroGodEquipChooseItem,
  HeroGodEquipChooseWindow,
  HeroGodEquipSlotItem,
  HeroGodEquipSlotWindow,
} from './views/godPlans';
import { HeroAdditionItem, HeroAttrItem, HeroAttrWindow } from './views/HeroAttrWindow';
import { HeroEquipReplaceItem, HeroEquipReplaceWindow } from './views/HeroEquipPanel';
import { HeroGodEquipMaskCell, HeroGodEquipPanel } from './views/HeroGodEquipPanel';
import { HeroGodEquipRefineItem, HeroGodEquipRefineWindow } from './views/HeroGodEquipRefineWindow';
import { HeroGodEquipReplaceItem, HeroGodEquipReplaceWindow } from './views/HeroGodEquipReplaceWindow';
import { HeroStarPanel, HeroStarSucceedItem, HeroStarSucceedWindow } from './views/HeroStarPanel';
import { HeroUpgradePanel } from './views/HeroUpgradePanel';
import { HeroGodEquipShowItem } from './views/PieceFilter';
import { HeroUpgradeWindow, HeroUpStageAttrItem } from './views/stageWindows';
import { HeroTalentItem, HeroTalentUpCostItem, HeroTalentUpSkillItem, HeroTalentUpWindow } from './views/talentWindows';

/** A voucher for a hero of six stars. */
const SIX_STARS = 357006;
/** A talent of the first level, and a piece of god equipment with refined lines. */
const [TALENT, REFINED] = [250011, 612051];
/**
 * The hero that the tests share. The helper below stores combat data under the number 7, so roleId
 * has to stay the same as that key.
 */
const role = record(TPlayerRole, { roleId: 7, heroId: 10401, star: 6, level: 40, stage: 1 });
/**
 * Replaces the whole combat record of hero 7 and merges nothing, so an attribute from an earlier
 * call is gone unless it is given again.
 */
const fights = (values: Partial<SFightAttribute>): void => {
  const fightAttr = record(SFightAttribute, values);
  Cache.role.roleCombatDataDict.set(7, record(SRoleCombatData, { roleId: 7, fightAttr }));
};

beforeAll(async () => {
  await openWidgets();
  // Nobody counts as a hero of the stele until a test replaces this object.
  Cache.stele = { isCreateRole: () => false } as never;
  // The package is read from the build output, so the assets have to be built before these tests
  // can run.
  UIPackage.addPackage(readFileSync('build/assets/fui/ui/Hero.bin', 'utf8'));
  // Has to come before the first window is created, so that its list rows are made as these
  // classes and have the fields the tests read.
  UIExtensionManager.offer({
    Common: [HeroGodEquipChooseItem],
    Hero: [
      HeroStarSucceedItem,
      HeroEquipReplaceItem,
      HeroUpStageAttrItem,
      HeroAttrItem,
      HeroAdditionItem,
      HeroGodEquipMaskCell,
      HeroGodEquipRefineItem,
      HeroGodEquipReplaceItem,
      HeroGodEquipShowItem,
      HeroGodEquipSlotItem,
      HeroTalentItem,
      HeroTalentUpCostItem,
      HeroTalentUpSkillItem,
    ],
  });
  // The proxy is offered first, because the next line spies on one of its methods.
  GameProxy.offer({ player: PlayerProxy });
  vi.spyOn(GameProxy.player, 'getNextStageAttr').mockReturnValue();
  // Whatever id is asked for, the answer is the shared hero.
  vi.spyOn(Cache.player, 'getRole').mockReturnValue(role);
});

test('an attribute that came with the star grows from nothing, and moves no other', () => {
  fights({ attack: 100, critRate: 300 });
  // Taken before the second call of fights, so it holds an attack of 100 and no life at all.
  const attributes = Cache.hero.attributesOf(role);
  fights({ maxLife: 900, attack: 150, critRate: 300 });
  const window = new HeroStarSucceedWindow();
  window.show({ before: role, attributes });
  const rows = window.view.attrList.children as HeroStarSucceedItem[];
  const texts = rows.map(({ view }) => [view.txt_name.text, view.txt_value!.text, view.txt_valueNext!.text]);
  // A critRate of 300 reads as 3%, so the raw number counts ten-thousandths. Life was missing
  // before, which has to show as 0 and not as an empty text.
  expect(texts).toEqual([
    ['生命', '0', '900'],
    ['攻击', '100', '150'],
    ['暴击率', '3%', '3%'],
  ]);
});

// The last column holds functions because this table is built while tests are being collected,
// before beforeAll has run. Skills and items are made inside the test instead.
test.each([
  ['a talent', '材料不足', HeroTalentUpWindow, 'btn_up', () => ({ skillInfo: new SkillInfo(TALENT) })],
  ['a refining', '金币不足', HeroGodEquipRefineWindow, 'btn_refine', () => ({ itemData: owned(REFINED) })],
] as const)("whoever can't pay for %s reads %s", (_, words, Window, button, about) => {
  const roll = vi.spyOn(notices, 'roll').mockReturnValue();
  const window = new Window();
  window.show({ role, ...about() });
  press((window.view as unknown as Record<string, GButton>)[button]!);
  expect(roll).toHaveBeenLastCalledWith(words);
});

// What limits the offer in each row: money for 3 levels gives 3; from 28 at stage 0 it ends after
// 2, at level 30; from 31 with plenty of money it ends at 5; without any money it is still 1.
test.each([
  [25, 0, 3, 3],
  [28, 0, 99, 2],
  [31, 1, 99, 5],
  [81, 3, 0, 1],
])('at level %i of stage %i, who can pay for %i levels is offered %i at once', (level, stage, paid, offered) => {
  // Joins the costs of the levels to be paid: from level 25 with 3 paid, those of 25, 26 and 27.
  const costs = Array.from({ length: paid }, (_, i) => [...HeroConfig.getLevelConsume(level + i)]).flat();
  const sMoney: Record<number, number> = {};
  // Several levels can ask for the same currency, so amounts are added up per id; plain assignment
  // would keep the last one alone.
  for (const [id, amount] of costs) sMoney[id] = (sMoney[id] ?? 0) + amount;
  // The purse holds exactly the sum, so in the row with 0 paid levels it is empty.
  Cache.role.money.sMoney = sMoney;
  expect(Cache.hero.getMaxUpgradeLevel(level, stage)).toBe(offered);
});

// The same index 3 means star 8 in the first window and star 3 in the second, as their lists offer
// different stars. The last column tells whether the filter sheet stays open after the choice.
test.each([
  ['a hero', HeroGodEquipReplaceWindow, 'list_item', 'grp_level', 8, true],
  ['a plan', HeroGodEquipSlotEditWindow, 'list_candidatePieces', 'grp_level', 3, false],
] as const)('the third star of the list filters the pieces for %s', (_, Window, list, sheet, star, isStillOpen) => {
  // One piece for each star: the ids come out as 610011, 610031 and 610081.
  carry(...[1, 3, 8].map((itemLevel) => owned(610001 + itemLevel * 10)));
  const window = new Window();
  window.show({ role, type: 1, slot: 1 });
  const view = window.view as unknown as Record<string, GButton & GList>;
  press(view.btn_level!);
  view.list_level!.selectedIndex = 3;
  const shown = (view[list]!.data as ItemData[]).map(({ itemLevel }) => itemLevel);
  expect([shown, view[sheet]!.visible]).toEqual([[star], isStillOpen]);
});

test("a press on the name of a plan's hero shows that hero", () => {
  // Plan 1 is in use by the shared hero, which is why the first row has a name to press.
  Cache.hero.roleMech = record(SRoleMech, { slotNum: 3, usingPlan: { 1: role.roleId } });
  const entityId = new Identity(1, 1, 1, 1);
  Cache.role.entityId = entityId;
  // The body is replaced, so the press is recorded but opens nothing.
  const raise = vi.spyOn(Dispatcher, 'raise').mockReturnValue();
  const window = new HeroGodEquipSlotWindow();
  window.show({ role });
  // Tweens that began with the opening run on before the click is sent through the stage.
  Tween.advance(1000);
  stage.click((window.view.list_plans.getChildAt(0) as HeroGodEquipSlotItem).view.txt_user);
  expect(raise).toHaveBeenLastCalledWith(LocalEventName.CommonViewHero, entityId, role.roleId);
  // A later test spies on raise without giving it a body, so this empty one must not stay in
  // place.
  raise.mockRestore();
});

test("the pen beside a plan's name lets the player write another one", () => {
  Cache.hero.roleMech = record(SRoleMech, { slotNum: 3 });
  const window = new HeroGodEquipSlotWindow();
  window.show({ role });
  const { view } = window.view.list_plans.getChildAt(0) as HeroGodEquipSlotItem;
  const focus = vi.spyOn(view.input_planName, 'focus').mockReturnValue();
  press(view.btn_editName);
  expect(focus).toHaveBeenCalledOnce();
});

test('a plan is called empty when it holds no piece, also if those it had were taken apart', () => {
  const piece = owned(REFINED);
  carry(piece);
  // Plan 1 holds a carried piece, plan 2 names a uid that is not in the bag, and plan 3 has no
  // entry. The last two have to read alike.
  Cache.hero.roleMech = record(SRoleMech, { slotNum: 3, plan: { 1: [piece.uid], 2: [piece.uid + 1] } });
  const window = new HeroGodEquipChooseWindow();
  window.show({ role, data: [1, 2, 3].map((plan) => ({ role, plan })), uids: [] });
  const rows = window.view.list_targetPlans.children as HeroGodEquipChooseItem[];
  expect(rows.map(({ view }) => view.txt_planName.text)).toEqual(['方案1', '方案2(无)', '方案3(无)']);
});

test('a piece that is bought while the page is open is pointed out at its place', () => {
  // The bag starts empty, so the page opens with nothing to point out.
  carry();
  const page = new HeroGodEquipPanel(PackNameEnum.Hero);
  // A page is shown here without the window that would hold it, so the test gives it a name and a
  // parent itself.
  page.viewName = 'HeroGodEquipPanel';
  page.setParent(LayerManager.UI_Popup);
  page.show({ role });
  // Spied on after the page was shown, so calls made while it opened are not counted.
  const point = vi.spyOn(RedTipUtil, 'setCompRedTip');
  carry(owned(REFINED));
  // The bag is filled before the event goes out, because the page has to find the new piece when
  // it hears of the change.
  Dispatcher.event(NetEventName.PackItemsUpdate);
  // Calls that switch a mark off are left out. Exactly one may switch a mark on, and it has to be
  // at the first place.
  expect(point.mock.calls.filter(([, isShown]) => isShown)).toEqual([[page.view.item_1, true]]);
});

test.each([
  [1, true],
  [4, false],
])('the stage after %i opens a skill: %s', (stage, opens) => {
  const window = new HeroUpgradeWindow();
  window.show({ role: record(TPlayerRole, { ...role, stage }) });
  // The window and the cache have to agree: the skill is visible exactly when the cache has one
  // for the next stage.
  expect([window.view.nextSkillItem.visible, !!Cache.hero.upStageSkillInfo]).toEqual([opens, opens]);
});

test('copies of the worn piece are no choice', () => {
  const [first, second] = ItemConfig.getItemsByType(2, 1).map(({ id }) => owned(id));
  // The same item as the first piece in the bag but with a uid of its own, which makes the one in
  // the bag a copy.
  const worn = record(SPlayerItem, { itemUid: 1, itemId: first!.id });
  Cache.pack.itemPack.setbag([first!.data, second!.data] as never);
  const window = new HeroEquipReplaceWindow();
  window.show({ role, equipType: 1, itemData: new ItemData(worn) });
  const uids = (window.view.list_equip.data as ItemData[]).map(({ uid }) => uid);
  // The worn piece leads the list, its copy is left out, and the different piece stays.
  expect(uids).toEqual([1, second!.uid]);
});

test('a weapon that has grown is offered with what it gives at its level, and can be put on', () => {
  const id = HeroMoNengUtil.tongYongEquip!.id;
  // The uid equals the level, so the uid sent at the end tells which of the two weapons was put
  // on.
  const weapon = (level: number) => record(SPlayerItem, { itemUid: level, itemId: id, extend: `{"level":${level}}` });
  Cache.pack.itemPack.setbag([weapon(1), weapon(5)]);
  const window = new HeroEquipReplaceWindow();
  window.show({ role, equipType: MONENG.slot });
  const rows = window.view.list_equip.children as HeroEquipReplaceItem[];
  // The weapon of level 5 gives 540 and comes before the one of level 1 with 300, although the bag
  // holds them the other way round.
  expect(rows.map(({ view }) => view.txt_attr.text)).toEqual(['生命：540', '生命：300']);

  // also in its tool-tip
  const { itemData: data, extData } = rows[1]!.view.baseItem;
  const tip = ToolTipManager.show({ type: ToolTipTypeEnum.MoNengEquip, data, extData }) as ToolTipMoNengEquip;
  Cache.player.addRole(role);
  const equip = vi.spyOn(GameProxy.player, 'equip').mockReturnValue();
  // Despite its name, this button is the one that puts the weapon on in this tool-tip.
  press(tip.view.btn_cancel);
  expect(equip).toHaveBeenCalledWith(role.roleId, { [MONENG.slot]: 1 });
});

test("of equal weapons a hero's own comes before one for anybody", () => {
  const own = 271401;
  // The hero's own weapon is carried last, so coming out first can't be due to its place in the
  // bag.
  carry(owned(HeroMoNengUtil.tongYongEquip!.id), owned(own));
  expect(Cache.hero.equipsFor(MONENG.slot, role.heroId)[0]!.itemId).toBe(own);
});

test('whoever has no weapon for a hero is led to one that fits him', () => {
  // Watched without a replaced body, so the event still takes its usual way.
  const raised = vi.spyOn(Dispatcher, 'raise');
  carry();
  const window = new HeroEquipReplaceWindow();
  window.show({ role, equipType: MONENG.slot });
  window.view.txt_goGet.event('click');
  // The first two arguments are cut off, which leaves the panel and the data it opens with.
  expect(raised.mock.lastCall?.slice(2)).toEqual([PanelType.ItemGetWindow, { itemId: 270001 }]);
});

test('a weapon that was taken apart is no choice any more', () => {
  const [first, second] = ItemConfig.getItemsByType(2, 1).map(({ id }) => owned(id));
  carry(first!, second!);
  const window = new HeroEquipReplaceWindow();
  window.show({ role, equipType: 1 });
  // A call of carry replaces what was carried before, so the first piece is gone while the window
  // still lists it.
  carry(second!);
  Dispatcher.event(NetEventName.PackItemsUpdate);
  expect((window.view.list_equip.data as ItemData[]).map(({ uid }) => uid)).toEqual([second!.uid]);
});

test('the hero of another player shows its own attributes, whatever its number', () => {
  fights({ attack: 100 });
  // The player himself gets number 3, so a hero with playerId 4 belongs to somebody else.
  Cache.role.playerInfo = record(TPlayer, { playerId: 3 });
  const window = new HeroAttrWindow();
  // The roleId is 7 both times. With the player's own number the combat data counts and gives 100;
  // with a foreign one the totalAttrs that came with the hero count and give 777.
  const attackOf = (playerId: number): number => {
    window.updateAll({ role: record(TPlayerRole, { ...role, playerId, totalAttrs: '{"1":777}' }) });
    return (window.view.list_attrBase.data as AttrInfo[])[0]!.value;
  };
  window.show({ role });
  expect([attackOf(3), attackOf(4)]).toEqual([100, 777]);
});

// Both rows hold two vouchers for six stars. With one hero of four stars beside them there is no
// call; two real heroes of six stars bring it, so vouchers alone must not light the dot.
test.each([
  ['vouchers', [4], 0],
  ['heroes', [4, 6, 6], 1],
])('%s for all that a raise takes call the player to it: %i', (_, stars, isCalled) => {
  const hero = record(TPlayerRole, { roleId: 8, heroId: 10401, star: 9 });
  // Numbers start at 9, so that none of them equals the raised hero's 8.
  const others = stars.map((star, i) => record(TPlayerRole, { roleId: 9 + i, heroId: 10401, star }));
  Cache.player.roles = [hero, ...others];
  vi.spyOn(Cache.player, 'isLocked').mockReturnValue(false);
  // Costs in items always count as paid here, which leaves the heroes to decide.
  vi.spyOn(RewardUtil, 'isEnoughConsume').mockReturnValue(true);
  Cache.pack.itemPack.setbag([owned(SIX_STARS, 2).data] as never);
  expect(Cache.hero.checkStarRedTip(hero)).toBe(isCalled);
});

// The third row gives no roleId, as when a talent is merely displayed; it must not read as
// affordable although the costs are covered.
test.each([
  ['one that a hero may choose', 'affordable', { roleId: 7 }, false],
  ['one that he has already', 'recommended', { roleId: 7 }, true],
  ['one that is only shown', 'recommended', {}, false],
])('of talents that can be paid, %s is marked as %s', (_, label, reader, isLearned) => {
  // Payment is possible in all three rows, so the label depends on the reader and on what was
  // learned.
  vi.spyOn(RewardUtil, 'isEnoughConsume').mockReturnValue(true);
  vi.spyOn(Cache.skill, 'isLearnedSkillSeries').mockReturnValue(isLearned);
  const item = UIPackage.createObject('Hero', 'HeroTalentItem') as HeroTalentItem;
  item.setData(heroTalentTable.where({ series: TALENT, level: 1 })[0]!, 0, 1, { career: 1, ...reader });
  expect(item.view.c_label.selectedPage).toBe(label);
});

test('nobody is sent to collect anything for one who leaves again', () => {
  // Every hero now counts as one that the stele made, and none as sitting in a slot.
  Cache.stele = { isCreateRole: () => true, isRoleInSlot: () => false } as never;
  const told = vi.spyOn(notices, 'roll').mockReturnValue();
  const page = new HeroStarPanel(PackNameEnum.Hero);
  page.viewName = 'HeroStarPanel';
  page.show({ role });
  press(page.view.btn_upStar);
  // The notice has to name the hero's limited time and not what is missing for the star.
  expect(told.mock.lastCall).toEqual(['限时英雄无法升星']);
  const talent = new HeroTalentUpWindow();
  talent.show({ role, index: 1, skillInfo: new SkillInfo(TALENT) });
  press(talent.view.btn_up);
  expect(told.mock.lastCall).toEqual(['限时英雄无法更改天赋']);
  // Levels are on offer, so the missing dots below can't come from having nothing to buy.
  vi.spyOn(Cache.hero, 'getMaxUpgradeLevel').mockReturnValue(5);
  const levels = new HeroUpgradePanel(PackNameEnum.Hero);
  levels.viewName = 'HeroUpgradePanel';
  levels.show({ role });
  const { btn_upLevel, btn_upLevelOnekey, txt_barred } = levels.view;
  expect(txt_barred.text).toBe('限时英雄无法升级');
  // A red dot would be a child with this name; null means that the button has none.
  expect([btn_upLevel, btn_upLevelOnekey].map((button) => button.getChild('__redPoint__'))).toEqual([null, null]);
});

test('whoever has enough heroes for a star is led to choose them', () => {
  Cache.stele = { isCreateRole: () => false, isRoleInSlot: () => false } as never;
  const told = vi.spyOn(notices, 'roll').mockReturnValue();
  const opened = vi.spyOn(ViewManager, 'showView').mockReturnValue();
  // one of his kind and one of his race are wanted, and the first of these would do for both
  const [hero, twin, mate] = [10401, 10401, 10402].map((heroId, i) =>
    record(TPlayerRole, { roleId: 70 + i, heroId, star: 4, level: 1 }),
  );
  // The twin fits both demands but can be spent once, so the first press has to be refused.
  Cache.player.roles = [hero!, twin!];
  const page = new HeroStarPanel(PackNameEnum.Hero);
  page.viewName = 'HeroStarPanel';
  page.show({ role: hero! });
  press(page.view.btn_upStar);
  expect([told.mock.lastCall, opened.mock.calls.length]).toEqual([['英雄数量不足'], 0]);
  Cache.player.addRole(mate!);
  press(page.view.btn_upStar);
  // The first argument of showView is the module, the second the panel.
  expect(opened.mock.lastCall?.[1]).toBe(PanelType.HeroStarSelectWindow);
});

test("answers about one hero's comments leave those of the next one on the screen", () => {
  // Callbacks are collected here and run after the window has moved on to another hero, as with a
  // slow server.
  const answers: ((...results: unknown[]) => void)[] = [];
  const { hero } = GameProxy;
  // Answered at once, with the hero's id as the number of likes, so the like text tells whose data
  // is on the screen.
  vi.spyOn(hero, 'getHeroComment').mockImplementation((id, done) =>
    done({ mark: 0 } as never, { popular: id, cmtNum: 0 } as never, []),
  );
  for (const method of ['upvoteHero', 'commentHero'] as const)
    vi.spyOn(hero, method).mockImplementation((...asked: unknown[]) => {
      // The two methods take their callback at different places, so it is found by its type. For
      // commentHero that is done, which comes before refused.
      answers.push(asked.find((each) => typeof each === 'function') as () => void);
    });
  vi.spyOn(notices, 'roll').mockReturnValue();
  vi.spyOn(Cache.player, 'getRoleByHeroId').mockReturnValue(role);
  const window = new HeroCommentWindow();
  window.show();
  window.updateAll(HeroConfig.getById(10401)!);
  const { btn_like, btn_send, inputTextField, txt_like } = window.view;
  inputTextField.text = '晨星';
  for (const button of [btn_like, btn_send]) press(button);
  window.updateAll(HeroConfig.getById(10201)!);
  // Without this check the loop below could run over nothing and the test would still pass.
  expect(answers).toHaveLength(2);
  // The late answers bring 1 as the number of likes, which must not replace the 10201 of the hero
  // shown now.
  for (const answer of answers) answer({}, { popular: 1 });
  expect([txt_like.text, btn_like.visible]).toEqual(['10201', true]);
});
