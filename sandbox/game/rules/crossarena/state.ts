import { constTable } from '#core/tables/t_const';
import { copyTable } from '#core/tables/t_copy';
import { crossArenaChallengeRewardTable } from '#core/tables/t_cross_arena_challenge_reward';
import { crossArenaDailyBoxTable } from '#core/tables/t_cross_arena_daily_box';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { CMD_CROSS_ARENA_DATA, SPlayerCrossArena } from '#protocol/crossarena';
import { CROSS_ARENA_ENDS, crossArenaHours } from '#rules/hours';
import { type Reward, readRewards } from '#rules/items/rewardText';
import { FIRST_SCORE, LOSS } from '#rules/ranks/crossArena';
import type { Family } from '../../family';
import type { Series } from '../../fights/series';
import { send } from '../../goods/letters';
import type { Session } from '../../Session';
import { dayOf, HOUR, momentOf, weekOf } from '../../time/calendar';
import { period } from '../../time/periods';

/** What is kept about a player and a server. */
export const state: Family<Own, Shared> = {
  name: 'crossarena',
  start: () => ({ score: FIRST_SCORE, best: 0, hasFought: false, hidden: [], rivals: [] }),
  share: () => ({ changes: {}, likes: {} }),
};
export const COPY_ID = 2201;
export const openLevel = (): number => copyTable.get(COPY_ID)!.openLevel;

export const OTHERS = 500;
/** The difference in points between the strongest and the weakest when a season begins. */
export const SCORE_SPAN = 500;
export const CARDS = 3;
/** How strong the three rivals are beside the player: a weaker one, an equal, a stronger one. */
export const CHANCES = [0.85, 1, 1.15];
/** So many of the nearest in strength are considered; the one with the most similar points is taken. */
export const CHOICE = 12;
export const FOUGHT_FOR = 6 * HOUR;

interface Cards {
  ids: number[];
  won: boolean;
  /** Place of the card that was free; -1 while it waits. */
  free: number;
  bought: number[];
  /** Whether the present page has been told which card was free. */
  isTold: boolean;
}
export interface Outcome {
  rival: string;
  won: boolean;
  scores: [own: number, change: number, rival: number, rivalChange: number];
  isTold: boolean;
}
export interface Own {
  score: number;
  best: number;
  /** Players are ranked after their first match. */
  hasFought: boolean;
  hidden: number[];
  rivals: string[];
  /** Free tickets that weren't used yet; they are used before bought ones. */
  free?: number;
  series?: Series;
  outcome?: Outcome;
}
export interface Shared {
  /** What people of other servers have won or lost against players. */
  changes: Record<number, number>;
  likes: Record<number, number>;
}

export const closingOf = (now: number): number => weekOf(now) + CROSS_ARENA_ENDS * HOUR;
export const isOpen = (now: number): boolean => crossArenaHours(momentOf(now)) > 0;

export const constants = () => constTable.get('CrossArena')!;
export const ticketOf = (): Reward => readRewards(constants().map)[0]!;

export const today = period({
  name: 'crossarena',
  start: ({ now }) => dayOf(now),
  first: () => ({
    fights: 0,
    boxes: [] as number[],
    liked: [] as string[],
    hasTickets: false,
    cards: undefined as Cards | undefined,
  }),
  over(session, { fights, boxes, cards }) {
    const left = crossArenaDailyBoxTable.all().filter(({ id, count }) => count <= fights && !boxes.includes(id));
    const gifts = [...left.map(({ reward }) => reward), ...(cards ? freeCard(cards) : [])];
    if (gifts.length) send(session, 'CrossArenaLeft', gifts.join('&'));
  },
});
/** The free card when the player has turned none: the second, as the page would take it. */
export function freeCard(cards: Cards): string[] {
  if (cards.free >= 0) return [];
  return [
    cardReward(cards, 1)
      .map(({ id, count }) => `${id}#${count}`)
      .join('&'),
  ];
}
export function cardReward({ ids, won }: Cards, place: number, isFree = true): Reward[] {
  const [{ id, count } = { id: 0, count: 0 }] = readRewards(crossArenaChallengeRewardTable.get(ids[place]!)?.reward);
  return [{ id, count: isFree && !won ? Math.ceil(count * LOSS) : count }];
}
export function tellToday(session: Session): void {
  session.push(CMD_CROSS_ARENA_DATA, todayRecord(session));
}
export function todayRecord(session: Session): SPlayerCrossArena {
  const { fights, boxes, liked } = today(session);
  return record(SPlayerCrossArena, { dayChall: fights, getBox: [...boxes], dayUpvote: liked.map(Identity.parse) });
}
