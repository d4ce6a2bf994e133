/*
 * Runs the cup in which players of two divisions meet with all their teams, and answers the calls
 * of its pages. The plan handed to Cup holds what is special here: the 28-day rhythm, the stages
 * of a round, who takes part and how bets are recorded. The calls get the running cup from
 * cup.of(session), let the helpers of standings read it and reshape the result into protocol
 * records. Pages count divisions from 1 and the cup from 0, so calls subtract one on the way in
 * and the info adds one on the way out.
 */
import { record } from '#net/records';
import { SRanks, SRivalArrangeInfo, SRivalPlayerInfos } from '#protocol/pvp';
import {
  SPeakChampionCoinUpdate,
  SPeakChampionGuess,
  SPeakChampionGuessNotify,
  SPeakChampionInfo,
  SPeakChampionMyRace,
} from '#protocol/tournament';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { cupFacts } from '#rules/cups/cups';
import { cupPushes } from '#rules/cups/pushes';
import { TEAMS } from '#rules/formation/usualTeams';
import type { Family } from '../../family';
import { filmOf, foeOf } from '../../fights/battle';
import { type Person, rivalHeroes } from '../../people/people';
import { identityOf } from '../../people/player';
import { foreigner } from '../../people/strangers';
import { DAY, HOUR, lastOf, weekOf } from '../../time/calendar';
import type { World } from '../../World';
import { Cup } from './Cup';
import { Stage } from './plan';
import { bestOf, infoOf, raceOf, ranksOf, roomsOf } from './standings';

const { copyType } = cupFacts.peakChampion;
const DIVISIONS = 2;
/** How many take part; half of them are out after the selection. */
const ENTRANTS = 512;
const SEASON = 28 * DAY;
const FIRST_SERVER = 1;

const openLevel = (): number => CopyConfig.getCfgByCopyType(copyType)!.openLevel;
/**
 * Cups lie on a fixed grid of 28 days that is laid from the start of a week, so the beginning
 * follows from the time alone and not from when a server opened.
 */
const startOf = (now: number): number => lastOf(now, SEASON, weekOf(0));
/**
 * The cup during which server 1 opened is season 1. If the latest cup began 56 days after that
 * one, this gives 1 + 56 / 28 = 3.
 */
const seasonOf = (world: World): number =>
  1 + Math.round((startOf(world.now) - startOf(world.server(FIRST_SERVER).opened)) / SEASON);

/** A player with all teams, and what flies and fights beside each. */
function rivalWithTeams(world: World, person: Person): SRivalPlayerInfos {
  const arranges = Array.from({ length: TEAMS }, (_, team) => {
    const foe = foeOf(person, copyType, team);
    // The team fights itself and the outcome is ignored: the film is made to read which ship and
    // robots stand on the first side. Either can be missing, hence the empty lists and zeros
    // below.
    const [{ ship, robots }] = filmOf(world, copyType, [foe, foe], { seed: 1 }).sides;
    return record(SRivalArrangeInfo, {
      heros: rivalHeroes(person, copyType, team),
      zhanjianSkills: ship ? [{ first: ship.skillId, second: 0 }] : [],
      machineLevel: robots?.level ?? 0,
      machineAdvance: robots?.stage ?? 0,
      machineSkills: [...(robots?.skills ?? [])],
    });
  });
  // The spread turns the array into an object whose keys are the team numbers, counted from 0.
  return record(SRivalPlayerInfos, { publicPlayer: person.card, arranges: { ...arranges } });
}

/** All players who are far enough, and others until there are enough for a selection. */
function entrants(world: World, server: number): ReturnType<typeof identityOf>[] {
  const around = world.everyone(server).filter(({ player }) => player.level >= openLevel());
  const all = around.map(identityOf);
  // Free places in each division, which the remainder of the id decides. With 500 even and 600 odd
  // ids this gives [12, -88]: the even side is filled up, the odd one counts as full, and nobody
  // is cut here.
  const places = Array.from(
    { length: DIVISIONS },
    (_, division) => ENTRANTS - all.filter(({ id }) => id % DIVISIONS === division).length,
  );
  // Odd and even numbers take turns at the two divisions, and the loop ends when neither has a
  // place left.
  for (let number = 1; places.some((left) => left > 0); number++) {
    if (places[number % DIVISIONS]! <= 0) continue;
    const { who, level } = foreigner(world, number);
    // A stranger below the level uses up his number but no place, so the loop runs on until enough
    // others are found.
    if (level < openLevel()) continue;
    places[number % DIVISIONS]!--;
    all.push(who);
  }
  return all;
}

const cup = new Cup<SPeakChampionGuess>({
  name: 'peakchampion',
  title: '巅峰决赛',
  facts: cupFacts.peakChampion,
  pushes: cupPushes.peakChampion,
  letter: 'PeakChampionRank',
  likes: cupFacts.peakChampion.likes,
  // A getter leaves the lookup to the moment when the level is read, instead of doing it while the
  // plan is built.
  get level() {
    return openLevel();
  },
  divisions: DIVISIONS,
  teams: TEAMS,
  shown: 8,
  startOf,
  every: SEASON,
  stages: [
    [Stage.Guess, 20 * HOUR],
    [Stage.Fight, 2 * HOUR],
    [Stage.Relax, 2 * HOUR],
  ],
  entrants,
  news: { champion: 2006 },
  guessRecord(world, match) {
    if (!match) return record(SPeakChampionGuess, {});
    const [fInfo, sInfo] = match.players.map((player) => rivalWithTeams(world, player));
    return record(SPeakChampionGuess, { fInfo, sInfo, stauts: match.winner, odds: match.odds, videoId: match.videoId });
  },
  noticeRecord: (endTime, round) => record(SPeakChampionGuessNotify, { endTime, round }),
  coinRecord: (coin) => record(SPeakChampionCoinUpdate, { coin }),
});

/** Parts of the bracket as the tabs show them, by rounds counted from 0: how many rooms, and who is in them. */
const PROMOTION = { count: 16, from: 6, first: 16, until: 8 };
/**
 * Each part takes up the bracket near where the one before ends. 16 rooms of 16 are 256 players in
 * round 6 and 64 in round 8; 8 rooms of 8 show those 64 and end with 16 in round 10; one room
 * shows the last 8 in round 11 and the champion in round 14.
 */
const FINALS: Record<number, typeof PROMOTION> = {
  1: { count: 8, from: 8, first: 8, until: 10 },
  2: { count: 1, from: 11, first: 8, until: 14 },
};

/** The peak cup: three teams each, two divisions, a round a day for two weeks out of four. */
export const peakchampion: Family<unknown, unknown> = {
  ...(cup.family as Family<unknown, unknown>),
  // over a thousand fights, when the first player comes this far in the middle of a cup
  works: (world, server, isAsked) => (isAsked || cup.isNear(world, server)) && cup.advance(world, server),
  calls: {
    'RPC_PeakChampion_Proxy.async_getPeakChampionInfo': (session) => {
      const { playerInfo, round, maxRank, division, ends, beginTime, endTime, workShip } = infoOf(
        cup.of(session),
        session,
      );
      // The order is that of the plan's stages: Guess, Fight, Relax.
      const [guessTime, fightTime, relaxTime] = ends;
      const info = record(SPeakChampionInfo, {
        season: seasonOf(session.world),
        playerInfo,
        round,
        historyRank: maxRank,
        division: division + 1,
        divisionCount: DIVISIONS,
        beginTime,
        endTime,
        guessTime,
        fightTime,
        relaxTime,
      });
      return [info, workShip];
    },
    'RPC_PeakChampion_Proxy.async_getEightRankInfo': (session, division) => [
      record(SRanks, { ranks: bestOf(cup.of(session), division - 1) }),
    ],
    'RPC_PeakChampion_Proxy.async_getMyRace': (session) => {
      const race = raceOf(cup.of(session), session);
      if (!race) return [record(SPeakChampionMyRace, {})];
      // The rival is a Person, which the record has no use for; his card and teams go out as infos
      // instead.
      const { rival, ...known } = race;
      return [record(SPeakChampionMyRace, { ...known, infos: rivalWithTeams(session.world, rival) })];
    },
    'RPC_PeakChampion_Proxy.async_getGuessInfo': (session) => cup.bets.info(session),
    'RPC_PeakChampion_Proxy.async_guess': (session, who) => cup.bets.place(session, cupFacts.peakChampion.stake, who),
    'RPC_PeakChampion_Proxy.async_getGuessRecord': (session) => [cup.bets.records(session)],
    'RPC_PeakChampion_Proxy.async_getPromotionRoomInfo': (session, division) => [
      roomsOf(cup.of(session), PROMOTION.count, { ...PROMOTION, division: division - 1 }),
    ],
    'RPC_PeakChampion_Proxy.async_getChampionRoomInfo': (session, part, division) => {
      // A part that isn't in the table shows the first one.
      const rooms = FINALS[part] ?? FINALS[1]!;
      return [roomsOf(cup.of(session), rooms.count, { ...rooms, division: division - 1 })];
    },
    'RPC_PeakChampion_Proxy.async_workShip': (session, who) => cup.audience.like(session, who),
    'RPC_PeakChampion_Proxy.async_getRankInfo': (session, division) => [
      ranksOf(cup.of(session), division - 1, session),
    ],
    'RPC_PeakChampion_Proxy.async_sendText': (session, text) => cup.audience.say(session, text),
    'RPC_PeakChampion_Proxy.async_getText': (session) => [cup.audience.texts(session)],
  },
};
