import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { DateUtil } from '#core/time/DateUtil';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { GameProxy } from '#net/GameProxy';
import type { SPlayerRankInfo } from '#protocol/pvp';
import type { SChampionInfo } from '#protocol/tournament';
import type { ArenaEntence2Panel as TabFields } from '#ui/fields/Arena';
import type { ChampionEntranceModule as Fields, ChampionTopPlayerItem as ItemFields } from '#ui/fields/Champion';
import { countDown } from '#ui/parts/countDown';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { BaseTabView } from '#ui/views/BaseTabView';
import { heroOfFace, showRank } from '#widgets/cells/showRank';
import { arrange } from './ChampionMyPanel';
import { openShop } from './openShop';
import { like, showLikes } from './ranks';

/** One of the three best, in full length. */
export class ChampionTopPlayerItem extends ListRenderer<SPlayerRankInfo, ItemFields> {
  override initOptUI(): void {
    const { btn_like } = this.view;
    btn_like.onClick(this, () => {
      const player = this.getData();
      if (player) like(btn_like, player);
      else notices.roll(Lang.get('当前没有膜拜的玩家'));
    });
  }
  override setData(player: SPlayerRankInfo | undefined): void {
    super.setData(player);
    const { heroModel, txt_name, btn_like } = this.view;
    showRank(this, player?.rank ?? 0);
    btn_like.getController('c_gray')!.selectedPage = player ? 'normal' : 'grey';
    heroModel.heroId = player ? heroOfFace(player.miniPlayer.dressShows) : 0;
    txt_name.text = player ? `${player.miniPlayer.name} Lv.${player.miniPlayer.level}` : Lang.get('虚位以待');
    if (player) showLikes(btn_like, player);
    else btn_like.title = '0';
  }
}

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
const STATES = ['暂未开启', '进行中', '冠军赛已结束'];

function wire(view: Entrance, caller: unknown): void {
  view.btn_formation.onClick(caller, arrange);
  view.btn_shop.onClick(caller, openShop);
  view.btn_rank.onClick(caller, () => ViewManager.showView(ModuleType.Champion, PanelType.ChampionRankWindow));
  view.btn_ok.onClick(caller, () => ViewManager.showView(ModuleType.Champion, PanelType.ChampionMyPanel));
}
function show(view: Entrance, info: SChampionInfo): void {
  const { playerInfo, beWorkShip, rank, maxRank, beginTime, endTime } = info;
  [view.item_1, view.item_2, view.item_3].forEach((item, i) => {
    (item as unknown as ChampionTopPlayerItem).setData(playerInfo[i]);
  });
  const none = Lang.get('未上榜');
  view.txt_likeNum.text = String(beWorkShip);
  view.txt_stage.text = Lang.get(STATES[Cache.champion.status]!);
  view.txt_rank.text = rank > 0 ? String(rank) : none;
  view.txt_highest_rank.text = maxRank > 0 ? String(maxRank) : none;
  view.txt_time.text = [beginTime, endTime].map((time) => DateUtil.format('MM.dd', time * 1000)).join('-');
  countDown(view.txt_lefttime, endTime * 1000, (left) => {
    view.txt_lefttime.text = Lang.get('（剩余时间：{0}）', DateUtil.formatTime(left));
  });
}

/** The second tab of the arena. */
export class ArenaEntence2Panel extends BaseTabView<TabFields> {
  constructor() {
    super(PackNameEnum.Arena);
  }
  override initOptUI(): void {
    this.loadBg('bg1.jpg', 'loader_bg1', PackNameEnum.Champion);
    wire(this.view, this);
  }
  override updateAll(): void {
    GameProxy.champion.getChampionInfo((info) => show(this.view, info));
  }
}
/** The same as a screen of its own. */
export class ChampionEntranceModule extends BaseModule<Fields> {
  constructor() {
    super(null, PackNameEnum.Champion, 'ChampionEntranceModule');
  }
  override initOptUI(): void {
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.Common);
    this.loadBg('bg1.jpg', 'loader_bg1');
    wire(this.view, this);
  }
  override updateAll(): void {
    GameProxy.champion.getChampionInfo((info) => show(this.view, info));
  }
  override onClickCloseObj(event: PointerEvent2D): void {
    super.onClickCloseObj(event);
    ViewManager.showView(ModuleType.Home);
  }
}
