/*
 * Shows the player's own fight beside the rival, or the reason why there is none. The answer to
 * `getMyRace` and pushed races go to `showRace`, which stores the race. Turns of the cup and
 * changes of the line-up then redraw the stored race without asking for it again. `arrange` stands
 * apart and opens the line-up only when the cache permits it.
 */
import { watch } from '#battle/replays/watch';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { ClockManager } from '#core/time/ClockManager';
import { record } from '#net/records';
import { type SMyRace, SRivalHeroInfo, SRivalPlayerInfo } from '#protocol/pvp';
import { CLOSED } from '#rules/cups/cups';
import { ownCard } from '#rules/player/ownCard';
import type { ChampionMyPanel as Fields } from '#ui/fields/Champion';
import { BaseTabView } from '#ui/views/BaseTabView';
import { StageStatus } from '../CupCache';
import { type Cup, champion, type League, weekChampion } from '../cups';
import { markWinner } from './cards';

/** Opens the line-up; changes made there count from the next fight on. */
export function arrange(cup: Cup): void {
  if (cup.cache.isCanFormation) cup.openFormation();
  else notices.roll(Lang.get('当前阶段不能布阵'));
}

/** The player's own fight, or the reason why there is none. */
export class ChampionMyPanel extends BaseTabView<Fields> {
  private race?: SMyRace;

  constructor(readonly cup: League = champion) {
    super(cup.pkg);
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg(this.cup === weekChampion ? 'competitionBg.jpg' : 'my_bg.jpg');
    for (const card of [view.vsLeftItem, view.vsRightItem]) card.updateAll();
    // Stays on this page until the first race arrives and `showRace` picks another.
    view.c_status.selectedPage = 'unknown';
    view.btn_view.visible = false;
    view.btn_ok.onClick(this, () => this.cup.openFormation());
    view.btn_view.onClick(this, () => {
      const { race, cup } = this;
      if (race) watch(race.videoId, cup.facts.copyType, [cup.module, cup.tab('My')]);
    });
  }
  override addListenerOnShow(): void {
    const { cup } = this;
    const again = (): void => {
      if (this.race) this.showRace(this.race);
    };
    this.addAutoNetEvent(cup.raceUpdate, this, (race) => this.showRace(race));
    this.addAutoNetEvent(cup.event('MyRaceFail'), this, this.showFailure);
    for (const event of cup.turns) this.addAutoNetEvent(event, this, again);
    this.addAutoLocalEvent(LocalEventName.FormationUpdate, this, again);
  }
  override updateAll(): void {
    // Cleared before asking, so that an old failure text does not linger while the answer is on
    // its way.
    this.view.txt_failureTip.text = '';
    this.cup.proxy.getMyRace((race) => this.showRace(race));
  }
  private showRace(race: SMyRace): void {
    const { view } = this;
    const { cache } = this.cup;
    this.race = race;
    if (cache.status === CLOSED) {
      view.c_status.selectedPage = 'closed';
      const isWeekly = this.cup === weekChampion;
      // The weekly cup counts down to the first entry of `period`, others to the second. Both are
      // in seconds, and a moment already past counts as 0.
      const until = cache.period[isWeekly ? 0 : 1] - ClockManager.inst.nowMillisecond / 1000;
      view.timerText.start(Math.max(0, until), isWeekly ? '' : '距离本届结束：');
      return;
    }
    view.c_status.selectedPage = cache.isCanMatch ? 'race' : 'absent';
    const stage = cache.stageStatus;
    view.btn_view.visible = race.status !== 0 && race.videoId !== 0 && stage !== StageStatus.Prepare;
    // Whoever cannot take part stops here, so the cards keep what they had. The replay button has
    // been set already.
    if (!cache.isCanMatch) return;
    if (cache.isFail) this.showFailure(race.round);
    else view.txt_failureTip.text = '';
    const [own, rival] = [view.vsLeftItem, view.vsRightItem];
    own!.playerInfo = this.ownInfo();
    rival!.playerInfo = race.info;
    // the result stays hidden until the player has watched the fight; whoever is out fought in an earlier round
    const isOpen = !race.status || (stage === StageStatus.Fight && !cache.isFail);
    // The player's own card stands on the left here, so the status is compared with `force` and
    // not passed as it is. Status 2 with force 2 gives 1, status 1 with force 2 gives 2, and an
    // open race gives 0.
    markWinner(own, rival, isOpen ? 0 : race.status === race.force ? 1 : 2);
  }
  private showFailure(round: number): void {
    this.view.txt_failureTip.text = Lang.get('晋级{0}失败', Lang.get(this.cup.cache.nameOf(round)));
  }
  private ownInfo(): SRivalPlayerInfo {
    const [team] = Cache.formation.teamsOf(this.cup.facts.copyType);
    // Stars decide first and levels break ties: five stars at level 80 come before four stars at
    // level 100. Without a team the list is empty.
    const heros = [...(team?.values() ?? [])]
      .toSorted((a, b) => b.star - a.star || b.level - a.level)
      .map(({ heroId, level, star, combat }) => record(SRivalHeroInfo, { heroId, level, star, combat }));
    return record(SRivalPlayerInfo, { publicPlayer: ownCard(), heros });
  }
}
