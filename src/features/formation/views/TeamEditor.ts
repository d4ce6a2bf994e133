/*
 * Moves heroes between the player's teams and saves the result. The open tab is kept as a team
 * number, and the two lists are redrawn from Cache.formation after each change. Nothing reaches
 * the server until save, which sends the line-up first and then the ships, the robots and the
 * hidden teams. The order in open matters: the match type and the cached teams must be set before
 * tabs and rows are built from them.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ArrayUtil } from '#core/values/ArrayUtil';
import { GameProxy } from '#net/GameProxy';
import type { TPlayerRole } from '#protocol/playerrows';
import { CopyType } from '#rules/copies/CopyType';
import { robots, warship } from '#rules/formation/companions';
import type { PositionMap } from '#rules/formation/FormationTeams';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemType } from '#rules/items/ItemType';
import type { GList } from '#ui/parts/GList';
import type { PhyleIconList } from '#widgets/cells/listCells';
import { type TeamRowOptions, teamName } from './FormationTeamItem';

interface Parts {
  tabs: GList;
  rows: GList;
  heroes: GList;
  phyles: PhyleIconList;
}

/** Edits several teams: one tab for all of them and one for each. */
export class TeamEditor {
  private copyType = 0;
  /** The number of the open team; 0 for all. */
  private team = 0;

  constructor(private readonly parts: Parts) {
    const { tabs, heroes } = parts;
    tabs.on('clickItem', this, () => this.onTabItem(tabs.selectedIndex));
    heroes.on('clickItem', this, () => this.onHeroItem(heroes.selectedData as TPlayerRole));
  }

  open(copyType: number): void {
    // Comes first, since isInPlay and refreshRows read it.
    this.copyType = copyType;
    Cache.formation.updateFormationTeam(copyType);
    // A grade match shows both tabs even if the second team isn't in play. Its tab is then grey,
    // and a click on it tells how to unlock it.
    const teams = copyType === CopyType.GradeMatch ? [1, 2] : Cache.formation.teamList;
    const { tabs, phyles } = this.parts;
    tabs.data = [{ text: Lang.get('总览') }, ...teams.map((team) => ({ text: teamName(team) }))];
    teams.forEach((team, i) => {
      // Tab 0 is the overview, so the first team sits at 1. A tab's index is also used as its team
      // number, which requires teams numbered from 1 without gaps.
      const tab = tabs.getChildAt(i + 1);
      if (tab) tab.grayed = !this.isInPlay(team);
    });
    phyles.reset();
    this.show(0);
    // where the last visit has scrolled to means nothing here
    for (const list of [this.parts.rows, this.parts.heroes]) list.scrollToView(0);
  }
  /**
   * A change of ships or robots doesn't affect the hero list, so only the team rows are redrawn.
   */
  shipsChanged(): void {
    Cache.formation.resetZhanJianFormationTeam(this.copyType);
    this.refreshRows();
  }
  robotsChanged(): void {
    Cache.formation.resetRobotFormationTeam(this.copyType);
    this.refreshRows();
  }

  private isInPlay(team: number): boolean {
    return Cache.formation.teamsInPlay(this.copyType).includes(team);
  }
  private onTabItem(tab: number): void {
    // The overview is open to everyone.
    if (!tab || this.isInPlay(tab)) {
      this.show(tab);
      return;
    }
    // The click has already selected the grey tab, so the first team is opened in its place before
    // the notice appears.
    this.show(1);
    const ship = Cache.formation.secondTeamShip;
    const [item] = ItemConfig.getItemsByType(ItemType.Warship, ship);
    notices.roll(Lang.get('进入王者赛并解锁{0}战舰开启第二队伍的使用', item?.name ?? ''));
  }
  private show(tab: number): void {
    // Set before the refresh, which chooses the rows by it.
    this.team = tab;
    this.parts.tabs.setSelectedIndex(tab);
    this.refresh();
  }
  refresh(): void {
    this.parts.heroes.setVirtualData(Cache.player.getRolesByPhyle(this.parts.phyles.selectedValue));
    this.refreshRows();
  }
  private refreshRows(): void {
    const { copyType, team } = this;
    // Team 0 means the overview, which shows all teams in play and lets them swap. The options go
    // to the list before its data, as the rows need them while they are filled.
    const options: TeamRowOptions = { copyType, isOverview: !team };
    this.parts.rows.extData = options;
    this.parts.rows.data = team ? [team] : Cache.formation.teamsInPlay(copyType);
  }

  private onHeroItem(role: TPlayerRole): void {
    const reason = this.move(role);
    if (reason) notices.roll(Lang.get(reason));
    else this.refresh();
  }
  /** Adds or removes a hero; returns the reason if that isn't possible. */
  private move(role: TPlayerRole): string | undefined {
    const { formation } = Cache;
    // A hero who already serves is taken out by the click, so the same click works as a switch.
    const own = formation.getTeamNumByRoleId(role.roleId);
    if (own > 0) {
      // The overview may take a hero out of any team, but the tab of one team touches no other.
      if (this.team && own !== this.team) return '不能操作其他队伍阵型';
      formation.delRoleByTeamNum(own, role);
      return;
    }
    if (formation.isAllFullFormation(this.team, this.copyType)) return '阵型已满';
    // On the overview this.team is 0, so the cache names the team that the hero would join, and
    // the check for doubles looks there.
    const team = formation.teamToJoin(this.team);
    // Compares heroId, not roleId: the player can own the same hero twice, and two copies may not
    // stand in one team.
    const isThere = formation.getFormationRolesByTeamNum(team ?? 0).some((other) => other?.heroId === role.heroId);
    if (isThere) return '同一个队伍不能同时上阵2个相同英雄';
    formation.addRoleByTeamNum(this.team, role);
  }

  save(done: () => void): void {
    const { formation } = Cache;
    const { copyType } = this;
    const cells: PositionMap = {};
    for (const [team, roles] of formation.selectRoleObj) {
      // The index in the array is the place, counted from 1 for the server. Ids without a known
      // hero are skipped, but the others keep their places. If team 2 has hero 11 first, an
      // unknown id second and hero 12 third, cells[1] becomes {11: 1, 12: 3}.
      const placed = roles.flatMap((roleId, i) => (Cache.player.getRole(roleId) ? [[roleId, i + 1] as const] : []));
      // A team without heroes gets no entry, so the check below can tell that all teams are empty.
      if (placed.length) cells[team - 1] = Object.fromEntries(placed);
    }
    // Stops before anything is sent, so ships, robots and hidden teams stay unsaved as well, and
    // done isn't called.
    if (ArrayUtil.isEmpty(cells)) {
      notices.roll(Lang.get('队伍阵型不能为空，请选择队伍阵型'));
      return;
    }
    // Only this request carries done. The calls below are made without waiting for its answer.
    GameProxy.formation.updateFormation(copyType, formation.getArrangeId(copyType), cells, done);
    formation.settleTeams();
    this.saveShips();
    // Plans that haven't changed aren't sent again. The saved choices count teams from 0, the
    // cache from 1.
    for (const [team, plan] of formation.selectRobotObj)
      if (plan !== robots.chosen(copyType, team - 1)) robots.choose(copyType, plan, team - 1);
    if (copyType === CopyType.CrossArena) GameProxy.crossArena.setHideTeam(Cache.crossArena.hideTeamList ?? []);
  }
  /** Each ship can only serve one team, so ships that change teams are removed first. */
  private saveShips(): void {
    const { copyType } = this;
    const { teamList, selectZhanJianObj } = Cache.formation;
    // The changes are collected before any ship is removed, so the removals can't affect the
    // comparison. A team without a ship counts as 0.
    const changes = teamList
      .map((team) => ({ team: team - 1, ship: selectZhanJianObj.get(team) ?? 0 }))
      .filter(({ team, ship }) => ship !== warship.chosen(copyType, team));
    // If teams 0 and 1 trade ships 5 and 7, both are first set to 0 and then get 7 and 5. Setting
    // 7 at once would give it to two teams for a moment.
    for (const { team } of changes) if (warship.chosen(copyType, team)) warship.choose(copyType, 0, team);
    // A team that only loses its ship was finished in the loop above.
    for (const { team, ship } of changes) if (ship) warship.choose(copyType, ship, team);
  }
}
