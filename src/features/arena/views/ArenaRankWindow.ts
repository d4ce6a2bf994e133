/*
 * Shows the arena's ranking and lets the player like those in it. The answer to getRanks stores
 * today's likes in Cache.arena before the rows are drawn, so the like buttons can be set from the
 * cache. The first place is split off for the figure and the rest fill the list, but both go
 * through the same like function. The player's own row is built from the cached season, not from
 * the ranking.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SPlayerRankInfo } from '#protocol/pvp';
import { ownCard } from '#rules/player/ownCard';
import { LISTED } from '#rules/ranks/arena';
import type { ArenaRankWindow as Fields, ArenaRankRoleItem as ItemFields } from '#ui/fields/Arena';
import type { GButton } from '#ui/parts/GButton';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { opensCard } from '#widgets/cells/opensCard';
import { heroOfFace, showRank } from '#widgets/cells/showRank';

/**
 * The number comes from the ranking entry, the enabled state from the cache, so both have to be up
 * to date before this is called.
 */
function showLikes(button: GButton, { workShip, miniPlayer }: SPlayerRankInfo): void {
  button.title = String(workShip);
  button.enabled = !Cache.arena.isLiked(miniPlayer.entityId);
}
/** Likes a player: each player once a day, up to the daily number. */
function like(button: GButton, whose: () => SPlayerRankInfo | undefined): void {
  // Looked up at the press, because a row of the virtual list is reused for other players and the
  // first place can change.
  const player = whose();
  // the first place is shown before the ranking has arrived
  if (!player) return;
  // The button stays enabled at the limit, so that a press can tell the player why nothing
  // happens.
  if (!Cache.arena.isCanLike) {
    notices.roll(Lang.get('今日点赞次数已达上限'));
    return;
  }
  GameProxy.arena.workShip(player.miniPlayer.entityId, () => {
    // Counted on the entry itself, so a row that scrolls away and returns shows 42 after 41. The
    // proxy has already recorded the like, which is why showLikes now disables the button.
    player.workShip++;
    // the row may show somebody else by now
    if (whose() === player) showLikes(button, player);
  });
}

export class ArenaRankRoleItem extends ListRenderer<SPlayerRankInfo, ItemFields> {
  /**
   * Has to be set before setData, which hides the like button by it; the window does this in
   * initOptUI.
   */
  isOwn = false;

  override initOptUI(): void {
    const { btn_like } = this.view;
    btn_like.onClick(this, () => like(btn_like, () => this.getData()));
    opensCard(this.view.avatar, () => this.getData()?.miniPlayer);
  }
  override setData(player: SPlayerRankInfo): void {
    super.setData(player);
    if (!player) return;
    const { view, isOwn } = this;
    const { miniPlayer, rank, extra } = player;
    // A rank of -1, meaning no place, is passed on as 0.
    showRank(this, Math.max(0, rank), isOwn);
    view.txt_name.text = miniPlayer.name;
    view.txt_score.text = String(extra);
    view.txt_fight.text = String(miniPlayer.combat);
    view.avatar.miniPlayer = miniPlayer;
    view.btn_like.visible = !isOwn;
    if (!isOwn) showLikes(view.btn_like, player);
  }
}

/** The hundred best of the server's arena; the first is shown as a figure. */
export class ArenaRankWindow extends BaseWindow<Fields> {
  private first?: SPlayerRankInfo;

  constructor() {
    super(PackNameEnum.Arena, 'ArenaRankWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('rank_bg.jpg');
    view.roleItem_my.isOwn = true;
    view.btn_like.onClick(this, () => like(view.btn_like, () => this.first));
  }
  override addListenerOnShow(): void {
    // a new day has new likes, which come with the ranking
    this.addAutoLocalEvent(LocalEventName.DateUpdate, this, this.updateAll);
    // The own place and points come with the season's info, so this row can change without a new
    // ranking.
    this.addAutoLocalEvent(LocalEventName.ArenaInfoRequestSuccess, this, this.showOwn);
  }
  override updateAll(): void {
    this.showOwn();
    // The own row is already drawn by now; the ranking follows with the answer.
    GameProxy.arena.getRanks(({ ranks }) => this.showRanks(ranks));
  }
  private showRanks([first, ...others]: readonly SPlayerRankInfo[]): void {
    const { view } = this;
    this.first = first;
    // With an empty ranking the figure keeps its former content, but first is undefined, so a
    // press on its like button does nothing.
    if (first) {
      const { miniPlayer, extra } = first;
      const heroId = heroOfFace(miniPlayer.dressShows);
      if (heroId) view.heroModel.heroId = heroId;
      view.playerAvatarItem.miniPlayer = miniPlayer;
      view.txt_name.text = miniPlayer.name;
      view.txt_score.text = Lang.get('积分：') + extra;
      showLikes(view.btn_like, first);
    }
    // One less, because the first place is not in the list: with LISTED at 100 these are places 2
    // to 100.
    view.list_rank.setVirtualData(others.slice(0, LISTED - 1));
  }
  private showOwn(): void {
    const { arenaInfo } = Cache.arena;
    const { rank = 0, integral = 0 } = arenaInfo ?? {};
    // Shaped like an entry of the ranking, so the own row can use the same setData; the points go
    // into extra.
    this.view.roleItem_my.setData(record(SPlayerRankInfo, { rank, extra: integral, miniPlayer: ownCard() }));
  }
}
