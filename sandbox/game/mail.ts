/*
 * Keeps the letters of each player and hands out what lies in them. A sent letter gets the next
 * number, is stored and is announced in its short form, which the list call also returns.
 */
import { CMD_NOTIFY_NEW_MAIL, SMiniMail, SNotifyNewMail } from '#protocol/mail';
import { give } from './bag';
import { type Family, Refusal } from './family';
import type { Session } from './Session';

interface Letter {
  id: number;
  title: string;
  text: string;
  items: string;
  time: number;
  read?: boolean;
  fetched?: boolean;
}
/**
 * Flags that were not set go out as false, and a letter with empty items shows no attachment.
 */
const miniOf = ({ id, title, time, read, items }: Letter): SMiniMail =>
  Object.assign(new SMiniMail(), { id, title, mailDt: time, isRead: !!read, hasAttach: !!items });
const NOT_POSSIBLE = 31;

/** Letters from the server and what lies in them. */
export const mail: Family<{ letters: Letter[]; next: number }> = {
  name: 'mail',
  start: () => ({ letters: [], next: 1 }),
  calls: {
    'RPC_Mail_Proxy.async_getMailList': (session) => [session.of(mail).letters.map(miniOf)],
    'RPC_Mail_Proxy.async_fetchMailAttachment': (session, ids) => {
      for (const id of ids) {
        const letter = session.of(mail).letters.find((each) => each.id === id);
        if (!letter || letter.fetched) throw new Refusal(NOT_POSSIBLE);
        // Marked before the items are given, so an id that appears twice in one request is refused
        // the second time.
        letter.fetched = true;
        give(session, letter.items);
      }
    },
  },
};
/** To anybody, whether in the game or not. */
export function send(to: Session, title: string, text: string, items = ''): void {
  const state = to.of(mail);
  const letter = { id: state.next++, title, text, items, time: to.now };
  state.letters.push(letter);
  to.push(CMD_NOTIFY_NEW_MAIL, Object.assign(new SNotifyNewMail(), { list: [miniOf(letter)] }));
}
