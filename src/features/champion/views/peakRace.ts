/*
 * Shows the player's own duel in a cup on one page and a list of fight records on the other. The
 * selected index of c_type decides which request load sends, and the reply fills either the race
 * page, through showRace, or the record list. Opening the window, changing the page, cup events
 * and line-up updates all lead to load. The last race reply is kept, because the replay button
 * reads its videoId later. Replays start through film, which hands over the page index for the way
 * back.
 */
import { VideoRecordInfo } from '#battle/replays/VideoRecordInfo';
import { watch } from '#battle/replays/watch';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { PanelType } from '#core/screens/PanelType';
import { EntityUtils } from '#core/values/EntityUtils';
import { MathUitl } from '#core/values/MathUitl';
import { timer } from '#engine/stage/Timer';
import { GameProxy } from '#net/GameProxy';
import type { SPeakChampionMyRace } from '#protocol/tournament';
import { rivalPlayerInfosToFormationTeamInfo } from '#rules/formation/rivals';
import { ItemData } from '#rules/items/ItemData';
import { ownCard } from '#rules/player/ownCard';
import type {
  PeakChampionRaceWindow as Fields,
  PeakChampionFightRecordItem as ItemFields,
} from '#ui/fields/PeakChampion';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { peakChampion } from '../cups';
import { arrange } from './ChampionMyPanel';
import { showFight } from './guessWindows';
import { Hidden, ownTeams } from './peakTeams';

const { facts, module } = peakChampion;
/** Milliseconds until a saved line-up is known everywhere. */
const SAVES = 200;
/** Pages of the window. */
const [RACE, RECORDS] = [0, 1];

/** Starts a replay that leads back to the same page of the window. */
const film = (videoId: number, index: number): void =>
  watch(videoId, facts.copyType, [module, PanelType.PeakChampionEntranceView, { index }]);

/** One of the player's fights; the player stands at the left. */
export class PeakChampionFightRecordItem extends ListRenderer<VideoRecordInfo, ItemFields> {
  override initOptUI(): void {
    this.view.loader_money.url = new ItemData(facts.coin).getIconRes();
    // The record is read at the click, not when the handler is bound, so a row that has been given
    // another record since then starts the right replay.
    this.view.btn_video.onClick(this, () => film(this.getData()!.id, RECORDS));
  }
  override setData(video: VideoRecordInfo): void {
    super.setData(video);
    if (!video) return;
    // If entry 1 of forcePlayers is the player, showFight gets 1; if the opponent is there, it
    // gets 2. The side thus follows the player and not the order in the record.
    const isFirst = EntityUtils.isMySelf(video.forcePlayers[1]!.entityId);
    this.view.txt_stage.text = Lang.get(Cache.peakChampion.nameOf(video.round));
    this.view.txt_score.text = '0';
    showFight(this.view, video, isFirst ? 1 : 2);
  }
}

/** The player's fight of this round, and all earlier ones. */
export class PeakChampionRaceWindow extends BaseWindow<Fields> {
  /**
   * Stays undefined until the first reply of getMyRace; the replay button then acts as if there
   * were no video.
   */
  private race?: SPeakChampionMyRace;

  constructor() {
    super(peakChampion.pkg, 'PeakChampionRaceWindow');
  }
  override initOptUI(): void {
    this.loadBg('race_bg.jpg');
    const { view } = this;
    // Neither 'yes' nor 'no' is known before the reply, so a neutral page stands here until
    // showRace chooses.
    view.c_join.selectedPage = 'unknown';
    view.btn_view.visible = false;
    view.c_type.on('changed', this, this.load);
    view.btn_formation.onClick(this, () => arrange(peakChampion));
    view.btn_view.onClick(this, () => {
      if (this.race?.videoId) film(this.race.videoId, RACE);
      else notices.roll(Lang.get('比赛尚未开始'));
    });
  }
  override addListenerOnShow(): void {
    // with each stage the race has another rival, or its replay
    for (const event of peakChampion.turns)
      this.addAutoNetEvent(event, this, () => {
        // The record page ignores these events; it is requested again when it is selected or the
        // window is updated.
        if (this.view.c_type.selectedIndex === RACE) this.load();
      });
    // changes of the line-up are shown at once
    this.addAutoLocalEvent(LocalEventName.FormationUpdate, this, () => {
      // The page is tested when the event comes, and load tests it again 200 ms later. If the
      // player has switched to the records meanwhile, the delayed call loads those.
      if (this.view.c_type.selectedIndex === RACE) timer.once(SAVES, this, this.load);
    });
  }
  override updateAll(tab: number | null): void {
    // A null tab means the race page. The call of load below doesn't depend on the 'changed'
    // event, so content is requested even when the index was already selected.
    this.view.c_type.selectedIndex = tab ?? RACE;
    this.load();
  }
  private load(): void {
    const { view } = this;
    // Hidden before the request, so that the tip of an empty record list doesn't stay on the race
    // page.
    view.txt_tip.visible = false;
    if (view.c_type.selectedIndex === RACE) GameProxy.peakChampion.getMyRace((race) => this.showRace(race));
    else
      GameProxy.video.getPersonalCopyVideoList(facts.copyType, (videos) => {
        view.list_fightRecords.data = videos.map((video) => new VideoRecordInfo(video));
        // The reply may come after a switch to the race page, so an empty list alone isn't enough
        // to show the tip.
        view.txt_tip.visible = !videos.length && view.c_type.selectedIndex === RECORDS;
      });
  }
  private showRace(race: SPeakChampionMyRace): void {
    const { view } = this;
    this.race = race;
    view.txt_stage.text = Lang.get(Cache.peakChampion.nameOf(race.round || facts.first));
    view.btn_view.visible = race.force > 0;
    view.c_join.selectedPage = race.force ? 'yes' : 'no';
    // With a force of 0 the page stays at 'no', and race.infos is not read at all.
    if (!race.force) return;
    // players who are out still find their last match here
    view.btn_type1.title = Lang.get(race.round < Cache.peakChampion.round ? '上一场' : '本轮对战');
    for (const [avatar, title, { name, entityId, combat, level, dressShows }] of [
      [view.avatar, view.txt_playerName, ownCard()],
      [view.avatar2, view.txt_opponentName, race.infos.publicPlayer],
    ] as const) {
      avatar.look = dressShows;
      avatar.level = level;
      title.text = `${name}\n[S${entityId.server}] ${MathUitl.formatNum(combat)}`;
    }
    const right = rivalPlayerInfosToFormationTeamInfo(race.infos);
    // Set before data, so that it is in place when the rows are built; PeakChampionTeamVSItem
    // receives it as its hidden argument.
    view.list_threeTeamComparisons.extData = Hidden.Rival;
    // Teams are paired by teamId, not by position. A rival without a team of that id leaves right
    // undefined, which the row draws as an empty team.
    view.list_threeTeamComparisons.data = ownTeams().map((left) => ({ left, right: right.get(left.teamId) }));
  }
}
