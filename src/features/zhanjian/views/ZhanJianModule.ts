/*
 * Runs the main warship screen: the list of ships, the model of the chosen one, and either the
 * price to unlock it or the tabs to develop it. Choosing another ship first opens its first tab or
 * leaves the tabs, and then redraws texts, model and red dots from the Cache. Changes from the
 * server arrive as events that lead to the same redraw, so the answer to an unlock only has to
 * celebrate and pass the news on.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { AudioManager } from '#core/device/AudioManager';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { ZhanJianSkillRow } from '#core/tables/t_zhan_jian_skill';
import type { ZhanJianUpgradeRow } from '#core/tables/t_zhan_jian_upgrade';
import { Color } from '#core/values/Color';
import { type PointerEvent2D, stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { ItemConfig } from '#rules/items/ItemConfig';
import type { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { PLAY_BONUSES } from '#rules/warships/playBonuses';
import { ZhanJianConfig } from '#rules/warships/ZhanJianConfig';
import { ZhanJianUtil } from '#rules/warships/ZhanJianUtil';
import type { ZhanJianItem as ItemFields, Main, ZhanJianSkillItem as SkillFields } from '#ui/fields/ZhanJian';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule, type TabData } from '#ui/views/BaseTabModule';
import { TabButtonItem } from '#widgets/cells/listCells';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { tellMissing } from './costs';
import { showShip } from './showShip';
import { ZhanJianJingLianPanel } from './ZhanJianJingLianPanel';
import { ZhanJianSkillPanel } from './ZhanJianSkillPanel';
import { ZhanJianStarPanel } from './ZhanJianStarPanel';
import { ZhanJianUpgradePanel } from './ZhanJianUpgradePanel';

const EFFECT_TIME = 2000;
const RAISED = ['UI_shengji_01', 'UI_shengji_02'];
/** Milliseconds that their burst takes. Automatic steps are faster, and would make it flicker. */
const BURST = 700;
const UNLOCKED = 'UI_zjyfcg_01';
const DOT_INSET = 40;

/**
 * What a list can tell its ships beyond their rows. Without it a ship shows its own state from the
 * Cache.
 */
interface CellLook {
  /** Set in the list of a relation: whether the ship has the star that it needs. */
  isActive?: boolean;
  /**
   * Counts only together with `isActive`; otherwise the ship's own stars are shown.
   */
  star?: number;
  /**
   * Only false hides the dot; when left out, the Cache decides.
   */
  red?: boolean;
}
/** A ship with its stars. */
export class ZhanJianItem extends ListRenderer<number | ZhanJianUpgradeRow, ItemFields> {
  override setData(given: number | ZhanJianUpgradeRow, _index?: number, _length?: number, look: CellLook = {}): void {
    super.setData(given);
    // A bare ship id is looked up at level 1, which is enough because only type and name are read.
    const row = typeof given === 'number' ? ZhanJianConfig.getUpgradeCfg(given, 1) : given;
    if (!row) return;
    const { type, name } = row;
    const { view } = this;
    const { isActive, star = 0, red } = look;
    view.c_lock.selectedPage = isActive || Cache.zhanjian.isUnLock(type) ? 'unlocked' : 'locked';
    view.starCount.star = isActive ? star : Cache.zhanjian.getStarLevel(type);
    view.txt_starName.text = isActive ? Lang.get('{0}星.{1}', star, name) : '';
    // The type ends the file name: ship 3 loads 140003.png.
    view.loader_warship.url = URLManager.getImgUrl(`14000${type}.png`, PackNameEnum.ZhanJian);
    RedTipUtil.setCompRedTip(this, red === false ? 0 : Cache.zhanjian.isRedByZhanJianId(type));
  }
}
/**
 * Adds nothing to its base, but gives the tab button of this package a class that can be
 * registered.
 */
export class ZhanJianTabItem extends TabButtonItem {}

/** The effect of a level of the ship's skill; grey until the level is reached. */
export class ZhanJianSkillItem extends ListRenderer<ZhanJianSkillRow, SkillFields> {
  override setData(row: ZhanJianSkillRow): void {
    super.setData(row);
    // Only the first attribute is shown. A row without one leaves the texts as they were.
    const [info] = AttrUtil.parseByAttributes(row.teamAttributes);
    if (!info) return;
    const isReached = Cache.zhanjian.getSkillLevel(row.type) >= row.level;
    // Colours for the level, the name and the value. With the skill at level 3, rows 1 to 3 are
    // coloured and the later ones grey.
    const [level, name, value] = isReached
      ? [Color.White, Color.Color_15, Color.Color_12]
      : ['#999999', '#999999', '#999999'];
    this.view.txt_skillLevel.text = HtmlUtil.addColor(Lang.get('技能{0}级：', row.level), level);
    this.view.txt_bonus.text =
      HtmlUtil.addColor(Lang.get('全队') + info.name, name) + HtmlUtil.addColor(`+${info.attrValue}`, value);
  }
}

/** The warships, one at a time: the price to unlock it, or the tabs to develop it. */
export class ZhanJianModule extends BaseTabModule<Main> {
  protected override className = {
    [PanelType.ZhanJianUpgradePanel]: ['ZhanJianUpgradePanel', ZhanJianUpgradePanel],
    [PanelType.ZhanJianStarPanel]: ['ZhanJianStarPanel', ZhanJianStarPanel],
    [PanelType.ZhanJianSkillPanel]: ['ZhanJianSkillPanel', ZhanJianSkillPanel],
    [PanelType.ZhanJianJingLianPanel]: ['ZhanJianJingLianPanel', ZhanJianJingLianPanel],
  } as BaseTabModule['className'];
  /**
   * The level 1 rows, one for a ship. Their order is that of the list and of the arrows.
   */
  private ships: readonly ZhanJianUpgradeRow[] = [];
  /**
   * Type of the ship that is shown; 0 until `openTab` finds one, and `refresh` draws nothing until
   * then.
   */
  private ship = 0;
  /**
   * What unlocking the shown ship takes, kept by `showNeeds` so that `unlock` can say what is
   * missing.
   */
  private cost?: ItemData;
  /**
   * Name of the model on display. `refresh` runs at each change of the bag and shows a model only
   * when the name differs; `onHide` empties it because the model is cleared there too.
   */
  private model = '';
  /** When a raised ship shone last. */
  private shone = Number.NEGATIVE_INFINITY;

  constructor() {
    super(ModuleType.ZhanJian, PackNameEnum.ZhanJian);
  }
  override initOptUI(): void {
    super.initOptUI();
    const { view } = this;
    this.loadBg('zhanjianBg.jpg');
    this.ships = ZhanJianConfig.getUpgradeCfgByLevel(1);
    view.zhanjianList.data = this.ships;
    view.zhanjianList.on('clickItem', this, () =>
      this.choose((view.zhanjianList.selectedData as ZhanJianUpgradeRow).type),
    );
    // a drag turns the ship wherever it begins in the upper half of the screen
    view.on('down', this, (event: PointerEvent2D) => {
      // A press on the model itself already reaches it and would arrive twice if passed on. On a
      // stage 1200 high, presses down to 600 count.
      if (event.target !== view.modelScene && event.stageY <= stage.height / 2) view.modelScene.event('down', event);
    });
    view.btnLeft.onClick(this, () => this.step(-1));
    view.btnRight.onClick(this, () => this.step(1));
    view.btn_unlock.onClick(this, this.unlock);
    const open = (panel: PanelType.ZhanJianRelationWindow) => () =>
      ViewManager.showView(ModuleType.ZhanJian, panel, this.ship);
    view.btn_relation.onClick(this, open(PanelType.ZhanJianRelationWindow));
    view.btn_remould.onClick(this, () =>
      ViewManager.showView(ModuleType.ZhanJian, PanelType.ZhanJianRemouldWindow, this.ship),
    );
    view.btn_skin.onClick(this, () =>
      ViewManager.showView(ModuleType.ZhanJian, PanelType.ZhanJianSkinWindow, this.ship),
    );
  }
  override getTabListDefaultItem(): string {
    return URLManager.getPkgResUrl(PackNameEnum.ZhanJian, 'ZhanJianTabItem');
  }
  /** Empty, since the red dots of the tabs depend on the ship that is shown. */
  override regComp(): void {}
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ZhanJianInfoUpdate, this, this.refresh);
    this.addAutoNetEvent(NetEventName.HandupQuickFinish, this, this.refresh);
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, this.showDots);
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.refresh);
    // An unlock needs more than a redraw: `change` also opens the first tab, which a locked ship
    // does not have.
    this.addAutoLocalEvent(LocalEventName.ZhanjianUnlock, this, this.change);
    this.addAutoLocalEvent(LocalEventName.ZhanJianUpSucceed, this, this.shine);
  }
  /** Opens with a ship that has a red dot. */
  override openTab(data: TabData | null): void {
    // If the Cache names no ship, the first of the list is taken; with an empty list it stays 0.
    this.ship = Cache.zhanjian.openZhanJianId || (this.ships[0]?.type ?? 0);
    if (this.ship) this.change();
    // Has to follow `change`, which opens the first tab itself and would replace the one that was
    // asked for.
    if (data?.tabType && this.curType) this.setIndex(data.tabType);
  }
  override setIndex(type: PanelType): void {
    // A page keeps its last ship when it is given none, so the current one goes along with each
    // switch of tabs.
    super.setIndex(type, { zhanjianId: this.ship, isForceTab: true });
    this.showDots();
  }
  override onHide(data?: unknown): void {
    this.ui3dEffect.clearModel3d();
    this.model = '';
    super.onHide(data);
  }

  private choose(type: number): void {
    // Without this, a press on the ship that is already shown would throw the player back to the
    // first tab.
    if (type === this.ship) return;
    this.ship = type;
    this.change();
  }
  private step(by: number): void {
    // Beyond either end there is no row and nothing happens: from place 0, a step of -1 reads
    // index -1 and gets undefined.
    const next = this.ships[this.ships.findIndex(({ type }) => type === this.ship) + by];
    if (next) this.choose(next.type);
  }
  /** Opens the first tab for another ship, or for one that was just unlocked. */
  private change(): void {
    const { zhanjianList } = this.view;
    const place = this.ships.findIndex(({ type }) => type === this.ship);
    zhanjianList.setSelectedIndex(place);
    zhanjianList.scrollToView(place);
    if (Cache.zhanjian.isUnLock(this.ship)) this.setIndex(PanelType.ZhanJianUpgradePanel);
    else {
      // A locked ship has nothing to develop, so the open page is left and no tab button stays
      // selected.
      this.tabs.leave();
      this.tabs.buttons.setSelectedIndex(-1);
    }
    this.refresh();
  }
  private refresh(): void {
    const { view, ship } = this;
    if (!ship) return;
    const isUnlocked = !!Cache.zhanjian.isUnLock(ship);
    view.c_active.selectedPage = isUnlocked ? 'unlocked' : 'locked';
    const refined = Cache.zhanjian.getJingLianLevel(ship) ?? 0;
    const suffix = refined ? HtmlUtil.addColor(Lang.get('【精炼+{0}级】', refined), Color.Color_17) : '';
    view.zjNameTxt.text = (ZhanJianConfig.getUpgradeCfg(ship, 1)?.name ?? '') + suffix;
    if (isUnlocked) this.showBonuses();
    else this.showNeeds();
    const model = Cache.zhanjian.modelOf(ship);
    if (model && model !== this.model) showShip(this.ui3dEffect, model, view.modelScene);
    this.model = model;
    const isFirst = ship === this.ships[0]?.type;
    view.btnLeft.enabled = !isFirst;
    view.btnRight.enabled = isFirst || ship !== this.ships.at(-1)?.type;
    this.showDots();
  }
  private showBonuses(): void {
    const { view, ship } = this;
    // A ship without such a bonus gets an empty text, which also hides the picture behind
    // `img_bonus`.
    const text = PLAY_BONUSES[ship]?.text ?? '';
    view.txt_bonus.text = text;
    view.img_bonus.visible = !!text;
    view.list_skillBonuses.data = Cache.zhanjian.getZhanJianSkillAdd(ship);
  }
  private showNeeds(): void {
    const { view, ship } = this;
    // The row for star 0 holds the price of unlocking, and the first skill row serves as the
    // preview.
    const row = ZhanJianConfig.getStarCfg(ship, 0);
    const [cost] = RewardUtil.parseConsumeToItemDatas(row?.cost);
    const [skill] = ZhanJianConfig.getSkillByType(ship);
    // Set before the check below, so that `unlock` does not name the price of the ship that was
    // shown before.
    this.cost = cost;
    if (!cost || !skill) return;
    // The bar sets the items held against those needed: 12 of 30 leaves it at 12 with a maximum of
    // 30.
    view.bar_unlockItemsHeld.max = cost.itemAmount;
    view.bar_unlockItemsHeld.value = ItemUtil.getItemCount(cost.id);
    // `parseInt` stops at the first character that is not a digit, so a text such as '12_30' would
    // name source 12 only. If none is found, the name stays empty.
    const source = ItemConfig.getItemGetById(Number.parseInt(cost.getSystem, 10))?.name ?? '';
    view.txt_unlockItemSource.text = Lang.get('可在{0}获得', source);
    const info = new SkillInfo(skill.skillId);
    view.skillItem.skillInfo = info;
    view.skillItem.showLevel = false;
    view.txt_lockedWarshipName.text = Lang.get(info.tSkill?.name ?? '');
    view.txt_lockedWarshipDesc.text = ZhanJianUtil.getSkillText(skill);
  }
  private unlock(): void {
    const { ship, cost } = this;
    // The same test lights the red dot of the button, so a press without a dot ends in the message
    // about what is missing.
    if (!Cache.zhanjian.isCanUnlock(ship)) {
      if (cost) tellMissing([cost]);
      return;
    }
    GameProxy.zhanjian.unLockZhanJian(ship, () => {
      notices.roll(Lang.get('解锁成功'));
      this.play(UNLOCKED);
      // The new state is in the Cache before the answer, so `change` finds the ship unlocked and
      // opens its first tab.
      Dispatcher.raise(LocalEventName.ZhanjianUnlock);
      AudioManager.playUISound('zhanjian_unlock_success');
    });
  }
  private shine(): void {
    // The first burst passes because `shone` starts at minus infinity. With steps at 0, 300 and
    // 800 ms it plays at 0 and 800; the one at 300 is dropped and does not move `shone`.
    if (timer.now - this.shone < BURST) return;
    this.shone = timer.now;
    this.play(...RAISED);
  }
  private play(...effects: string[]): void {
    for (const name of effects) this.ui3dEffect.addEffect3d(name, this.view.scene, EFFECT_TIME);
  }

  /**
   * Reads the dots of the list, buttons, arrows and tabs afresh from the Cache. It runs after each
   * redraw and switch of tabs, and alone when a mission changes.
   */
  private showDots(): void {
    const { view, ship, ships } = this;
    const { zhanjian } = Cache;
    // An arrow is red when a ship on its side is. The sides are told by comparing types while
    // `step` goes by place, so the rows have to be in rising order of type for the two to agree.
    const isRed = (fits: (type: number) => boolean): boolean =>
      ships.some(({ type }) => fits(type) && zhanjian.isRedByZhanJianId(type));
    // The cells work out their own dots in `setData`, so they have to be drawn again.
    view.zhanjianList.redraw();
    RedTipUtil.setCompRedTip(view.btn_unlock, zhanjian.isCanUnlock(ship));
    RedTipUtil.setCompRedTip(view.btn_remould, zhanjian.isRemould(ship));
    RedTipUtil.setCompRedTip(view.btn_skin, zhanjian.isSkinRed());
    RedTipUtil.setCompRedTip(view.btn_relation, zhanjian.isRelationRedById(ship));
    RedTipUtil.setCompRedTip(
      view.btnLeft,
      isRed((type) => type < ship),
    );
    RedTipUtil.setCompRedTip(
      view.btnRight,
      isRed((type) => type > ship),
    );
    // Matched to the tabs by index below: upgrade, stars, skill, refining. A tab that is added or
    // moved needs the same change here.
    const dots = [
      zhanjian.isUpgradeZhanJian(ship),
      zhanjian.isStarZhanJian(ship),
      zhanjian.isUpgradeSkill(ship),
      zhanjian.isJingLianZhanJian(ship),
    ];
    this.tabs.types.forEach((type, i) => {
      const button = this.tabs.button(type);
      const isOpen = this.isOpenPanelType(type);
      // A tab that is not open gets no dot, even if its step is possible. On a button 160 wide the
      // dot sits at x 120.
      if (button) RedTipUtil.setCompRedTip(button, isOpen && dots[i]!, { x: button.width - DOT_INSET, y: 0 });
    });
  }
}
