/*
 * Draws the entrances of the server's cup, as an arena tab and as a screen, and of the weekly cup.
 * They share helpers that wire the buttons and write standings, dates and countdown, so their
 * layouts must use the same field names. The server's cup is drawn in the callback of its request.
 * The weekly one sends its request without a callback and is drawn from the cache on the like
 * event. While a view is shown, each HourUpdate sends the request again.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { Seconds } from '#core/time/units';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SPlayerRankInfo } from '#protocol/pvp';
import { OVER, RUNNING } from '#rules/cups/cups';
import type { ArenaEntence2Panel as TabFields } from '#ui/fields/Arena';
import type { ChampionEntranceModule as Fields, ChampionTopPlayerItem as ItemFields } from '#ui/fields/Champion';
import type { WeekChampionEntranceModule as WeekFields } from '#ui/fields/WeekChampion';
import { countDown } from '#ui/parts/countDown';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { BaseTabView } from '#ui/views/BaseTabView';
import { helpOf } from '#ui/views/help';
import { heroOfFace, showRank } from '#widgets/cells/showRank';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { type Cup, champion, dayText, weekChampion } from '../cups';
import { arrange } from './ChampionMyPanel';
import { openShop } from './openShop';
import { like, showLikes } from './ranks';

/**
 * The red dot's offset from the top right corner of the like button: on a button 100 wide it sits
 * at x 85, y 0.
 */
const DOT = { x: -15, y: 0 };
/** The size of the second and the third beside the first, in the weekly cup. */
const SMALLER = 7 / 9;

/** One of the three best players, as a figure. */
export class ChampionTopPlayerItem extends ListRenderer<SPlayerRankInfo, ItemFields> {
  constructor(readonly cup: Cup = champion) {
    super();
  }
  override initOptUI(): void {
    const { btn_like } = this.view;
    btn_like.onClick(this, () => {
      // The player is read at the click, since setData may have put another one here after the
      // button was wired.
      if (this.getData()) like(this.cup, btn_like, () => this.getData());
      else notices.roll(Lang.get('当前没有膜拜的玩家'));
    });
  }
  /**
   * Called with undefined for a place nobody holds yet. Every field is then set to its empty form,
   * so nothing stays from a player shown earlier.
   */
  override setData(player: SPlayerRankInfo | undefined, index = 0): void {
    super.setData(player);
    const { heroModel, txt_name, btn_like } = this.view;
    showRank(this, player?.rank ?? 0);
    btn_like.getController('c_gray')!.selectedPage = player ? 'normal' : 'grey';
    heroModel.heroId = player ? heroOfFace(player.miniPlayer.dressShows) : 0;
    txt_name.text = player ? `${player.miniPlayer.name} Lv.${player.miniPlayer.level}` : Lang.get('虚位以待');
    if (player) showLikes(this.cup, btn_like, player);
    else {
      btn_like.title = '0';
      // An empty place looks grey but stays enabled, so that a click still reaches the notice that
      // there is nobody to like.
      btn_like.enabled = true;
    }
    // What follows is for the weekly cup alone; for other cups the scale and the red dot are left
    // untouched.
    if (this.cup !== weekChampion) return;
    heroModel.scale = index ? SMALLER : 1;
    // nobody is called to like himself
    if (player && EntityUtils.isMySelf(player.miniPlayer.entityId)) btn_like.enabled = false;
    // Decided last, because it reads whether the button is still enabled: the player's own figure
    // gets no dot, and neither does an empty place.
    RedTipUtil.setCompRedTip(btn_like, player && btn_like.enabled ? 1 : 0, { x: btn_like.width + DOT.x, y: DOT.y });
  }
}

/**
 * The fields that the entrance layouts have in common. A layout typed otherwise can be passed by a
 * cast, as long as it has these names at runtime.
 */
type Entrance = Pick<
  Fields,
  | 'item_1'
  | 'item_2'
  | 'item_3'
  | 'txt_likeNum'
  | 'txt_stage'
  | 'txt_rank'
  | 'txt_highest_rank'
  | 'txt_time'
  | 'txt_lefttime'
  | 'btn_formation'
  | 'btn_shop'
  | 'btn_rank'
  | 'btn_ok'
>;
/**
 * The part of a cup's info that the shared drawing needs. A rank of 0 means that the player isn't
 * ranked.
 */
interface Standing {
  playerInfo: SPlayerRankInfo[];
  beWorkShip: number;
  rank: number;
  maxRank: number;
}
/**
 * Indexed by the cup's status, so the order of the texts must match the status values; the same
 * holds for the weekly list.
 */
const STATES = ['暂未开启', '进行中', '冠军赛已结束'];
const WEEKLY_STATES = ['暂未开启', '进行中', '周冠军赛已结束'];

function wire(view: Entrance, caller: unknown, cup: Cup, tab: PanelType): void {
  view.btn_formation.onClick(caller, () => arrange(cup));
  view.btn_rank.onClick(caller, () => cup.open('RankWindow'));
  view.btn_ok.onClick(caller, () => ViewManager.showView(cup.module, tab));
}
const LEFT = '（剩余时间：{0}）';
/** Shows the dates of the cup, and counts down to a moment. */
function show(
  view: Entrance,
  { playerInfo, beWorkShip, rank, maxRank }: Standing,
  state: string,
  [begin, end, moment]: readonly [number, number, number],
  words = LEFT,
): void {
  // Each place is set even when fewer than three players are ranked: the missing ones get
  // undefined and show as vacant. The index also tells the weekly cup which figure is the first.
  [view.item_1, view.item_2, view.item_3].forEach((item, i) => {
    item.setData(playerInfo[i], i);
  });
  const none = Lang.get('未上榜');
  view.txt_likeNum.text = String(beWorkShip);
  view.txt_stage.text = Lang.get(state);
  view.txt_rank.text = rank > 0 ? String(rank) : none;
  view.txt_highest_rank.text = maxRank > 0 ? String(maxRank) : none;
  // Gives a text such as 03.02-03.08.
  view.txt_time.text = [begin, end].map((time) => dayText('MM.dd', time)).join('-');
  // countDown is given milliseconds, hence the factor of 1000.
  countDown(view.txt_lefttime, moment * 1000, (left) => {
    view.txt_lefttime.text = Lang.get(words, DateUtil.formatTime(left));
  });
}
/**
 * The status is read from the cache when the answer arrives, not when the request is sent.
 */
function showChampion(view: Entrance): void {
  GameProxy.champion.getChampionInfo((info) => {
    const { beginTime, endTime } = info;
    // The end time is passed twice, once as the date to print and once as the target of the
    // countdown.
    show(view, info, STATES[champion.cache.status]!, [beginTime, endTime, endTime]);
  });
}

/** The cup's entrance as the second tab of the arena. */
export class ArenaEntence2Panel extends BaseTabView<TabFields> {
  constructor() {
    super(PackNameEnum.Arena);
  }
  override initOptUI(): void {
    // The package is named because this view belongs to the arena's package while the pictures are
    // the cup's.
    this.loadBg('bg1.jpg', 'loader_bg1', PackNameEnum.Champion);
    this.loadBg('title.png', 'loader_title', PackNameEnum.Champion);
    this.view.btn_shop.onClick(this, () => openShop(champion, ViewIndex.Two));
    wire(this.view, this, champion, PanelType.ChampionMyPanel);
  }
  override addListenerOnShow(): void {
    // The hour may change the cup's state, so the info is requested anew.
    this.addAutoLocalEvent(LocalEventName.HourUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    showChampion(this.view);
  }
  /** The cup's own help, not that of the arena. */
  override checkDescBtn(): void {
    this.helpCfg = helpOf(champion.module);
  }
}
/** The cup's entrance as a screen of its own. */
export class ChampionEntranceModule extends BaseModule<Fields> {
  constructor() {
    super(null, PackNameEnum.Champion, 'ChampionEntranceModule');
  }
  override initOptUI(): void {
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.Common);
    this.loadBg('bg1.jpg', 'loader_bg1');
    this.loadBg('title.png', 'loader_title');
    this.view.btn_shop.onClick(this, () => openShop(champion, ViewIndex.Two));
    wire(this.view, this, champion, PanelType.ChampionMyPanel);
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.HourUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    showChampion(this.view);
  }
  protected override goBack(): void {
    ViewManager.showView(ModuleType.Home);
  }
}

/** The weekly cup's entrance: the dates, and the time until it begins. */
export class WeekChampionEntranceModule extends BaseModule<WeekFields> {
  constructor() {
    super(null, PackNameEnum.WeekChampion, 'WeekChampionEntranceModule');
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.Common);
    this.loadBg('weekChampionBg.jpg', 'loader_bg1');
    // The number of players admitted comes from the configuration and is put between two
    // translated halves of the sentence.
    view.txt_tip.text =
      Lang.get('系统提示：跨服排位赛前') +
      ConstConfig.getValue('WeekChampion') +
      Lang.get('名可参与，奖励将通过邮件发放');
    view.btn_shop.onClick(this, () => ViewManager.showView(weekChampion.module, PanelType.WeekChampionShopWindow));
    // The weekly layout has its own field type, so the cast rests on its buttons having the names
    // that wire uses.
    wire(view as unknown as Entrance, this, weekChampion, PanelType.WeekChampionMyPanel);
  }
  override addListenerOnShow(): void {
    // after a like, other buttons may have to go grey
    this.addAutoNetEvent(NetEventName.WeekChampionGiveLike, this, this.draw);
    this.addAutoLocalEvent(LocalEventName.HourUpdate, this, this.updateAll);
  }
  /**
   * Sends the request without a callback. Drawing is left to the listener for the like event, so
   * removing that listener would leave the screen unfilled.
   */
  override updateAll(): void {
    GameProxy.weekChampion.getChampionInfo();
  }
  private draw(): void {
    const { championInfo, status, monday, period } = Cache.weekChampion;
    // The event can come before any info is cached; there is nothing to draw then.
    if (!championInfo) return;
    const [begin, end] = period;
    const view = this.view as unknown as Entrance;
    // period is in seconds and the clock in milliseconds.
    const isToCome = ClockManager.inst.nowMillisecond / 1000 < begin;
    // until this week's cup begins, the one that is over is last week's
    const from = status === OVER && isToCome ? monday - 7 * Seconds.day : monday;
    // Six days after a Monday is the Sunday that ends the same week. If this Monday is the 9th,
    // the dates are the 9th to the 15th, or the 2nd to the 8th while last week's cup is still the
    // one shown.
    const dates = [from, from + 6 * Seconds.day] as const;
    // A running cup counts down to its end.
    if (status === RUNNING) show(view, championInfo, WEEKLY_STATES[status], [...dates, end]);
    else {
      // late on Sunday the next one is that of the next week
      const next = isToCome ? begin : begin + 7 * Seconds.day;
      // In the other states the countdown goes to a beginning, with words that say so: this week's
      // if it is still ahead, otherwise the same moment seven days later.
      show(view, championInfo, WEEKLY_STATES[status]!, [...dates, next], '（距离开始：{0}）');
    }
  }
  override onHide(): void {
    super.onHide();
    // Raises the event of a like on leaving, so its listeners run even if no like was given.
    Dispatcher.event(NetEventName.WeekChampionGiveLike);
  }
  protected override goBack(): void {
    ViewManager.showView(ModuleType.CrossBattle);
  }
}
