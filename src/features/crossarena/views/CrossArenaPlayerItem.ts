/*
 * Draws one player card in two forms, chosen by the class of its data: a rival with a challenge
 * button, or a ranked player with a like button. A press is routed by the same class, to a match
 * or to the player's details. A challenge passes a row of checks, then stores the rival in the
 * cache and opens the challenge window. Likes go straight to the proxy.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { dressShowTable } from '#core/tables/t_dress_show';
import { Color } from '#core/values/Color';
import { StringUtil } from '#core/values/StringUtil';
import type { PointerEvent2D } from '#engine/stage/Stage';
import { GameProxy } from '#net/GameProxy';
import { SPlayerCrossArenaRank, SRivalInfo } from '#protocol/crossarena';
import { CopyType } from '#rules/copies/CopyType';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { DressType } from '#rules/player/DressType';
import type { CrossArenaPlayerItem as Fields } from '#ui/fields/CrossArena';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';
import { heroOfFace } from '#widgets/cells/showRank';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';

/** Titles of the first three. */
const TITLES = [30025, 30024, 30026];
/** A rival with more than this multiple of the player's own power is marked as dangerous. */
const DANGEROUS = 1.3;
/** The size of the others beside the first. */
const SMALLER = 7 / 8;
/** How far from the right end of its button the red dot of a like stands. */
const LIKE_DOT = 15;

/** A rival to be challenged, or one of the best to be liked. */
export class CrossArenaPlayerItem extends ListRenderer<SRivalInfo | SPlayerCrossArenaRank, Fields> {
  override initOptUI(): void {
    // on the second tab the whole card can be pressed, too
    const alone =
      (run: () => void) =>
      (event: PointerEvent2D): void => {
        // Keeps the press from reaching the card below. Otherwise a like would open the player's
        // details as well, and the challenge button would run meet() twice.
        event.stopped = true;
        run();
      };
    this.view.btn_like.onClick(
      this,
      alone(() => this.like()),
    );
    this.view.btn_challenge.onClick(
      this,
      alone(() => this.meet()),
    );
    this.onClick(this, this.meet);
  }
  override setData(who: SRivalInfo | SPlayerCrossArenaRank | undefined, index = 0): void {
    super.setData(who);
    const { view } = this;
    this.visible = true;
    view.c_has.selectedPage = who ? 'player' : 'empty';
    // Index 0 is the first place, drawn at full size; the others get the second page and seven
    // eighths of the size.
    view.c_rank.selectedPage = index ? 'other' : 'first';
    view.heroModel.scale = index ? SMALLER : 1;
    // Cleared for each new content, since the same card may have shown a likable player before;
    // showRanked sets it again where needed.
    RedTipUtil.setCompRedTip(view.btn_like, 0);
    // Without a player the figure is removed and the remaining fields keep their old values, as
    // the 'empty' page has been chosen above.
    if (!who) view.heroModel.destroy();
    else if (who instanceof SRivalInfo) this.showRival(who);
    else this.showRanked(who, index);
  }
  private showRival({ name, integral, icon, combat }: SRivalInfo): void {
    const { view } = this;
    const { ticket } = Cache.crossArena;
    view.c_show.selectedPage = 'rival';
    // Greyed without being disabled, so a press still reaches challenge(), which tells the player
    // why there is no match.
    view.btn_challenge.grayed = Cache.crossArena.lefttime <= 0;
    if (ticket) {
      view.btn_challenge.icon = new ItemData(ticket.id).getIconRes();
      view.btn_challenge.title = `${ticket.count}${Lang.get('挑战')}`;
    }
    view.txt_score.text = `${Lang.get('积分:')}${integral}`;
    view.txt_rivalName.text = name;
    const own = Cache.role.playerInfo?.combat ?? 0;
    // A rival comes with an icon instead of a full set of looks, so the icon is wrapped as the
    // avatar entry that heroOfFace looks for. With an own power of 1,000,000, a rival is marked
    // above 1,300,000 but not at exactly that. If the own power is unknown it counts as 0, and any
    // positive power is marked.
    this.showFigure({ [DressType.Avatar]: icon }, combat, combat > own * DANGEROUS);
  }
  private showRanked({ miniPlayer, upvote, integral }: SPlayerCrossArenaRank, index: number): void {
    const { view } = this;
    // The index picks the title, so it has to be 0, 1 or 2. If the table has no such row, the
    // picture is left blank.
    const title = dressShowTable.get(TITLES[index]!);
    const isLikable = Cache.crossArena.isCanLike(miniPlayer.entityId);
    view.c_show.selectedPage = 'rankedPlayer';
    view.loader_topThreeTitle.url = title ? URLManager.getDressIconUrl(title.type, `${title.icon}.png`) : '';
    view.btn_like.enabled = isLikable;
    view.btn_like.title = String(upvote);
    // The dot is placed from the button's right edge, so it stays in the corner if the width of
    // the button changes.
    RedTipUtil.setCompRedTip(view.btn_like, isLikable, { x: view.btn_like.width - LIKE_DOT, y: 0 });
    view.txt_rankedPlayerName.text = miniPlayer.name;
    view.txt_score.text = `${Lang.get('积分:')}${integral}`;
    this.showFigure(miniPlayer.dressShows, miniPlayer.combat, false);
  }
  private showFigure(dressShows: Record<number, number>, combat: number, isDangerous: boolean): void {
    const { txt_combat, heroModel } = this.view;
    txt_combat.color = isDangerous ? Color.Color_16 : Color.White;
    txt_combat.text = StringUtil.formatNumber3(combat);
    heroModel.heroId = heroOfFace(dressShows);
  }

  private like(): void {
    const who = this.getData();
    // Just sends the like. The number on the button and its state stay as they are until setData
    // runs again.
    if (who instanceof SPlayerCrossArenaRank) GameProxy.crossArena.upvote(who.miniPlayer.entityId);
  }
  /**
   * A rival leads to a match, a ranked player to the details, and an empty card to nothing.
   */
  private meet(): void {
    const who = this.getData();
    if (who instanceof SRivalInfo) this.challenge(who);
    else if (who) Dispatcher.raise(LocalEventName.CommonViewPlayerOtherInfo, who.miniPlayer);
  }
  /**
   * The checks run in order: a match in progress, the day, the tickets, the teams. The first one
   * that fails ends the attempt, so the challenge window opens when all have passed.
   */
  private challenge(rival: SRivalInfo): void {
    // a match that is still on is shown as what it is
    if (Cache.copy.isInCopyByType(CopyType.CrossArena, true)) return;
    const { isPlayDay, isSettling, ticket } = Cache.crossArena;
    // Settling comes first in the choice of message, so it is named even on a day without matches.
    if (!isPlayDay || isSettling) {
      notices.roll(Lang.get(isSettling ? '季赛结算中' : '每周二、四、六开启玩法'));
      return;
    }
    // While the ticket isn't known yet this check is passed over.
    if (ticket && !ItemUtil.isEnough(ticket.id, ticket.count, true)) return;
    // whoever has set no teams fights with those that the next window shows
    const teams = Cache.formation.teamsOf(CopyType.CrossArena).filter(({ size }) => size).length;
    // Shared by the direct way and the question below. The rival is put into the cache before the
    // window opens.
    const goOn = (): void => {
      Cache.crossArena.enemyFightInfo = rival;
      ViewManager.showView(ModuleType.CrossArena, PanelType.CrossArenaChallengeWindow, rival);
    };
    // No team at all is refused, a full set goes on at once, and anything between asks first: with
    // three places, one or two filled teams need a yes.
    if (!teams) notices.roll(Lang.get('请先上阵英雄'));
    else if (teams === Cache.formation.teamList.length) goOn();
    else ask(Lang.get('当前未设置满三支队伍，是否确认出战？'), goOn);
  }
}
