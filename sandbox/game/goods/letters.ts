import { type Reward, readRewards, sumRewards, writeRewards } from '#rules/items/rewardText';
import { send } from '../rules/mail';
import type { Session } from '../Session';
import { give, hasRoom } from './bag';

/** Gives what was earned; what finds no room comes by letter. */
export function earn(
  session: Session,
  letter: string,
  rewards: string | readonly Reward[],
  isSilent = false,
  ...words: (string | number)[]
): void {
  const list = typeof rewards === 'string' ? readRewards(rewards) : rewards;
  if (!list.length) return;
  const placed: Reward[] = [];
  const left: Reward[] = [];
  // a full shelf of one kind holds nothing else back
  if (hasRoom(session, list)) placed.push(...list);
  else for (const reward of list) (hasRoom(session, [...placed, reward]) ? placed : left).push(reward);
  if (placed.length) give(session, placed, isSilent);
  if (left.length) send(session, letter, writeRewards(left), ...words);
}
/** One letter for all that was reached and not claimed when its time is over; none for nothing. */
export function sendLeft(session: Session, letter: string, rewards: readonly string[], ...words: string[]): void {
  const sum = sumRewards(rewards);
  if (sum.length) send(session, letter, writeRewards(sum), ...words);
}
