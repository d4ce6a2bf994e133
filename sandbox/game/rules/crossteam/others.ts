import { CrossTeamConfig, TEAM_SIZE } from '#rules/copies/CrossTeamConfig';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { DAY, dayOf, HOUR } from '../../time/calendar';
import type { World } from '../../World';
import { statusOf } from '../mission';
import { isOpenTo, playersOfAll, seekersOf, wants } from './crowd';
import { hallOf, membersOf, openLevel, personAt, playerAt, playersOf, type Team, teamAt } from './state';
import { found, handIn, join } from './teams';

/** Teams without players, and how long they last. */
const TEAMS = 12;
const AGE = 2 * DAY;
/** One captain in so many stays away, at each check. */
const LOYAL = 60;
/** On one beat in so many somebody applies to a team, or invites a player. */
const CALM = 5;
const RARE = 30;
const INVITATIONS = 3;

const pickFrom = (world: World, signs: readonly string[]): string | undefined => signs[world.roll(signs.length || 1)];

/** Keeps the hall full of teams that players can join: some go, others come. */
export function fillHall(world: World): void {
  const { teams } = hallOf(world);
  const unplayed = (): Team[] => Object.values(teams).filter((team) => !playersOf(world, team).length);
  // whoever comes next finds some, too
  const levels = [openLevel(), ...playersOfAll(world).map((sign) => personAt(world, sign).level)];
  const isWanted = (team: Team): boolean => levels.some((level) => isOpenTo(world, team, level));
  for (const team of unplayed()) if (world.now - team.founded > AGE || !isWanted(team)) delete teams[team.id];
  for (let missing = TEAMS - unplayed().length; missing > 0; missing--) {
    const free = seekersOf(world, levels[world.roll(levels.length)]!);
    // the others stay for players who look for members
    if (free.length < TEAMS) continue;
    const [captain, friend] = free.splice(world.roll(free.length - 1), 2) as [string, string];
    const team = found(world, captain);
    if (missing % 2) join(world, team, friend);
  }
}
/** Neighbours hand in the task items that no player of the team has given, each at his own hour. */
function work(world: World, team: Team, who: string): void {
  const member = personAt(world, who);
  const { name } = member.card;
  const isGone = team.gone > 0 && team.captain === who;
  if (isGone || world.now < dayOf(world.now) + (6 + (member.who.id % 12)) * HOUR) return;
  if (Object.values(team.missions).includes(name)) return;
  const open = CrossTeamConfig.getMissions().filter((row) => !team.missions[row.id]);
  const isDone = (mission: number): boolean =>
    playersOf(world, team).some((each) => statusOf(each, mission) === MissionStatus.Completed);
  const next = open.find((row) => !isDone(row.id)) ?? open[0];
  if (next) handIn(world, team, next.id, name);
}
/** What neighbours and strangers do in an hour. */
export function liveAnHour(world: World): void {
  fillHall(world);
  for (const { id } of Object.values(hallOf(world).teams)) {
    const team = teamAt(world, id);
    if (!playersOf(world, team).length) continue;
    const others = membersOf(team).filter((sign) => !playerAt(world, sign));
    if (others.includes(team.captain) && !team.gone && !world.roll(LOYAL)) team.gone = world.now;
    for (const who of others) work(world, team, who);
  }
}
/** While a player is there, others apply to his team, or invite him if he has none. */
export function seek(world: World): void {
  const { teams } = hallOf(world);
  for (const sign of playersOfAll(world)) {
    const player = playerAt(world, sign)!;
    if (!player.isOnline) continue;
    const own = Object.values(teams).find((team) => membersOf(team).includes(sign));
    if (own) {
      const isOpen = own.captain === sign && membersOf(own).length < TEAM_SIZE && own.applicants.length < INVITATIONS;
      if (!isOpen || world.roll(CALM)) continue;
      const who = pickFrom(world, seekersOf(world, player.player.level));
      if (who && !own.applicants.includes(who)) own.applicants.push(who);
    } else if (!world.roll(RARE)) {
      const open = Object.values(teams).filter((team) => membersOf(team).length < TEAM_SIZE);
      if (open.filter((team) => team.invited[sign]?.isOpen).length >= INVITATIONS) continue;
      const team = open.find(
        (each) =>
          !each.invited[sign] &&
          !playerAt(world, each.captain) &&
          wants(each.captain, sign) &&
          isOpenTo(world, each, player.player.level),
      );
      if (team) team.invited[sign] = { time: world.now, isOpen: true };
    }
  }
}
