/*
 * Loads the ranking of a cup, fills the list and the player's own row, and handles the likes given
 * in the rows. The tab and the window both send getRankInfo and pass the reply to showRanks. A row
 * forwards its like button to like, which checks the limits, sends the request and raises the
 * count once the reply comes. Each class carries its cup, so requests and liked marks go to the
 * proxy and cache of that cup.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { EntityUtils } from '#core/values/EntityUtils';
import { record } from '#net/records';
import { SPlayerRankInfo, type SRanks } from '#protocol/pvp';
import { ownCard } from '#rules/player/ownCard';
import type { ChampionRankPanel as Fields, ChampionRankRoleItem as ItemFields } from '#ui/fields/Champion';
import type { GButton } from '#ui/parts/GButton';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseTabView } from '#ui/views/BaseTabView';
import { BaseWindow } from '#ui/views/BaseWindow';
import { showRank } from '#widgets/cells/showRank';
import { type Cup, champion } from '../cups';

/**
 * The button is disabled once this cup's cache holds a like for the player, so the title and the
 * state must be refreshed together after a like.
 */
export function showLikes({ cache }: Cup, button: GButton, { workShip, miniPlayer }: SPlayerRankInfo): void {
  button.title = String(workShip);
  button.enabled = !cache.isLiked(miniPlayer.entityId);
}
/**
 * The player is passed as a function because a row can change its data while the request runs: it
 * is asked at the click and again at the reply. The daily limit is tested first, so with no likes
 * left a click on the own row also gives the notice about the limit.
 */
export function like(cup: Cup, button: GButton, whose: () => SPlayerRankInfo | undefined): void {
  const player = whose();
  // the player's own row is shown before the ranking has arrived
  if (!player) return;
  const { entityId } = player.miniPlayer;
  if (!cup.cache.isCanLike) notices.roll(Lang.get('今日点赞次数已达上限'));
  else if (EntityUtils.isMySelf(entityId)) notices.roll(Lang.get('不能给自己点赞'));
  // liked meanwhile in another list
  else if (cup.cache.isLiked(entityId)) showLikes(cup, button, player);
  else
    cup.proxy.like(entityId, () => {
      // The count is raised on the ranking's own object, even if the row has moved on: 7 becomes 8
      // and is right when that player is drawn again.
      player.workShip++;
      // the row may show somebody else by now
      if (whose() === player) showLikes(cup, button, player);
    });
}

export class ChampionRankRoleItem extends ListRenderer<SPlayerRankInfo, ItemFields> {
  isMy = false;

  constructor(readonly cup: Cup = champion) {
    super();
  }
  override initOptUI(): void {
    const { btn_like } = this.view;
    // getData is called inside the function, so like sees the row's present player each time it
    // asks.
    btn_like.onClick(this, () => like(this.cup, btn_like, () => this.getData()));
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
    showLikes(this.cup, view.btn_like, player);
  }
}

function showRanks(view: Fields, { ranks }: SRanks): void {
  view.list_rank.setVirtualData(ranks);
  view.list_rank.animateType = ListAnimation.FadeIn;
  view.list_rank.scrollToView(0);
  view.list_rank.doAnimateShow();
  view.txt_tip.visible = !ranks.length;
  const own = ranks.find((each) => EntityUtils.isMySelf(each.miniPlayer.entityId));
  const item = view.myItem;
  // Must come before setData, which passes isMy on to showRank.
  item.isMy = true;
  // A player outside the ranking gets a row made from the own card, without a rank from the
  // server.
  item.setData(own ?? record(SPlayerRankInfo, { miniPlayer: ownCard() }));
}

/** The ranking as a tab, and as a window over the entrances. */
export class ChampionRankPanel extends BaseTabView<Fields> {
  constructor(readonly cup: Cup = champion) {
    super(cup.pkg);
  }
  override updateAll(): void {
    this.cup.proxy.getRankInfo((ranking) => showRanks(this.view, ranking));
  }
}
export class ChampionRankWindow extends BaseWindow<Fields> {
  /**
   * 0 stands for no division asked yet. The first update asks for 1 by default, so it counts as a
   * change and empties the list.
   */
  private division = 0;

  constructor(readonly cup: Cup = champion) {
    super(cup.pkg, `${cup.name}RankWindow`);
  }
  override addListenerOnShow(): void {
    // a new day has new likes
    const renew = (): void => this.cup.proxy.getChampionInfo(() => this.updateAll(this.division));
    // The cup's info is fetched first and the ranking after its reply, so the likes are drawn from
    // the renewed cache. The division stays the same, so the old rows remain until the new ones
    // arrive.
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, renew);
  }
  /** The peak cup has a ranking for each division. The last one stays until the next is told. */
  override updateAll(division?: number | null): void {
    const asked = division ?? 1;
    // Going from division 1 to 2 empties the list at once, so rows of 1 don't stand under 2 while
    // the request runs; asking for 2 again keeps them.
    if (asked !== this.division) {
      const { list_rank, txt_tip, myItem } = this.view;
      list_rank.setVirtualData(null);
      for (const part of [txt_tip, myItem]) part.visible = false;
    }
    this.division = asked;
    this.cup.proxy.getRankInfo((ranking) => showRanks(this.view, ranking), asked);
  }
}
