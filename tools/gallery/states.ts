/*
 * Builds samples of the interface from fixed data: boards that show many small widgets side by
 * side, and windows and tooltips that are opened singly. The exported table maps a name to a
 * function, and a sample comes into being when its function is called. Call prepare before that,
 * since it fills the shared cache with the bag, balances and hero to which the sample numbers are
 * matched. Small widgets are created and filled by make or cell and then placed and labelled by
 * board, while windows pass through opened and tooltips through tip.
 */
import { Cache } from '#core/cache/Cache';
import { dressShowTable } from '#core/tables/t_dress_show';
import { heroTable } from '#core/tables/t_hero';
import { ClockManager } from '#core/time/ClockManager';
import { Color } from '#core/values/Color';
import type { GComponent as LibraryComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { GTextField } from '#engine/interface/GTextField';
import { record } from '#net/records';
import '#game/families';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { Tween } from '#engine/stage/Tween';
import { SPlayerItem } from '#protocol/bag';
import { SMiniPlayer } from '#protocol/cards';
import { SFriend } from '#protocol/friend';
import { TPlayerRole, TPlayerSkill } from '#protocol/playerrows';
import { SPlayerRankInfo } from '#protocol/pvp';
import { AttrInfo } from '#rules/heroes/AttrInfo';
import { SkillConfig, type SkillInfo } from '#rules/heroes/SkillConfig';
import { ItemData } from '#rules/items/ItemData';
import { ToolTipTypeEnum } from '#rules/items/ItemUtil';
import { Toplist } from '#rules/ranks/Toplist';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { GComponent } from '#ui/parts/GComponent';
import { Alert } from '#ui/views/Alert';
import type { BaseGUIView } from '#ui/views/BaseGUIView';
import { LayerManager } from '#ui/views/LayerManager';
import type { NumberInput, NumberInput2 } from '#widgets/bars/NumberInput';
import type { ProgressBar } from '#widgets/bars/ProgressBar';
import type { ProgressBarCommon } from '#widgets/bars/ProgressBarCommon';
import { BarLabelType, type UIProgressBar, UIProgressBarType } from '#widgets/bars/UIProgressBar';
import type { BaseItem } from '#widgets/cells/BaseItem';
import type { EnoughItem, MoneyIcon } from '#widgets/cells/costRows';
import type { HeroGodEquipItem } from '#widgets/cells/godCells';
import type { HeroContainertem, HeroItem, HeroItem1, HeroItem3 } from '#widgets/cells/HeroItem';
import type { HeroModel } from '#widgets/cells/HeroModel';
import type { PhyleIconList } from '#widgets/cells/listCells';
import type { PlayerAvatarItem } from '#widgets/cells/playerCells';
import type { Rank3Panel } from '#widgets/cells/rankCells';
import type { SkillItem } from '#widgets/cells/SkillItem';
import type { StarList, StarListSmall } from '#widgets/cells/starRows';
import type { TimerButton, TimerText } from '#widgets/cells/timers';
import { FightAddView } from '#widgets/popups/FightAddView';
import { HeroAlert } from '#widgets/popups/HeroAlert';
import { HeroGetWindow, ItemGetWindow } from '#widgets/popups/ItemGetWindow';
import { ModuleDescWindow } from '#widgets/popups/ModuleDescWindow';
import { RewardViewWindow } from '#widgets/popups/RewardViewWindow';
import { AdvanceSucceedWindow, UpgradeSucceedWindow } from '#widgets/popups/successWindows';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { Tip } from '#widgets/Tip';
import { askDecompose } from '#widgets/tooltips/askDecompose';
import { type ToolTipData, ToolTipManager, ToolTipSouceEnum } from '#widgets/tooltips/ToolTipManager';
import '#widgets/widgets';

const WIDTH = 720;
/**
 * Serves both as the margin at the edges of a board and as the room between two things in a row.
 */
const GAP = 18;
/**
 * All sample roles carry this id, and prepare files the learned skills under it, so both must use
 * the same constant. Some equipment below also derives its bag type from it: 1000 + 7 = 1007.
 */
const ROLE = 7;

// ---- who plays

const stack = (itemId: number, itemNum = 1, more: Partial<SPlayerItem> = {}): SPlayerItem =>
  record(SPlayerItem, { itemUid: itemId, itemId, itemNum, bagType: 1, ...more });
/**
 * The stack behind it uses the item id as its unique id as well, so two samples of one kind share
 * that id unless `more` sets another. Fields in `more` also override the amount and bag type 1.
 */
const item = (id: number, amount = 1, more?: Partial<SPlayerItem>): ItemData => new ItemData(stack(id, amount, more));
const role = (heroId: number, level: number, star: number): TPlayerRole =>
  record(TPlayerRole, { roleId: ROLE, heroId, level, star, combat: 128_560 });
/**
 * This one record stands for the player's hero in the cache and in the samples, so a change to its
 * level, star or hero id shows in many of them.
 */
const hero = role(10505, 180, 7);

/**
 * The extra properties of an item travel as JSON text in `extend`, hence the stringify here and in
 * the next two constants.
 */
const weapon = { extend: JSON.stringify({ level: 9, star: 0 }) };
/**
 * The list `sk` stays empty here because skill ids depend on a hero; runeWith puts them in and
 * keeps the attributes.
 */
const rune = { extend: JSON.stringify({ sk: [], atr: { attr: { 1: { 1: 120, 5: 350 } } } }) };
/**
 * Stage 2 comes with two entries in `stageAttr`, under the keys 1 and 2; keep them in step when
 * the stage is changed.
 */
const god = {
  extend: JSON.stringify({
    stage: 2,
    stageAttr: { 1: { f: { first: 2, second: 1 }, s: 6200 }, 2: { f: { first: 1, second: 4 }, s: 8800 } },
  }),
};

/** A bag, balances and a hero, so that some costs can be paid and others can't. */
export function prepare(): void {
  // Comes first, because the lines below write into the parts of the cache.
  Cache.init();
  ClockManager.inst.nowMillisecond;
  // The amounts decide which costs can be paid. The costs board asks for 20,000 of 110030001,
  // which this balance of 1,234,567 covers.
  Cache.role.money.sMoney = { 110010001: 12_345, 110030001: 1_234_567 };
  // Of 304201 there are 36: a cost of 20 can be paid, while costs of 50 and 200 can't. Changing
  // this number can make the names on the costs board untrue.
  Cache.pack.itemPack.setbag([stack(308001, 900), stack(304201, 36), stack(410101, 25), stack(270001, 1)]);
  Cache.player.roles = [hero];
  // Just the first two skills count as learned. The skills board names its entries by the same
  // limit, `i < 2`, so the two numbers have to change together.
  const learned = SkillConfig.getSkillInfos(heroTable.get(hero.heroId)?.skills).slice(0, 2);
  for (const { skillId } of learned)
    Cache.skill.getRoleSkillMap(ROLE).set(skillId, record(TPlayerSkill, { roleId: ROLE, skillId }));
}

// ---- boards of small things

type Dress<T> = (widget: T) => void;
/**
 * The type T is the caller's word and isn't checked against the widget that `name` yields, and the
 * `!` has no effect at run time, so a mistyped name shows up only when the result is used. A width
 * is set before `dress` runs, so that `dress` works on the final size; 0 counts as no width.
 */
function make<T>(name: string, dress?: Dress<T>, width?: number): LibraryComponent {
  const widget = FuiUtil.createComponent(PackNameEnum.Common, name)!;
  if (width) widget.width = width;
  dress?.(widget as unknown as T);
  return widget;
}
/**
 * For widgets with a setData method; others need make and a function that sets their properties.
 * The index matters where a widget looks different by position, as with the three empty equipment
 * slots, which pass 0, 1 and 2.
 */
const cell = (name: string, data: unknown, options?: unknown, index = 0): LibraryComponent =>
  make<{ setData(...all: unknown[]): void }>(name, (each) => each.setData(data, index, 1, options));

function caption(text: string, color: string, size: number): GTextField {
  const field = new GTextField();
  field.setup({ font: 'ruizi', size, color });
  field.text = text;
  return field;
}

/** Puts all things on one board, each with its name. */
function board(heading: string, things: Record<string, GObject>): GObject {
  const all = new GComponent();
  // The first row starts at 56 to leave room for the heading, which stands at 14.
  let [x, y, tallest] = [GAP, 56, 0];
  all.addChild(caption(heading, Color.Color_17, 24)).setXY(GAP, 14);
  for (const [name, thing] of Object.entries(things)) {
    const label = caption(name, '#9ca9c0', 15);
    // The wider of thing and label counts, so that long names don't run into the next one. A thing
    // of 40 with a label of 90 takes 90, and the next starts 108 further on.
    const width = Math.max(thing.width, label.width);
    // Starts a new row when the right edge would pass 703, one more than the margin at 702. Things
    // 120 wide start at 18, 156, 294, 432 and 570; a sixth would reach from 708 to 828 and so
    // wraps. A thing too wide for any row still gets placed: if it is the first, `tallest` is 0
    // and y stays as it is.
    if (x + width > WIDTH - GAP + 1) {
      x = GAP;
      y += tallest;
      tallest = 0;
    }
    all.addChild(thing).setXY(x, y);
    all.addChild(label).setXY(x, y + thing.height + 6);
    x += width + GAP;
    // The label begins 6 below the thing, so the 42 leave 36 for the label itself and the space
    // before the next row.
    tallest = Math.max(tallest, thing.height + 42);
  }
  // The height is known only now; `tallest` adds the last row, which no wrap has added to y.
  all.setSize(WIDTH, y + tallest);
  return all;
}

/** Messages, caught on their way up. */
function toasts(texts: Record<string, string>): Record<string, GObject> {
  for (const text of Object.values(texts)) Tip.roll(text);
  // Takes the last children of the layer, as many as there are texts. This relies on each roll
  // adding exactly one line at the end before it returns; otherwise names and lines would no
  // longer match.
  const lines = LayerManager.UI_Lock.children.slice(-Object.keys(texts).length);
  for (const line of lines) {
    // The running animations have to end before the opacity is set, or they could go on to move or
    // fade the line while it stands on the board.
    Tween.clearAll(line);
    line.alpha = 1;
  }
  // Keys and values of one object come in the same order, so the line at position i belongs to the
  // name at position i.
  return Object.fromEntries(Object.keys(texts).map((name, i) => [name, lines[i]!]));
}

// ---- windows

function opened(view: BaseGUIView, data?: unknown): GObject {
  // Every window gets the same panel id, whatever its class, and gets it before show, so that it
  // is there while the window opens.
  view.uuid = PanelType.ItemGetWindow;
  view.show(data as never);
  return view;
}
/**
 * Returns a function, so the tooltip opens only when its state is asked for. The arguments,
 * however, are worked out at once, while this module loads and before prepare can run. Entries
 * whose data come from tables or from runeWith are therefore wrapped in one more function, which
 * puts that off too.
 */
const tip =
  (type: ToolTipTypeEnum, data: unknown, more: Partial<ToolTipData> = {}) =>
  (): GObject =>
    ToolTipManager.show({ type, data, ...more })!;
const { Pack, Role, None } = ToolTipSouceEnum;
const T = ToolTipTypeEnum;

/**
 * The constructor takes no added value here, so it is assigned afterwards; left out, it is 0.
 */
const attribute = (code: number, value: number, add = 0): AttrInfo =>
  Object.assign(new AttrInfo(0, code, value), { addValue: add });
/**
 * For a hero that the table lacks, undefined is passed on instead of failing at this point.
 */
const skillsOf = (heroId: number): SkillInfo[] => SkillConfig.getSkillInfos(heroTable.get(heroId)?.skills);
const player = (name: string, online: number): SMiniPlayer =>
  record(SMiniPlayer, {
    name,
    online,
    level: 58,
    sex: 1,
    combat: 1_285_600,
    dressShows: { 1: 110301, 2: 20002 },
  });
/**
 * The time is counted back from the clock at the moment of the call: 30 hours away gives now minus
 * 108,000,000 milliseconds. With 0 it is the present moment.
 */
const friend = (name: string, online: number, hoursAway = 0): SFriend =>
  record(SFriend, {
    miniPlayer: player(name, online),
    offlineDt: ClockManager.inst.nowMillisecond - hoursAway * 3_600_000,
  });

/** Every state that a player can meet, by name. */
export const states: Record<string, () => GObject> = {
  // The amounts grow tenfold with each quality, from 1 for the first to 1,000,000 for the seventh,
  // so the row also shows how short and long numbers fit into a cell.
  items: () =>
    board('BaseItem', {
      empty: cell('BaseItem', null),
      ...Object.fromEntries(
        [801001, 212001, 301001, 302001, 302002, 110010001, 821010].map((id, i) => [
          `quality ${i + 1}`,
          cell('BaseItem', item(id, 10 ** i)),
        ]),
      ),
      'one, shown': cell('BaseItem', item(303001), { isShowOneNum: true }),
      fragment: cell('BaseItem', item(410301, 25)),
      'any race': cell('BaseItem', item(404005, 3)),
      'to be used': cell('BaseItem', item(504001, 1), { toolTipSource: Pack }),
      special: cell('BaseItem', item(357005, 2)),
      equipment: cell('BaseItem', item(215301)),
      weapon: cell('BaseItem', item(275507, 1, weapon)),
      greyed: make<BaseItem>('BaseItem', (each) => {
        each.itemData = item(302001);
        each.setIconGray(true);
      }),
    }),
  equipment: () =>
    board('EquipItem, HeroGodEquipItem, MoneyIcon', {
      ...Object.fromEntries([0, 1, 2].map((slot) => [`empty ${slot + 1}`, cell('EquipItem', null, null, slot)])),
      worn: cell('EquipItem', 231001),
      ...Object.fromEntries(
        [1, 2, 3, 4].map((slot) => [
          `slot ${slot}`,
          make<HeroGodEquipItem>('HeroGodEquipItem', (e) => (e.type = slot)),
        ]),
      ),
      refined: cell('HeroGodEquipItem', item(612105, 1, god)),
      plain: cell('HeroGodEquipItem', item(610011)),
      currency: make<MoneyIcon>('MoneyIcon', (each) => (each.moneyId = 110010001)),
    }),
  // The cells are given different kinds of data on purpose: a role, a bare hero id such as 10301,
  // an item, or null for an empty place.
  heroes: () =>
    board('HeroItem 1 to 3, HeroContainertem', {
      owned: cell('HeroItem', hero),
      'of the table': cell('HeroItem', 10301),
      fighting: make<HeroItem>('HeroItem', (each) => {
        each.role = role(10401, 60, 11);
        each.label = 1;
      }),
      'to be added': cell('HeroItem', null, { isShowAdd: true }),
      greyed: make<HeroItem>('HeroItem', (each) => {
        each.role = hero;
        each.setGrayedIcon(true);
        each.setGrayedStarList(true);
      }),
      card: cell('HeroItem2', hero, { isShowBar: true }),
      'card, chosen': cell('HeroItem2', hero, { selectHandler: () => true }),
      'with name': cell('HeroItem3', hero),
      'to pick': cell('HeroItem1', hero),
      'an item': cell('HeroItem1', item(357005)),
      picked: make<HeroItem1>('HeroItem1', (each) => {
        each.setData(10401);
        each.select = true;
      }),
      'one more': cell('HeroItem1', null, { isShowAdd: true }),
      locked: make<HeroItem3>('HeroItem3', (each) => {
        each.setData(hero);
        each.lock = true;
      }),
      'closed slot': cell('HeroContainertem', null),
      'free slot': make<HeroContainertem>('HeroContainertem', (each) => (each.isOpen = true)),
      'full slot': cell('HeroContainertem', hero),
    }),
  figure: () => board('HeroModel', { captain: make<HeroModel>('HeroModel', (each) => (each.heroId = hero.heroId)) }),
  // The hero is passed along as the options of each cell, since a skill info alone doesn't say
  // whose skill it is. Only the first two were entered as learned by prepare.
  skills: () =>
    board('SkillItem, SkillItem1, BuffItem', {
      ...Object.fromEntries(
        skillsOf(hero.heroId).map((info, i) => [
          `${i < 2 ? 'learned' : 'not yet'} ${i + 1}`,
          cell('SkillItem', info, hero),
        ]),
      ),
      open: cell('SkillItem', skillsOf(10401)[0]),
      'without level': make<SkillItem>('SkillItem', (each) => {
        each.skillInfo = skillsOf(10401)[1];
        each.showLevel = false;
      }),
      ready: cell('SkillItem1', skillsOf(10401)[0]),
      none: cell('SkillItem1', undefined),
      buff: cell('BuffItem', 'assets/icon/buff/burn.png'),
    }),
  stars: () =>
    board('StarList, StarListSmall', {
      ...Object.fromEntries(
        [0, 3, 5, 7, 10, 12].map((star) => [
          `${star} stars`,
          make<StarList>('StarList', (each) => {
            each.isShowBg = true;
            each.star = star;
          }),
        ]),
      ),
      ...Object.fromEntries(
        [4, 8, 15].map((star) => [`${star}, small`, make<StarListSmall>('StarListSmall', (e) => (e.star = star))]),
      ),
    }),
  attributes: () =>
    board('AttrItem 1 to 5, AttrTxtItem', {
      AttrItem: cell('AttrItem', attribute(1, 3860, 355)),
      AttrItem1: cell('AttrItem1', attribute(0, 12_850)),
      AttrItem2: cell('AttrItem2', attribute(5, 1250, 300)),
      AttrItem3: cell('AttrItem3', attribute(2, 860, 45), { isShowAddValue: true }),
      AttrItem4: cell('AttrItem4', attribute(3, 120)),
      AttrItem5: cell('AttrItem5', attribute(4, 15_000)),
      AttrTxtItem: cell('AttrTxtItem', attribute(10, 450)),
    }),
  // The first two entries and the `CostItem1` ones name just what is needed, so what is owned has
  // to come from the cache. The `EnoughItem` ones carry their own words and numbers and don't
  // follow the bag.
  costs: () =>
    board('MoneyItem, CostItem, EnoughItem', {
      enough: cell('MoneyItem', { id: 110030001, needCount: 20_000 }),
      short: cell('MoneyItem', { id: 304201, needCount: 50 }),
      words: cell('MoneyItem', { id: 110010001, text: '免费' }),
      'item, enough': cell('CostItem1', item(304201, 20), true),
      'item, short': cell('CostItem1', item(304201, 200), true),
      'need only': cell('CostItem1', item(304201, 200), false),
      'text, enough': make<EnoughItem>('EnoughItem', (e) => (e.data = { preStr: '强化石 ', content: '36/20' })),
      'text, short': make<EnoughItem>('EnoughItem', (e) => {
        e.data = { preStr: '强化石 ', content: '6/20', ownNum: 6, needNum: 20 };
      }),
    }),
  bars: () =>
    board('ProgressBar, ProgressBarCommon, UIProgressBar', {
      'a third': make<ProgressBar>('ProgressBar', (bar) => bar.setValue(10, 30, 0)),
      'with words': make<ProgressBar>('ProgressBar', (bar) => {
        bar.setTitleFormat('当前充值：{0}/98');
        bar.setValue(60, 98, 0);
      }),
      full: make<ProgressBar>('ProgressBar', (bar) => {
        bar.isMax = true;
        bar.setValue(1, 3);
      }),
      common: make<ProgressBarCommon>('ProgressBarCommon', (bar) => {
        bar.customData = 'titleType=0';
        bar.max = 30;
        bar.value = 12;
      }),
      masked: make<UIProgressBar>('UIProgressBar', (bar) => {
        bar.labelType = BarLabelType.Current_Over_Total;
        bar.setStyle('ui://Common/bar_gold', 'ui://Common/bar_bg', 300, 24, 0, 0, UIProgressBarType.Mask);
        bar.setValue(18, 30);
      }),
    }),
  numbers: () =>
    board('NumberInput, NumberInput2, InputTextField', {
      steps: make<NumberInput>('NumberInput', (each) => (each.value = 11)),
      'with a slider': make<NumberInput2>('NumberInput2', (each) => {
        each.max = 50;
        each.value = 20;
      }),
      empty: make('InputTextField'),
    }),
  // Five looks, each off and on, make ten tabs. The empty look gives the plain name
  // `TabButtonItem`, the others add their number; flatMap turns the five pairs into one list of
  // entries.
  buttons: () =>
    board('TabButtonItem, PhyleIconList, TimerButton, TimerText', {
      ...Object.fromEntries(
        ['', 1, 2, 3, 4].flatMap((look) =>
          [false, true].map((selected) => [
            `tab ${look}${selected ? ', on' : ''}`,
            make<LibraryComponent & { selected: boolean; setData(data: unknown): void }>(
              `TabButtonItem${look}`,
              (tab) => {
                tab.setData({ text: '装备' });
                tab.selected = selected;
              },
            ),
          ]),
        ),
      ),
      races: make<PhyleIconList>('PhyleIconList', (list) => list.setCompRedTip(2, 1)),
      ready: make<TimerButton>('TimerButton', (each) => (each.isYellow = true)),
      waiting: make<TimerButton>('TimerButton', (each) => each.start(75)),
      'time left': make<TimerText>('TimerText', (each) => each.start(9378, '剩余 ')),
      'something waits': make<LibraryComponent>('BtnGold', (button) => {
        button.title = '领取';
        RedTipUtil.setCompRedTip(button, 5);
      }),
    }),
  // The call inside reaches the function of the same name above, not this property, because keys
  // of an object aren't variables.
  toasts: () =>
    board(
      'Tip',
      toasts({
        short: '进阶成功',
        coloured: '获得 <font color="#ff8610">觉醒石</font> ×20',
        long: '名称需要是2-7字符，不能包含空格，也不能与其他指挥官重复',
      }),
    ),
  players: () =>
    board('PlayerCell, PlayerAvatarItem, PlayerMedalItem, Rank3Panel', {
      'there now': cell('PlayerCell', friend('云海听风', 1)),
      'away for a while': cell('PlayerCell', friend('一个名字很长很长的朋友', 0, 30)),
      avatar: make<PlayerAvatarItem>('PlayerAvatarItem', (each) => (each.miniPlayer = player('', 1))),
      'hero only': make<PlayerAvatarItem>('PlayerAvatarItem2', (each) => (each.heroId = 10401)),
      ...Object.fromEntries([40001, 40002].map((id) => [`medal ${id}`, cell('PlayerMedalItem', id)])),
      ranking: make<Rank3Panel>('Rank3Panel', (panel) =>
        panel.updateRanks(Toplist.Guild, [
          record(SPlayerRankInfo, { rank: 1, miniPlayer: player('云海听风', 1), extra: 128_000_000 }),
          record(SPlayerRankInfo, { rank: 2, miniPlayer: player('晨港老张', 1), extra: 12_345_678 }),
        ]),
      ),
    }),

  'ItemGetWindow, item': () => opened(new ItemGetWindow(), item(304201)),
  'ItemGetWindow, words': () =>
    opened(new ItemGetWindow(), { get: '1#22', desc: '英雄背包已满，可以通过以下方式扩充。' }),
  HeroAlert: () => opened(new HeroAlert(), 1),
  HeroGetWindow: () => opened(new HeroGetWindow()),
  ModuleDescWindow: () =>
    opened(new ModuleDescWindow(), { desc: '1. 每日 5:00 重置挑战次数。<br>2. 击败首领可获得奖励。' }),
  // Six rewards parted by `&`, each an item id and its amount with `#` between them.
  RewardViewWindow: () => opened(new RewardViewWindow(), '304201#1&302001#1&410301#1&110010001#50&215301#1&612105#1'),
  AdvanceSucceedWindow: () => opened(new AdvanceSucceedWindow(), skillsOf(hero.heroId)[0]),
  UpgradeSucceedWindow: () =>
    opened(new UpgradeSucceedWindow(), {
      name: '人族智脑',
      currLv: 58,
      nextLv: 59,
      attrList: [attribute(0, 12_850, 640), attribute(1, 3860, 355), attribute(2, 860, 45)],
    }),
  FightAddView: () => opened(new FightAddView(), { value: 128_560, addValue: 1280 }),
  'Alert, links': () => {
    // The question is opened as a side effect, so the window is fetched from `Alert.instance`
    // right after. The empty function stands for the answer, which does nothing here.
    askDecompose('分解此机甲可获得', [item(332001, 20), item(110030001, 5000)], () => {});
    return Alert.instance!;
  },
  // Should show return nothing, the whole layer of tips stands in, so that the state still yields
  // an object.
  Alert: () => Alert.show('是否消耗 200 钻石重置该英雄？', { noAlertType: 'gallery' }) ?? LayerManager.UI_Tips,

  'ToolTipItem, bag': tip(T.Item, item(410301, 25), { source: Pack }),
  'ToolTipItem, expiring': tip(T.Item, item(504001, 3), { outtime: 90_000 }),
  'ToolTipItem, gift': tip(T.Item, item(501002, 1), { source: Pack }),
  'ToolTipEquip, bag': tip(T.Equip, item(211001), { source: Pack }),
  'ToolTipEquip, worn': tip(T.Equip, item(215301), { source: Role, extData: hero, showRed: true }),
  'ToolTipSkill, growing': () => tip(T.Skill, skillsOf(hero.heroId)[0], { extData: hero })(),
  'ToolTipSkill, locked': () => tip(T.Skill, skillsOf(hero.heroId)[3], { extData: hero })(),
  'ToolTipSkill, plain': () => tip(T.Skill, skillsOf(10401)[0])(),
  'ToolTipRune, bag': () => tip(T.Rune, item(205601, 1, runeWith(hero.heroId)), { source: Pack })(),
  'ToolTipRune, shop': tip(T.Rune, item(205201), { source: None }),
  ToolTipMedal: () => tip(T.Medal, dressShowTable.get(40001))(),
  ToolTipZhanJian: tip(T.ZhanJian, item(120001)),
  'ToolTipMoNengEquip, bag': tip(T.MoNengEquip, item(270001)),
  'ToolTipMoNengEquip, level': tip(T.MoNengEquip, item(275507, 1, { ...weapon, bagType: 1000 + ROLE }), {
    extData: hero,
  }),
  'ToolTipMoNengEquip, star': tip(
    T.MoNengEquip,
    item(275507, 1, { extend: '{"level":20,"star":1}', bagType: 1000 + ROLE }),
    { extData: hero },
  ),
  ToolTipRobot: tip(T.Robot, item(821010)),
  'ToolTipGodEquip, worn': tip(T.GodEquip, item(612105, 1, god), { source: Role, extData: [hero, 1, true, true] }),
  'ToolTipGodEquip, bag': tip(T.GodEquip, item(610011), { source: Pack }),
  ToolTipGodEquipItem: tip(T.GodEquipItem, item(612105)),
};

/**
 * Declared after the table that uses it, which works only because both uses sit inside functions
 * that run later; a direct call in the table would throw while the module loads. The text is
 * parsed, `sk` is replaced by the hero's skill ids, which must follow the spread to win over the
 * empty list, and the result is written as text again.
 */
const runeWith = (heroId: number): Partial<SPlayerItem> => ({
  extend: JSON.stringify({ ...JSON.parse(rune.extend), sk: skillsOf(heroId).map((info) => info.skillId) }),
});
