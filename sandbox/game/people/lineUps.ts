import { heroTable } from '#core/tables/t_hero';
import { heroArrangeTable } from '#core/tables/t_hero_arrange';
import { record } from '#net/records';
import {
  CMD_PLAYER_ARRANGE_LIST,
  CMD_UPDATE_PLAYER_ARRANGE,
  SPlayerArrangeList,
  SPlayerUpdateArrange,
} from '#protocol/player';
import { TPlayerArrange } from '#protocol/playerrows';
import { CopyType } from '#rules/copies/CopyType';
import { getHeroIndexes } from '#rules/formation/grid';
import { teamCopyTypes, usualTeams } from '#rules/formation/usualTeams';
import { type Family, Refusal, tell } from '../family';
import type { Session } from '../Session';
import { combatOf, grown, heroes, heroOf, type Place, partyOf, type Standing, tellPower } from './heroes';

const placeRow = (session: Session, place: Place): TPlayerArrange =>
  record(TPlayerArrange, { playerId: session.player.id, ...place });

/** The line-ups of the player's heroes, one for each kind of battle. They are kept beside the heroes. */
export const lineUps: Family<object> = {
  name: 'lineUps',
  start: () => ({}),
  came: mendLineUps,
  data: [
    tell(CMD_PLAYER_ARRANGE_LIST, (session) =>
      record(SPlayerArrangeList, {
        arrangeList: session.of(heroes).arranges.map((place) => placeRow(session, place)),
      }),
    ),
  ],
  calls: {
    'RPC_Role_Proxy.async_setArrange': (session, copyType, arrangeId, teams) => {
      const state = session.of(heroes);
      checkLineUp(session, copyType, arrangeId, Object.values(teams));
      const places = Object.entries(teams).flatMap(([team, cells]) =>
        Object.entries(cells).map(([roleId, pos]) => ({
          roleId: Number(roleId),
          copyType,
          team: Number(team),
          arrangeId,
          pos,
        })),
      );
      state.arranges = [...state.arranges.filter((place) => place.copyType !== copyType), ...places];
      const arrangeList = places.map((place) => placeRow(session, place));
      session.push(CMD_UPDATE_PLAYER_ARRANGE, record(SPlayerUpdateArrange, { copyType, arrangeId, arrangeList }));
      tellPower(session);
      for (const family of session.world.families) family.arranged?.(session, copyType);
    },
  },
};

/** Whether tanks may stand behind. In the exploration heroes stand in the order in which they were chosen. */
const isFree = (copyType: number): boolean => copyType === CopyType.ShenJie || teamCopyTypes.includes(copyType);

/** Old saved line-ups may have tanks in the second row: they move to a free place in front, or are taken out. */
function mendLineUps(session: Session): void {
  const state = session.of(heroes);
  const isTaken = ({ copyType, team }: Place, pos: number): boolean =>
    state.arranges.some((each) => each.copyType === copyType && each.team === team && each.pos === pos);
  state.arranges = state.arranges.filter((place) => {
    const cells = getHeroIndexes(heroTable.get(heroOf(session, place.roleId).heroId)?.career);
    if (isFree(place.copyType) || cells.includes(place.pos)) return true;
    const free = cells.find((pos) => !isTaken(place, pos));
    place.pos = free ?? place.pos;
    return free !== undefined;
  });
}

/**
 * Takes heroes out of all line-ups. The campaign always needs one: instead of the last, the best of the others steps
 * in.
 */
export function vacate(session: Session, roleIds: readonly number[]): void {
  const state = session.of(heroes);
  const isGone = ({ roleId }: { roleId: number }): boolean => roleIds.includes(roleId);
  const types = new Set(state.arranges.filter(isGone).map(({ copyType }) => copyType));
  state.arranges = state.arranges.filter((place) => !isGone(place));
  for (const copyType of types) {
    const others = state.heroes.filter((hero) => !isGone(hero)).sort((a, b) => b.level - a.level || b.star - a.star);
    if (copyType === CopyType.MainLine && others[0] && !state.arranges.some((place) => place.copyType === copyType)) {
      const [pos = 1] = getHeroIndexes(heroTable.get(others[0].heroId)?.career);
      state.arranges.push({ roleId: others[0].roleId, copyType, team: 0, arrangeId: 1, pos });
    }
    const left = state.arranges.filter((place) => place.copyType === copyType);
    const arrangeList = left.map((place) => placeRow(session, place));
    const arrangeId = left[0]?.arrangeId ?? 1;
    session.push(CMD_UPDATE_PLAYER_ARRANGE, record(SPlayerUpdateArrange, { copyType, arrangeId, arrangeList }));
  }
}

/** Empties the line-up of a kind of battle. */
export function clearLineUp(session: Session, copyType: number): void {
  const state = session.of(heroes);
  if (!state.arranges.some((place) => place.copyType === copyType)) return;
  state.arranges = state.arranges.filter((place) => place.copyType !== copyType);
  session.push(CMD_UPDATE_PLAYER_ARRANGE, record(SPlayerUpdateArrange, { copyType, arrangeId: 1, arrangeList: [] }));
}

/**
 * Refuses heroes that the player doesn't own, that stand twice or on a place that their career may not take. Only the
 * campaign must not be empty.
 */
function checkLineUp(session: Session, copyType: number, layout: number, teams: Record<number, number>[]): void {
  const open = heroArrangeTable.get(layout)?.cellsList ?? [];
  const placed = teams.flatMap((cells) => Object.keys(cells));
  if (copyType === CopyType.MainLine && !placed.length) throw new Refusal('FormationEmpty');
  if (new Set(placed).size < placed.length) throw new Refusal('FormationTwice');
  for (const cells of teams) {
    const team = Object.entries(cells).map(([roleId, pos]) => ({ hero: heroOf(session, Number(roleId)), pos }));
    if (new Set(team.map(({ hero }) => hero.heroId)).size < team.length) throw new Refusal('FormationTwice');
    const canStand = team.every(
      ({ hero, pos }) =>
        open.includes(pos) && (isFree(copyType) || getHeroIndexes(heroTable.get(hero.heroId)?.career).includes(pos)),
    );
    if (!canStand || new Set(team.map(({ pos }) => pos)).size < team.length) throw new Refusal('BadParameter');
  }
}

/** The team in which a hero fights; see `lineUpOf`. */
export function teamOf(session: Session, copyType: number, roleId: number): number {
  const { arranges } = session.of(heroes);
  const own = arranges.filter((each) => each.copyType === copyType);
  const saved = own.length ? own : arranges.filter((each) => each.copyType === CopyType.MainLine);
  const place = saved.find((each) => each.roleId === roleId);
  if (place) return place.team;
  return [1, 2].find((team) => lineUpOf(session, copyType, team).some((hero) => hero.roleId === roleId)) ?? 0;
}
/**
 * The line-up of a player for a kind of battle. Without a saved one it is that of the campaign; further teams are
 * filled with the best of the other heroes.
 */
export function lineUpOf(session: Session, copyType: number, team = 0): Standing[] {
  const state = session.of(heroes);
  const isSaved = state.arranges.some((each) => each.copyType === copyType);
  const saved = isSaved ? partyOf(session, copyType, team) : [];
  // the second team of a grade match can't be set before the kings' match, and only with a certain ship
  if (saved.length || (isSaved && copyType !== CopyType.GradeMatch)) return saved;
  const first = partyOf(session, isSaved ? copyType : CopyType.MainLine);
  if (!team) return first;
  const all = state.heroes.map((hero) => ({ ...hero, combat: combatOf(grown(session, hero)) }));
  const main = new Map(first.map(({ place, roleId }) => [place, all.find((hero) => hero.roleId === roleId)!]));
  const cells = [...(usualTeams(main, all)[team] ?? [])];
  const party = cells.map(([, { roleId }]) => heroOf(session, roleId));
  return cells.map(([place], i) => ({ ...grown(session, party[i]!, party), place }));
}
