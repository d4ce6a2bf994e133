/*
 * Draws the entrance buttons of the cross-server events and decides what a press does. MODES is
 * the one table behind it: initOptUI ties each row's button to its module, red dot and click,
 * updateAll writes the schedules, and enter gets the same row when the button is pressed. A new
 * event needs a row there and a button of that name in the view.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { CopyType } from '#rules/copies/CopyType';
import { ModuleButtonManager } from '#ui/controllers/ModuleButtonManager';
import type { Main } from '#ui/fields/CrossBattle';
import { redDots } from '#ui/hooks/redDots';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { RedTip } from '#widgets/reddots/RedTip';
import { RedTipManager } from '#widgets/reddots/RedTipManager';

interface Mode {
  button: 'btn_crossLadder' | 'btn_weekChampion' | 'btn_grad' | 'btn_crossArena' | 'btn_peakChampion';
  module: ModuleType;
  panel?: PanelType;
  /**
   * Left out for a button without a red dot.
   */
  dot?: number;
  /** When the event is on: shown on its button, and to players who press it at another time. */
  schedule?: string;
  /**
   * Told to players who press while the event isn't running; the schedule is told if this is left
   * out.
   */
  closed?: string;
  /**
   * Left out where an open module is all it takes to enter.
   */
  isRunning?(): boolean;
}
/**
 * The isRunning functions read the caches only when a button is pressed, so this table can be
 * built before any server answer is there.
 */
const MODES: readonly Mode[] = [
  {
    button: 'btn_crossLadder',
    module: ModuleType.CrossLadder,
    schedule: '每周六0点-周日23点开启',
    // the shop, the rewards and the worships are open all week
    isRunning: () => !!Cache.crossLadder.myWorkShip,
  },
  {
    button: 'btn_weekChampion',
    module: ModuleType.WeekChampion,
    panel: PanelType.WeekChampionEntranceModule,
    dot: RedTip.WeekChampionRed,
    schedule: '每周日12点-13点开启',
    isRunning: () => !!Cache.weekChampion.championInfo,
  },
  {
    button: 'btn_grad',
    module: ModuleType.TranscendencyGame,
    panel: PanelType.TranscendencyRegularGameView,
    dot: ModuleType.TranscendencyGame,
    schedule: '每日0点-23点开启',
    closed: '活动未开启',
    isRunning: () => !!Cache.transcendencyGame.playerInfo,
  },
  { button: 'btn_crossArena', module: ModuleType.CrossArena, dot: RedTip.CrossArenaRed },
  { button: 'btn_peakChampion', module: ModuleType.PeakChampion, panel: PanelType.PeakChampionEntranceView },
];

/** The entrances of all events that are played across servers. */
export class CrossBattleModule extends BaseModule<Main> {
  constructor() {
    super(ModuleType.CrossBattle, PackNameEnum.CrossBattle);
  }
  override initOptUI(): void {
    this.loadBg('crossBattleBg.jpg');
    for (const mode of MODES) {
      const button = this.view[mode.button];
      ModuleButtonManager.reg(button, mode.module, null, false, 130, 120);
      if (mode.dot) redDots.attach(mode.dot, button);
      button.onClick(this, () => this.enter(mode));
    }
  }
  override updateAll(): void {
    for (const dot of [RedTip.WeekChampionRed, RedTip.CrossArenaRed]) RedTipManager.instance.injectCheckParams(dot, []);
    // A schedule appears only once the module is open to the player; until then the title is
    // emptied. Rows without a schedule keep the title they have.
    for (const { button, module, schedule } of MODES)
      if (schedule) this.view[button].title = ModuleUtil.isModuleOpen(module, null, false) ? Lang.get(schedule) : '';
  }
  /**
   * closed can fall back on schedule because schedule is destructured before it. The grade match
   * names both, so its button shows the hours but a press at another time says 活动未开启.
   */
  private enter({ module, panel, schedule = '', closed = schedule, isRunning }: Mode): void {
    if (!ModuleUtil.isModuleOpen(module)) return;
    // The module check above comes first, so a player who lacks the module isn't told about hours.
    // Rows without isRunning, such as the cross arena, go straight on.
    if (isRunning && !isRunning()) notices.roll(Lang.get(closed));
    // a match that still runs is shown at its present round
    else if (module !== ModuleType.TranscendencyGame || !Cache.copy.isInCopyByType(CopyType.GradeMatch, true))
      ViewManager.showView(module, panel);
  }
}
