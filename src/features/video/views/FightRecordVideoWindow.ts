/*
 * Shows a match of several fights round by round, with both teams, the robots' skills and the
 * result, and replays a chosen round. The window hands the rounds to its list, with the copyType
 * beside them as extData; the rows use it for the title and for the way back after a replay.
 * Reopened with null, the window keeps the match it had. When the player closes a grade match, the
 * list of matches is opened again.
 */
import { VideoRecordInfo } from '#battle/replays/VideoRecordInfo';
import { watch } from '#battle/replays/watch';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { copyTable } from '#core/tables/t_copy';
import { DateUtil } from '#core/time/DateUtil';
import { StringUtil } from '#core/values/StringUtil';
import type { SFightVideoBaseInfo } from '#protocol/video';
import type { SkillInfo } from '#rules/heroes/SkillConfig';
import type {
  FightRecordVideoWindow as Fields,
  FightRecordVideoItem as ItemFields,
  FightRecordRobotItem as RobotFields,
} from '#ui/fields/FightRecord';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { type Opens, ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { Match, titleOf } from './FightRecordView';
import { showStatistics } from './showStatistics';

/** A robot's skill, or an empty slot. */
export class FightRecordRobotItem extends ListRenderer<SkillInfo | null, RobotFields> {
  override setData(skill: SkillInfo | null): void {
    super.setData(skill);
    // The controller is set for empty slots too, since a reused row may have shown a skill before.
    this.view.c_equip.selectedIndex = skill ? 1 : 0;
    if (skill) this.view.skillItem.skillInfo = skill;
  }
}

/** One round of a match. */
export class FightRecordVideoItem extends ListRenderer<SFightVideoBaseInfo, ItemFields> {
  private copyType = 0;

  override initOptUI(): void {
    const { view } = this;
    view.grid2.c_dir.selectedIndex = 1;
    for (const life of [view.ourHp, view.enemyHp]) {
      // The life bars get fixed figures once; setData doesn't touch them.
      life.max = 500;
      life.value = 100;
    }
    view.btn_data.onClick(this, () => showStatistics(this.getData()!.id));
    view.btn_play.onClick(this, this.play);
  }
  override setData(round: SFightVideoBaseInfo, index = 0, count = 1, place?: unknown): void {
    super.setData(round, index);
    // Without a place, or with a copyType of 0, the row keeps the kind it had.
    this.copyType = (place as { copyType?: number } | undefined)?.copyType || this.copyType;
    const { view } = this;
    const { forcePlayers, forceRoles, forceRobotSkills } = new VideoRecordInfo(round);
    const { mahcineLevel, mahcineStage, victor, time } = round;
    const sides = [
      [view.txt_ourName, view.txt_ourTeam, view.txt_ourCombat, view.txt_ourRobot, view.ourSkillList, view.grid1],
      [
        view.txt_enemyName,
        view.txt_enemyTeam,
        view.txt_enemyCombat,
        view.txt_enemyRobot,
        view.enemySkillList,
        view.grid2,
      ],
    ] as const;
    // Sides are numbered from 1 in the record, so i = 0 reads force 1 and i = 1 reads force 2.
    // Missing players or robots fall back to an empty name and zeros.
    for (const [i, [name, team, combat, robot, skills, grid]] of sides.entries()) {
      const force = i + 1;
      name.text = forcePlayers[force]?.name ?? '';
      team.text = `${Lang.get('队伍')}${index + 1}`;
      combat.text = StringUtil.formatNumber(forcePlayers[force]?.combat ?? 0);
      const [level, stage] = [mahcineLevel[force] ?? 0, mahcineStage[force] ?? 0];
      robot.text = `${Lang.get('机兵：')}${level}${Lang.get('级')}(${stage}${Lang.get('阶)')}`;
      const slots = forceRobotSkills[force] ?? [];
      // the second side is shown in reverse order
      skills.data = i ? slots.toReversed() : slots;
      grid.roles = forceRoles[force];
    }
    // Index counts from 0: the first of three rounds reads 1/3.
    view.txt_round.text = `${index + 1}/${count}${Lang.get('回合')}`;
    view.txt_name.text = this.copyType === Match.Grade ? Lang.get('荣耀战场') : this.copyName;
    view.txt_time.text = DateUtil.formatTime9(time);
    // A victor of 1 means our side won; anything else picks the other page.
    view.c_result.selectedIndex = victor === 1 ? 0 : 1;
  }
  private play(): void {
    const { copyType } = this;
    // behind the rounds of the grade match the list of matches opens when they are closed
    const before = copyType === Match.Grade ? undefined : (): void => showList(copyType);
    // The null is what the window is opened with after the replay: updateAll then returns early
    // and the last match stays on show.
    watch(this.getData()!.id, copyType, [ModuleType.FightRecord, PanelType.FightRecordVideoWindow, null, before]);
  }
  /**
   * Takes the first copy of this type in the table; without one the title stays empty.
   */
  private get copyName(): string {
    return copyTable.where({ type: this.copyType })[0]?.name ?? '';
  }
}

function showList(copyType: number): void {
  ViewManager.showView(ModuleType.FightRecord, PanelType.FightRecordView, { copyType });
}

/** The rounds of a match. */
export class FightRecordVideoWindow extends BaseWindow<Fields> {
  private copyType = 0;

  constructor() {
    super(PackNameEnum.FightRecord, 'FightRecordVideoWindow', ModuleType.FightRecord);
  }
  override updateAll(opened?: Opens[PanelType.FightRecordVideoWindow]): void {
    // Leaves copyType as it was too, which dismiss needs to know whether a grade match is being
    // closed.
    if (!opened) return;
    const { view } = this;
    const { playerOther, data: rounds } = opened.data;
    this.copyType = opened.copyType;
    // A match without rounds leaves titles and result alone, but the list below is still emptied.
    if (rounds.length) {
      for (const [text, other] of [
        [view.txt_ourTitle, playerOther[1]],
        [view.txt_enemyTitle, playerOther[2]],
      ] as const)
        if (other) text.text = titleOf(other.miniPlayer.entityId, other.miniPlayer.name);
      // Rounds won by side 1 out of all: victors 1, 2, 1 give 2/3.
      view.txt_result.text = `${rounds.filter(({ victor }) => victor === 1).length}/${rounds.length}`;
    }
    // Set before the data, so that the kind is known when the rows are drawn.
    view.videoList.extData = { copyType: this.copyType };
    view.videoList.data = rounds;
  }
  /**
   * Sends the window's close handler through dismiss, so the grade match gets its list back this
   * way as well.
   */
  override onCloseHandler(): void {
    this.dismiss();
  }
  /** The player closes it, and doesn't go elsewhere. */
  override dismiss(): void {
    super.dismiss();
    if (this.copyType !== Match.Grade) return;
    const { TranscendencyGame } = ModuleType;
    // The module is opened first and the list after it, so that the list comes to stand on top. If
    // the module is already showing it isn't opened again.
    if (!ViewManager.isShow(TranscendencyGame)) ViewManager.showView(TranscendencyGame);
    showList(this.copyType);
  }
}
