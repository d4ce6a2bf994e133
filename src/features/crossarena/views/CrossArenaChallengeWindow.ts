/*
 * Shows both players with their teams before a match and starts it. A rival handed to the window
 * goes into Cache.crossArena, then the rival's line-up is requested, and its answer fills both
 * team lists. Each team item passes its number down to its cells, which use it to find out whether
 * the rival hides that team. The buttons work from the cached rival and the cached skip choice, so
 * updateAll must have run before they are pressed.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { Color } from '#core/values/Color';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import type { SRivalInfo } from '#protocol/crossarena';
import { TPlayerRole } from '#protocol/playerrows';
import { SRivalHeroInfo } from '#protocol/pvp';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { ItemData } from '#rules/items/ItemData';
import { ownLook } from '#rules/player/ownLook';
import type {
  CrossArenaChallengeWindow as Fields,
  CrossArenaTeamGridItem as GridFields,
  CrossArenaTeamItem as TeamFields,
} from '#ui/fields/CrossArena';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { opensCard } from '#widgets/cells/opensCard';
import { viewHero } from '#widgets/cells/viewHero';

/**
 * Cells count from 1, as the keys of the player's own team do. Mapping over them gives each team
 * five entries, with null where no hero stands.
 */
const CELLS = [1, 2, 3, 4, 5];
const UNKNOWN = '??????';

/** One place of a team: a hero, empty, or hidden. */
export class CrossArenaTeamGridItem extends ListRenderer<TPlayerRole | SRivalHeroInfo | null, GridFields> {
  override setData(hero: TPlayerRole | SRivalHeroInfo | null, _index?: number, _length?: number, team?: unknown): void {
    super.setData(hero);
    const { c_show, heroItem } = this.view;
    const hidden = Cache.crossArena.enemyRivalArrange?.hideTeam ?? [];
    // Just a rival's hero can be masked: when it has no heroId or its team is hidden. Teams count
    // from 1 but hideTeam from 0, so team 2 is masked when hideTeam contains 1. An empty cell
    // stays 'empty' even in a hidden team.
    const isMasked = hero instanceof SRivalHeroInfo && (!hero.heroId || hidden.includes(Number(team) - 1));
    c_show.selectedPage = !hero ? 'empty' : isMasked ? 'masked' : 'hero';
    if (hero && !isMasked) heroItem.role = this.role;
  }
  /**
   * Gives both kinds of hero as one type for the cell's picture and for viewHero. The player's own
   * role is returned as it is; a rival's hero is converted, with the tag of its entityKey as
   * roleId.
   */
  get role(): TPlayerRole | undefined {
    const hero = this.getData();
    if (!(hero instanceof SRivalHeroInfo)) return hero ?? undefined;
    const { heroId, level, star, combat, entityKey } = hero;
    return record(TPlayerRole, { roleId: entityKey.tag, heroId, level, star, combat });
  }
}

/** A team of one of the two players. */
export class CrossArenaTeamItem extends ListRenderer<number, TeamFields> {
  override initOptUI(): void {
    this.view.list_hero.on('clickItem', this, (cell: CrossArenaTeamGridItem) => {
      const owner = this.isRival ? Cache.crossArena.enemyRivalArrange?.entity : Cache.role.entityId;
      // An empty cell has no role, and a rival has no owner until the line-up has arrived; in both
      // cases a press does nothing.
      if (owner && cell.role?.heroId) viewHero(owner, cell.role.roleId);
    });
  }
  private isRival = false;

  override setData(team: number, _index?: number, _length?: number, of?: unknown): void {
    super.setData(team);
    // The window sets this mark on the rival's list alone, so a missing value means the player's
    // own team.
    this.isRival = !!(of as { enemy?: boolean } | undefined)?.enemy;
    // Set before the heroes, since the cells need the team number to look it up in hideTeam.
    this.view.list_hero.extData = team;
    this.view.txt_team.text = Lang.get('队伍{0}', StringUtil.getChineseNum(team));
    if (this.isRival) this.showRival(team - 1);
    else this.showOwn(team - 1);
  }
  /**
   * Needs the line-up in the cache. A team absent from it gets a blank power and five empty cells;
   * a hidden one shows question marks for its power.
   */
  private showRival(index: number): void {
    const { arrangeData, hideTeam } = Cache.crossArena.enemyRivalArrange!;
    const heroes = arrangeData[index]?.heros ?? [];
    const combat = arrangeData[index] ? StringUtil.formatNumber3(arrangeData[index].combat) : '';
    this.view.txt_combat.text = hideTeam.includes(index) ? UNKNOWN : combat;
    this.view.list_hero.data = CELLS.map((cell) => heroes[cell - 1] ?? null);
  }
  private showOwn(index: number): void {
    const team = Cache.formation.teamsOf(CopyType.CrossArena)[index]!;
    // The player's own power is added up from the heroes, 0 for an empty team, whereas a rival's
    // comes with the line-up.
    const combat = [...team.values()].reduce((sum, role) => sum + role.combat, 0);
    this.view.txt_combat.text = StringUtil.formatNumber3(combat);
    this.view.list_hero.data = CELLS.map((cell) => team.get(cell) ?? null);
  }
}

/** Both players with their three teams, before the match. */
export class CrossArenaChallengeWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.CrossArena, 'CrossArenaChallengeWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    view.cb_skipFight.on('changed', this, () => {
      // Kept in the cache because challenge() and adjust() read it there, and it is ticked again
      // when the window next opens.
      Cache.crossArena.checkBoxSelected = view.cb_skipFight.selected;
    });
    view.btn_adjustLineup.onClick(this, this.adjust);
    view.btn_challenge.onClick(this, this.challenge);
    opensCard(view.rivalAvatar, () => Cache.crossArena.enemyFightInfo?.entityId);
  }
  override updateAll(rival: SRivalInfo): void {
    if (!rival) return;
    Cache.crossArena.enemyFightInfo = rival;
    this.view.cb_skipFight.selected = Cache.crossArena.checkBoxSelected;
    this.showPlayers(rival);
    // Cleared until the answer comes, so that the teams of an earlier rival don't stand under the
    // new name.
    this.view.list_rivalTeams.data = null;
    GameProxy.crossArena.getRivalArrange(rival.entityId, (arrange) => {
      // Must be stored before the lists are filled, because the rival's team items read it without
      // a check for null.
      Cache.crossArena.enemyRivalArrange = arrange;
      const { list_myTeams, list_rivalTeams } = this.view;
      // The mark has to be on the list before its data, or the items would take the rival's teams
      // for the player's own. Both lists then get the same team numbers, and the mark alone tells
      // them apart.
      list_rivalTeams.extData = { enemy: true };
      for (const list of [list_myTeams, list_rivalTeams]) list.data = Cache.formation.teamList;
    });
  }
  private showPlayers(rival: SRivalInfo): void {
    const { view } = this;
    const { ticket, crossArenaInfo } = Cache.crossArena;
    if (ticket) {
      view.btn_challenge.icon = new ItemData(ticket.id).getIconRes();
      view.btn_challenge.title = `${ticket.count}${Lang.get('挑战')}`;
    }
    view.myAvatar.look = ownLook();
    view.rivalAvatar.setData({ headId: rival.icon, headBoxId: rival.headBox });
    // The level is markup that begins with a line break, which is why the names joined to it go
    // through toHtml first.
    const level = (value: number): string => `<br/>${HtmlUtil.color(value + Lang.get('级'), Color.Color_12)}`;
    const score = (value: number): string => Lang.get('积分：') + HtmlUtil.color(value, Color.Color_15);
    const server = HtmlUtil.color(`[${rival.entityId.server}${Lang.get('服')}]`, Color.Color_15);
    view.txt_myNameLevel.text = HtmlUtil.toHtml(Cache.role.playerInfo?.name ?? '') + level(Cache.role.level);
    view.txt_rivalServer.text = server + HtmlUtil.toHtml(rival.name) + level(rival.level);
    view.txt_myScore.text = score(crossArenaInfo?.integral ?? 0);
    view.txt_rivalScore.text = score(rival.integral);
  }

  /**
   * Passes the rival and the skip choice on to the formation view. The rival is taken as present,
   * which holds once updateAll has received one.
   */
  private adjust(): void {
    const arena = Cache.crossArena;
    this.close();
    arena.isAdjustTeam = true;
    ViewManager.showView(ModuleType.Formation, PanelType.FormationTeamView, {
      copyType: CopyType.CrossArena,
      isAdjustTeam: true,
      entityId: arena.enemyFightInfo!.entityId,
      selected: arena.checkBoxSelected,
    });
  }
  private challenge(): void {
    const { enemyFightInfo, checkBoxSelected: isSkip } = Cache.crossArena;
    const copy = CopyConfig.getCfgByCopyType(CopyType.CrossArena);
    // The window closes even when the copy's configuration or the rival is missing; in that case
    // no match is entered.
    this.close();
    if (!copy || !enemyFightInfo) return;
    const { entityId } = enemyFightInfo;
    Cache.copy.enterCopy(
      copy.id,
      copy.mapId,
      { entityId, isSkip },
      { showFormat: false, backgrond: isSkip, isSaveTip: false },
    );
  }
}
