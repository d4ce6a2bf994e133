/*
 * The entrance of the peak cup, with the season, its dates and the best eight players of a
 * division. `updateAll` only asks for the season; the view is filled by `showSeason` from the
 * cache when the local `PeakChampionInfoUpdate` event comes. Choosing another division asks for
 * its ranking and redraws just the players through `showBest`. The first of them gets the large
 * portrait, the rest go to seven small items.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import type { SPlayerRankInfo } from '#protocol/pvp';
import { CLOSED, RUNNING } from '#rules/cups/cups';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import type {
  PeakChampionEntranceView as Fields,
  PeakChampionTopPlayerItem1 as ItemFields,
} from '#ui/fields/PeakChampion';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { opensCard } from '#widgets/cells/opensCard';
import { heroOfFace } from '#widgets/cells/showRank';
import { dayText, peakChampion } from '../cups';
import { arrange } from './ChampionMyPanel';

/** Milliseconds that the entrance needs to open before a window may open over it. */
const SETTLES = 200;
const { module } = peakChampion;

/** One of the best eight; a press opens the player's card. */
class PeakChampionTopPlayerItem extends BaseComponent<ItemFields> {
  /**
   * Read by the press handler at the moment of the press, as the same item shows whoever holds the
   * place at that time.
   */
  private info?: SPlayerRankInfo;

  override initOptUI(): void {
    opensCard(this, () => this.info?.miniPlayer.entityId);
  }
  /**
   * Undefined means that the place is free: the head stays empty, the name gives way to a waiting
   * text and the server is left out.
   */
  set rankInfo(info: SPlayerRankInfo | undefined) {
    this.info = info;
    const { loader_head, txt_name, txt_server } = this.view;
    loader_head.url = info ? HeroUtil.getIconUrlByHeroId(heroOfFace(info.miniPlayer.dressShows)) : '';
    txt_name.text = info?.miniPlayer.name ?? Lang.get('虚位以待');
    txt_server.text = info ? `[S${info.miniPlayer.entityId.server}]` : '';
  }
}
/**
 * Neither class adds anything, so a change to the shared base above affects both.
 */
export class PeakChampionTopPlayerItem1 extends PeakChampionTopPlayerItem {}
export class PeakChampionTopPlayerItem2 extends PeakChampionTopPlayerItem {}

/** The entrance of the peak cup: the season, and the best players of each division. */
export class PeakChampionEntranceView extends BaseModule<Fields> {
  private champion?: SPlayerRankInfo;

  constructor() {
    super(null, peakChampion.pkg, 'PeakChampionEntranceView');
  }
  override initOptUI(): void {
    const { view } = this;
    // Returns a handler and opens nothing itself, so its result can be given to `onClick`
    // directly.
    const opens = (panel: PanelType) => (): void => ViewManager.showView(module, panel);
    this.loadBg('enter_bg.jpg');
    view.btn_enter.onClick(this, opens(PanelType.PeakChampionGuessView));
    view.btn_rank.onClick(this, () => peakChampion.open('RankWindow', this.division));
    view.btn_reward.onClick(this, () => peakChampion.open('RewardWindow'));
    view.btn_shop.onClick(this, opens(PanelType.PeakChampionShopWindow));
    view.btn_race.onClick(this, opens(PanelType.PeakChampionRaceWindow));
    view.btn_formation.onClick(this, () => arrange(peakChampion));
    // Hidden until `showBest` receives a list with a first player.
    view.best.visible = false;
    view.combo_division.on('changed', this, () =>
      GameProxy.peakChampion.getEightRankInfo(this.division, (best) => this.showBest(best)),
    );
    opensCard(view.loader_avatar, () => this.champion?.miniPlayer.entityId);
  }
  private get division(): number {
    // A value that is 0 or not a number falls back to division 1, so requests for a ranking carry
    // a usable division.
    return Number(this.view.combo_division.value) || 1;
  }
  override addListenerOnShow(): void {
    for (const event of peakChampion.stageEvents) this.addAutoNetEvent(event, this, this.showStage);
    this.addAutoLocalEvent(LocalEventName.PeakChampionInfoUpdate, this, this.showSeason);
  }
  override updateAll(data?: { index?: number } | null): void {
    GameProxy.peakChampion.getChampionInfo();
    const index = data?.index;
    // Compared with undefined because 0 is a valid index and must open the race window too.
    if (index === undefined) return;
    timer.once(SETTLES, this, () => ViewManager.showView(module, PanelType.PeakChampionRaceWindow, index));
  }
  private showStage(): void {
    this.view.txt_race.text = Cache.peakChampion.getCurrentStageName(true);
  }
  private showSeason(): void {
    const { view } = this;
    const { championInfo, status, divisions, division } = Cache.peakChampion;
    if (!championInfo) return;
    const { season, historyRank, beginTime, endTime, playerInfo } = championInfo;
    // A season of 0 is shown as 1.
    view.txt_num.text = String(season || 1);
    view.txt_rank.text = historyRank > 0 ? Lang.get('第{0}名', historyRank) : Lang.get('未上榜');
    const days = [beginTime, endTime].map((time) => dayText('MM.dd', time)).join('-');
    // The times are in seconds and the clock in milliseconds. A moment already past counts as 0,
    // so no negative time is formatted.
    const leftUntil = (time: number): string =>
      DateUtil.formatTime3(Math.max(0, time - ClockManager.inst.nowMillisecond / 1000));
    // Only a closed or a running cup has a countdown. For another status the lookup finds nothing
    // and the dates stand alone.
    const left: Record<number, string> = {
      [CLOSED]: `(${Lang.get('距离下次开启剩余')}${leftUntil(beginTime)})`,
      [RUNNING]: `(${Lang.get('距离赛季结束剩余')}${leftUntil(endTime)})`,
    };
    view.txt_time.text = days + (left[status] ?? '');
    this.showStage();
    // Labels and values are built from the same list and have to keep the same order. Division 2
    // gets the value `2` as a string, which the `division` getter turns back into a number.
    view.combo_division.items = divisions.map((number) => Lang.get('第{0}赛区', number));
    view.combo_division.values = divisions.map(String);
    view.combo_division.value = String(division);
    this.showBest(playerInfo);
  }
  private showBest(best: readonly SPlayerRankInfo[]): void {
    const { view } = this;
    const [champion] = best;
    if (!champion) return;
    view.best.visible = true;
    this.champion = champion;
    const { name, entityId, dressShows } = champion.miniPlayer;
    view.loader_avatar.url = HeroUtil.getPictureUrl(heroOfFace(dressShows));
    view.txt_name.text = name;
    view.txt_server.text = `[S${entityId.server}]`;
    const { item_2, item_3, item_4, item_5, item_6, item_7, item_8 } = view;
    // The portrait has taken `best[0]`, so the items start one further on: `item_2` gets `best[1]`
    // and `item_8` gets `best[7]`. A shorter list yields undefined for the remaining items, which
    // then show a free place.
    [item_2, item_3, item_4, item_5, item_6, item_7, item_8].forEach((item, i) => {
      item.rankInfo = best[i + 1];
    });
  }
  protected override goBack(): void {
    ViewManager.showView(ModuleType.CrossBattle);
  }
}
