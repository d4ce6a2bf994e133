import { copyTable } from '#core/tables/t_copy';
import { type Battle, type Foe, fight, foes } from '../../fights/battle';
import { heroes } from '../../people/heroes';
import { lineUpOf } from '../../people/lineUps';
import type { Session } from '../../Session';
import { dayOf } from '../../time/calendar';

/** A boss that many fight, with the life that they have left it, and powers besides its own. */
export function wounded(lineUp: number, maxLife: number, life: number, extras?: readonly number[]): Foe {
  const { force, ...foe } = foes(lineUp);
  const [boss, ...others] = force;
  return { ...foe, force: [{ ...boss!, attributes: { maxLife }, life, extras }, ...others] };
}
const FOES = 2;
/** What a battle has taken from it. What it healed meanwhile makes no blow undone. */
export const hurtOf = ({ statistics }: Battle, before: number): number =>
  Math.min(before, Math.round(statistics[FOES]!.statistics[0]!.beHurtStatistics));

/** What power is worth against each boss, and the day on which that was found out. */
const known = new Map<string, { day: number; share: number }>();
/** The damage that a neighbour does to a boss. One battle a day is really fought: the others follow from power. */
export function strikeOf(
  session: Session,
  copyId: number,
  lineUp: number,
  maxLife: number,
  extras?: readonly number[],
): number {
  const { timeLimit: seconds, type } = copyTable.get(copyId)!;
  const day = dayOf(session.now);
  const key = `${session.player.server}_${lineUp}`;
  let last = known.get(key);
  if (last?.day !== day) {
    const battle = fight(session, type, lineUpOf(session, type), wounded(lineUp, maxLife, maxLife, extras), {
      seconds,
      isUnseen: true,
    });
    last = { day, share: hurtOf(battle, maxLife) / Math.max(1, heroes.power(session)) };
    known.set(key, last);
  }
  return Math.round(last.share * heroes.power(session) * (0.85 + session.random() * 0.3));
}
