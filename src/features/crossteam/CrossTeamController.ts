/*
 * Connects the team cache, the server's messages and the fights in the tower. Handlers set up in
 * initServer put each answer into Cache.crossTeam and, for most of them, raise an event that the
 * open pages redraw on. Two local events lead in from outside: one opens the module, the other
 * starts a fight, after a question if the player has no team. When a fight is reported complete,
 * onCompleteCopy either sends in the next member or shows the result, and the flag it leaves
 * behind decides whether leadBack returns the player to the tower.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CMD_COMPLETE_STAR_CONQUER, type SCompleteStarConquerCopy } from '#protocol/copyresult';
import { CMD_PLAYER_STAR_CONQUER_DATA } from '#protocol/starconquer';
import {
  CMD_PLAYER_TEAM_OTHER_INFO,
  CMD_PLAYER_TEAM_REQUEST_LIST,
  CMD_PLAYER_TEAM_UPDATE,
  CMD_TEAM_INFO_UPDATE,
  type SPlayerTeamUpdate,
} from '#protocol/team';
import { CopyType } from '#rules/copies/CopyType';
import { CrossTeamConfig } from '#rules/copies/CrossTeamConfig';
import { TeamNews } from '#rules/copies/teamNews';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ViewManager } from '#ui/ViewManager';
import { ask } from '#ui/views/ask';

/** Keeps the team in step with the server, and leads into the tower's fights and back. */
export class CrossTeamController extends CopyControllerBase {
  /**
   * Also the type under which a completed fight is announced; the test raises CopyComplete with
   * this same value.
   */
  readonly copyType = CopyType.TeamExpedition;
  /** The floor is decided, so no further member fights. */
  private isOver = false;
  protected override redRegList: CopyControllerBase['redRegList'] = {
    [PanelType.CrossTeamTaskView]: [
      { caller: Cache.crossTeam, judge: Cache.crossTeam.isRed },
      [NetEventName.CrossTeamInfoUpdate, NetEventName.CrossTeamTaskUpdate, LocalEventName.MissionStatusUpdate],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    const { crossTeam } = Cache;
    // In these handlers the cache is written before the event is raised, because listeners take
    // the new state from the cache and not from the event, which carries nothing.
    this.addQueryMsg(CMD_TEAM_INFO_UPDATE, (team) => {
      crossTeam.teamInfo = team;
      Dispatcher.event(NetEventName.CrossTeamInfoUpdate);
    });
    this.addQueryMsg(CMD_PLAYER_TEAM_OTHER_INFO, (info) => {
      crossTeam.teamOtherInfo = info;
      Dispatcher.event(NetEventName.CrossTeamTaskUpdate);
    });
    // No event is raised for this list, so a page that is already open does not learn of a change
    // from here.
    this.addQueryMsg(CMD_PLAYER_TEAM_REQUEST_LIST, ({ requstLst }) => {
      crossTeam.requestList = requstLst;
    });
    this.addQueryMsg(CMD_PLAYER_STAR_CONQUER_DATA, (data) => {
      crossTeam.starConquerData = data;
      Dispatcher.event(NetEventName.CrossTeamPlayerStarConquerData);
    });
    this.addMsg(CMD_PLAYER_TEAM_UPDATE, (news) => {
      if (news) this.onTeamUpdate(news);
    });
    this.addCopyCompleteMsg(CMD_COMPLETE_STAR_CONQUER, this.onCompleteCopy);
  }
  override addListenerOnInit(): void {
    // The tab is chosen when the event arrives, not when the listener is set up: with a team the
    // tower opens, without one the page for finding a team.
    Dispatcher.on(LocalEventName.CrossTeamOpen, this, () =>
      this.open(Cache.crossTeam.isHasTeam ? PanelType.CrossTeamLobbyView : PanelType.CrossTeamMyView),
    );
    Dispatcher.on(LocalEventName.CrossTeamFight, this, this.fight);
  }
  private open(tabType: PanelType): void {
    ViewManager.showView(ModuleType.CrossTeam, null, { tabType });
  }

  private onTeamUpdate({ updateCode, captain }: SPlayerTeamUpdate): void {
    // The team is dropped before the event below is raised, so pages that redraw on it no longer
    // find the old team.
    if (updateCode === TeamNews.Removed) {
      Cache.crossTeam.teamInfo = undefined;
      notices.roll(Lang.get('您已被请离队伍'));
    }
    // Only the player who was appointed sees the message; for the other members the event alone
    // has to do.
    if (updateCode === TeamNews.NewCaptain && EntityUtils.isMySelf(captain)) notices.roll(Lang.get('您已被任命为队长'));
    Dispatcher.event(NetEventName.CrossTeamInfoUpdate);
  }

  // ---- fights

  private fight(): void {
    // With a team the fight starts at once. Without one, agreeing leads to the team page, and
    // declining creates a team of one and enters with it.
    if (Cache.crossTeam.isHasTeam) {
      this.enter(false);
      return;
    }
    ask(Lang.get('副本难度较大，建议组队后挑战'), () => this.open(PanelType.CrossTeamMyView), {
      yesLabel: Lang.get('前往组队'),
      noLabel: Lang.get('单人挑战'),
      // Entering waits for the answer: createTeam stores the new team first and then calls back.
      // Passing a callback also replaces its usual success message.
      no: () => GameProxy.crossTeam.createTeam(() => this.enter(true)),
      isPopup: true,
    });
  }
  /**
   * The copy and the map are read at the moment of entering, so time spent on the question does no
   * harm. The flag is true only on the way through a newly created team.
   */
  private enter(isSaveTip: boolean): void {
    const { copyCfg, mapId } = Cache.crossTeam;
    Cache.copy.enterCopy(copyCfg.id, mapId, undefined, { isSaveTip });
  }
  private onCompleteCopy(record: SCompleteStarConquerCopy): void {
    // Written on every report, so that an unsettled one also clears a true left over from an
    // earlier floor.
    this.isOver = record.settle;
    if (!record.settle) {
      // the next member fights
      this.enterNext(undefined, Cache.crossTeam.mapId);
      return;
    }
    const result = new FightResultInfo().initBySCompleteCopy(record, '', false);
    // After a defeat there is no floor and the rewards are parsed from undefined; after a win they
    // are the first rewards of the floor found by difficulty and layer.
    const floor = record.failed ? undefined : CrossTeamConfig.getFloor(record.diff, record.layer);
    result.rewards = RewardUtil.parseConsumeToItemDatas(floor?.firstRewards);
    // whoever has watched is led there when the field is left
    if (!this.isElsewhere && !ViewManager.isShow(ModuleType.Copy)) this.open(PanelType.CrossTeamLobbyView);
    // Comes after the tower has been opened, if it is; the test pins this order of the two calls.
    ViewManager.showView(ModuleType.FightResult, null, { result });
  }
  /**
   * Does nothing between two members' fights, when the floor is not settled yet. Afterwards Home
   * is shown first and the tower is opened from its callback.
   */
  protected override leadBack(): void {
    if (!this.isOver) return;
    ViewManager.showView(ModuleType.Home, null, { callBack: () => this.open(PanelType.CrossTeamLobbyView) });
  }
}
