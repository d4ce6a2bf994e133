/*
 * Runs the weekly cup, for which the best of the ladder qualify, and answers the calls of its
 * pages. The plan tells Cup when to start, how long the stages last and whom to take in; Cup keeps
 * the state, the bets and the audience. The calls pass the running cup to the helpers of
 * standings, or go straight to cup.bets and cup.audience. There is a single division, so no call
 * asks for one.
 */
import { constTable } from '#core/tables/t_const';
import { record } from '#net/records';
import { SGuessNotify } from '#protocol/pvp';
import { SWeekChampionCoinUpdate, SWeekChampionInfo } from '#protocol/tournament';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CLOSED, cupFacts, OVER, RUNNING, WEEK_CUP } from '#rules/cups/cups';
import { cupPushes } from '#rules/cups/pushes';
import type { Family } from '../../family';
import { DAY, HOUR, lastOf, MINUTE, weekOf } from '../../time/calendar';
import { bestOfLadder } from '../crossladder';
import { guessRecord } from './Bets';
import { Cup } from './Cup';
import { Stage } from './plan';
import { finalRoom, firstRooms, infoOf, myRace, ranksOf } from './standings';

/**
 * The three stages add up to five minutes a round, so twelve rounds fill an hour.
 */
const cup = new Cup({
  name: 'weekchampion',
  title: '周冠军赛',
  facts: cupFacts.weekChampion,
  pushes: cupPushes.weekChampion,
  letter: 'WeekChampionRank',
  // Read from the table on access and not while the plan is built; the same goes for the level.
  get likes() {
    return constTable.get('WeekChampion')!.value2;
  },
  get level() {
    return CopyConfig.getCfgByCopyType(cupFacts.weekChampion.copyType)!.openLevel;
  },
  divisions: 1,
  teams: 1,
  shown: 3,
  // The latest start on a weekly grid, WEEK_CUP hours after the beginning of a week. Before that
  // hour the latest cup is still last week's.
  startOf: (now) => lastOf(now, 7 * DAY, weekOf(0) + WEEK_CUP * HOUR),
  every: 7 * DAY,
  stages: [
    [Stage.Prepare, MINUTE],
    [Stage.Guess, 2 * MINUTE],
    [Stage.Fight, 2 * MINUTE],
  ],
  // The table's value sets how many of the ladder are asked for.
  entrants: (world, server) => bestOfLadder(world, server, constTable.get('WeekChampion')!.value),
  news: { champion: 2005 },
  guessRecord: guessRecord(cupFacts.weekChampion),
  // The round that Cup passes along is dropped, as this cup's notice carries the end time alone.
  noticeRecord: (endTime) => record(SGuessNotify, { endTime }),
  coinRecord: (coin) => record(SWeekChampionCoinUpdate, { coin }),
});

/** The weekly cup: the best of the ladder meet on Sunday, within an hour. */
export const weekchampion: Family<unknown, unknown> = {
  ...(cup.family as Family<unknown, unknown>),
  calls: {
    'RPC_WeekChampion_Proxy.async_getWeekChampionInfo': (session) => {
      const { beWorkShip, workShip, playerInfo, round, rank, maxRank, isOver, ends } = infoOf(cup.of(session), session);
      const [prepareTime, guessTime, fightTime] = ends;
      // This is the start in the present week, which may lie ahead, unlike the start of the cup
      // that infoOf describes.
      const begins = weekOf(session.now) + WEEK_CUP * HOUR;
      // The order matters: before this week's start the cup at hand is last week's and already
      // over, yet pages must be told CLOSED and not OVER.
      const status = session.now < begins ? CLOSED : isOver ? OVER : RUNNING;
      const times = { status, prepareTime, guessTime, fightTime };
      return [record(SWeekChampionInfo, { beWorkShip, workShip, playerInfo, round, rank, maxRank, ...times })];
    },
    'RPC_WeekChampion_Proxy.async_getMyRace': (session) => [myRace(cup.of(session), session)],
    'RPC_WeekChampion_Proxy.async_getGuessInfo': (session) => cup.bets.info(session),
    'RPC_WeekChampion_Proxy.async_guess': (session, stake, who) => cup.bets.place(session, stake, who),
    'RPC_WeekChampion_Proxy.async_getGuessRecord': (session) => [cup.bets.records(session)],
    'RPC_WeekChampion_Proxy.async_getSixtyFourRoomInfo': (session) => [firstRooms(cup.of(session))],
    'RPC_WeekChampion_Proxy.async_getEightRoomInfo': (session) => [finalRoom(cup.of(session))],
    'RPC_WeekChampion_Proxy.async_workShip': (session, who) => cup.audience.like(session, who),
    'RPC_WeekChampion_Proxy.async_getRankInfo': (session) => [ranksOf(cup.of(session), 0, session)],
    'RPC_WeekChampion_Proxy.async_sendText': (session, text) => cup.audience.say(session, text),
    'RPC_WeekChampion_Proxy.async_getText': (session) => [cup.audience.texts(session)],
  },
};
