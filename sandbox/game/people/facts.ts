import type { MissionRow } from '#core/tables/t_mission';
import { type MissionCondition, Period } from '#rules/missions/conditions';
import { Deed } from '#rules/missions/Deed';
import { MissionType } from '#rules/missions/MissionType';
import type { Family } from '../family';
import type { Session } from '../Session';
import { DAY, dayOf, weekOf } from '../time/calendar';
import { period } from '../time/periods';
import { guildOf } from './guilds';
import { heroes } from './heroes';
import { vipOf } from './player';

/** How often a player did something, by kind and number; number 0 holds the sum. */
export type Counters = Record<number, Record<number, number>>;

/** What was done since the player's first day. */
export const deeds: Family<Counters> = {
  name: 'deeds',
  start: () => ({}),
  reported(session, deed, num, by) {
    const all = [session.of(deeds), ofDay(session), ofWeek(session), ...[...runs.values()].map((run) => run(session))];
    for (const counters of new Set(all)) {
      const counter = (counters[deed] ??= {});
      counter[0] = (counter[0] ?? 0) + by;
      if (num) counter[num] = (counter[num] ?? 0) + by;
    }
  },
};
const ofDay = period({ name: 'deeds.day', start: ({ now }) => dayOf(now), first: (): Counters => ({}) });
const ofWeek = period({ name: 'deeds.week', start: ({ now }) => weekOf(now), first: (): Counters => ({}) });
/** Missions of an activity count what was done in its present run: `runs.set(missionType, during(...))`. */
export const runs = new Map<number, (session: Session) => Counters>();

/** The deeds that count for a mission: those since its period began, also from before it was taken. */
export function countersOf(session: Session, { type, period }: Pick<MissionRow, 'type' | 'period'>): Counters {
  const run = runs.get(type);
  if (run) return run(session);
  if (period === Period.Daily || type === MissionType.Diary) return ofDay(session);
  return period === Period.Weekly ? ofWeek(session) : session.of(deeds);
}

const heroesWith = (session: Session, fits: (hero: { level: number; star: number }) => boolean): number =>
  session.of(heroes).heroes.filter(fits).length;
const withStars = (session: Session, { target }: MissionCondition): number =>
  heroesWith(session, ({ star }) => star >= target);
const levelOf = ({ player }: Session): number => player.level;

/** What can be read from the state, so that nobody has to count it. Families add theirs. */
export const facts = new Map<number, (session: Session, condition: MissionCondition) => number>([
  [Deed.Level, levelOf],
  [Deed.NeedsLevel, levelOf],
  [Deed.HeroesOfLevel, (session, { target }) => heroesWith(session, ({ level }) => level >= target)],
  [Deed.Power, (session) => Math.max(session.player.combat, heroes.power(session))],
  [Deed.HeroesOfStar, withStars],
  [Deed.StarHeroes, withStars],
  [
    Deed.NeedsServerDay,
    ({ now, world, player }) => Math.floor((dayOf(now) - dayOf(world.server(player.server).opened)) / DAY) + 1,
  ],
  [Deed.NeedsVip, vipOf],
  [Deed.NeedsPlayerDay, ({ now, player }) => Math.floor((dayOf(now) - dayOf(player.created)) / DAY) + 1],
  [Deed.Guild, (session) => (guildOf(session) ? 1 : 0)],
  [Deed.OwnHero, (session, { num }) => session.of(heroes).best[num] ?? 0],
]);
