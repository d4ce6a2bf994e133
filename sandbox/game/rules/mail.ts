/*
 * Runs the mailbox on top of the letters' own state: it clears out old letters, delivers the daily
 * supplies, and serves the calls to list, open, claim and delete. Clearing happens only when the
 * status or the list is asked for. Opening and claiming look a letter up without it, so a letter
 * the page still shows can be used.
 */
import { type ServerConstName, serverConstTable } from '#core/tables/t_server_const';
import { record } from '#net/records';
import { CMD_NOTIFY_DEL_MAIL, CMD_NOTIFY_MAILBOX_STATUS, SNotifyDelMail, SNotifyMailboxStatus } from '#protocol/mail';
import { TMail } from '#protocol/serverrows';
import { readRewards, sumRewards, writeRewards } from '#rules/items/rewardText';
import { Refusal, tell } from '../family';
import { apart, give, hasRoom } from '../goods/bag';
import { add, earn, hasAttach, type Letter, letters, type Mail, miniOf, write } from '../goods/letters';
import type { Session } from '../Session';
import { DAY, dayOf, HOUR } from '../time/calendar';

const constOf = (name: ServerConstName): number => serverConstTable.get(name)!.value;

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

function drop(session: Session, mail: Mail): void {
  const state = session.of(letters);
  state.letters.splice(state.letters.indexOf(mail), 1);
  session.push(CMD_NOTIFY_DEL_MAIL, record(SNotifyDelMail, { id: mail.id }));
}
/**
 * The letters that are still there. Old ones are deleted, but no unclaimed gift is: those beyond the last letters go over
 * to the next letter of the same title.
 */
function box(session: Session): Mail[] {
  const state = session.of(letters);
  // How many letters at the front are too many: with a limit of 50 and 53 letters, those at 0, 1
  // and 2. It is negative while there is room, and then age alone decides.
  const beyond = state.letters.length - constOf('LetterCount');
  const old = state.letters.filter(
    (each, i) => !hasAttach(each) && (i < beyond || session.now - each.sent > constOf('LetterAge') * DAY),
  );
  for (const each of old) drop(session, each);
  // What is left at the front after the first pass holds unclaimed gifts. `slice` makes a copy, so
  // `drop` can shorten the real list during the loop.
  for (const each of state.letters.slice(0, -constOf('LetterCount'))) {
    const next = state.letters.find((other) => other.id > each.id && other.title === each.title && hasAttach(other));
    if (!next) continue;
    // The gifts move before the letter goes. Three surplus letters of one title pass theirs on in
    // a chain, and the next one to stay holds the sum. Without such a letter the old one stays,
    // even above the limit.
    next.gifts = writeRewards(sumRewards([each.gifts, next.gifts]));
    drop(session, each);
  }
  return state.letters;
}
function find(session: Session, id: number): Mail {
  // old ones go with the next list: a page may still show this one
  const found = session.of(letters).letters.find((each) => each.id === id);
  if (!found) throw new Refusal('BadParameter');
  return found;
}

/** Letters with gifts, kept for a week. */
export const mail: typeof letters = {
  ...letters,
  day(session) {
    const state = session.of(letters);
    // Only on the first day, while `supplied` is still unset, the starting letters are added,
    // dated back by their hours. Setting it earlier would skip them.
    if (!state.supplied) for (const [hoursAgo, letter] of FIRST) add(state, letter, session.now - hoursAgo * HOUR);
    state.supplied = dayOf(session.now);
    write(session, SUPPLIES);
  },
  data: [
    tell(CMD_NOTIFY_MAILBOX_STATUS, (session) => {
      // Clears first, so letters that are just being deleted don't light the marks.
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
      // The set keeps an id sent twice from paying twice, and the filter leaves out letters with
      // nothing to claim. An unknown id throws here, before any letter is marked.
      const mails = [...new Set(ids)].map((id) => find(session, id)).filter(hasAttach);
      for (const each of mails) Object.assign(each, { isRead: true, isFetched: true });
      const gifts = mails.flatMap((each) => readRewards(each.gifts));
      // a full shelf holds back what belongs there, but nothing else
      if (apart(gifts).some((gift) => hasRoom(session, [gift]))) earn(session, 'BagFull', gifts);
      else give(session, gifts);
    },
    'RPC_Mail_Proxy.async_deleteMail': (session, ids) => {
      const state = session.of(letters);
      // Ids that match no letter are passed over without a refusal.
      state.letters = state.letters.filter(({ id }) => !ids.includes(id));
    },
  },
};
