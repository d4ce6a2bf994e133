/*
 * Sets up a weekly knockout for the best of the arena and opens it to clients. The running of the
 * cup lies in `Cup`; this code supplies its settings and maps each remote call to one of its
 * methods. The family is taken over from the cup, with `calls` put in place of its own. Results go
 * back as lists, so single values are wrapped in one, while guesses, likes and texts sent are
 * passed on as the cup returns them.
 */
import { record } from '#net/records';
import {
  CMD_CHAMPION_COIN_CHANGE,
  CMD_CHAMPION_FIGHT,
  CMD_CHAMPION_FOUR,
  CMD_CHAMPION_GUESS,
  CMD_CHAMPION_GUESS_NOTIFY,
  CMD_CHAMPION_GUESS_RESULT,
  CMD_CHAMPION_MY_RACE,
  CMD_CHAMPION_ODD_UPDATE,
  CMD_CHAMPION_OVER,
  CMD_CHAMPION_PREPARE,
  CMD_CHAMPION_START,
  CMD_CHAMPION_TEXT,
  CMD_CHAMPION_THIRTYTWO,
  SChampionCoinUpdate,
  SChampionInfo,
} from '#protocol/tournament';
import { arenaList } from '../arenaRanks';
import { DAY, HOUR, weekOf } from '../calendar';
import { Cup } from '../cups';
import type { Family } from '../family';

/**
 * The cup starts as the week turns, the same moment at which the arena halves its scores. That is
 * why the entrants are read one millisecond earlier. They are handed over as identities in the
 * order of the arena's list, uncut. `push` assigns this contest's own commands to the cup's
 * events, so that the cup itself needn't know them.
 */
const cup = new Cup({
  name: 'champion',
  title: '竞技决赛',
  copyType: 11,
  coin: 110300001,
  grant: 60,
  toplist: 7,
  letter: 'ChampionRank',
  likes: 10,
  startOf: weekOf,
  every: 7 * DAY,
  stages: [HOUR, 9 * HOUR, 2 * HOUR],
  size: 32,
  // the arena as the season left it that has just ended
  entrants: (world, server, start) => arenaList(world, server, start - 1).map(({ who }) => who),
  push: {
    start: CMD_CHAMPION_START,
    prepare: CMD_CHAMPION_PREPARE,
    notify: CMD_CHAMPION_GUESS_NOTIFY,
    guess: CMD_CHAMPION_GUESS,
    fight: CMD_CHAMPION_FIGHT,
    rooms: CMD_CHAMPION_THIRTYTWO,
    final: CMD_CHAMPION_FOUR,
    over: CMD_CHAMPION_OVER,
    result: CMD_CHAMPION_GUESS_RESULT,
    race: CMD_CHAMPION_MY_RACE,
    odds: CMD_CHAMPION_ODD_UPDATE,
    text: CMD_CHAMPION_TEXT,
  },
  news: { bracket: 2003, champion: 2004 },
  // The cup only knows the new amount of coins; the command and the record around it belong to
  // this contest.
  tellCoins: (session, coin) => session.push(CMD_CHAMPION_COIN_CHANGE, record(SChampionCoinUpdate, { coin })),
});

/** The server's cup: the arena's players meet from Monday to Saturday noon. */
export const champion: Family<unknown, unknown> = {
  ...(cup.family as Family<unknown, unknown>),
  calls: {
    'RPC_Champion_Proxy.async_getChampionInfo': (session) => [record(SChampionInfo, cup.info(session))],
    'RPC_Champion_Proxy.async_getMyRace': (session) => [cup.race(session)],
    'RPC_Champion_Proxy.async_getGuessInfo': (session) => cup.guessInfo(session),
    'RPC_Champion_Proxy.async_guess': (session, stake, who) => cup.guess(session, stake, who),
    'RPC_Champion_Proxy.async_getGuessRecord': (session) => [cup.records(session)],
    'RPC_Champion_Proxy.async_getThirtyTwoRoomInfo': (session) => [cup.roomsOf(session)],
    'RPC_Champion_Proxy.async_getFourRoomInfo': (session) => [cup.finalOf(session)],
    'RPC_Champion_Proxy.async_workShip': (session, who) => cup.like(session, who),
    'RPC_Champion_Proxy.async_getRankInfo': (session) => [cup.ranks(session)],
    'RPC_Champion_Proxy.async_sendText': (session, text) => cup.say(session, text),
    'RPC_Champion_Proxy.async_getText': (session) => [cup.texts(session)],
  },
};
