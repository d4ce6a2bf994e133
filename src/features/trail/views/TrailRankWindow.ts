import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { ToplistRewardRow } from '#core/tables/t_toplist_reward';
import { GameProxy } from '#net/GameProxy';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { TToplist } from '#protocol/toplist';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ownLook } from '#rules/player/ownLook';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import type {
  TrailRankWindow as Fields,
  TrailRankRewardItem as RewardFields,
  TrailRankRoleItem as RoleFields,
} from '#ui/fields/Trail';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showRank } from '#widgets/cells/showRank';
import { isOwnRow, TRAIL_RANKING } from './TrailModule';

const [AVATAR, FRAME] = [1, 2];

export class TrailRankRoleItem extends ListRenderer<TToplist, RoleFields> {
  isOwn = false;

  override initOptUI(): void {
    this.view.avatar.on('click', this, () => {
      const { entityType, proxyId, serverId, entityId } = this.getData()!;
      const who = new Identity(entityType, proxyId, serverId, entityId);
      if (entityId) Dispatcher.raise(LocalEventName.CommonViewPlayerOtherInfo, who);
    });
  }
  override setData(row: TToplist): void {
    super.setData(row);
    const { avatar, txt_name, txt_num, txt_fight } = this.view;
    showRank(this, row.rank, this.isOwn);
    avatar.setData({ headId: Number(row.property3), headBoxId: Number(row.extend) });
    avatar.level = Number(row.property2);
    txt_name.text = row.property1;
    txt_num.text = String(row.value);
    txt_fight.text = String(row.value2);
  }
}

export class TrailRankRewardItem extends ListRenderer<ToplistRewardRow, RewardFields> {
  override setData(row: ToplistRewardRow): void {
    super.setData(row);
    const { firstRank, lastRank, rewards } = row;
    showRank(this, firstRank, false, firstRank > 3 ? `${firstRank}-${lastRank}` : '');
    this.view.list_item.data = RewardUtil.parseConsumeToItemDatas(rewards);
  }
}

/** Who came furthest, and what the places bring each Monday. */
export class TrailRankWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Trail, 'TrailRankWindow');
  }
  override initOptUI(): void {
    const { c_type, list_rank, list_reward, rankItem_my } = this.view;
    c_type.on('stateChanged', this, this.load);
    list_rank.animateType = ListAnimation.ScaleIn;
    list_reward.animateType = ListAnimation.ScaleIn;
    rankItem_my.isOwn = true;
  }
  override updateAll(tab = 0): void {
    this.view.c_type.selectedIndex = tab;
    this.load();
  }
  private load(): void {
    const { c_type, list_reward } = this.view;
    if (c_type.selectedPage === 'ranking') GameProxy.toplist.getTopList(TRAIL_RANKING, this, this.showRanking);
    else {
      list_reward.data = ToplistConfig.getRewardCfgs(TRAIL_RANKING);
      list_reward.doAnimateShow();
    }
  }
  private showRanking({ records }: { records: TToplist[] }): void {
    if (!this.isShow) return;
    const { list_rank, rankItem_my } = this.view;
    list_rank.setVirtualData(records);
    list_rank.doAnimateShow();
    rankItem_my.setData(records.find(isOwnRow) ?? this.unranked());
  }
  private unranked(): TToplist {
    const { role, trail } = Cache;
    const look = ownLook();
    return record(TToplist, {
      property1: role.playerInfo?.name ?? '',
      property2: String(role.level),
      property3: String(look[AVATAR]),
      extend: String(look[FRAME]),
      value: trail.historyMaxFloor,
      value2: role.playerInfo?.combat ?? 0,
    });
  }
}
