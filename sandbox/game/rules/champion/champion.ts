/*
 * Sets up one weekly cup with a single division and one team a side, and answers the client's
 * calls about it. The plan given to Cup holds the timetable, the entrants and the records to send;
 * each call passes its session to the cup, its bets or its audience. Calls about standings first
 * fetch the cup's state for the session and hand it to the helpers from standings. Spreading the
 * cup's family before the calls keeps its timetable and state.
 */
import { record } from '#net/records';
import { SGuessNotify } from '#protocol/pvp';
import { SChampionCoinUpdate, SChampionInfo } from '#protocol/tournament';
import { cupFacts } from '#rules/cups/cups';
import { cupPushes } from '#rules/cups/pushes';
import type { Family } from '../../family';
import { arenaList } from '../../ranks/arenaRanks';
import { DAY, HOUR, weekOf } from '../../time/calendar';
import { guessRecord } from './Bets';
import { Cup } from './Cup';
import { Stage } from './plan';
import { finalRoom, firstRooms, infoOf, myRace, ranksOf } from './standings';

/**
 * The stages add up to 1 + 9 + 2 = 12 hours a round. The value of every must match the distance
 * between two results of startOf, or the next start would be awaited at the wrong time.
 */
const cup = new Cup({
  name: 'champion',
  title: '竞技决赛',
  facts: cupFacts.champion,
  pushes: cupPushes.champion,
  letter: 'ChampionRank',
  likes: cupFacts.champion.likes,
  level: 1,
  divisions: 1,
  teams: 1,
  shown: 3,
  startOf: weekOf,
  every: 7 * DAY,
  stages: [
    [Stage.Prepare, HOUR],
    [Stage.Guess, 9 * HOUR],
    [Stage.Fight, 2 * HOUR],
  ],
  // the arena's ranking at the end of its last season
  entrants: (world, server, start) => arenaList(world, server, start - 1).map(({ who }) => who),
  news: { bracket: 2003, champion: 2004 },
  guessRecord: guessRecord(cupFacts.champion),
  // This notice has no field for the round, so it takes the end of the stage alone.
  noticeRecord: (endTime) => record(SGuessNotify, { endTime }),
  coinRecord: (coin) => record(SChampionCoinUpdate, { coin }),
});

/** The server's cup: the arena's players meet from Monday to Saturday noon. */
export const champion: Family<unknown, unknown> = {
  ...(cup.family as Family<unknown, unknown>),
  calls: {
    'RPC_Champion_Proxy.async_getChampionInfo': (session) => {
      const { beWorkShip, workShip, playerInfo, round, rank, maxRank, ends, beginTime, endTime } = infoOf(
        cup.of(session),
        session,
      );
      // The ends are read by position, so these names fit only while the stages in the plan keep
      // the order prepare, guess, fight.
      const [prepareTime, guessTime, fightTime] = ends;
      const times = { prepareTime, guessTime, fightTime, beginTime, endTime };
      return [record(SChampionInfo, { beWorkShip, workShip, playerInfo, round, rank, maxRank, ...times })];
    },
    'RPC_Champion_Proxy.async_getMyRace': (session) => [myRace(cup.of(session), session)],
    'RPC_Champion_Proxy.async_getGuessInfo': (session) => cup.bets.info(session),
    'RPC_Champion_Proxy.async_guess': (session, stake, who) => cup.bets.place(session, stake, who),
    'RPC_Champion_Proxy.async_getGuessRecord': (session) => [cup.bets.records(session)],
    'RPC_Champion_Proxy.async_getThirtyTwoRoomInfo': (session) => [firstRooms(cup.of(session))],
    'RPC_Champion_Proxy.async_getFourRoomInfo': (session) => [finalRoom(cup.of(session))],
    'RPC_Champion_Proxy.async_workShip': (session, who) => cup.audience.like(session, who),
    'RPC_Champion_Proxy.async_getRankInfo': (session) => [ranksOf(cup.of(session), 0, session)],
    'RPC_Champion_Proxy.async_sendText': (session, text) => cup.audience.say(session, text),
    'RPC_Champion_Proxy.async_getText': (session) => [cup.audience.texts(session)],
  },
};
