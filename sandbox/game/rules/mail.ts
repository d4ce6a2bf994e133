import { letterTable } from '#core/tables/t_letter';
import { serverConstTable } from '#core/tables/t_server_const';
import { record } from '#net/records';
import {
  CMD_NOTIFY_DEL_MAIL,
  CMD_NOTIFY_MAILBOX_STATUS,
  CMD_NOTIFY_NEW_MAIL,
  SMiniMail,
  SNotifyDelMail,
  SNotifyMailboxStatus,
  SNotifyNewMail,
} from '#protocol/mail';
import { TMail } from '#protocol/serverrows';
import { readRewards } from '#rules/items/rewardText';
import { type Family, Refusal, tell } from '../family';
import { give } from '../goods/bag';
import type { Session } from '../Session';
import { DAY, dayOf, HOUR } from '../time/calendar';

interface Mail {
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
  /** Days of play for which the daily supplies were sent. */
  supplied: string;
}
type Letter = Pick<Mail, 'sender' | 'title' | 'content' | 'gifts'>;

const constOf = (name: string): number => serverConstTable.get(name)!.value;

/** What lies in the box of a new player, and since when. */
const FIRST: [hoursAgo: number, letter: Letter][] = [
  [
    0,
    { sender: '指挥中心', title: '欢迎登舰', content: '指挥官，启明号等你很久了。', gifts: '110010001#300&301001#2' },
  ],
  [1.5, { sender: '小灯', title: '走廊的灯', content: '走廊的灯都修好了。\n你不在的时候我没有偷懒。', gifts: '' }],
  [30, { sender: '港务局', title: '停泊费退还', content: '多收的停泊费已退还，请查收。', gifts: '110030001#8000' }],
  [
    6.99 * 24,
    { sender: '晨港', title: '旧航标', content: '旧航标换下来了，灯还亮着，留给新来的船。', gifts: '501002#1' },
  ],
];
const SUPPLIES: Letter = {
  sender: '补给官',
  title: '每日补给',
  content: '今天的补给已送达。',
  gifts: '110020001#2000',
};

const hasAttach = (mail: Mail): boolean => !!mail.gifts && !mail.isFetched;
const miniOf = (mail: Mail): SMiniMail =>
  record(SMiniMail, {
    id: mail.id,
    sender: mail.sender,
    title: mail.title,
    mailDt: mail.sent,
    isRead: mail.isRead,
    hasAttach: hasAttach(mail),
  });

function add(state: State, letter: Letter, sent: number): Mail {
  const mail = { ...letter, id: state.next++, sent, isRead: false, isFetched: false };
  state.letters.push(mail);
  return mail;
}
/** A letter in words of its own. */
export function write(to: Session, letter: Letter): void {
  const list = [miniOf(add(to.of(mail), letter, to.now))];
  to.push(CMD_NOTIFY_NEW_MAIL, record(SNotifyNewMail, { list }));
}
/** A letter of `t_letter` to anybody, in the game or not; {1}, {2} and so on become the words. */
export function send(to: Session, name: string, gifts = '', ...words: (string | number)[]): void {
  const letter = letterTable.get(name);
  if (!letter) throw new Error(`t_letter has no ${name}`);
  const fill = (text: string): string => text.replace(/\{(\d+)\}/g, (_, n) => String(words[Number(n) - 1] ?? ''));
  const { sender, title, text } = letter;
  write(to, { sender, title: fill(title), content: fill(text), gifts });
}

/** The letters that still are there. One with an unclaimed gift never goes by itself. */
function box(session: Session): Mail[] {
  const state = session.of(mail);
  const beyond = state.letters.length - constOf('LetterCount');
  const old = state.letters.filter(
    (each, i) => !hasAttach(each) && (i < beyond || session.now - each.sent > constOf('LetterAge') * DAY),
  );
  for (const each of old) {
    state.letters.splice(state.letters.indexOf(each), 1);
    session.push(CMD_NOTIFY_DEL_MAIL, record(SNotifyDelMail, { id: each.id }));
  }
  return state.letters;
}
function find(session: Session, id: number): Mail {
  const found = box(session).find((each) => each.id === id);
  if (!found) throw new Refusal('BadParameter');
  return found;
}

/** Letters with gifts, kept for a week. */
export const mail: Family<State> = {
  name: 'mail',
  start: () => ({ letters: [], next: 1, supplied: '' }),
  data: [
    tell(CMD_NOTIFY_MAILBOX_STATUS, (session) => {
      const state = session.of(mail);
      const today = String(dayOf(session.now));
      if (!state.supplied) for (const [hoursAgo, letter] of FIRST) add(state, letter, session.now - hoursAgo * HOUR);
      if (state.supplied !== today) add(state, SUPPLIES, session.now);
      state.supplied = today;
      const mails = box(session);
      const notRead = mails.some(({ isRead }) => !isRead);
      return record(SNotifyMailboxStatus, { notRead, hasAttach: mails.some(hasAttach) });
    }),
  ],
  calls: {
    'RPC_Mail_Proxy.async_getMailList': (session) => [box(session).map(miniOf)],
    'RPC_Mail_Proxy.async_getMail': (session, id) => {
      const found = find(session, id);
      found.isRead = true;
      const attachments = JSON.stringify(readRewards(found.gifts).map((gift) => ({ id: gift.id, num: gift.count })));
      return [
        record(TMail, {
          id,
          playerId: session.player.id,
          isRead: 1,
          isFetched: Number(found.isFetched),
          sender: found.sender,
          title: found.title,
          content: found.content,
          attachments,
          mailDt: found.sent,
        }),
      ];
    },
    'RPC_Mail_Proxy.async_fetchMailAttachment': (session, ids) => {
      const mails = [...new Set(ids)].map((id) => find(session, id)).filter(hasAttach);
      for (const each of mails) Object.assign(each, { isRead: true, isFetched: true });
      give(session, mails.map(({ gifts }) => gifts).join('&'));
    },
    'RPC_Mail_Proxy.async_deleteMail': (session, ids) => {
      const state = session.of(mail);
      state.letters = state.letters.filter(({ id }) => !ids.includes(id));
    },
  },
};
