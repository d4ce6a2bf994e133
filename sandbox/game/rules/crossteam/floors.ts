/*
 * Runs the climb from floor to floor: the fights of one line-up after the other, the rewards, the
 * records of each floor and the ranking. A challenge stores a climb in the player's state, with
 * its members, whose turn it is and the guards' remaining lives; each battle is built from it by
 * fightNext and entered by count, until decide drops it and hands out the floor. A page settles
 * its battles one by one. When the player is offline or comes back to an open climb, fightOn plays
 * the rest at once, and resume keeps its outcome until the page asks.
 */
import { record } from '#net/records';
import type { SMiniPlayer } from '#protocol/cards';
import { CMD_COMPLETE_STAR_CONQUER, SCompleteStarConquerCopy } from '#protocol/copyresult';
import { SStarConqLayerInfo, SStarConquerRank } from '#protocol/starconquer';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { CrossTeamConfig } from '#rules/copies/CrossTeamConfig';
import { rowOfCard } from '#rules/ranks/rowOfCard';
import { Toplist } from '#rules/ranks/Toplist';
import { type Handlers, Refusal } from '../../family';
import { type Battle, fightOf, foeOf, foes } from '../../fights/battle';
import { abandon, copies, recalls, settle, showAgain, showBattle, useEntry } from '../../fights/copies';
import { earn } from '../../goods/letters';
import { cardOf } from '../../people/people';
import { identityOf } from '../../people/player';
import { rankRows } from '../../ranks/toplists';
import type { Session } from '../../Session';
import type { World } from '../../World';
import { heightOf, othersOf, playersOfAll } from './crowd';
import { claim, gather, tellProgress } from './income';
import { type Climb, type Holders, hallOf, membersOf, needTeam, personAt, playerAt, state } from './state';

/**
 * Limits only the list sent to a page; the rows given to rankRows are not cut.
 */
const SHOWN = 100;
const copyRow = () => CopyConfig.getCfgByCopyType(CopyType.TeamExpedition)!;

// ---- the way up

const lastFloor = (diff: number): number => CrossTeamConfig.getConquerCfgs(diff).at(-1)?.floor ?? 0;
/**
 * Guards against passing a floor twice or skipping one: with layer 8, only floor 9 of the same
 * difficulty is next, and once it is passed it no longer is.
 */
const isNext = (session: Session, { diff, floor }: Climb): boolean => {
  const own = session.of(state);
  return own.diff === diff && own.layer + 1 === floor;
};
function pass(session: Session, { diff, floor }: Climb, isSilent: boolean): void {
  const own = session.of(state);
  // Must come before the layer changes, since the time until now is paid at the rate of the old
  // floor.
  gather(session);
  // The first floor starts the income. Later floors keep the start, because the limit of idle
  // hours runs from it.
  own.since ||= session.now;
  own.counted ||= session.now;
  own.layer = floor;
  // the next difficulty begins some floors below
  if (floor === lastFloor(diff) && lastFloor(diff + 1)) own.diff++;
  // Uses the difficulty of the climb, not the player's own, which may just have gone up.
  earn(session, 'BagFull', CrossTeamConfig.getFloor(diff, floor)!.firstRewards, isSilent);
  tellProgress(session);
}

// ---- the fights for a floor

/** When a member has lost, the next one fights on against what is left. */
function fightNext(session: Session, climb: Climb, isUnseen = false): Battle {
  const { world } = session;
  // The turn is always a valid index here: count reports the floor as decided when it reaches the
  // number of members, and the climb is then dropped.
  const member = personAt(world, climb.members[climb.turn]!);
  // the page knows its own side by the player
  const side = { ...foeOf(member, CopyType.TeamExpedition), owner: identityOf(session), armedBy: member.who };
  const { force, ...guards } = foes(CrossTeamConfig.getFloor(climb.diff, climb.floor)!.copyMonsterId);
  // A life of 0 marks a fallen guard, who is left out. From wounds of 0, 350 and 900, two guards
  // stand with 350 and 900. Before the first battle the list is empty, so all of them stand.
  const standing = force.flatMap((one, i) => (climb.wounds[i] === 0 ? [] : [{ ...one, life: climb.wounds[i] }]));
  const terms = { seconds: copyRow().timeLimit, seed: session.roll(2 ** 31), isUnseen };
  const foe = { level: session.player.level, ...guards, force: standing };
  return fightOf(world, CopyType.TeamExpedition, [side, foe], terms);
}
/** Answers whether the floor is decided. */
function count(climb: Climb, { won, foeLives }: Battle): boolean {
  const left = [...foeLives];
  const { force } = foes(CrossTeamConfig.getFloor(climb.diff, climb.floor)!.copyMonsterId);
  // The battle knows only the guards that still stood, so fallen ones keep their 0 and take
  // nothing from the list. Wounds of 0, 350, 900 and lives of 0, 412.6 become 0, 0, 413. A later
  // battle relies on these places matching the force.
  climb.wounds = force.map((_, i) => (climb.wounds[i] === 0 ? 0 : Math.max(0, Math.round(left.shift() ?? 0))));
  climb.turn++;
  return won || climb.turn === climb.members.length;
}
/** Gives the floor to whoever started the fight, and to members who haven't passed it yet. */
function decide(session: Session, climb: Climb, won: boolean, seconds: number): void {
  // Dropped whether won or lost, so the next challenge starts a new climb and uses another entry.
  session.of(state).climb = undefined;
  if (!won) return;
  const { world } = session;
  remember(world, climb, seconds);
  // a teammate has passed it meanwhile: this entry brings the usual reward again
  if (!isNext(session, climb))
    earn(session, 'BagFull', CrossTeamConfig.getFloor(climb.diff, climb.floor)!.sweepRewards);
  // Simulated members have no player and fall out here. The check for each player keeps those who
  // stand on another floor from jumping.
  for (const player of climb.members.flatMap((sign) => playerAt(world, sign) ?? []))
    if (isNext(player, climb)) pass(player, climb, player === session);
}
/** Members whose page is gone only hear the end. */
function fightOn(session: Session, climb: Climb): boolean {
  // Ends after as many battles as there are members at most, since count raises the turn each
  // time.
  for (;;) {
    const battle = fightNext(session, climb, true);
    if (!count(climb, battle)) continue;
    decide(session, climb, battle.won, secondsOf(battle));
    return battle.won;
  }
}
/**
 * The floor that the page is told. It decides whether the first reward is shown: a teammate may have brought it
 * already.
 */
const toldFloor = (session: Session, climb: Climb): number => (isNext(session, climb) ? climb.floor : 0);
/**
 * Clocks are in milliseconds and part of a second counts as a whole one: 61200 gives 62. A battle
 * without actions lasts 0.
 */
const secondsOf = ({ actions }: Battle): number => Math.ceil((actions.at(-1)?.clock ?? 0) / 1000);

settle(CopyType.TeamExpedition, CMD_COMPLETE_STAR_CONQUER, (session, fought) => {
  const { climb } = session.of(state);
  if (!climb) return record(SCompleteStarConquerCopy, { settle: true });
  const { diff } = climb;
  // Read before the floor is decided: passing it raises the layer, and the answer would then be 0
  // even for a first pass.
  const layer = toldFloor(session, climb);
  const time = secondsOf(fought);
  let isOver = count(climb, fought);
  if (isOver) decide(session, climb, fought.won, time);
  else if (!session.isOnline) {
    // The outcome of the whole floor replaces that of this one battle, since the record below
    // doesn't carry it.
    fought.won = fightOn(session, climb);
    isOver = true;
  }
  return record(SCompleteStarConquerCopy, { layer, diff, time, settle: isOver });
});
/** Fights a battle to its end that a restart or a lost line has cut short. The page asks for the outcome later. */
export function resume(session: Session): void {
  const own = session.of(state);
  // saved when each difficulty counted its floors from one
  if (own.layer < lastFloor(own.diff - 1)) {
    own.layer += CrossTeamConfig.getConquerCfgs(own.diff)[0]!.floor - 1;
    own.climb = undefined;
  }
  if (!own.climb) return;
  const { diff } = own.climb;
  const layer = toldFloor(session, own.climb);
  // The battle that was cut short has not been counted, so the same member fights it again,
  // against the lives left by the one before.
  abandon(session, copyRow().id);
  own.ended = { diff, layer, failed: !fightOn(session, own.climb) };
}
recalls.set(CopyType.TeamExpedition, (session) => {
  const own = session.of(state);
  const { ended } = own;
  // The outcome is handed out once; a second request finds nothing.
  own.ended = undefined;
  return ended && record(SCompleteStarConquerCopy, { ...ended, copyCode: copyRow().code, settle: true });
});

// ---- who was there

const keyOf = ({ diff, floor }: Pick<Climb, 'diff' | 'floor'>): string => `${diff}_${floor}`;
function remember(world: World, climb: Climb, seconds: number): void {
  // With nothing stored yet, these may be people of other servers, and they then stay the first
  // for good. The line-up becomes first only where fewer than three of them have come so high. An
  // equal time leaves the older record in place.
  const { first, fast } = holdersOf(world, climb);
  const who = climb.members;
  hallOf(world).holders[keyOf(climb)] = {
    first: first.length ? first : who,
    fast: fast && fast.seconds <= seconds ? fast : { who, seconds },
  };
}
/** The holders of a floor. Until players have passed it, people of other servers stand there. */
function holdersOf(world: World, { diff, floor }: Pick<Climb, 'diff' | 'floor'>): Holders {
  const known = hallOf(world).holders[keyOf({ diff, floor })];
  if (known) return known;
  const higher = othersOf(world).filter((sign) => heightOf(world, sign) >= floor);
  // Takes three in a row and wraps at the end: of 7 people, a start at 6 gives numbers 6, 0 and 1.
  const trio = (from: number): string[] => [0, 1, 2].flatMap((i) => higher[(from + i) % higher.length] ?? []);
  if (higher.length < 3) return { first: [] };
  // Derived from the floor, so asking again gives the same time, between 45 and 84 seconds: floor
  // 9 gives 45 + 153 % 40 = 78.
  return { first: trio(floor), fast: { who: trio(floor * 2 + 3), seconds: 45 + ((floor * 17) % 40) } };
}
/** Everybody who has climbed, the highest first. */
function ranksOf(world: World): { card: SMiniPlayer; height: number }[] {
  const players = playersOfAll(world).map((sign) => ({ sign, height: playerAt(world, sign)!.of(state).layer }));
  const others = othersOf(world).map((sign) => ({ sign, height: heightOf(world, sign) }));
  // People of equal height are ordered by combat, the stronger first.
  return [...players, ...others]
    .filter(({ height }) => height > 0)
    .map(({ sign, height }) => ({ card: cardOf(personAt(world, sign)), height }))
    .sort((a, b) => b.height - a.height || b.card.combat - a.card.combat);
}
rankRows(Toplist.TeamExpedition, (world) =>
  ranksOf(world).map(({ card, height }) => ({ ...rowOfCard(card), value: height, value2: card.combat })),
);

export const floorCalls: Handlers = {
  'RPC_StarConquer_Proxy.async_challengeCopy': (session) => {
    const row = copyRow();
    const own = session.of(state);
    // A battle that is still open is shown again, without another entry or turn.
    if (showAgain(session, row.id)) return;
    if (!own.climb) {
      const { diff, layer } = own;
      // The line-up is fixed for the whole climb, so later changes of the team don't touch it.
      // Members without a formation for this copy are left out.
      const members = membersOf(needTeam(session)).filter(
        (sign) => personAt(session.world, sign).team(CopyType.TeamExpedition).length,
      );
      // Both refusals come before the entry is used, so a climb that can't start costs nothing.
      if (!members.length) throw new Refusal('FormationEmpty');
      if (!CrossTeamConfig.getFloor(diff, layer + 1)) throw new Refusal('RowMissing');
      useEntry(session, row);
      Object.assign(own, { ended: undefined, climb: { diff, floor: layer + 1, members, turn: 0, wounds: [] } });
    }
    showBattle(session, row.id, fightNext(session, own.climb!), undefined);
  },
  'RPC_StarConquer_Proxy.async_sweepCopy': (session, layer) => {
    const { diff, layer: highest } = session.of(state);
    const floor = CrossTeamConfig.getFloor(diff, layer);
    // With 9 as the highest layer, floor 9 can be swept and floor 10 is refused, before an entry
    // is used.
    if (!floor || layer > highest) throw new Refusal('SweepNotPassed');
    useEntry(session, copyRow());
    earn(session, 'BagFull', floor.sweepRewards);
  },
  'RPC_StarConquer_Proxy.async_getLayerInfo': (session, layer) => {
    const { first, fast } = holdersOf(session.world, { diff: session.of(state).diff, floor: layer });
    // The empty default covers floors that have no fastest line-up yet.
    const cardsOf = (signs: readonly string[] = []): SMiniPlayer[] =>
      signs.map((sign) => cardOf(personAt(session.world, sign)));
    return [record(SStarConqLayerInfo, { layer, fisrtPass: cardsOf(first), fastPass: cardsOf(fast?.who) })];
  },
  'RPC_StarConquer_Proxy.async_buyEnterNum': (session) =>
    copies.calls!['RPC_Copy_Proxy.async_buyCopyNum']!(session, copyRow().code, 1),
  'RPC_StarConquer_Proxy.async_getHangUpReward': (session) => [claim(session)],
  'RPC_StarConquer_Proxy.async_getToplist': ({ world }) => [
    ranksOf(world)
      .slice(0, SHOWN)
      .map(({ card: mimiPlayer, height: maxLayer }, i) =>
        record(SStarConquerRank, { rank: i + 1, maxLayer, mimiPlayer }),
      ),
  ],
};
