import { heroTable } from '#core/tables/t_hero';
import { record } from '#net/records';
import { CMD_DAILYNEW_INFO, SDailyNewInfo, SDailyNewInfos } from '#protocol/daily';
import { Toplist } from '#rules/ranks/Toplist';
import { SUMMON_NEWS } from '#rules/summon/draws';
import type { Family } from '../family';
import { heroes } from '../people/heroes';
import { neighboursOf } from '../people/neighbours';
import { miniOf } from '../people/people';
import { isRanked, ranked } from '../ranks/toplists';
import type { Session } from '../Session';
import { server } from '../server';
import { DAY, dayOf } from '../time/calendar';
import type { World } from '../World';

interface News {
  player: number;
  numbers: number[];
}
interface Paper {
  /** The day on which it came out. */
  day: number;
  news: Record<number, News>;
  /** The best value of each ranking that was reported. */
  records: Record<number, number>;
  /** Five-star heroes by the day on which they came, and by whom they were called. */
  summons: Record<number, Record<number, number[]>>;
}
const FIVE_STARS = 5;
/** Rankings whose leader is reported when he gets further. For power the place is told, for others the value. */
const LEADERS = [
  { type: 1, list: Toplist.Combat, tellsRank: true },
  { type: 2, list: Toplist.TrialTower },
  { type: 4, list: Toplist.Valhalla },
  { type: 5, list: Toplist.Campaign },
];

/** Remembers who called a five-star hero. */
export function noteSummon(session: Session, heroId: number): void {
  const ofDay = (session.shared(todaynotice).summons[dayOf(session.now)] ??= {});
  (ofDay[session.player.id] ??= []).push(heroId);
}
/** Neighbours summon heroes, too. */
function neighbourSummons(world: World, serverId: number): [player: number, heroes: number[]][] {
  const all = neighboursOf(world, serverId);
  const lucky = all[Math.floor(dayOf(world.now) / DAY) % (all.length || 1)];
  if (!lucky) return [];
  const able = heroTable.all().filter(({ star }) => star === FIVE_STARS);
  const called = Array.from({ length: 1 + lucky.roll(3) }, () => able[lucky.roll(able.length)]!.id);
  for (const id of called) lucky.of(heroes).best[id] ??= FIVE_STARS;
  return [[lucky.player.id, called]];
}

function write(world: World, serverId: number, paper: Paper): void {
  const today = dayOf(world.now);
  const before = Object.entries(paper.summons[today - DAY] ?? {}).map(([id, called]) => [Number(id), called] as const);
  const summons = [...before, ...neighbourSummons(world, serverId)].sort(([, a], [, b]) => b.length - a.length);
  Object.assign(paper, { day: today, news: {}, summons: { [today]: paper.summons[today] ?? {} } });
  if (summons[0])
    paper.news[SUMMON_NEWS] = { player: summons[0][0], numbers: [summons[0][1].length, ...summons[0][1]] };
  for (const { type, list, tellsRank } of LEADERS) {
    const first = isRanked(list) ? ranked(world, serverId, list)[0] : undefined;
    const known = paper.records[list] ?? 0;
    // a new season's ranking starts lower, and makes news again
    paper.records[list] = first?.value ?? 0;
    if (!first || first.value <= known || !world.players.get(first.entityId)) continue;
    paper.news[type] = { player: first.entityId, numbers: [tellsRank ? first.rank : first.value] };
  }
}

/** What happened yesterday, told at the first visit of a day. */
export const todaynotice: Family<{ told: number }, Paper> = {
  name: 'todaynotice',
  start: () => ({ told: 0 }),
  share: () => ({ day: 0, news: {}, records: {}, summons: {} }),
  came(session) {
    const { world, player } = session;
    const today = dayOf(session.now);
    const own = session.of(todaynotice);
    // on the first day of a server or player there is no yesterday
    if (own.told === today || today <= dayOf(world.server(player.server).opened)) return;
    if (session.of(server).loginDays < 2) return;
    own.told = today;
    const paper = session.shared(todaynotice);
    if (paper.day !== today) write(world, player.server, paper);
    const info = Object.entries(paper.news).map(([type, { player: id, numbers }]) => [
      type,
      record(SDailyNewInfo, { player: miniOf(world.session(id)), extend: numbers }),
    ]);
    if (info.length) session.push(CMD_DAILYNEW_INFO, record(SDailyNewInfos, { info: Object.fromEntries(info) }));
  },
};
