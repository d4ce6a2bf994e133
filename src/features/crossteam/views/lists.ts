/*
 * Fills the tabs in which teams and players find each other. RefreshedView runs the cycle:
 * updateAll starts the timer and calls load, load sends the subclass's request, and list puts the
 * answer on the page together with the option for the buttons of the rows. A subclass supplies the
 * page, the option and the request. CrossTeamPlayersView also steps into load and list, because a
 * full team needs no more players.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import type { Controller } from '#engine/interface/Controller';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SMiniPlayer } from '#protocol/cards';
import type {
  CrossTeamApplyView as ApplyFields,
  CrossTeamInviteView as InviteFields,
  CrossTeamListView as ListFields,
  CrossTeamPlayersView as PlayersFields,
} from '#ui/fields/CrossTeam';
import type { GButton } from '#ui/parts/GButton';
import type { GList } from '#ui/parts/GList';
import { viewChanges } from '#ui/parts/secondTap';
import { BaseTabView } from '#ui/views/BaseTabView';
import { CrossTeamOptType } from './teamRows';

const REFRESH_CD = 60_000;

interface Shared {
  btn_refresh: GButton;
  c_empty: Controller;
}
/**
 * Not every layout has these boxes; a missing one counts as not ticked.
 */
type Filters = Partial<Record<'cb_friend' | 'cb_guild', GButton>>;

/** A list from the server that is asked for again each minute while it is open. */
abstract class RefreshedView<Fields extends Shared, Row> extends BaseTabView<Fields> {
  /**
   * Names two things at once: the list component, such as list_teams, and the page of c_empty that
   * goes with a filled list. Both must follow this naming in the layout.
   */
  protected abstract readonly page: 'teams' | 'players';
  protected abstract request(told: (rows: Row[]) => void): void;
  /**
   * Read again for each answer, so a subclass may derive it from the cache instead of fixing it.
   */
  protected abstract get option(): CrossTeamOptType;

  override initOptUI(): void {
    const { btn_refresh, cb_friend, cb_guild } = this.view as Shared & Filters;
    // Only this button passes a callback, so the notice about a refresh appears after a press and
    // not after other reloads.
    btn_refresh.onClick(this, () => this.load(() => notices.roll(Lang.get('刷新成功'))));
    for (const box of [cb_friend, cb_guild]) box?.onClick(this, () => this.load());
  }
  protected get filters(): [hasFriend: boolean, sameGuild: boolean] {
    const { cb_friend, cb_guild } = this.view as Filters;
    return [!!cb_friend?.selected, !!cb_guild?.selected];
  }
  override updateAll(): void {
    timer.loop(REFRESH_CD, this, this.load);
    this.load();
  }
  override onHide(): void {
    // Must name the same object and method as the loop in updateAll, since that pair identifies
    // the loop to stop.
    timer.clear(this, this.load);
    super.onHide();
  }
  protected load(done?: () => void): void {
    this.request((rows) => {
      // An answer that comes after the tab was hidden is dropped, and the callback with it, so no
      // notice appears over another view.
      if (!this.isShow) return;
      this.list(rows);
      done?.();
    });
  }
  protected list(rows: Row[]): void {
    const shown = this.getGObject<GList>(`list_${this.page}`)!;
    // Set before the rows go in, so that drawing them does not meet the option of the previous
    // answer.
    shown.extData = this.option;
    shown.setVirtualData(rows);
    // some have found another team: a tap that is on its way means whoever stood there before
    viewChanges(shown);
    (this.view as Shared).c_empty.selectedPage = rows.length ? this.page : 'empty';
  }
}

/** Teams that have a free place. */
export class CrossTeamListView extends RefreshedView<ListFields, unknown> {
  protected readonly page = 'teams';
  protected get option(): CrossTeamOptType {
    // A player who already has a team still sees the others, but without the button to apply.
    return Cache.crossTeam.isHasTeam ? CrossTeamOptType.None : CrossTeamOptType.Apply;
  }
  protected request(told: (rows: unknown[]) => void): void {
    // The spread passes the friend filter first and the guild filter second, so the order in
    // `filters` must match the proxy's parameters.
    GameProxy.crossTeam.getTeamList(...this.filters, told);
  }
}
/** Teams that have invited the player. */
export class CrossTeamInviteView extends RefreshedView<InviteFields, unknown> {
  protected readonly page = 'teams';
  protected readonly option = CrossTeamOptType.Approve;
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.CrossTeamApproveSuccess, this, this.updateAll);
  }
  protected request(told: (rows: unknown[]) => void): void {
    GameProxy.crossTeam.getInviteTeamList(...this.filters, told);
  }
}
/** Players who have applied; the captain answers them. */
export class CrossTeamApplyView extends RefreshedView<ApplyFields, SMiniPlayer> {
  protected readonly page = 'players';
  protected get option(): CrossTeamOptType {
    return Cache.crossTeam.isMineCaptain ? CrossTeamOptType.Approve : CrossTeamOptType.None;
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.CrossTeamApproveSuccess, this, this.updateAll);
  }
  protected request(told: (rows: SMiniPlayer[]) => void): void {
    // This request takes no filters.
    GameProxy.crossTeam.getApplyPlayerList(told);
  }
}
/** Players without a team; not asked for while the own team is full. */
export class CrossTeamPlayersView extends RefreshedView<PlayersFields, SMiniPlayer> {
  protected readonly page = 'players';
  protected readonly option = CrossTeamOptType.Invite;
  /** Whether the team was full when the list was filled last. */
  private wasFull = false;

  override addListenerOnShow(): void {
    // The arrow keeps arguments of the event away from load, which would take the first one for
    // its callback.
    this.addAutoNetEvent(NetEventName.CrossTeamApproveSuccess, this, () => this.load());
    this.addAutoLocalEvent(LocalEventName.CrossTeamRefreshPlayerList, this, () => this.load());
    this.addAutoNetEvent(NetEventName.CrossTeamInfoUpdate, this, () => {
      // Reloads only when the team turns full or stops being full. Other news about the team
      // leaves the list alone.
      if (Cache.crossTeam.isTeamFull !== this.wasFull) this.load();
    });
  }
  protected request(told: (rows: SMiniPlayer[]) => void): void {
    GameProxy.crossTeam.getPlayerList(...this.filters, told);
  }
  /**
   * With a full team no request goes out: the list is emptied at once and `done` is not called.
   */
  protected override load(done?: () => void): void {
    if (Cache.crossTeam.isTeamFull) this.list([]);
    else super.load(done);
  }
  protected override list(players: SMiniPlayer[]): void {
    // the last place may have been taken while the answer was on its way
    this.wasFull = Cache.crossTeam.isTeamFull;
    // Online players come first, and combat decides among equals: one online with 50 stands above
    // one offline with 900. toSorted makes a new array and leaves the answer as it was.
    super.list(this.wasFull ? [] : players.toSorted((a, b) => b.online - a.online || b.combat - a.combat));
    const why = this.wasFull ? '队伍已满\n无需寻找队员' : '暂无符合条件\n的玩家';
    this.view.txt_emptyPageTitle.text = Lang.get(why);
  }
}
