import { type Reward, readRewards, sumRewards, writeRewards } from '#rules/items/rewardText';
import { give, hasRoom } from './bag';
import { send } from './rules/mail';
import type { Session } from './Session';

/** Gives what was earned; without room for it, it comes by letter. */
export function earn(
  session: Session,
  letter: string,
  rewards: string | readonly Reward[],
  isSilent = false,
  ...words: (string | number)[]
): void {
  const list = typeof rewards === 'string' ? readRewards(rewards) : rewards;
  if (!list.length) return;
  if (hasRoom(session, list)) give(session, list, isSilent);
  else send(session, letter, writeRewards(list), ...words);
}
/** One letter for all that was reached and not claimed when its time is over; none for nothing. */
export function sendLeft(session: Session, letter: string, rewards: readonly string[], ...words: string[]): void {
  const sum = sumRewards(rewards);
  if (sum.length) send(session, letter, writeRewards(sum), ...words);
}
