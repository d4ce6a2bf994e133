/*
 * Draws the top of the campaign's screen, in full while the party marches and reduced during a
 * battle. `updateAll` settles the mode first and then draws the parts; later each event redraws
 * just the parts it concerns, reading the caches again. Two loops of one second, started only
 * outside a battle, keep the income bonus and the online reward counting. The shortcuts and the
 * online reward both depend on `isInCopy`, while `isReady` remembers whether the glow is on, so
 * that it is added or removed only on a change.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { Color } from '#core/values/Color';
import { MathUtil } from '#core/values/MathUtil';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { getChapterPath } from '#rules/campaign/CheckpointConfig';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { ENERGY } from '#rules/copies/voyages';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { CHAPTERS, chapterTasks, SHOWN_FROM } from '#rules/warships/chapterTasks';
import { ModuleButtonManager } from '#ui/controllers/ModuleButtonManager';
import type { TopIconItem as CellFields, Top } from '#ui/fields/Fight';
import { redDots } from '#ui/hooks/redDots';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { openShortcuts, type Shortcut } from '#widgets/shortcuts';
import { ChapterWay } from './ChapterWay';

const READY = 'UI_tsdj_saoguang_01';
/**
 * The width of the energy picture when the tank is full.
 */
const ENERGY_WIDTH = 116;
/** How many passed checkpoints the small map shows. */
const BEHIND = 3;
/**
 * Together with `BEHIND` this cuts a window of at most six places out of the chapter's path.
 */
const AHEAD = 2;
/** How far the party stands from the small map's corner. */
const CORNER = 30;
/** Shortcuts that are also shown during a battle. */
const IN_COPY = [8, 2, 3];
/** The last reward of the warship's tasks, shown on their button. */
const SHIP_PART = 25904;
const SHIP_PARTS = 50;

export class TopIconItem extends ListRenderer<Shortcut, CellFields> {
  override initOptUI(): void {
    // The data is read at the press and not when the handler is set, so a cell that was given
    // another shortcut since then acts for the new one.
    this.onClick(this, () => this.getData()!.press());
  }
  override setData(shortcut: Shortcut): void {
    super.setData(shortcut);
    // Asked for once, since the same text fills the title and decides which page the cell shows. A
    // shortcut without `tip` or `dot` gets neither.
    const tip = shortcut.tip?.() ?? '';
    // Lets a cell be found in the list by its shortcut's type.
    this.name = String(shortcut.type);
    this.icon = URLManager.getImgUrl(`icon/${shortcut.type}.png`, PackNameEnum.Fight);
    this.title = tip;
    this.view.txt_name.text = Lang.get(shortcut.name);
    this.view.c.selectedPage = tip ? 'tip' : 'noTip';
    RedTipUtil.setCompRedTip(this, shortcut.dot?.() ?? 0);
  }
}

/** The upper part of the campaign's screen: shortcuts, a small map, and the next reward for time spent in the game. */
export class FightTopView extends BaseModule<Top> {
  /**
   * Whether the glow is on the online reward now; `countOnline` compares with it before touching
   * the effect.
   */
  private isReady = false;
  private isInCopy = false;
  /**
   * Made in `initOptUI`, since it needs parts of the finished view; nothing may draw the map
   * before that.
   */
  private way!: ChapterWay;

  constructor() {
    super(null, PackNameEnum.Fight, 'Top');
  }
  override initOptUI(): void {
    const { smallMap, heroRoadPanel, btn_voyage, machineStoryBtn, btn_online } = this.view;
    const { picture } = smallMap.mapView;
    ModuleButtonManager.reg(btn_voyage, ModuleType.Voyage);
    ModuleButtonManager.reg(machineStoryBtn, ModuleType.MachineStory);
    redDots.attach(ModuleType.MachineStory, machineStoryBtn);
    // The path is drawn 5 wide, and the checkpoints between the milestones at 0.7 of their size.
    this.way = new ChapterWay(picture, picture.way, 5, 0.7);
    smallMap.on('click', this, () => ViewManager.showView(ModuleType.Handup, PanelType.MapChapterScroll));
    heroRoadPanel.on('click', this, () => ViewManager.showView(ModuleType.ChapterTask, PanelType.ChapterTaskWindow));
    btn_online.onClick(this, () => ViewManager.showView(ModuleType.OnlineReward));
  }
  override addListenerOnShow(): void {
    const { AddActivity, DelActivity, DailyAcitivetyInfo, PlayerLevelUpdate, OnlineRewardLevelUpdate } = NetEventName;
    const { HandupPassRewardInfo, HandupInfoUpdate, HandupQuickCount, ZhanJianInfoUpdate } = NetEventName;
    const { RechargeInfo, LimitSerialLottery } = NetEventName;
    // What is open, and the tips and dots of the shortcuts, may depend on other features, so the
    // news of several of them refill the icons.
    const news = [AddActivity, DelActivity, DailyAcitivetyInfo, PlayerLevelUpdate, HandupPassRewardInfo];
    for (const event of [...news, RechargeInfo, LimitSerialLottery]) this.addAutoNetEvent(event, this, this.fillIcons);
    this.addAutoLocalEvent(LocalEventName.FirstRechargeInfo, this, this.fillIcons);
    this.addAutoNetEvent(HandupInfoUpdate, this, this.showMarch);
    this.addAutoNetEvent(HandupQuickCount, this, this.showBonus);
    this.addAutoNetEvent(ZhanJianInfoUpdate, this, this.showHeroRoad);
    this.addAutoLocalEvent(LocalEventName.MissionStatusUpdate, this, () => {
      // Unlike the redraws above, these two are handed to the timer and do not run inside the
      // event.
      timer.callLater(this, this.fillIcons);
      timer.callLater(this, this.showHeroRoad);
    });
    // a level may open it
    for (const event of [OnlineRewardLevelUpdate, PlayerLevelUpdate])
      this.addAutoNetEvent(event, this, this.showOnline);
    for (const event of [NetEventName.VoyageInfoUpdate, NetEventName.MoneyUpdate])
      this.addAutoNetEvent(event, this, this.showVoyage);
  }
  override updateAll(data?: { copy: boolean } | null): void {
    // Has to come first, because `fillIcons` and `countOnline` read it below. Opening without data
    // counts as no battle.
    this.isInCopy = !!data?.copy;
    this.view.c.selectedPage = this.isInCopy ? 'copyMode' : 'idleMode';
    this.showMarch();
    this.showOnline();
    // The time spent in the game is asked for during a battle as well, until the last reward has
    // been claimed.
    if (!Cache.onlineReward.isAllClaimed) GameProxy.onlineReward.onlineReward(Cache.onlineReward.id);
    // The energy and both loops belong to the idle page, so a battle stops here.
    if (this.isInCopy) return;
    this.showVoyage();
    // Unlike the loop in the quick battle window, this one runs on after a bonus has ended, so a
    // bonus that starts later appears within a second.
    timer.loop(1000, this, this.showBonus);
    this.showBonus();
    timer.loop(1000, this, this.countOnline);
  }
  /**
   * Redraws what depends on how far the party has come: the tip of the pass rewards, the small
   * map, and the tasks that open at a certain checkpoint.
   */
  private showMarch(): void {
    this.fillIcons();
    this.showMap();
    this.showHeroRoad();
  }
  private fillIcons(): void {
    const shortcuts = openShortcuts();
    // Filtering keeps the order in which the shortcuts come; the order of `IN_COPY` has no effect.
    this.view.list_icon.data = this.isInCopy ? shortcuts.filter(({ type }) => IN_COPY.includes(type)) : shortcuts;
  }

  /** Shows how full the tank is, and whether a voyage has ended. */
  private showVoyage(): void {
    const { btn_voyage } = this.view;
    const { voyage } = Cache;
    const energy = ItemUtil.getItemCount(ENERGY);
    btn_voyage.title = MathUtil.formatNum(energy);
    // The share is cut at 1: 50 of 100 gives a width of 58, while 150 of 100 stays at 116.
    btn_voyage.img_energy.width = ENERGY_WIDTH * Math.min(1, energy / voyage.maxEnergy);
    RedTipUtil.setCompRedTip(btn_voyage, voyage.checkRedTip() > 0);
  }
  /** Shows the party's next checkpoints on a part of the chapter's map. */
  private showMap(): void {
    const { tcheckpoint } = Cache.handup;
    const { smallMap } = this.view;
    // Until the checkpoint is known, the map is left as it is.
    if (!tcheckpoint) return;
    const { id, checkpoint } = tcheckpoint;
    const { picture } = smallMap.mapView;
    smallMap.title = CopyConfig.getCheckpointName(id);
    picture.loader_map.url = URLManager.getImgUrl('bg_1.jpg', PackNameEnum.Map);
    const path = getChapterPath(tcheckpoint);
    // Checkpoints count from 1 and the path from 0, so this is the party's index and also the
    // number of passed checkpoints. At checkpoint 5 it is 4: indices 1 to 6 are drawn, and those
    // below 4 are marked as passed.
    const at = checkpoint - 1;
    this.way.draw(path, at, at - BEHIND, at + AHEAD);
    const place = path[at];
    // If the path has no such place, the map keeps its position.
    if (!place) return;
    const { width, height } = smallMap.mapView;
    const { scaleX: scale } = picture;
    // the picture's edge stays out of sight
    const within = (wanted: number, least: number): number => Math.min(0, Math.max(wanted, least));
    // The shift puts the party `CORNER` from the edge, as far as the picture reaches. At scale
    // 0.5, a place at 400 wants 30 - 200 = -170, but a picture 600 wide in a view of 200 allows no
    // less than 200 - 300 = -100, so -100 is used. A place at 20 wants 20 and is cut to 0. A
    // picture smaller than the view stays at 0.
    picture.setXY(
      within(CORNER - place.x * scale, width - picture.width * scale),
      within(CORNER - place.y * scale, height - picture.height * scale),
    );
  }
  /** Shows how many of the chapter's warship tasks are done. */
  private showHeroRoad(): void {
    // There is no chapter while the warship's info is absent or the party stands before
    // `SHOWN_FROM`, and `currentChapter` may give none either. In each case the other page is
    // shown and the panel is left alone.
    const chapter =
      Cache.zhanjian?.zhanjianInfo && Cache.handup.id >= SHOWN_FROM ? Cache.zhanjian.currentChapter : undefined;
    const { c_zhanjian, heroRoadPanel } = this.view;
    c_zhanjian.selectedPage = chapter ? 'shown' : 'heroRoad';
    if (!chapter) return;
    const { txt_tip, baseItem, bar_road } = heroRoadPanel;
    const [done, all] = [Cache.zhanjian.getChapterTaskPro(chapter), chapterTasks(chapter).length];
    // The text names the last of all chapters as the goal, while the bar below counts the tasks of
    // the current one.
    txt_tip.text = Lang.get('完成英雄之路第{0}章', `<font color='${Color.Yellow}'>${CHAPTERS.at(-1)}</font>`);
    baseItem.itemData = new ItemData(SHIP_PART, SHIP_PARTS);
    baseItem.enableToolTip = false;
    bar_road.max = all;
    bar_road.value = done;
    bar_road.title = `${done}/${all}`;
    RedTipUtil.setCompRedTip(bar_road, Cache.zhanjian.isRedChapter());
  }
  /** Shows the temporary income bonuses. */
  private showBonus(): void {
    const seconds = (Cache.handup.bufferEndTime - ClockManager.inst.nowMillisecond) / 1000;
    const { btn_idleBonusBuff } = this.view;
    btn_idleBonusBuff.visible = seconds > 0;
    if (seconds > 0) btn_idleBonusBuff.title = DateUtil.formatTime(Math.ceil(seconds));
  }

  private showOnline(): void {
    const { btn_online } = this.view;
    const item = Cache.onlineReward.getNextItemData();
    // Hidden when no reward is left or the feature is not open yet; a new level can change that,
    // so level events lead here too.
    btn_online.visible = !!item && ModuleUtil.isModuleOpen(ModuleType.OnlineReward, null, false);
    btn_online.item.itemData = item;
    btn_online.item.enableToolTip = false;
    // Comes after `visible` is set, because the countdown reads it.
    this.countOnline();
  }
  private countOnline(): void {
    const { btn_online, png_canGet } = this.view;
    const { next, time } = Cache.onlineReward;
    // During a battle this stays false, so neither the mark nor the glow appears there. Otherwise,
    // with 300 seconds needed and 240 spent, the text counts the 60 that are left; at 300 the text
    // goes and the mark and glow come.
    const isReady = !this.isInCopy && btn_online.visible && !!next && time >= next.seconds;
    png_canGet.visible = isReady;
    btn_online.txt_time.text = next && !isReady ? DateUtil.formatTime(next.seconds - time) : '';
    // The loop gets here each second. Without this return the effect would be added or removed
    // again at each tick.
    if (isReady === this.isReady) return;
    this.isReady = isReady;
    if (isReady) this.ui3dEffect.addEffect3d(READY, btn_online.item);
    else this.ui3dEffect.removeEffect3d(READY);
  }
  override onHide(): void {
    // Neither loop ends by itself, so without these two calls they would keep updating a hidden
    // view.
    timer.clear(this, this.countOnline);
    timer.clear(this, this.showBonus);
    super.onHide();
  }
}
