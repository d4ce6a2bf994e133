import { Identity } from '#net/Identity';
import { filmOf, foeOf, isWon } from '../../fights/battle';
import { type Bout, keepVideo } from '../../fights/videos';
import { find } from '../../people/people';
import { FOREIGN, isStranger } from '../../people/strangers';
import type { World } from '../../World';

interface Terms {
  copyType: number;
  /** Teams of each side; of three, two must win. */
  teams: number;
  /** The round under which lists show the fights. */
  round: number;
  seed(): number;
}
const isForeign = (sign: string): boolean => {
  const who = Identity.parse(sign);
  return isStranger(who) && who.server >= FOREIGN;
};

/**
 * Fights a whole match of a cup. Returns the video of the fight that decided it; players find all of theirs in their
 * own list.
 */
export function contest(
  world: World,
  between: readonly [string, string],
  { copyType, teams, round, seed }: Terms,
): { winner: number; videoId: number } {
  const rivals = between.map((sign) => find(world, Identity.parse(sign)));
  const isAbroad = between.every(isForeign);
  /** Who won each bout. */
  const winners: (1 | 2)[] = [];
  const winsOf = (side: 1 | 2): number => winners.filter((each) => each === side).length;
  const isDecided = (): boolean => Math.max(winsOf(1), winsOf(2)) > teams / 2;
  /** The last fight that each side won. */
  const videos = { 1: 0, 2: 0 };
  for (let team = 0; team < teams && !isDecided(); team++) {
    const [own, rival] = rivals.map((person) => foeOf(person, copyType, team)) as [
      ReturnType<typeof foeOf>,
      ReturnType<typeof foeOf>,
    ];
    // a team without heroes loses, unless the rival has none either
    if (!own.force.length || !rival.force.length) {
      if (own.force.length || rival.force.length) winners.push(own.force.length ? 1 : 2);
      continue;
    }
    const bout: Bout = { copyType, between, team, seed: seed() };
    const film = filmOf(world, copyType, [own, rival], { byLife: true, seed: bout.seed });
    const won = isWon(film);
    const winner = won ? 1 : 2;
    winners.push(winner);
    if (!isAbroad || isDecided())
      videos[winner] = keepVideo(world, { film: isAbroad ? bout : film, won }, { value: { 1: round, 2: round } });
  }
  const lead = winsOf(1) - winsOf(2);
  // in a draw the first bout decides
  const [first = 1] = winners;
  const winner = lead ? (lead > 0 ? 1 : 2) : first;
  return { winner, videoId: videos[winner] };
}
