/*
 * Builds the player's own teams from the line-up caches and draws teams in pairs, one against the
 * other. ownTeams supplies the left sides for a caller that adds the rival's, while the detail
 * window is handed finished pairs. The list's extData reaches each row as hidden; the row combines
 * it with its index to choose the state page and the combat values to mask. showTeam then fills
 * one side, with the heroes drawn by PeakChampionTeamItem.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { MathUitl } from '#core/values/MathUitl';
import type { GTextField } from '#engine/interface/GTextField';
import { robots, warship } from '#rules/formation/companions';
import { FormationTeamInfo } from '#rules/formation/FormationTeamInfo';
import { HeroItemData } from '#rules/heroes/HeroItemData';
import { getMachineSkillInfos, SkillInfo } from '#rules/heroes/SkillConfig';
import type {
  PeakChampionVSDetailWindow as DetailFields,
  PeakChampionTeamVSItem as Fields,
  PeakChampionTeamItem as TeamFields,
} from '#ui/fields/PeakChampion';
import { BaseComponent } from '#ui/parts/BaseComponent';
import type { GList } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { SkillItem } from '#widgets/cells/SkillItem';
import { peakChampion } from '../cups';

/**
 * Either side may be missing. The row then shows no heroes, skill id 0, level 0 and a combat of 0.
 */
export interface Comparison {
  left?: FormationTeamInfo;
  right?: FormationTeamInfo;
}
/**
 * Keys of heroItemDatas in the order of the cells: they start at 1, so item_1, at index 0, looks
 * up key 1.
 */
const PLACES = [1, 2, 3, 4, 5];
/** Why a team is hidden: a rival's last team stays secret until the fight. */
export enum Hidden {
  /**
   * The values 0, 1 and 2 also serve as page indices of c_state, so their order must match the
   * pages of that controller.
   */
  Nobody,
  Rival,
  Both,
}
/**
 * Row index counted from 0, so this is the third team, whose teamId is 3.
 */
const LAST_TEAM = 2;

export function ownTeams(): FormationTeamInfo[] {
  const { copyType } = peakChampion.facts;
  // The index becomes teamId by adding 1, so the first team has id 1, while the chosen warship and
  // robots are looked up with the index from 0. The machine level is the same for each team.
  return Cache.formation.teamsOf(copyType).map((heroes, team) =>
    Object.assign(new FormationTeamInfo(team + 1), {
      heroItemDatas: new Map([...heroes].map(([cell, role]) => [cell, new HeroItemData(role)])),
      // without heroes it doesn't fly
      zhanjianSkillId: heroes.size ? (warship.skills(warship.chosen(copyType, team))[0]?.skillId ?? 0) : 0,
      machineSkillInfos: robots.places(robots.chosen(copyType, team)),
      machineLevel: Cache.robot.fightLevel,
    }),
  );
}

/** A team: five heroes on their places. */
export class PeakChampionTeamItem extends BaseComponent<TeamFields> {
  /** Teams at the right face those at the left. */
  set isRight(isRight: boolean) {
    this.view.c_side.selectedPage = isRight ? 'right' : 'left';
  }
  show(heroes?: FormationTeamInfo['heroItemDatas']): void {
    const { item_1, item_2, item_3, item_4, item_5 } = this.view;
    [item_1, item_2, item_3, item_4, item_5].forEach((cell, i) => {
      const role = heroes?.get(PLACES[i]!)?.role;
      // Each cell is set to visible or hidden on every call, so a smaller team leaves no hero of
      // the one shown before.
      cell.visible = !!role;
      if (role) cell.setData(role);
    });
  }
}

/** The teams of two players that fight each other. */
export class PeakChampionTeamVSItem extends ListRenderer<Comparison, Fields> {
  override initOptUI(): void {
    this.view.teamItem2.isRight = true;
  }
  override setData(pair: Comparison, index = 0, _length?: number, hidden?: unknown): void {
    super.setData(pair);
    if (!pair) return;
    const { view } = this;
    // Hiding touches the last team alone: with Hidden.Rival, rows 0 and 1 get page 0 and row 2
    // gets page 1. A list without extData hides nothing.
    const page = index === LAST_TEAM ? Number(hidden ?? Hidden.Nobody) : Hidden.Nobody;
    const name = Lang.get('[队伍{0}]', index + 1);
    view.c_state.selectedIndex = page;
    view.txt_leftTeamName.text = view.txt_rightTeamName.text = name;
    const { teamItem1, zhanjianItem1, list_robotSkill1, txt_skillLevel1 } = view;
    const { teamItem2, zhanjianItem2, list_robotSkill2, txt_skillLevel2 } = view;
    showTeam(pair.left, teamItem1, zhanjianItem1, list_robotSkill1, txt_skillLevel1);
    showTeam(pair.right, teamItem2, zhanjianItem2, list_robotSkill2, txt_skillLevel2);
    // Page 1 masks the right combat and keeps the left one; page 2 masks both.
    view.txt_fight1.text = page === Hidden.Both ? '？' : powerOf(pair.left);
    view.txt_fight2.text = page === Hidden.Nobody ? powerOf(pair.right) : '？';
  }
}
const powerOf = (team?: FormationTeamInfo): string => MathUitl.formatNum(team?.combat ?? 0);
/**
 * Writes every part even without a team, so that a row used again doesn't keep the ship, skills or
 * level of its former pair.
 */
function showTeam(
  team: FormationTeamInfo | undefined,
  heroes: unknown,
  ship: SkillItem,
  skills: GList,
  level: GTextField,
): void {
  // The parameter is typed unknown, so the compiler doesn't check this cast: callers must pass a
  // PeakChampionTeamItem.
  (heroes as PeakChampionTeamItem).show(team?.heroItemDatas);
  ship.skillInfo = new SkillInfo(team?.zhanjianSkillId ?? 0);
  skills.data = team?.machineSkillInfos ?? getMachineSkillInfos([], 0);
  level.text = Lang.get('机器人{0}级', team?.machineLevel ?? 0);
}

/** The teams of both players of the fight on which players bet. */
export class PeakChampionVSDetailWindow extends BaseWindow<DetailFields> {
  constructor() {
    super(peakChampion.pkg, 'PeakChampionVSDetailWindow');
  }
  override updateAll({ pairs }: { pairs: Comparison[] }): void {
    const list = this.view.list_threeTeamComparisons;
    // The row for the last team hides both sides here, since neither belongs to the viewer's own
    // line-up view; as in the race window, extData is set before data.
    list.extData = Hidden.Both;
    list.data = pairs;
  }
}
