/*
 * Draws the rows of the team editor: a place of a team, a hero to choose from, and a whole team
 * with its heroes, ship and robots. The rows keep no copy of the line-up but read it from
 * Cache.formation by team number. Clicks change that cache and then send an event, on which the
 * open view redraws its lists. Team numbers start at 1, while the list of hidden teams counts from
 * 0.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { StringUtil } from '#core/values/StringUtil';
import type { TPlayerRole } from '#protocol/playerrows';
import { CopyType } from '#rules/copies/CopyType';
import { robots, warship } from '#rules/formation/companions';
import { FormationPhyleAttrInfo } from '#rules/formation/FormationPhyleAttrInfo';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import type {
  FormationTeamHeroItem as CardFields,
  FormationTeamItem as Fields,
  FormationTeamGridItem as PlaceFields,
} from '#ui/fields/Formation';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { showCampBonus } from '#widgets/cells/campButton';

export const teamName = (team: number): string => Lang.get('队伍{0}', StringUtil.getChineseNum(team));

/** A place of a team. */
export class FormationTeamGridItem extends ListRenderer<TPlayerRole | null, PlaceFields> {
  override setData(role: TPlayerRole | null): void {
    super.setData(role);
    this.view.c_show.selectedPage = role ? 'holdsHero' : 'empty';
    // An empty place leaves the hero card as it was, since the page set above decides what is
    // seen.
    if (role) this.view.heroItem.setData(role);
  }
}

/** One of the player's heroes, with the number of their team. */
export class FormationTeamHeroItem extends ListRenderer<TPlayerRole, CardFields> {
  override setData(role: TPlayerRole): void {
    super.setData(role);
    const { heroItem, c_show, txt_teamName } = this.view;
    // The number is 0 or less for a hero without a team. The tick, the page and the name all
    // follow from it, so they can't disagree.
    const team = Cache.formation.getTeamNumByRoleId(role.roleId);
    heroItem.setData(role);
    heroItem.select = team > 0;
    c_show.selectedPage = team > 0 ? 'marked' : 'unmarked';
    txt_teamName.text = team > 0 ? teamName(team) : '';
  }
}

export interface TeamRowOptions {
  copyType: number;
  /** Whether the tab shows all teams, so that they can change places. */
  isOverview: boolean;
}

/** One team with its heroes, ship and robots. */
export class FormationTeamItem extends ListRenderer<number, Fields> {
  /**
   * Comes from the list's extData. Kept, because the click handlers need it long after setData has
   * returned.
   */
  private options!: TeamRowOptions;

  private get team(): number {
    return this.getData()!;
  }
  override initOptUI(): void {
    const { view } = this;
    // The handlers look up the team and the options at the moment of the click. A row that setData
    // has given to another team therefore acts on the new one.
    view.heroList.on('clickItem', this, () => this.sendAway(view.heroList.selectedData as TPlayerRole | null));
    view.btn_cut.onClick(this, () => {
      // Swaps with the team below. Two rows change, so an event asks for a redraw of the lists
      // rather than of this row alone.
      Cache.formation.exchangeTeamFormation(this.team, this.team + 1);
      Dispatcher.event(LocalEventName.FormationTeamExchange);
    });
    view.checkBox.onClick(this, this.hideOrShow);
    view.btn_add.onClick(this, this.chooseShip);
    view.zhanjianItem.hideTip = true;
    view.zhanjianItem.on('click', this, this.chooseShip);
    // The races are gathered on the click, so the window gets the bonuses of the line-up as it is
    // then.
    view.btn_buff.on('click', this, () =>
      ViewManager.showView(
        ModuleType.Formation,
        PanelType.FormationRestraintWindow,
        FormationPhyleAttrInfo.of(this.races),
      ),
    );
    view.robotSkillList.extData = { hideTip: true };
    view.robotSkillList.on('click', this, () => {
      // While robots aren't open, the click does nothing and gives no notice.
      if (!robots.isOpen()) return;
      const { copyType } = this.options;
      ViewManager.showView(ModuleType.Robot, PanelType.RobotPlanWindow, {
        copyType,
        teamId: Cache.formation.indexOf(this.team),
      });
    });
  }
  override setData(team: number, _index?: number, _length?: number, options?: TeamRowOptions): void {
    super.setData(team);
    // A call without options keeps the earlier ones. The first call must bring them, as the next
    // line takes them apart.
    if (options) this.options = options;
    const { copyType, isOverview } = this.options;
    const { view } = this;
    const { formation, crossArena } = Cache;
    view.txt_teamName.text = teamName(team);
    view.heroList.data = formation.getFormationRolesByTeamNum(team);
    view.txt_combat.text = String(formation.getFormationCombatByTeamNum(team));
    // The button swaps a team with the next one, so that one must be in play too. With teams 1 to
    // 3 in play it shows on 1 and 2, and not on 3. Grade matches don't offer it, and neither does
    // the tab of a single team.
    const canSwap =
      isOverview && formation.teamsInPlay(copyType).includes(team + 1) && copyType !== CopyType.GradeMatch;
    view.c_cut.selectedPage = canSwap ? 'swapButton' : 'hidden';
    showCampBonus(view.btn_buff, this.races);

    // Teams can be hidden only in the cross-server arena, and not while the line-up is being
    // adjusted just before a match.
    const canHide = copyType === CopyType.CrossArena && !crossArena.isAdjustTeam;
    view.c_hide.selectedPage = canHide ? 'checkBox' : 'noCheck';
    // Team 3 is entry 2 in the list. Without a list the box is clear.
    view.checkBox.selected = !!crossArena.hideTeamList?.includes(team - 1);

    // Only the first skill of the ship is shown. Without one, the button for adding a ship takes
    // its place.
    const [skill] = warship.skills(formation.getTeamZhanJianId(team));
    view.c_show.selectedPage = skill ? 'warshipSkill' : 'addButton';
    if (skill) view.zhanjianItem.skillInfo = skill;
    view.robotSkillList.data = formation.getTeamRobotSkillInfos(team);
  }
  private get races(): number[] {
    const roles = Cache.formation.getFormationRolesByTeamNum(this.team);
    // Empty places and heroes without a config turn into an empty array, which flatMap drops.
    // Heroes of race 2 in the first and third place with a gap between them give [2, 2]. Repeats
    // stay, since the bonuses depend on how many heroes share a race.
    return roles.flatMap((role) => (role && HeroConfig.getById(role.heroId)?.phyle) ?? []);
  }

  private sendAway(role: TPlayerRole | null): void {
    // The place that was clicked may be empty.
    if (!role) return;
    // The hero leaves the cached line-up at once, but the server learns of it only when the teams
    // are saved.
    Cache.formation.delRoleByTeamNum(this.team, role);
    Dispatcher.event(LocalEventName.FormationTeamUnloadHeroItem);
  }
  private chooseShip(): void {
    if (!warship.isOpen()) return;
    const { copyType } = this.options;
    ViewManager.showView(ModuleType.ZhanJian, PanelType.ZhanJianChangeWindow, {
      copyType,
      teamId: Cache.formation.indexOf(this.team),
      isTeam: true,
    });
  }
  private hideOrShow(): void {
    const arena = Cache.crossArena;
    const index = this.team - 1;
    const hidden = arena.hideTeamList ?? [];
    // Showing a team again needs no permission, so this is checked before the limits.
    if (hidden.includes(index)) arena.hideTeamList = hidden.filter((each) => each !== index);
    else if (arena.isHideTeam) hidden.push(index);
    else {
      // The notice depends on why the team can't be hidden. With a limit of 2 and two teams
      // hidden, it names the limit; with fewer hidden, it names the rank that is needed.
      const { maxHideTeamNum: most, maxHideTeamRankNum: rank } = arena;
      notices.roll(
        hidden.length >= most
          ? Lang.get('最高可隐藏{0}支队伍', most)
          : Lang.get('排名达前{0}名可最高隐藏{1}支队伍', rank, most),
      );
    }
    // The box is set from the cached list, so a tick that was refused doesn't stay visible.
    this.view.checkBox.selected = !!arena.hideTeamList?.includes(index);
  }
}
