/*
 * Wraps the team editor in a window, used both for arranging teams in peace and for the last
 * change before a match. The view creates the editor once and passes it events and the chosen
 * match type; the editor changes the cached teams and does the saving. The answer to a save comes
 * back to onFormation, which either confirms it or starts the match. Hiding the window resets the
 * cached team data, so edits live no longer than the visit.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import type { FormationTeamView as Fields } from '#ui/fields/Formation';
import { BaseWindow } from '#ui/views/BaseWindow';
import { TeamEditor } from './TeamEditor';

export interface TeamViewData {
  copyType: number;
  /** Opened just before a match: saving starts it. */
  isAdjustTeam?: boolean;
  entityId?: Identity;
  /** The match is skipped, not watched. */
  selected?: boolean;
}

/** The player's teams for matches across servers. */
export class FormationTeamView extends BaseWindow<Fields> {
  private editor!: TeamEditor;
  /**
   * The data of the latest opening. It is compared by identity, so each opening should pass an
   * object of its own.
   */
  private match!: TeamViewData;

  constructor() {
    super(PackNameEnum.Formation, 'FormationTeamView');
  }
  override initOptUI(): void {
    const { list_tab: tabs, teamList: rows, heroList: heroes, phyleIconList: phyles, btn_save } = this.view;
    this.editor = new TeamEditor({ tabs, rows, heroes, phyles });
    // Choosing another race refreshes the editor, which filters the heroes by the selected value.
    phyles.setChangeHandler(this.editor, this.editor.refresh);
    btn_save.onClick(this, () => {
      // The match is fixed at the click. By the time of the answer, this.match may already belong
      // to a later opening.
      const { match } = this;
      this.editor.save(() => this.onFormation(match));
    });
  }
  override addListenerOnShow(): void {
    // These listeners belong to the time the window is shown. Rows only send the events; the
    // redraw happens here, because a change in one team also affects the marks in the hero list.
    this.addAutoLocalEvent(LocalEventName.FormationTeamExchange, this.editor, this.editor.refresh);
    this.addAutoLocalEvent(LocalEventName.FormationTeamUnloadHeroItem, this.editor, this.editor.refresh);
    this.addAutoNetEvent(NetEventName.ZhanJianInfoUpdate, this.editor, this.editor.shipsChanged);
    this.addAutoNetEvent(NetEventName.RobotFactoryInfoUpdate, this.editor, this.editor.robotsChanged);
  }
  override updateAll(data: TeamViewData): void {
    this.match = data;
    const { copyType, isAdjustTeam } = data;
    // The editor needs the match type before it can tell which teams are in play.
    this.editor.open(copyType);
    this.view.btn_save.title = Lang.get(isAdjustTeam ? '开 战' : '保存布阵');
    this.title =
      copyType === CopyType.CrossArena ? Lang.get('跨服竞技场') : (CopyConfig.getCfgByCopyType(copyType)?.name ?? '');
  }

  /**
   * Runs once the line-up is saved. Outside a match it confirms and closes. Before a match, a
   * result of zero from getFightTeamNum keeps the window open, so that the player can still put
   * heroes in.
   */
  private onFormation(match: TeamViewData): void {
    const { copyType, isAdjustTeam, entityId, selected: isSkip = false } = match;
    const copy = CopyConfig.getCfgByCopyType(copyType);
    if (!isAdjustTeam) notices.roll(Lang.get('保存编队成功'));
    else if (!Cache.formation.getFightTeamNum(copyType)) {
      notices.roll(Lang.get('请先上阵英雄'));
      return;
    }
    // whoever has closed the window before the answer doesn't fight, even if it is open for another match
    else if (copy && this.isShow && match === this.match)
      Cache.copy.enterCopy(
        copy.id,
        copy.mapId,
        { entityId, isSkip },
        { showFormat: false, backgrond: isSkip, isSaveTip: false },
      );
    this.close();
  }
  override onHide(): void {
    Cache.formation.resetFormationTeamData();
    // The list is copied because ticking a box pushes into it in place. If both names shared one
    // array, unsaved ticks would also change the list they are reset from.
    const arena = Cache.crossArena;
    // boxes that were ticked but not saved are reset
    arena.hideTeamList = arena.cloneHideTeamList && [...arena.cloneHideTeamList];
    // Left on, this flag would keep the boxes for hiding teams away at the next visit.
    arena.isAdjustTeam = false;
    super.onHide();
  }
}
