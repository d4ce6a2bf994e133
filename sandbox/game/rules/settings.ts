/*
 * Serves the account calls: renaming, gift codes and questions to the customer service. Used codes
 * and questions are the family's own state, while the name and its counters belong to the player.
 * No timer writes the service's answers: a question gets its answer when the player next reads the
 * feedback, provided enough time has passed since the last message.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { record } from '#net/records';
import { SPlayerFeedbackData, SSingleFeedbackData, SSingleFeedbackDataVec } from '#protocol/game';
import { CMD_GUILD_UPDATE_LEADER, SGuildUpdateData } from '#protocol/guild';
import { CMD_PLAYER_RENAME_INFO, SRename } from '#protocol/player';
import { Deed } from '#rules/missions/Deed';
import { FeedbackStatus, MOST_STARS } from '#rules/player/FeedbackStatus';
import { MoneyId } from '#rules/player/MoneyId';
import { LONGEST } from '#rules/player/messages';
import { type Family, Refusal } from '../family';
import { give, pay } from '../goods/bag';
import { checkName } from '../people/checkName';
import { guildOf, presidentOf, tellGuild } from '../people/guilds';
import { player } from '../people/player';
import type { Session } from '../Session';
import { tellFriends } from './friend';

/** Gift codes and what they bring. */
const CODES = new Map([
  ['STARVOYAGE', '110010001#300&301001#5'],
  ['LONGLAMP', '501035#1'],
]);

/** So many questions are kept, and of each the first message with so many of the last. */
const KEPT = 50;
/** Milliseconds until the customer service answers. */
const ANSWER_AFTER = 10_000;
/**
 * Thanks the player and says that the feedback is noted and will be dealt with soon.
 */
const ANSWER = '感谢指挥官的反馈，我们已经记录，会尽快处理。';

interface Question {
  /**
   * Counts up from 1, so that 0 in a call can stand for a new question.
   */
  num: number;
  /**
   * Either a FeedbackStatus or the number of stars the player gave; both share this field.
   */
  status: number;
  messages: { time: number; isOwn: boolean; content: string }[];
}
interface State {
  /**
   * In upper case, as they are compared.
   */
  usedCodes: string[];
  questions: Question[];
}

/** What players arrange about their account: name, gift codes, questions to the customer service. */
export const settings: Family<State> = {
  name: 'account',
  start: () => ({ usedCodes: [], questions: [] }),
  calls: {
    // nobody reads them here
    'RPC_Game_Proxy.async_reportError': () => {},
    'RPC_Platform_Proxy.async_setPlayerPlatformData': () => {},
    'RPC_Game_Proxy.async_rename': (session, _item, name, sex) => {
      checkName(name, sex);
      // Finding the player himself is no conflict, so he may keep his name and change only the
      // sex.
      const other = session.players.named(name);
      if (other && other !== session.player) throw new Refusal('PlayerNameExists');
      const state = session.of(player);
      // Payment comes before all changes, so if it throws, name and counters stay as they were.
      if (state.renames >= ConstConfig.getValue('PlayerRename'))
        pay(session, [{ id: MoneyId.diamond, count: ConstConfig.getValue2('PlayerRename') }]);
      // The first naming only sets the flag. Later ones count towards the limit from which a
      // rename costs diamonds.
      if (state.named) state.renames++;
      state.named = true;
      Object.assign(session.player, { name, sex });
      session.push(CMD_PLAYER_RENAME_INFO, record(SRename, { initName: true, renameCount: state.renames }));
      session.report(Deed.Naming, 0);
      tellFriends(session);
      const guild = guildOf(session);
      // The guild hears of it only if its president was renamed, since the message carries the
      // leader's name.
      if (guild && presidentOf(session.world, guild) === session)
        tellGuild(
          session,
          CMD_GUILD_UPDATE_LEADER,
          record(SGuildUpdateData, { data1: session.player.id, data3: name }),
        );
    },
    'RPC_Game_Proxy.async_getActivationCodeReward': (session, text) => {
      // Upper case makes "longlamp" work, and keeps a code from being used again in another
      // spelling.
      const code = text.toUpperCase();
      const { usedCodes } = session.of(settings);
      const reward = CODES.get(code);
      if (!reward) throw new Refusal('CodeInvalid');
      if (usedCodes.includes(code)) throw new Refusal('CodeUsed');
      usedCodes.push(code);
      give(session, reward);
    },
    'RPC_Game_Proxy.async_feedback': (session, num, content) => {
      // as the page, which asks for words in the first message alone
      if (!(num ? content : content.trim())) throw new Refusal('BadParameter');
      if (content.length > LONGEST) throw new Refusal('TextTooLong');
      const state = session.of(settings);
      // Taken from the last question, not from the length: once questions 2 to 51 are the 50 kept,
      // the next must be 52.
      const next = (state.questions.at(-1)?.num ?? 0) + 1;
      const question = num ? find(session, num) : { num: next, status: FeedbackStatus.Sent, messages: [] };
      if (!num) state.questions = [...state.questions, question].slice(-KEPT);
      write(question, { time: session.now, isOwn: true, content });
      return [question.num];
    },
    'RPC_Game_Proxy.async_getFeedbackData': (session, num) => {
      // Without a number all kept questions are read, and each of them may get its answer now.
      const wanted = num ? [find(session, num)] : session.of(settings).questions;
      for (const question of wanted) answer(session, question);
      const feedback = Object.fromEntries(wanted.map((question) => [question.num, recordOf(question)]));
      return [record(SPlayerFeedbackData, { feedback })];
    },
    'RPC_Game_Proxy.async_setFeedbackStatus': (session, num, status) => {
      const isStars = Number.isInteger(status) && status > 0 && status <= MOST_STARS;
      if (!isStars && status !== FeedbackStatus.Solved && status !== FeedbackStatus.Sent)
        throw new Refusal('BadParameter');
      find(session, num).status = status;
    },
  },
};

function find(session: Session, num: number): Question {
  const question = session.of(settings).questions.find((each) => each.num === num);
  if (!question) throw new Refusal('BadParameter');
  return question;
}
function write({ messages }: Question, message: Question['messages'][number]): void {
  messages.push(message);
  // Keeps the first message and the last 50. With 52 messages one is removed, the second; with 51
  // or fewer the count is zero or negative and nothing goes.
  messages.splice(1, messages.length - 1 - KEPT);
}
function answer(session: Session, question: Question): void {
  const last = question.messages.at(-1)!;
  // Only a question in status Sent whose last message is the player's own gets an answer. After an
  // answer the status must be set to Sent again for another one.
  if (question.status !== FeedbackStatus.Sent || !last.isOwn || session.now - last.time < ANSWER_AFTER) return;
  // Dated ten seconds after the player's message, however much later it is read.
  write(question, { time: last.time + ANSWER_AFTER, isOwn: false, content: ANSWER });
  question.status = FeedbackStatus.Answered;
}
function recordOf({ num, status, messages }: Question): SSingleFeedbackDataVec {
  const data = messages.map(({ time, isOwn, content }) =>
    record(SSingleFeedbackData, { time, messageFrom: isOwn, content }),
  );
  return record(SSingleFeedbackDataVec, { num, statusOrStar: status, data });
}
