import { heroTable } from '#core/tables/t_hero';
import { type NeighbourLinePlace, neighbourLineTable } from '#core/tables/t_neighbour_line';
import { CopyType } from '#rules/copies/CopyType';
import { TEAMS } from '#rules/formation/usualTeams';
import type { Family } from '../family';
import type { Session } from '../Session';
import { DAY, dayOf, HOUR } from '../time/calendar';
import type { World } from '../World';
import { grownTo, heroes } from './heroes';
import { daysOfTeam, gearAt, paceAt, SEVERAL_TEAMS, usualHeroes } from './pace';

const NEIGHBOUR = 'neighbour';
/** Only players from this level on are noticed by neighbours. */
export const KNOWN_LEVEL = 8;
const FIRST = ['星', '远', '晨', '墨', '霜', '青', '云', '白'];
const LAST = [
  ['河', '帆', '灯', '雀', '舟'],
  ['砂', '岚', '野', '鹿', '川'],
  ['歌', '羽', '岛', '钟', '汐'],
];
/** Tank, fighter, two shooters, healer, and where they stand. */
export const PARTY = [
  [4, 1],
  [1, 2],
  [2, 4],
  [2, 5],
  [8, 3],
] as const;

export const isNeighbour = ({ player }: Session): boolean => player.account === NEIGHBOUR;
export const neighboursOf = (world: World, server: number): Session[] => world.everyone(server).filter(isNeighbour);
/** Neighbours come and go by the hour; players are there while their page is. */
export const isAround = (session: Session): boolean =>
  isNeighbour(session)
    ? !session.player.gone && (session.player.id * 7 + Math.floor(session.now / HOUR)) % 3 === 0
    : session.isOnline;
/** When a player was last online; 0 while they are. */
export function awaySince(session: Session): number {
  if (isAround(session)) return 0;
  const { player, now } = session;
  if (!isNeighbour(session)) return player.seen;
  const hour = Math.floor(now / HOUR);
  const hours = [1, 2].find((ago) => (player.id * 7 + hour - ago) % 3 === 0) ?? 1;
  return player.gone ?? (hour - hours + 1) * HOUR;
}

/** How eagerly a neighbour plays. */
export const zealOf = (id: number): number => 0.5 + ((id * 37) % 71) / 70;
/**
 * Some go half as far again in a day as players do. So they wear less: else nobody would catch up with them. Later they
 * care more, since players find more to wear for weeks. In the third month players find the best pieces, and so do those
 * who play more than most.
 */
const careAt = (days: number, zeal: number): number =>
  Math.min(0.9, 0.65 + days / 170) + Math.max(0, Math.min(zeal, days / 80) - 1);
/** Everybody likes some things more than others do: between 0.7 and 1.3. */
export const likingOf = (id: number, thing: number): number => 0.7 + ((id * 53 + thing * 17) % 61) / 100;

/** Places for five more heroes. The first five are the party. */
function addTeam(session: Session): void {
  const state = session.of(heroes);
  for (const [, pos] of PARTY) {
    const roleId = state.next++;
    state.heroes.push({ roleId, heroId: 0, level: 1, star: 1, stage: 0, locked: 0 });
    if (roleId <= PARTY.length)
      state.arranges.push({ roleId, copyType: CopyType.MainLine, team: 0, arrangeId: 1, pos });
  }
}
/** How long a player of usual pace needs to come as far as this neighbour, in days. */
export const daysOf = ({ now, world, player }: Session, until = now): number =>
  ((until - world.server(player.server).opened) / DAY) * zealOf(player.id);
function grow(session: Session): void {
  const { now, player } = session;
  const days = daysOf(session);
  const { level } = paceAt(days);
  if (level !== player.level) Object.assign(session.touch(), { level, levelled: now });
  const state = session.of(heroes);
  const teams = level < SEVERAL_TEAMS ? 1 : TEAMS;
  while (state.heroes.length < teams * PARTY.length) addTeam(session);
  const neglect = ((player.id * 337) % 97) / 97;
  const taken: Record<number, unknown> = {};
  for (const [i, hero] of state.heroes.entries()) {
    const place = i % PARTY.length;
    const { heroLevel, star } = paceAt(daysOfTeam(days, neglect, Math.floor(i / PARTY.length)));
    // like players, they replace heroes who can rise no further
    const from = usualHeroes(PARTY[place]![0], star, taken);
    hero.heroId = from[(player.id * 13 + place * 5) % from.length]!.id;
    taken[hero.heroId] = true;
    Object.assign(hero, grownTo(hero.heroId, heroLevel, star));
    state.best[hero.heroId] = hero.star;
  }
}
/** One neighbour in six wants no friends. */
export const wantsFriends = (session: Session): boolean => !isNeighbour(session) || session.player.id % 6 > 0;
/** A line for an occasion that nobody has used today; `place` names the occasion in the table. */
export function lineOf(speaker: Session, place: NeighbourLinePlace, said: Set<string>, name = ''): string | undefined {
  const { level } = speaker.player;
  const lines = neighbourLineTable
    .where({ place })
    .filter((row) => row.level <= level && !said.has(row.text) && (!row.invites || wantsFriends(speaker)));
  const line = lines[speaker.roll(lines.length || 1)];
  if (!line) return undefined;
  said.add(line.text);
  const hero = speaker.of(heroes).heroes[0]?.heroId ?? 0;
  const days = (speaker.now - speaker.world.server(speaker.player.server).opened) / DAY;
  const words = { hero: heroTable.get(hero)?.name ?? '', checkpoint: paceAt(days).checkpoint, name };
  return line.text.replace(/\{(\w+)\}/g, (_, word: keyof typeof words) => String(words[word] ?? ''));
}

/** Players whom the sandbox plays. They grow like everybody else; the families say what else they do. */
export const neighbours: Family<object, { settled: boolean }> = {
  name: 'neighbours',
  start: () => ({}),
  share: () => ({ settled: false }),
  common(session) {
    if (!isNeighbour(session)) return [];
    // at midnight, like their levels: else open pages would show another power than new ones
    const days = daysOf(session, dayOf(session.now - 1) + DAY);
    return gearAt(days, careAt(days, zealOf(session.player.id)));
  },
  // contests that end at midnight count what they had reached by then
  next: ({ now }) => dayOf(now - 1) + DAY + 1,
  due(world, server) {
    for (const each of neighboursOf(world, server)) grow(each);
  },
};
/** Creates them when a server begins. */
export function settle(world: World, server: number): void {
  const state = world.shared(neighbours, server);
  if (state.settled) return;
  state.settled = true;
  const last = LAST[server % LAST.length]!;
  for (let i = 0; i < FIRST.length * last.length; i++) {
    const name = FIRST[i % FIRST.length]! + last[Math.floor(i / FIRST.length)]!;
    const session = world.join(NEIGHBOUR, server, name, i % 2, 1, world.server(server).opened);
    Object.assign(session.of(heroes), { heroes: [], next: 1, best: {}, arranges: [] });
    grow(session);
  }
}
