/*
 * Lets the player browse the skins, activate or star the one in view and put one on. Two numbers
 * drive the window: skin is the one in view, chosen is the unlocked one that btnChange acts on,
 * and they may differ. Server, bag and mission events lead to refresh, which shows the needs of a
 * locked skin or the star of an owned one, then the model, the red dots and the list marks. What
 * is owned or worn is read from Cache.zhanjian.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { ItemRow } from '#core/tables/t_item';
import type { MissionRow } from '#core/tables/t_mission';
import type { ZhanJianFashionRow } from '#core/tables/t_zhan_jian_fashion';
import { ArrayUtil } from '#core/values/ArrayUtil';
import { Color } from '#core/values/Color';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemData } from '#rules/items/ItemData';
import { ItemType } from '#rules/items/ItemType';
import { ItemUtil } from '#rules/items/ItemUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import { showSources } from '#rules/items/showSources';
import { MissionUtil } from '#rules/missions/MissionUtil';
import { chapterTasks } from '#rules/warships/chapterTasks';
import { FIRST_SKIN, LAST_SKIN, ZhanJianConfig } from '#rules/warships/ZhanJianConfig';
import type {
  ZhanJianSkinWindow as Fields,
  ZhanJianSkinItem as SkinFields,
  ZhanJianTaskItem as TaskFields,
} from '#ui/fields/ZhanJian';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { goToWhere, leadsSomewhere } from '#widgets/goToWhere';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { Tip } from '#widgets/Tip';
import { showShip } from './showShip';

const EFFECT = 'UI_zjyfcg_01';
const EFFECT_TIME = 2000;
/**
 * showChoice matches these numbers with the list items by index, so the rows of skinList must come
 * in the same order without gaps.
 */
const SKINS = ArrayUtil.getNumberList(FIRST_SKIN, LAST_SKIN);

/**
 * The first item found stands for the skin; undefined when there is none.
 */
const itemOf = (skin: number): ItemRow | undefined => ItemConfig.getItemsByType(ItemType.Warship, skin)[0];
const isApplied = (skin: number): boolean => Cache.zhanjian.info.equipFashion === skin;
/**
 * One text for each attribute: a name Speed with the value 50 gives Speed+50 with the sign,
 * Speed50 without.
 */
const gainsOf = ({ attributes }: ZhanJianFashionRow, sign = ''): string[] =>
  AttrUtil.parseByAttributes(attributes).map(({ name, attrValue }) => name + sign + attrValue);
/**
 * Empty for a missing row and for one without attributes; the line about the look is then left out
 * too.
 */
function effectText(row?: ZhanJianFashionRow): string {
  if (!row?.attributes.length) return '';
  const gains = HtmlUtil.addColor(gainsOf(row).join(','), Color.Color_12);
  const look = HtmlUtil.addColor(Lang.get('可幻化该战舰外观'), Color.Color_15);
  return `${HtmlUtil.addColor(Lang.get('全战舰提升:'), Color.White)}${gains}<br>${look}`;
}

/** A skin in the list. */
export class ZhanJianSkinItem extends ListRenderer<ZhanJianFashionRow, SkinFields> {
  override setData(row: ZhanJianFashionRow): void {
    super.setData(row);
    const item = itemOf(row.type);
    if (!item) return;
    const { view } = this;
    view.txt_skinItemName.text = item.name;
    view.loader_skinItemIcon.url = URLManager.getIconUrl(item.id);
    view.appliedMark.visible = isApplied(row.type);
    // A skin counts as activated from star 1; star 0 means that the player hasn't got it.
    const isActivated = Cache.zhanjian.getFashionStar(row.type) > 0;
    view.activatedMark.visible = isActivated;
    view.loader_skinItemIcon.grayed = !isActivated;
  }
  mark(isChosen: boolean): void {
    this.view.selectedImg.visible = isChosen;
  }
}

/** One of the missions for the first skin. */
export class ZhanJianTaskItem extends ListRenderer<MissionRow, TaskFields> {
  override initOptUI(): void {
    // Only passes on the mission's id; the window draws the new state when MissionStatusUpdate
    // arrives.
    this.view.btn_canGet.onClick(this, () => Dispatcher.raise(LocalEventName.MissionCommited, this.getData()!.id));
    this.view.btn_go.onClick(this, () => goToWhere(this.getData()?.id ?? 0));
  }
  override setData(row: MissionRow): void {
    super.setData(row);
    const { view } = this;
    const isReady = MissionUtil.hasCompleted(row.id);
    // A completed mission still has its reward waiting, so that state wins, and claimed is only
    // asked after it. Exactly one of the three pages results.
    const isClaimed = !isReady && MissionUtil.hasCommited(row.id);
    view.firstBaseItem.setData(RewardUtil.parseConsumeToItemDatas(row.rewards)[0] ?? null);
    view.c_state.selectedPage = isReady ? 'claimable' : isClaimed ? 'claimed' : 'locked';
    view.btn_go.visible = leadsSomewhere(row.id);
    RedTipUtil.setCompRedTip(view.btn_canGet, isReady);
    const goal = MissionUtil.getTargetCompleteCount(row.id);
    const count = MissionUtil.getShownCount(row.id);
    const shown = HtmlUtil.addColor(
      StringUtil.formatNumber3(count),
      isReady || isClaimed ? Color.Color_12 : Color.Color_16,
    );
    view.txt_task.text = `${Lang.get(row.text)}(${shown}/${StringUtil.formatNumber3(goal)})`;
  }
}

/** Skins for all ships: how to get them, their bonus, and which one is on. */
export class ZhanJianSkinWindow extends BaseWindow<Fields> {
  private skin = FIRST_SKIN;
  /** The unlocked skin that was pressed last. */
  private chosen = 0;
  private model = '';

  constructor() {
    super(PackNameEnum.ZhanJian, 'ZhanJianSkinWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    view.img_bg.url = URLManager.getImgUrl('zhanjianSkinBg.jpg', PackNameEnum.ZhanJian);
    view.btnLeft.onClick(this, () => this.page(-1));
    view.btnRight.onClick(this, () => this.page(1));
    view.btnGo.onClick(this, this.activate);
    view.btnStar.onClick(this, this.addStar);
    view.btnChange.onClick(this, this.change);
    // The rows of star 1 give one entry for each skin; types below FIRST_SKIN are ships, not
    // skins.
    view.skinList.data = ZhanJianConfig.getFashionByStar(1).filter(({ type }) => type >= FIRST_SKIN);
    view.skinList.on('clickItem', this, () => this.choose((view.skinList.selectedData as ZhanJianFashionRow).type));
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ZhanJianInfoUpdate, this, this.refresh);
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, this.refresh);
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, this.refresh);
  }
  override updateAll(): void {
    this.skin = FIRST_SKIN;
    // The worn skin comes first, then the first unlocked one in the order of SKINS, else 0, which
    // hides btnChange.
    this.chosen = SKINS.find(isApplied) ?? SKINS.find((skin) => Cache.zhanjian.getFashionStar(skin)) ?? 0;
    this.refresh();
  }
  override onHide(data?: unknown): void {
    // The name has to go together with the model. If it stayed, refresh would take the model for
    // shown at the next opening and wouldn't add it again.
    this.ui3dEffect.clearModel3d();
    this.model = '';
    super.onHide(data);
  }

  private page(by: number): void {
    // Held between both ends, so a step beyond LAST_SKIN stays on LAST_SKIN.
    this.skin = Math.min(LAST_SKIN, Math.max(FIRST_SKIN, this.skin + by));
    // the button below a skin puts on that one
    if (Cache.zhanjian.getFashionStar(this.skin)) this.chosen = this.skin;
    this.refresh();
  }
  private refresh(): void {
    const { view, skin } = this;
    const star = Cache.zhanjian.getFashionStar(skin);
    const item = itemOf(skin);
    view.c_lock.selectedPage = star ? 'activated' : 'notActivated';
    if (star) this.showStar(star);
    else this.showNeeds();
    view.btnLeft.enabled = skin > FIRST_SKIN;
    view.btnRight.enabled = skin < LAST_SKIN;
    view.zjNameTxt.text = item?.name ?? '';
    // The name of the first way to get the item. A missing link in this chain falls back to id 0
    // or undefined, and the text is then empty.
    const source = ItemConfig.getItemGetById(ItemConfig.getCfg(item?.id ?? 0)?.getSystemList[0] ?? 0)?.name;
    view.descTxt.text = star || skin !== FIRST_SKIN ? (source ?? '') : Lang.get('完成任务激活');
    const model = ZhanJianConfig.getFashionByType(skin)[0]?.model;
    // refresh also runs when items or missions change, so the model is only added again when it
    // differs from the one shown.
    if (model && model !== this.model) {
      showShip(this.ui3dEffect, model, view.scene);
      this.model = model;
    }
    this.showDots();
    this.showChoice();
  }
  private showDots(): void {
    const { view, skin } = this;
    // An arrow gets a dot when isUpgradeStar holds for some skin on its side. If the skins ran
    // from 11 to 14 with 12 in view, the left arrow would ask 11, the right one 13 and 14.
    const isRed = (fits: (other: number) => boolean): boolean =>
      SKINS.some((other) => fits(other) && Cache.zhanjian.isUpgradeStar(other));
    for (const button of [view.btnGo, view.btnStar])
      RedTipUtil.setCompRedTip(button, Cache.zhanjian.isUpgradeStar(skin));
    RedTipUtil.setCompRedTip(
      view.btnLeft,
      isRed((other) => other < skin),
    );
    RedTipUtil.setCompRedTip(
      view.btnRight,
      isRed((other) => other > skin),
    );
  }

  // ---- a skin that the player hasn't yet

  /** The first skin needs missions, the others an item. */
  private get canActivate(): boolean {
    // Each mission must be committed, so one that is completed but not yet claimed still blocks
    // the first skin. For the others a single item is enough.
    const { skin } = this;
    if (skin === FIRST_SKIN) return chapterTasks(skin).every(({ id }) => MissionUtil.hasCommited(id));
    return ItemUtil.getItemCount(itemOf(skin)?.id ?? 0) > 0;
  }
  private showNeeds(): void {
    const { view, skin, canActivate } = this;
    const isForDeeds = skin === FIRST_SKIN;
    view.itemSp.visible = !isForDeeds;
    // For the first skin the button and the mission list take turns: the button appears once the
    // missions are done. For the others it stays, and activate opens the item's sources while the
    // item is missing.
    view.btnGo.visible = !isForDeeds || canActivate;
    view.taskList.visible = isForDeeds && !canActivate;
    if (isForDeeds) view.taskList.data = chapterTasks(skin);
    view.baseItem.setData(new ItemData(itemOf(skin)?.id ?? 0));
    view.lockTxt.text = effectText(ZhanJianConfig.getFashionCfg(skin, 1));
    view.btnGo.title = Lang.get(canActivate ? '激 活' : '前往获取');
  }
  private activate(): void {
    const { skin, canActivate } = this;
    if (!canActivate) {
      showSources(itemOf(skin)?.id ?? 0);
      return;
    }
    GameProxy.zhanjian.activeZhanJianFashion(skin, () => {
      // A star of 0 is read as 1, so the gains are shown even if the cache hasn't got the new star
      // when the answer comes.
      const row = ZhanJianConfig.getFashionCfg(skin, Cache.zhanjian.getFashionStar(skin) || 1);
      if (row) Tip.roll(`${Lang.get('全战舰')}${gainsOf(row, '+').join(' ')}`, Color.Color_12);
      // the player may look at another one by now
      if (skin === this.skin) this.chosen = skin;
      this.showChoice();
      this.ui3dEffect.addEffect3d(EFFECT, this.view.effect, EFFECT_TIME);
    });
  }

  // ---- one that he has

  private showStar(star: number): void {
    const { view, skin } = this;
    // Without a next row the skin is at its top star: the item count is then blank, and the text
    // gives the effect of the present star instead of the next one.
    const next = ZhanJianConfig.getFashionCfg(skin, star + 1);
    const id = itemOf(skin)?.id ?? 0;
    view.starBaseItem.setData(new ItemData(id));
    // A star costs one item, so 3 held read 3/1.
    view.starBaseItem.updateNum(next ? `${ItemUtil.getItemCount(id)}/1` : '');
    view.nameTxt.text = next ? Lang.get('{0}星效果', next.star) : Lang.get('{0}级效果', star);
    view.starDescTxt.text = effectText(next ?? ZhanJianConfig.getFashionCfg(skin, star));
  }
  private addStar(): void {
    const { skin } = this;
    const next = ZhanJianConfig.getFashionCfg(skin, Cache.zhanjian.getFashionStar(skin) + 1);
    // The request has no callback here; the new star is drawn when an update event calls refresh.
    if (!next) notices.roll(Lang.get('已满星'));
    else if (ItemUtil.isEnough(next.itemId, 1, true)) GameProxy.zhanjian.starZhanJianFashion(skin);
  }

  // ---- which one is worn

  private choose(skin: number): void {
    // Moves the view as well, so the pressed skin is both shown and ready for btnChange. A locked
    // skin changes neither number.
    if (Cache.zhanjian.getFashionStar(skin)) this.chosen = this.skin = skin;
    else notices.roll(Lang.get('暂未激活该皮肤'));
    this.refresh();
  }
  private showChoice(): void {
    const { view, chosen } = this;
    view.skinList.redraw();
    // setData doesn't touch the mark of the chosen skin, so it is set on the items after the
    // redraw.
    view.skinList.children.forEach((item, i) => (item as ZhanJianSkinItem).mark(SKINS[i] === chosen));
    view.btnChange.visible = chosen > 0;
    view.btnChange.title = Lang.get(isApplied(chosen) ? '取消幻化' : '幻 化');
  }
  private change(): void {
    const { chosen } = this;
    if (!chosen) return;
    GameProxy.zhanjian.changeZhanJianFashion(chosen, () => {
      // The same request puts a skin on and takes it off. The cache tells which one happened, and
      // only putting it on gives a notice.
      if (isApplied(chosen)) notices.roll(Lang.get('幻化成功'));
      this.showChoice();
    });
  }
}
