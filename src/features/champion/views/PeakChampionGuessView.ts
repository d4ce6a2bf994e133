/*
 * The bet tab of the peak cup, which fills in the stage, the avatars and the figures of both
 * players on top of `BetTab`. It also offers flying comments, the bet record, a look at either
 * player and a comparison of their teams. `showStage` is kept outside the class and needs just a
 * text field and a timer, so other views can use it as well.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { MathUitl } from '#core/values/MathUitl';
import type { GTextField } from '#engine/interface/GTextField';
import type { SPeakChampionGuess } from '#protocol/tournament';
import { CLOSED, OVER } from '#rules/cups/cups';
import { rivalPlayerInfosToFormationTeamInfo } from '#rules/formation/rivals';
import type { PeakChampionGuessView as Fields } from '#ui/fields/PeakChampion';
import { ViewManager } from '#ui/ViewManager';
import type { TimerText } from '#widgets/cells/timers';
import { peakChampion } from '../cups';
import { BetTab } from './BetTab';

export function showStage({ txt_stageName, timerText }: { txt_stageName: GTextField; timerText: TimerText }): void {
  const { peakChampion: cache } = Cache;
  txt_stageName.text = cache.getCurrentStageName();
  timerText.visible = cache.status !== OVER;
  // The time left is cut off at 0, and the timer is started even when the cup is over and it is
  // hidden.
  timerText.start(Math.max(0, cache.stageLeft));
}

/** The fight on which all players can bet, with the three teams of both sides. */
export class PeakChampionGuessView extends BetTab<Fields, SPeakChampionGuess> {
  protected override readonly rateLabel = '赔率';

  constructor() {
    super(peakChampion);
  }
  override initOptUI(): void {
    super.initOptUI();
    const { view, cup } = this;
    this.loadBg('banner.jpg', 'loader_banner');
    view.btn_send.onClick(this, () => cup.open('SendDanMuWindow'));
    view.btn_guessRecord.onClick(this, () => cup.open('GuessRecordWindow'));
    view.btn_switch.onClick(this, () => Dispatcher.raise(LocalEventName.CommonDanmuShow, !view.btn_switch.selected));
    view.btn_vs.onClick(this, this.compare);
    // The match is looked up on the press, so one handler per side keeps working when the match
    // changes. Before a match has arrived a press does nothing.
    const look = (which: 'fInfo' | 'sInfo') => (): void => {
      const player = this.guess?.[which].publicPlayer;
      if (player) Dispatcher.raise(LocalEventName.CommonViewPlayerOtherInfo, player.entityId);
    };
    view.playerAvatarItem0.onClick(this, look('fInfo'));
    view.playerAvatarItem1.onClick(this, look('sInfo'));
  }
  override updateAll(): void {
    // comments are switched on again on every change of tabs
    this.view.btn_switch.selected = false;
    super.updateAll();
  }
  protected override turn(): void {
    super.turn();
    // The base method has already redrawn the stored match. A new request is sent only if the
    // stage now allows bets, and its answer replaces that match through `showGuess`.
    if (this.cup.cache.isGuessing) this.ask();
  }
  protected showStatus(): void {
    const { view } = this;
    const { status, period } = this.cup.cache;
    const isClosed = status === CLOSED;
    view.c_status.selectedPage = isClosed ? 'closed' : 'running';
    this.loadBg(isClosed ? 'unopen_bg.jpg' : 'guess_bg.jpg');
    // Counts to the first entry of `period`, in seconds. It is written on both pages and reads as
    // 0 once that moment has passed.
    view.txt_leftTime.text = DateUtil.formatTime3(Math.max(0, period[0] - ClockManager.inst.nowMillisecond / 1000));
    showStage(view);
  }
  protected showPlayers({ fInfo, sInfo }: SPeakChampionGuess): void {
    const { view } = this;
    // the replay would give the result away before the stage does
    view.btn_view.visible &&= this.cup.cache.isFighting;
    [fInfo, sInfo].forEach(({ publicPlayer }, i) => {
      const { name, entityId, combat, level, dressShows } = publicPlayer;
      // Narrowing the index to 0 or 1 lets the compiler check the built field names. For the
      // second player, 1 gives `txt_name1`, `txt_server1`, `txt_fight1` and `playerAvatarItem1`.
      const side = i as 0 | 1;
      view[`txt_name${side}`].text = name;
      // The name appears in two places per side, and this second pair of fields does not follow
      // the numbering of the first.
      view[side ? 'txt_name11' : 'txt_name00'].text = name;
      view[`txt_server${side}`].text = `[S${entityId.server}]`;
      view[`txt_fight${side}`].text = MathUitl.formatNum(combat);
      const avatar = view[`playerAvatarItem${side}`];
      avatar.look = dressShows;
      avatar.level = level;
    });
  }
  private compare(): void {
    if (!this.guess) return;
    const [left, right] = [
      rivalPlayerInfosToFormationTeamInfo(this.guess.fInfo),
      rivalPlayerInfosToFormationTeamInfo(this.guess.sInfo),
    ];
    // The team list of the formation cache sets the number and order of the pairs, and each team
    // serves as the key on both sides. That way the same team of either player ends up in one
    // pair, whatever order their own data has.
    const pairs = Cache.formation.teamList.map((team) => ({ left: left.get(team), right: right.get(team) }));
    ViewManager.showView(this.cup.module, PanelType.PeakChampionVSDetailWindow, { pairs });
  }
}
