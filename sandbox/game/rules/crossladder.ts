import { constTable } from '#core/tables/t_const';
import { skyLadderTable } from '#core/tables/t_sky_ladder';
import { EntityKind } from '#core/values/EntityKind';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SPublicPlayer } from '#protocol/cards';
import { CMD_COMPLETE_SKYLADDER, SCompleteSkyLadder } from '#protocol/copyresult';
import { SSkyLadderInfo, SSkyLadderPlayer, SSkyLadderRefresh } from '#protocol/ladder';
import type { SRivalPlayerInfo } from '#protocol/pvp';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { LADDER_ENDS, ladderHours, WEEKEND } from '#rules/hours';
import { readRewards } from '#rules/items/rewardText';
import { MoneyId } from '#rules/player/MoneyId';
import { rowOfCard } from '#rules/ranks/rowOfCard';
import { Toplist } from '#rules/ranks/Toplist';
import { type Family, Refusal } from '../family';
import { fightPerson, foeOf } from '../fights/battle';
import { enter, type Fought, settle, showAgain } from '../fights/copies';
import { keepVideo, noteVideo, occasions, shownVideos, spread } from '../fights/videos';
import { pay } from '../goods/bag';
import { earn } from '../goods/letters';
import { announce } from '../people/announce';
import { isNeighbour } from '../people/neighbours';
import { find, type Person, personOf, rivalOf } from '../people/people';
import { vipOf } from '../people/player';
import { foreigner } from '../people/strangers';
import { arenaRank } from '../ranks/arenaRanks';
import { payRanks, rankRows } from '../ranks/toplists';
import type { Session } from '../Session';
import { DAY, dayOf, HOUR, lastOf, momentOf, weekOf } from '../time/calendar';
import { period } from '../time/periods';
import type { World } from '../World';

/** The announcement of the opening. */
const OPENED = 2007;
const PLACES = 500;
/**
 * One in so many places is free when the ladder opens, but only from here on: whoever could sit down further up would
 * stand there without a victory, and lose every fight.
 */
const [FREE, FREE_FROM] = [10, 400];
const SHOWN = 50;
const WORSHIPPED = 3;
/** Where the five positions on offer lie, as shares of the own rank, and how far a refresh moves them. */
const OFFERS = [0.4, 0.55, 0.7, 0.85, 0.95];
const SPREAD = 0.05;
/** How often others try to take the players' places while the ladder is open. */
const ATTACKS = 4 * HOUR;
const ATTACKERS = 12;
const PEACE = 0.5;

interface Shared {
  /** The weekend of the places below. */
  start: number;
  /** Places that have changed hands since the opening, and who has them; 0: nobody. */
  holders: Record<number, number>;
  worships: Record<number, number>;
}
interface Own {
  best: number;
  /** The positions on offer, and who held each when the player last saw them. */
  offers: Record<number, number>;
  start: number;
}

const openingOf = (now: number): number => weekOf(now) + WEEKEND * HOUR;
const closingOf = (now: number): number => weekOf(now) + LADDER_ENDS * HOUR;
const isOpen = (now: number): boolean => ladderHours(momentOf(now)) > 0;
occasions.set(CopyType.SkyLadder, (now, count) => {
  const until = isOpen(now) ? now : lastOf(now, 7 * DAY, closingOf(0));
  return spread(openingOf(until), until, count);
});

const today = period({
  name: 'crossladder',
  start: ({ now }) => dayOf(now),
  first: () => ({ used: 0, bought: 0, worshipped: [] as string[] }),
});

let strongest: number[] | undefined;
/** Who stands where at the opening: the strongest on top. */
function atOpening(world: World, rank: number): number {
  strongest ??= Array.from({ length: PLACES }, (_, i) => i + 1).sort(
    (a, b) => foreigner(world, b).card.combat - foreigner(world, a).card.combat,
  );
  const isFree = rank >= FREE_FROM && rank % FREE === 0;
  return isFree || rank > PLACES ? 0 : strongest[rank - 1]!;
}
/** The weekend's places; those of the last one stay on show until the next. */
function ladderOf(world: World, server: number): Shared {
  const shared = world.shared(crossladder, server);
  const start = openingOf(world.now);
  if (world.now >= start && shared.start !== start) Object.assign(shared, { start, holders: {}, worships: {} });
  return shared;
}
const holderOf = (session: Session, rank: number): number =>
  ladderOf(session.world, session.player.server).holders[rank] ?? atOpening(session.world, rank);
const personAt = ({ world }: Session, holder: number): Person =>
  world.players.get(holder) ? personOf(world.session(holder)) : foreigner(world, holder);
function rankOf(session: Session, holder = session.player.id): number {
  const { holders } = ladderOf(session.world, session.player.server);
  const own = Object.keys(holders).find((rank) => holders[Number(rank)] === holder);
  if (own || session.world.players.get(holder)) return Number(own ?? 0);
  const first = Array.from({ length: PLACES }, (_, i) => i + 1).find(
    (rank) => atOpening(session.world, rank) === holder,
  );
  return first && !(first in holders) ? first : 0;
}
/** Takes a place. Its holder gets the one that the player had. */
function climb(session: Session, rank: number, climber = session.player.id): void {
  const { holders } = ladderOf(session.world, session.player.server);
  const before = rankOf(session, climber);
  const loser = holderOf(session, rank);
  if (before && before < rank) return;
  if (before) holders[before] = loser;
  holders[rank] = climber;
  if (!session.world.players.get(climber)) return;
  const own = session.world.session(climber).of(crossladder);
  own.best = Math.min(own.best || rank, rank);
}

/** The place that a win brings against somebody who has lost his own meanwhile: the next one that no player holds. */
function placeBelow(session: Session, rank: number): number {
  const isPlayed = (place: number): boolean => !!session.world.players.get(holderOf(session, place));
  const free = Array.from({ length: PLACES }, (_, i) => i + 1).filter((place) => !isPlayed(place));
  return free.find((place) => place >= rank) ?? free.at(-1)!;
}

const mirrored = ({ type, proxy, server, id }: Identity): Identity =>
  new Identity(type === EntityKind.Player ? EntityKind.Mirror : type, proxy, server, id);
function rivalAt(session: Session, rank: number): SRivalPlayerInfo {
  const rival = rivalOf(personAt(session, holderOf(session, rank)), CopyType.SkyLadder);
  const { publicPlayer } = rival;
  const entityId = mirrored(publicPlayer.entityId);
  return Object.assign(rival, {
    publicPlayer: record(SPublicPlayer, { ...publicPlayer, entityId, careerLevel: rank }),
  });
}
function positionAt(session: Session, rank: number): SSkyLadderPlayer {
  const holder = holderOf(session, rank);
  if (!holder) return record(SSkyLadderPlayer, { rank });
  const { entityId, name, combat, dressShows } = personAt(session, holder).card;
  return record(SSkyLadderPlayer, { rank, playerId: mirrored(entityId), name, combat, dressShow: dressShows });
}

/**
 * Draws five better places. Players without a place are offered the last ones; whoever is first sees those at the top.
 */
function drawOffers(session: Session): void {
  const own = session.of(crossladder);
  const rank = rankOf(session);
  const ranks = new Set<number>();
  if (!rank) for (let i = 0; i < OFFERS.length; i++) ranks.add(PLACES - i);
  else if (rank <= OFFERS.length) for (let i = 1; i <= OFFERS.length; i++) ranks.add(i);
  else
    for (const share of OFFERS) {
      let place = Math.max(1, Math.min(rank - 1, Math.round(rank * (share + (session.random() - 0.5) * SPREAD))));
      while (ranks.has(place)) place = place > 1 ? place - 1 : rank - 1;
      ranks.add(place);
    }
  own.offers = Object.fromEntries([...ranks].map((place) => [place, holderOf(session, place)]));
  own.start = ladderOf(session.world, session.player.server).start;
}
/** The ladder is for those who have a place in the arena of their server. */
function mayClimb(session: Session): boolean {
  const rank = isOpen(session.now) ? arenaRank(session) : 0;
  return rank > 0 && rank <= (constTable.get('SkyLadder')?.value ?? 0);
}
function offersOf(session: Session): SSkyLadderPlayer[] {
  if (!mayClimb(session)) return [];
  const own = session.of(crossladder);
  const mine = rankOf(session) || Infinity;
  const lowest = Math.max(0, ...Object.keys(own.offers).map(Number));
  // whoever has climbed past some of them would win nothing there
  const isPassed = lowest >= mine && lowest > OFFERS.length;
  if (own.start !== openingOf(session.now) || !lowest || isPassed) drawOffers(session);
  // the list shows who stands there now
  for (const rank of Object.keys(own.offers).map(Number)) own.offers[rank] = holderOf(session, rank);
  return Object.keys(own.offers).map((rank) => positionAt(session, Number(rank)));
}

function needOpen(session: Session): void {
  if (!isOpen(session.now)) throw new Refusal('FeatureClosed');
  if (!mayClimb(session)) throw new Refusal('RankTooLow');
}
function useChallenge(session: Session): void {
  const day = today(session);
  if (day.used >= (constTable.get('SkyLadder')?.value2 ?? 0) + day.bought) throw new Refusal('TimesUsedUp');
  day.used++;
}
function reward(session: Session, won: boolean, isSilent: boolean): void {
  earn(session, 'BagFull', constTable.get(won ? 'SkyLadderWin' : 'SkyLadderLose')?.map ?? '', isSilent);
}

interface Goal {
  rank: number;
  holder: number;
}
settle(CopyType.SkyLadder, CMD_COMPLETE_SKYLADDER, (session, { goal, won, videoId }: Fought<Goal>) => {
  const { entityId, name, dressShows, level } = personAt(session, goal.holder).card;
  const myRank = rankOf(session);
  // a rival who has changed place since then is beaten at his present one
  const enemyRank = rankOf(session, goal.holder) || placeBelow(session, goal.rank);
  if (won) climb(session, enemyRank);
  reward(session, won, true);
  noteVideo(session.world, videoId, { value: { 1: myRank, 2: enemyRank } });
  return record(SCompleteSkyLadder, {
    playerId: entityId,
    enemyName: name,
    enemyIcon: dressShows[1] ?? 0,
    enemyLevel: level,
    enemyRank,
    myRank,
  });
});

rankRows(
  Toplist.SkyLadder,
  (world, server) => {
    const [session] = world.everyone(server);
    if (!session) return [];
    return Array.from({ length: PLACES }, (_, i) => i + 1).flatMap((rank) => {
      const holder = holderOf(session, rank);
      if (!holder) return [];
      const { card } = personAt(session, holder);
      return [{ ...rowOfCard(card), rank, value: PLACES + 1 - rank, value2: card.combat }];
    });
  },
  PLACES,
);

/** The best as they stand now; free places don't count. */
export function bestOfLadder(world: World, server: number, count: number): Identity[] {
  const [session] = world.everyone(server);
  const holders = Array.from({ length: PLACES }, (_, i) => (session ? holderOf(session, i + 1) : 0)).filter(Boolean);
  return holders.slice(0, count).map((holder) => personAt(session!, holder).who);
}

/** Simulated players climb, too: now and then one just below a player attacks. */
function attackPlayers(world: World, server: number): void {
  for (const session of world.everyone(server)) {
    const rank = isNeighbour(session) ? 0 : rankOf(session);
    if (!rank) continue;
    const from = Math.min(PLACES, rank + 1 + session.roll(ATTACKERS));
    const attacker = holderOf(session, from);
    if (!attacker || world.players.get(attacker) || session.random() < PEACE) continue;
    const battle = fightPerson(session, CopyType.SkyLadder, personAt(session, attacker), {
      byLife: true,
      isUnseen: true,
    });
    keepVideo(world, battle, { value: { 1: rank, 2: from } });
    if (!battle.won) climb(session, rank, attacker);
  }
}

/** The weekend's ladder: places to be taken from others, in a fight or while they are free. */
export const crossladder: Family<Own, Shared> = {
  name: 'crossladder',
  start: () => ({ best: 0, offers: {}, start: 0 }),
  share: () => ({ start: 0, holders: {}, worships: {} }),
  next({ now }) {
    if (!isOpen(now)) return now < closingOf(now) ? openingOf(now) : openingOf(now) + 7 * DAY;
    return Math.min(closingOf(now), now - ((now - openingOf(now)) % ATTACKS) + ATTACKS);
  },
  due(world, server, time) {
    if (time === closingOf(time)) payRanks(world, server, Toplist.SkyLadder, 'LadderRank');
    else if (time > openingOf(time)) attackPlayers(world, server);
    else for (const each of world.everyone(server).slice(0, 1)) announce(each, OPENED);
  },
  calls: {
    'RPC_SkyLadder_Proxy.async_getGodVideo': ({ world, player }) => [
      shownVideos(world, player.server, CopyType.SkyLadder),
    ],
    'RPC_SkyLadder_Proxy.async_getSkyLadderInfo': (session) => {
      const { used, bought } = today(session);
      const counts = { challengeCount: used, buyCount: bought, totalBuyCount: bought };
      return [record(SSkyLadderInfo, { rank: rankOf(session), ...counts, players: offersOf(session) })];
    },
    'RPC_SkyLadder_Proxy.async_refresh': (session) => {
      needOpen(session);
      drawOffers(session);
      return [record(SSkyLadderRefresh, { players: offersOf(session) })];
    },
    'RPC_SkyLadder_Proxy.async_getRivalInfo': (session, rank) => {
      if (!holderOf(session, rank)) throw new Refusal('RankChanged');
      return [rivalAt(session, rank)];
    },
    'RPC_SkyLadder_Proxy.async_challenge': (session, _copyCode, rank) => {
      needOpen(session);
      const copyId = CopyConfig.getCfgByCopyType(CopyType.SkyLadder)!.id;
      // a second request for the same battle isn't paid again
      if (showAgain(session, copyId)) return [0];
      const { offers } = session.of(crossladder);
      const holder = holderOf(session, rank);
      // the rival must still be the one that was shown
      if (!(rank in offers) || offers[rank] !== holder || holder === session.player.id)
        throw new Refusal('RankChanged');
      useChallenge(session);
      if (!holder) {
        climb(session, rank);
        reward(session, true, true);
        return [rank];
      }
      const foe = foeOf(personAt(session, holder), CopyType.SkyLadder);
      enter<Goal>(session, copyId, { foe, goal: { rank, holder }, isFree: true, byLife: true });
      return [0];
    },
    'RPC_SkyLadder_Proxy.async_oneKeychallenge': (session) => {
      needOpen(session);
      useChallenge(session);
      reward(session, true, false);
    },
    'RPC_SkyLadder_Proxy.async_buyChallengeCount': (session) => {
      needOpen(session);
      const day = today(session);
      const most = skyLadderTable.where({ vip: vipOf(session) }).at(-1)?.buyMax ?? 0;
      const price = skyLadderTable.where({ ordinal: day.bought + 1 })[0]?.price;
      if (day.bought >= most || !price) throw new Refusal('TimesUsedUp');
      pay(session, [{ id: MoneyId.diamond, count: price }]);
      return [++day.bought];
    },
    'RPC_SkyLadder_Proxy.async_getRanks': (session) => {
      const best = Array.from({ length: SHOWN }, (_, i) => rivalAt(session, i + 1));
      return [best, session.of(crossladder).best];
    },
    'RPC_SkyLadder_Proxy.async_getWorkShip': (session) => {
      const { worships } = ladderOf(session.world, session.player.server);
      const best = Array.from({ length: WORSHIPPED }, (_, i) => {
        const rival = rivalAt(session, i + 1);
        // those at the top have likes from other servers, too
        return Object.assign(rival, { extra: 60 - 17 * i + (worships[rival.publicPlayer.entityId.id] ?? 0) });
      });
      return [best, Object.fromEntries(today(session).worshipped.map((sign) => [sign, 1]))];
    },
    'RPC_SkyLadder_Proxy.async_workShip': (session, who) => {
      const day = today(session);
      if (day.worshipped.includes(who.sign)) throw new Refusal('LikedToday');
      find(session.world, who);
      const isThere = [1, 2, 3].some((rank) => rivalAt(session, rank).publicPlayer.entityId.sign === who.sign);
      if (!isThere) throw new Refusal('RankChanged');
      day.worshipped.push(who.sign);
      const { worships } = ladderOf(session.world, session.player.server);
      worships[who.id] = (worships[who.id] ?? 0) + 1;
      earn(session, 'BagFull', readRewards(constTable.get('SkyLadderWorkship')?.map), true);
    },
  },
};
