import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { SPlayerRankInfo, type SRanks } from '#protocol/pvp';
import { ownLook } from '#rules/player/ownLook';
import type { ChampionRankPanel as Fields, ChampionRankRoleItem as ItemFields } from '#ui/fields/Champion';
import type { GButton } from '#ui/parts/GButton';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showRank } from '#widgets/cells/showRank';

export function showLikes(button: GButton, { workShip, miniPlayer }: SPlayerRankInfo): void {
  button.title = String(workShip);
  button.enabled = !Cache.champion.isLiked(miniPlayer.entityId);
}
export function like(button: GButton, player: SPlayerRankInfo): void {
  const { entityId } = player.miniPlayer;
  if (!Cache.champion.isCanLike) notices.roll(Lang.get('今日点赞次数已达上限'));
  else if (EntityUtils.isMySelf(entityId)) notices.roll(Lang.get('不能给自己点赞'));
  else
    GameProxy.champion.like(entityId, () => {
      player.workShip++;
      showLikes(button, player);
    });
}

export class ChampionRankRoleItem extends ListRenderer<SPlayerRankInfo, ItemFields> {
  isMy = false;

  override initOptUI(): void {
    const { btn_like } = this.view;
    btn_like.onClick(this, () => like(btn_like, this.getData()!));
  }
  override setData(player: SPlayerRankInfo): void {
    super.setData(player);
    if (!player) return;
    const { view } = this;
    const { rank, extra, miniPlayer } = player;
    showRank(this, rank, this.isMy);
    view.txt_name.text = miniPlayer.name;
    view.txt_score.text = String(extra);
    view.txt_fight.text = String(miniPlayer.combat);
    view.playerAvatarItem.miniPlayer = miniPlayer;
    showLikes(view.btn_like, player);
  }
}

function showRanks(view: Fields, { ranks }: SRanks): void {
  view.list_rank.setVirtualData(ranks);
  view.txt_tip.visible = !ranks.length;
  const { playerInfo, level, entityId } = Cache.role;
  const { name = '', combat = 0 } = playerInfo ?? {};
  const miniPlayer = record(SMiniPlayer, { entityId, name, combat, level, dressShows: ownLook() });
  const { rank = 0 } = Cache.champion.championInfo ?? {};
  const own = ranks.find((each) => EntityUtils.isMySelf(each.miniPlayer.entityId));
  const item = view.myItem as unknown as ChampionRankRoleItem;
  item.isMy = true;
  item.setData(own ?? record(SPlayerRankInfo, { rank, miniPlayer }));
}
/** The standings as a tab, and as a window over the entrances. */
export class ChampionRankPanel extends BaseTabView<Fields> {
  constructor() {
    super(PackNameEnum.Champion);
  }
  override updateAll(): void {
    GameProxy.champion.getRankInfo((ranking) => showRanks(this.view, ranking));
  }
}
export class ChampionRankWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Champion, 'ChampionRankWindow');
  }
  override updateAll(): void {
    GameProxy.champion.getRankInfo((ranking) => showRanks(this.view, ranking));
  }
}
