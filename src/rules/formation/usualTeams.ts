import { CopyType } from '../copies/CopyType';
import { enter } from './grid';

interface Member {
  roleId: number;
  heroId: number;
  combat: number;
}
/** Modes of several teams have three. Their heroes stand where they like. */
export const TEAMS = 3;
export const teamCopyTypes: readonly number[] = [CopyType.CrossArena, CopyType.GradeMatch, CopyType.PeakCup];

/**
 * The teams of somebody who has set none: the campaign's line-up, then the strongest of those who are left. Each is a
 * map from cell to hero.
 */
export function usualTeams<M extends Member>(
  first: ReadonlyMap<number, M>,
  all: readonly M[],
): ReadonlyMap<number, M>[] {
  const busy = new Set([...first.values()].map(({ roleId }) => roleId));
  const left = all.filter(({ roleId }) => !busy.has(roleId)).toSorted((a, b) => b.combat - a.combat);
  const teams = [first];
  while (teams.length < TEAMS) {
    const team = new Map<number, M>();
    for (const hero of [...left]) {
      const isThere = [...team.values()].some(({ heroId }) => heroId === hero.heroId);
      if (isThere || !enter(team, hero)) continue;
      left.splice(left.indexOf(hero), 1);
    }
    teams.push(team);
  }
  return teams;
}
