/*
 * Keeps the milestones of players and renders them as dated text grouped by kind. After a player's
 * actions, `after` compares what `reached` finds with the stored lines and appends the news, while
 * other families add theirs through `tellCareer`. Neighbours and strangers have their lines
 * computed by `usual` whenever somebody asks. Both paths end in `recordOf`, which sorts the lines
 * and fills in the words.
 */
import { type CareerName, careerTable } from '#core/tables/t_career';
import { checkpointStoryTable } from '#core/tables/t_checkpoint_story';
import { dressShowTable } from '#core/tables/t_dress_show';
import { heroTable } from '#core/tables/t_hero';
import { record } from '#net/records';
import { SCareerRecord, SCareerRecordVec, SPlayerCareerRecordData } from '#protocol/game';
import { GuildPosition } from '#rules/guild/GuildPosition';
import type { Family } from '../../family';
import { guildOf } from '../../people/guilds';
import { heroes } from '../../people/heroes';
import { isNeighbour, zealOf } from '../../people/neighbours';
import { type Pace, paceAt } from '../../people/pace';
import { playerOf } from '../../people/people';
import { isStranger, stranger } from '../../people/strangers';
import type { Session } from '../../Session';
import { DAY } from '../../time/calendar';
import { handup } from '../handup';
import { seatTitle } from '../temple';
import { trialtower } from '../trialtower';

/** A milestone: its row in `t_career`, and the words for its places. */
type Milestone = readonly [name: CareerName, ...words: (string | number)[]];
interface State {
  lines: { is: Milestone; time: number }[];
}
const CHAPTER = 10;
/** The first hero of so many stars is a friend for life. */
const STARS: readonly [number, CareerName][] = [
  [5, 'FiveStars'],
  [6, 'SixStars'],
  [10, 'TenStars'],
];
const FLOORS = [20, 50, 100, 150, 200, 300, 400, 500];
const LAST_DAY = 120;

/**
 * The checkpoint is the one being played, so a chapter counts only once it lies behind: 11 gives
 * floor(10 / 10) = 1 chapter, 20 still gives 1, and 31 gives 3.
 */
const chaptersUntil = (checkpoint: number): Milestone[] =>
  checkpointStoryTable
    .all()
    .slice(0, Math.floor((checkpoint - 1) / CHAPTER))
    .map(({ name }) => ['Chapter', name]);

/** All that somebody has reached by now. */
function reached(session: Session): Milestone[] {
  const best = Object.entries(session.of(heroes).best);
  // Each star count yields at most one entry, and higher stars satisfy the lower counts too: a
  // single hero at ten stars gives all three.
  const firsts = STARS.flatMap(([star, name]): Milestone[] => {
    const hero = best.find(([, most]) => most >= star)?.[0];
    return hero ? [[name, heroTable.get(Number(hero))?.name ?? '']] : [];
  });
  const guild = guildOf(session);
  const seat = dressShowTable.get(seatTitle(session));
  const isLeader = guild?.members[session.player.id]?.position === GuildPosition.President;
  const { floor } = session.of(trialtower);
  // The order matters: `after` hands out rising times in this sequence when several milestones
  // turn up together.
  return [
    ...chaptersUntil(session.of(handup).checkpoint),
    ...firsts,
    ...FLOORS.filter((each) => each <= floor).map((each): Milestone => ['Tower', each]),
    ...(seat ? [['Seat', seat.name] as const] : []),
    ...(guild
      ? [[isLeader && guild.founded === session.now ? 'GuildFounded' : 'GuildJoined', guild.name] as const]
      : []),
    ...(guild && isLeader && guild.founded !== session.now ? [['GuildLed', guild.name] as const] : []),
  ];
}
/** Whether the milestone was noted before: only the first hero of each star counts, and each guild once. */
const isKnown = ({ lines }: State, [name, word]: Milestone): boolean =>
  lines.some(({ is }) => {
    // On later looks `founded` no longer equals the clock, so a founder is reported as having
    // joined and as leading. The founding line with the same guild name suppresses both.
    if (is[0] === 'GuildFounded' && word === is[1]) return true;
    // Star milestones match by name alone, so another hero with as many stars adds nothing. The
    // others need the same first word too: floor 50 is still news after floor 20.
    return is[0] === name && (STARS.some(([, each]) => each === name) || is[1] === word);
  });
/** What a family has to tell by itself, such as a place in a cup. Only the first time is a milestone. */
export function tellCareer(session: Session, ...is: Milestone): void {
  const { lines } = session.of(playercareer);
  // The text form joins the name and all words with commas, so this compares the whole milestone,
  // where `isKnown` looks at the first word only.
  const isNew = !lines.some((line) => String(line.is) === String(is));
  if (isNew && !isNeighbour(session)) lines.push({ is, time: session.now });
}

/** The milestones of neighbours: worked out from the usual pace, not kept. */
function usual(began: number, now: number, zeal: number): State['lines'] {
  const lines: State['lines'] = [{ is: ['Start'], time: began }];
  // Zeal turns real days into days of the usual pace: 40 real days at zeal 0.5 count as 20. The
  // cap also bounds the loop below.
  const days = Math.min(LAST_DAY, ((now - began) / DAY) * zeal);
  let before: Pace = paceAt(0);
  for (let day = 0.25; day <= days; day += 0.25) {
    const pace = paceAt(day);
    // Dividing by zeal turns the pace day back into real time: pace day 10 at zeal 0.5 falls on
    // the 20th day after the start.
    const time = began + (day / zeal) * DAY;
    // Both lists are beginnings of the same table, so cutting off the earlier count leaves just
    // the chapters finished in this quarter of a day.
    for (const is of chaptersUntil(pace.checkpoint).slice(chaptersUntil(before.checkpoint).length))
      lines.push({ is, time });
    before = pace;
  }
  return lines;
}
function linesOf(session: Session): State['lines'] {
  const { player, now } = session;
  // The start is not stored but added on each reading, from the time the player was created.
  if (!isNeighbour(session)) return [{ is: ['Start'], time: player.created }, ...session.of(playercareer).lines];
  const guild = guildOf(session);
  const joined = guild?.members[player.id]?.joined ?? now;
  const lines = usual(player.created, now, zealOf(player.id));
  return guild ? [...lines, { is: ['GuildJoined', guild.name], time: joined }] : lines;
}
function recordOf(lines: State['lines']): SPlayerCareerRecordData {
  const kinds: Record<number, SCareerRecordVec> = {};
  // The copy keeps the sort away from the stored array, whose last line `after` uses as its
  // starting time.
  for (const { is, time } of [...lines].sort((a, b) => a.time - b.time)) {
    const [name, ...words] = is;
    const row = careerTable.get(name);
    // A milestone without a row stays stored but is not shown.
    if (!row) continue;
    // Places count from 1 while `words` starts at 0: for a Tower line with 50, {1} becomes 50. A
    // place without a word becomes empty text.
    const content = row.text.replace(/\{(\d)\}/g, (_, place: string) => String(words[Number(place) - 1] ?? ''));
    (kinds[row.kind] ??= new SCareerRecordVec()).recordOfType.push(record(SCareerRecord, { content, time }));
  }
  return record(SPlayerCareerRecordData, { record: kinds });
}

/** What players have been through, for everybody to read. */
export const playercareer: Family<State> = {
  name: 'playercareer',
  start: () => ({ lines: [] }),
  after(session) {
    const state = session.of(playercareer);
    const news = reached(session).filter((each) => !isKnown(state, each));
    // milestones that came between two looks get times between them
    const from = state.lines.at(-1)?.time ?? session.player.created;
    // With the last line at 1000, the clock at 4000 and three news, the step is 1000 and the times
    // are 2000, 3000 and 4000. With no news this divides by zero, but the loop then never uses the
    // result.
    const step = (session.now - from) / news.length;
    news.forEach((is, i) => {
      state.lines.push({ is, time: Math.round(from + step * (i + 1)) });
    });
  },
  calls: {
    'RPC_Game_Proxy.async_getCareerInfo': ({ world, now }, who) => {
      if (!isStranger(who)) return [recordOf(linesOf(playerOf(world, who)))];
      // A stranger has no stored history here, so the level stands in for days played: level 30
      // reads as a start 30 days ago at zeal 1.
      const { level } = stranger(world, who.server, who.id);
      return [recordOf(usual(now - level * DAY, now, 1))];
    },
  },
};
