import { type LetterName, letterTable } from '#core/tables/t_letter';
import { record } from '#net/records';
import { CMD_NOTIFY_NEW_MAIL, SMiniMail, SNotifyNewMail } from '#protocol/mail';
import { type Reward, readRewards, sumRewards, writeRewards } from '#rules/items/rewardText';
import type { Family } from '../family';
import type { Session } from '../Session';
import { apart, give, hasRoom } from './bag';

export interface Mail {
  id: number;
  sender: string;
  title: string;
  content: string;
  /** As the tables write rewards. */
  gifts: string;
  sent: number;
  isRead: boolean;
  isFetched: boolean;
}
interface State {
  letters: Mail[];
  next: number;
  /** The day whose supplies were sent last. */
  supplied: number;
}
export type Letter = Pick<Mail, 'sender' | 'title' | 'content' | 'gifts'>;

/** The letters that each player has; `mail` adds how they are read. */
export const letters: Family<State> = {
  name: 'mail',
  start: () => ({ letters: [], next: 1, supplied: 0 }),
};

export const hasAttach = (mail: Mail): boolean => !!mail.gifts && !mail.isFetched;
export const miniOf = (mail: Mail): SMiniMail =>
  record(SMiniMail, {
    id: mail.id,
    sender: mail.sender,
    title: mail.title,
    mailDt: mail.sent,
    isRead: mail.isRead,
    hasAttach: hasAttach(mail),
  });

export function add(state: State, letter: Letter, sent: number): Mail {
  const mail = { ...letter, id: state.next++, sent, isRead: false, isFetched: false };
  state.letters.push(mail);
  return mail;
}
/** A letter in words of its own. */
export function write(to: Session, letter: Letter): void {
  const list = [miniOf(add(to.of(letters), letter, to.now))];
  to.push(CMD_NOTIFY_NEW_MAIL, record(SNotifyNewMail, { list }));
}
/** A letter of `t_letter` to anybody, in the game or not; {1}, {2} and so on become the words. */
export function send(to: Session, name: LetterName, gifts = '', ...words: (string | number)[]): void {
  const letter = letterTable.get(name);
  if (!letter) throw new Error(`t_letter has no ${name}`);
  const fill = (text: string): string => text.replace(/\{(\d+)\}/g, (_, n) => String(words[Number(n) - 1] ?? ''));
  const { sender, title, text } = letter;
  write(to, { sender, title: fill(title), content: fill(text), gifts });
}

/** Gives what was earned; what finds no room comes by letter. */
export function earn(
  session: Session,
  letter: LetterName,
  rewards: string | readonly Reward[],
  isSilent = false,
  ...words: (string | number)[]
): void {
  const list = typeof rewards === 'string' ? readRewards(rewards) : rewards;
  if (!list.length) return;
  if (hasRoom(session, list)) {
    give(session, list, isSilent);
    return;
  }
  const placed: Reward[] = [];
  const left: Reward[] = [];
  // a full shelf of one kind holds nothing else back, and one with some room takes some
  for (const reward of apart(list)) (hasRoom(session, [...placed, reward]) ? placed : left).push(reward);
  if (placed.length) give(session, sumRewards([writeRewards(placed)]), isSilent);
  sendLeft(session, letter, [writeRewards(left)], ...words);
}
/** One letter for all that was reached and not claimed when its time is over; none for nothing. */
export function sendLeft(
  session: Session,
  letter: LetterName,
  rewards: readonly string[],
  ...words: (string | number)[]
): void {
  const sum = sumRewards(rewards);
  if (sum.length) send(session, letter, writeRewards(sum), ...words);
}
