/*
 * Runs a weekly contest in which players fight the line-ups of others for points. Reading the
 * arena or refreshing it chooses three rivals by power and stores their signs; a challenge accepts
 * only those signs, and when the fight ends, the handler given to `settle` moves the points,
 * completes the replay and pays. A challenge also puts the player on a timetable shared by the
 * server, from which `due` lets neighbours attack him. At midnight `due` pays for places, and when
 * the week turns it pays for the season before it halves the scores.
 */
import { arenaRewardTable } from '#core/tables/t_arena_reward';
import { copyTable } from '#core/tables/t_copy';
import type { LetterName } from '#core/tables/t_letter';
import { serverConstTable } from '#core/tables/t_server_const';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SArenaFightInfo, SArenaInfo, SArenaRefreshInfo } from '#protocol/arena';
import { SMiniPlayer } from '#protocol/cards';
import { CMD_COMPLETE_ARENA, SCompleteArenaCopy } from '#protocol/copyresult';
import { SPlayerRankInfo, SRanks } from '#protocol/pvp';
import { CopyType } from '#rules/copies/CopyType';
import { readRewards } from '#rules/items/rewardText';
import { Deed } from '#rules/missions/Deed';
import { DressType } from '#rules/player/DressType';
import { LIKES, LISTED } from '#rules/ranks/arena';
import { Toplist } from '#rules/ranks/Toplist';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import { type Family, Refusal } from '../family';
import { fightPerson, foeOf } from '../fights/battle';
import { enter, type Fought, settle, showAgain } from '../fights/copies';
import { keepVideo, noteVideo, type VideoNote } from '../fights/videos';
import { earn, send } from '../goods/letters';
import { announce } from '../people/announce';
import { facts } from '../people/facts';
import { heroes } from '../people/heroes';
import { neighboursOf } from '../people/neighbours';
import { find, personOf } from '../people/people';
import { identityOf } from '../people/player';
import { isStranger, shareOf, stranger } from '../people/strangers';
import {
  arenaList,
  arenaPlace,
  arenaRank,
  halveScores,
  joinArena,
  moveScores,
  openLevel,
  playersInArena,
  START,
  STRANGERS,
  scoreOf,
} from '../ranks/arenaRanks';
import type { Session } from '../Session';
import { DAY, dayOf, HOUR, weekOf } from '../time/calendar';
import { period } from '../time/periods';
import type { World } from '../World';
import { tellCareer } from './playerzone/playercareer';

/**
 * Kept for each player. Rivals are stored by sign only, so their level, power and points are
 * looked up again whenever they are shown.
 */
interface State {
  /** Best place ever, 0 before the first fight. */
  best: number;
  /** Signs of those who are offered now. */
  rivals: string[];
  /** When they were chosen: by the next day, they and the player have changed. */
  day?: number;
}
interface Shared {
  /**
   * Counted by the sign of whoever was liked. Neither a new day nor a new season clears these sums
   * here.
   */
  likes: Record<string, number>;
  /** When each player is attacked next. */
  attacks: Record<number, number>;
}
/**
 * This row of the copy table gives the time limit and the kind of coin that a fight pays.
 */
const COPY = 401;
/**
 * A function, so that the table is read when a battle begins and not while the modules load.
 */
const terms = () => ({ seconds: copyTable.get(COPY)!.timeLimit, byLife: true });
const FIRST_PLACE = 2001;
/** The server hears of places up to this one. */
const FAMOUS = 100;
/** Power of the three rivals, as shares of the own: a weaker, an equal and a stronger one. */
const BANDS = [
  [0.8, 0.93],
  [0.93, 1.07],
  [1.07, 1.3],
] as const;
/** Hours between two attacks by neighbours: two to four a day. */
const PAUSE = [6, 12] as const;
/** Neighbours only attack players who have a chance. */
const FAIR = 1;

/**
 * One record for each week. What was reached but not fetched is sent in a single letter: with 12
 * fights, rows for 5, 10 and 20, and 5 claimed, only the reward for 10 goes out.
 */
const season = period({
  name: 'arena',
  start: ({ now }) => weekOf(now),
  first: () => ({ fights: 0, claimed: [] as number[] }),
  over(session, { fights, claimed }) {
    const left = arenaRewardTable.all().filter(({ count }) => count <= fights && !claimed.includes(count));
    // The rewards are texts, and '&' joins them into one text of the same form. Without anything
    // left, no letter is sent.
    if (left.length) send(session, 'ArenaLeft', left.map(({ reward }) => reward).join('&'));
  },
});
/**
 * Signs rather than a number, because one person can be liked only once a day.
 */
const today = period({
  name: 'arena.likes',
  start: ({ now }) => dayOf(now),
  first: () => ({ liked: [] as string[] }),
});

// ---- rivals

/** One more than can be taken: the rivals of before, and two new ones. */
const AROUND = 6;
/**
 * Numbers start at 1. The search below needs this order from weak to strong; it goes by share, so
 * the powers themselves can be slightly out of order.
 */
const byStrength = Array.from({ length: STRANGERS }, (_, i) => i + 1).sort((a, b) => shareOf(a) - shareOf(b));
/** A stranger of that power, or a little less, who isn't taken yet. */
function strangerOf(world: World, server: number, power: number, taken: readonly string[]): Identity {
  // Halves the list until it finds the first stranger who isn't weaker than `power`, or the last
  // one if all are weaker. With powers 10, 20 and so on to 80 and 45 wanted, it stops at index 4,
  // the one with 50.
  let [low, high] = [0, STRANGERS - 1];
  while (low < high) {
    const middle = (low + high) >> 1;
    if (stranger(world, server, byStrength[middle]!).card.combat < power) low = middle + 1;
    else high = middle;
  }
  // Starts two places lower, and is held back at both ends so that six always fit. In the example
  // this looks at 30 to 80.
  const from = Math.min(Math.max(0, low - 2), STRANGERS - AROUND);
  const around = byStrength.slice(from, from + AROUND).map((number) => stranger(world, server, number).card);
  // some wear more than others who have played as long
  const near = around.filter(({ entityId }) => !taken.includes(entityId.sign)).sort((x, y) => x.combat - y.combat);
  // The strongest who doesn't exceed `power`, 40 in the example, or else the weakest of them. One
  // is always left: at most five signs are taken, three of before and two new ones, and six were
  // looked at.
  return (near.findLast(({ combat }) => combat <= power) ?? near[0]!).entityId;
}
/**
 * Fills the bands one after the other, from the weaker rival to the stronger, and stores the
 * result. The rivals of before and those already chosen are both excluded, so a refresh shows
 * three new people and nobody twice.
 */
function chooseRivals(session: Session): string[] {
  const { world, player } = session;
  // With a power of 0 each band would be empty, hence at least 1.
  const own = Math.max(1, heroes.power(session));
  const people = [...playersInArena(world, player.server), ...neighboursOf(world, player.server)].filter(
    (each) => each !== session,
  );
  const known = people.map((each) => ({ sign: identityOf(each).sign, power: heroes.power(each) }));
  const before = session.of(arena).rivals;
  const chosen: string[] = [];
  for (const [least, most] of BANDS) {
    const taken = [...before, ...chosen];
    const near = known.filter(({ sign, power }) => power >= own * least && power < own * most && !taken.includes(sign));
    // The roll covers twice the length of the list, so about half of the time it points past the
    // end and a stranger is taken instead. With three people near, 0 to 2 choose one of them and 3
    // to 5 a stranger. An empty list still needs a roll of at least 1.
    const familiar = near[session.roll(near.length * 2 || 1)];
    // A random point within the band: with an own power of 1000, the third band and 0.5 drawn,
    // this is 1000 * (1.07 + 0.23 * 0.5) = 1185.
    const wanted = own * (least + (most - least) * session.random());
    chosen.push(familiar?.sign ?? strangerOf(world, player.server, wanted, taken).sign);
  }
  // Both belong together: without the new day, `rivalsOf` would choose again at the next reading.
  Object.assign(session.of(arena), { rivals: chosen, day: dayOf(session.now) });
  return chosen;
}
/**
 * Gives the stored rivals for the rest of the day and chooses others on the next. Before the first
 * choice `day` is undefined, which equals no day, so that case needs no check. Right after
 * `chooseRivals` it only reads what was stored.
 */
function rivalsOf(session: Session): SArenaFightInfo[] {
  const { rivals, day } = session.of(arena);
  return (day === dayOf(session.now) ? rivals : chooseRivals(session)).map((sign) =>
    rivalOf(session.world, Identity.parse(sign)),
  );
}
function rivalOf(world: World, who: Identity): SArenaFightInfo {
  const { name, level, combat, dressShows } = find(world, who).card;
  return record(SArenaFightInfo, {
    entityId: who,
    name,
    level,
    combat,
    icon: dressShows[DressType.Avatar] ?? 0,
    integral: scoreOf(world, who),
  });
}

// ---- fights

/** What a replay says beside the fight: the places of both, and who won or lost how many points. */
function noteOf(world: World, sides: readonly [Identity, Identity], own: number, foe: number): VideoNote {
  // Places are read at this moment, so the points must have been moved before. Key 1 is whoever
  // attacked and key 2 whoever was attacked, in both maps.
  const [first, second] = sides.map((who) => arenaPlace(world, who));
  return { value: { 1: first!, 2: second! }, extend: { 1: String(own), 2: String(foe) } };
}
/** The player's place. The best one is remembered here, for missions: he also rises while others fight. */
function ownRank(session: Session, time?: number): number {
  const state = session.of(arena);
  const rank = arenaRank(session, time);
  // A place of 0 means none and is not remembered. From a best of 0, place 12 gives 12, a later 8
  // gives 8, and a 15 after that leaves the 8.
  if (rank) state.best = Math.min(state.best || rank, rank);
  return rank;
}
/** Who has fought his way to the top is announced. */
function placed(session: Session, rivalName: string, rival: Identity): void {
  // Has to be read before `ownRank`, which may set it to 1. Otherwise nobody would ever be
  // announced. Whoever was first before isn't announced again.
  const { best } = session.of(arena);
  if (ownRank(session) === 1 && best !== 1) announce(session, FIRST_PLACE, `${rivalName},${rival.sign}`);
}
// Missions see the stored best place, which is as fresh as the last call of `ownRank`.
facts.set(Deed.ArenaRank, (session) => session.of(arena).best);

// `goal` is the sign that the challenge handed to `enter`. The points move first, because the
// replay, the announcement and the scores in the answer all show the state after the fight.
settle(CopyType.Arena, CMD_COMPLETE_ARENA, (session, { goal, won, videoId }: Fought<string>) => {
  const { world } = session;
  const rival = Identity.parse(goal);
  const self = identityOf(session);
  const { card } = find(world, rival);
  const [winner, loser] = won ? [self, rival] : [rival, self];
  const { gained, lost } = moveScores(world, winner, loser);
  // `lost` is a positive number and gets its sign here. With 20 gained and 10 lost, a victory
  // gives [20, -10] and a defeat [-10, 20].
  const [myIntegralChange, enemyIntegralChange] = won ? [gained, -lost] : [-lost, gained];
  noteVideo(world, videoId, noteOf(world, [self, rival], myIntegralChange, enemyIntegralChange));
  if (won) session.report(Deed.ArenaWin);
  placed(session, card.name, rival);
  const [coin] = readRewards(copyTable.get(COPY)!.rewards);
  // The copy row only names the coin. The amount comes from the constants, first for a victory,
  // then for a defeat.
  const reward = { id: coin!.id, count: serverConstTable.get('ArenaCoins')!.list[won ? 0 : 1]! };
  earn(session, 'BagFull', [reward], true);
  return record(SCompleteArenaCopy, {
    enemyEntity: rival,
    enemyName: card.name,
    enemyIcon: card.dressShows[DressType.Avatar] ?? 0,
    enemyLevel: card.level,
    myIntegral: scoreOf(world, self),
    myIntegralChange,
    enemyIntegral: scoreOf(world, rival),
    enemyIntegralChange,
    reward: { [reward.id]: reward.count },
    videoId,
  });
});

/** A neighbour of similar strength attacks. */
function attack(world: World, victim: Session): void {
  const own = heroes.power(victim);
  // Strongest first, so that the roll below picks among the best opponents who don't exceed the
  // victim. Neighbours below the opening level are left out.
  const able = neighboursOf(world, victim.player.server)
    .filter(({ player }) => player.level >= openLevel())
    .map((each) => ({ each, power: heroes.power(each) }))
    .filter(({ power }) => power <= own * FAIR)
    .sort((a, b) => b.power - a.power);
  // One of the first five at most. If nobody is able, index 0 of the empty list gives undefined
  // and this attack is dropped.
  const attacker = able[victim.roll(Math.min(5, able.length) || 1)]?.each;
  if (!attacker) return;
  const battle = fightPerson(attacker, CopyType.Arena, personOf(victim), terms());
  // The attacker comes first, as in a challenge, and `battle.won` is meant from his side too.
  const sides = [identityOf(attacker), identityOf(victim)] as const;
  const [winner, loser] = battle.won ? sides : ([sides[1], sides[0]] as const);
  const { gained, lost } = moveScores(world, winner, loser);
  const [first, second] = battle.won ? [gained, -lost] : [-lost, gained];
  keepVideo(world, battle, noteOf(world, sides, first, second));
}
/**
 * Drawn anew each time: 0.5 gives 6 + 6 * 0.5 = 9 hours.
 */
const pause = (session: Session): number => (PAUSE[0] + (PAUSE[1] - PAUSE[0]) * session.random()) * HOUR;

/** Sends the real players the reward for their place in a ranking. */
function pay(world: World, server: number, rewards: number, letter: LetterName, time: number): void {
  for (const session of playersInArena(world, server)) {
    // `time` lies just before midnight, so this is the place in the day or season that has ended.
    // It also counts for the best place.
    const rank = ownRank(session, time);
    const band = ToplistConfig.getRankRewardCfg(rank, rewards);
    if (band) send(session, letter, band.rewards, rank);
    // Only the places 1 to 100 of a season are passed on. A rank of 0 is no place and must not
    // pass as a good one.
    if (rewards === Toplist.ArenaSeason && rank && rank <= FAMOUS) tellCareer(session, 'ArenaRank', rank);
  }
}

/** Fights for points against the line-ups that others have left behind. */
export const arena: Family<State, Shared> = {
  name: 'arena',
  start: () => ({ best: 0, rivals: [] }),
  share: () => ({ likes: {}, attacks: {} }),
  // The next midnight, or an attack that comes earlier. Without attacks only midnight remains.
  next: (world, server) => Math.min(dayOf(world.now) + DAY, ...Object.values(world.shared(arena, server).attacks)),
  due(world, server, time) {
    const { attacks } = world.shared(arena, server);
    for (const [id, moment] of Object.entries(attacks)) {
      if (moment > time) continue;
      const victim = world.session(Number(id));
      // Must be set even if no attacker is found. Otherwise the old moment would stay in the past
      // and `next` would keep returning it.
      attacks[Number(id)] = time + pause(victim);
      attack(world, victim);
    }
    // Attacks fall due at any hour, but rewards only at midnight exactly.
    if (time !== dayOf(time)) return;
    pay(world, server, Toplist.ArenaDay, 'ArenaDay', time - 1);
    if (time !== weekOf(time)) return;
    pay(world, server, Toplist.ArenaSeason, 'ArenaSeason', time - 1);
    // Comes last, since both payments go by the places of the season that has ended.
    halveScores(world, server);
  },
  calls: {
    'RPC_Arena_Proxy.async_getArenaInfo': (session) => {
      const { fights, claimed } = season(session);
      // Without a place the answer shows -1 and the starting points. Below the opening level it
      // offers nobody, and no rivals are chosen.
      const rank = ownRank(session);
      return [
        record(SArenaInfo, {
          rank: rank || -1,
          integral: rank ? scoreOf(session.world, identityOf(session)) : START,
          challengeCount: fights,
          reward: Object.fromEntries(claimed.map((count) => [count, 1])),
          endTime: weekOf(session.now) + 7 * DAY,
          fights: session.player.level < openLevel() ? [] : rivalsOf(session),
        }),
      ];
    },
    'RPC_Arena_Proxy.async_getArenaFightInfo': ({ world }, who, places, plan) => [rivalOf(world, who), plan, places],
    'RPC_Arena_Proxy.async_refresh': (session) => {
      chooseRivals(session);
      return [record(SArenaRefreshInfo, { fights: rivalsOf(session) })];
    },
    'RPC_Arena_Proxy.async_challenge': (session, { sign }) => {
      const { world, player } = session;
      // a second request for the same battle isn't paid again
      if (showAgain(session, COPY)) return;
      // All refusals come before `enter`, so a refused challenge leaves no fight, no count and no
      // place in the list.
      if (player.level < openLevel()) throw new Refusal('LevelTooLow');
      if (!session.of(arena).rivals.includes(sign)) throw new Refusal('RankChanged');
      const foe = foeOf(find(world, Identity.parse(sign)), CopyType.Arena);
      // The sign travels with the fight as its goal and tells the handler above whose points to
      // move.
      enter(session, COPY, { foe, byLife: true, goal: sign });
      joinArena(session);
      // Counted when the fight starts, whatever its result.
      season(session).fights++;
      // Only the first challenge sets the moment. A later one must not push back an attack that is
      // already planned.
      session.shared(arena).attacks[player.id] ??= session.now + pause(session);
    },
    'RPC_Arena_Proxy.async_getChallengeCountReward': (session, count) => {
      const { fights, claimed } = season(session);
      const row = arenaRewardTable.get(count);
      // `count` is both the key of the row and the number of fights it asks for: the reward for 10
      // needs a row 10 and at least 10 fights this week.
      if (!row || count > fights) throw new Refusal('ConditionNotMet');
      if (claimed.includes(count)) throw new Refusal('RewardTaken');
      claimed.push(count);
      earn(session, 'BagFull', row.reward);
    },
    'RPC_Arena_Proxy.async_workShip': (session, { sign }) => {
      const { liked } = today(session);
      if (sign === identityOf(session).sign) throw new Refusal('CannotSelf');
      if (liked.includes(sign)) throw new Refusal('LikedToday');
      if (liked.length >= LIKES) throw new Refusal('TimesUsedUp');
      liked.push(sign);
      const { likes } = session.shared(arena);
      likes[sign] = (likes[sign] ?? 0) + 1;
    },
    'RPC_Arena_Proxy.async_getRank': (session) => {
      const { world, player } = session;
      const { likes } = session.shared(arena);
      // The list comes in order of place, so the index gives the rank. A stranger's likes start
      // from his share: with 0.4 and a list of 50 he has 20 before any player's like is added.
      const ranks = arenaList(world, player.server)
        .slice(0, LISTED)
        .map(({ who, score }, i) => {
          const { card } = find(world, who);
          // generated people have likes from other generated people
          const usual = isStranger(who) ? Math.round(shareOf(who.id) * LISTED) : 0;
          return record(SPlayerRankInfo, {
            rank: i + 1,
            extra: score,
            workShip: usual + (likes[who.sign] ?? 0),
            miniPlayer: record(SMiniPlayer, card),
          });
        });
      const liked = Object.fromEntries(today(session).liked.map((sign) => [sign, 1]));
      return [record(SRanks, { ranks }), liked];
    },
  },
};
