/*
 * Keeps what each slot has drawn and which slots were claimed, and works out the slot states and
 * the current round from these two whenever they are needed. Drawing only stores hero ids; the
 * heroes join the player when a slot is claimed. Both calls go through the same slot check, so the
 * rounds are played in order.
 */
import { heroTable } from '#core/tables/t_hero';
import { record } from '#net/records';
import { CMD_PLAYER_SERIAL_LOTTERY_INFO, SPlayerSerialLotteryInfos } from '#protocol/lottery';
import { BEST, currentRound, ROUNDS, roundOf, SlotState, serialRound, slotsOf } from '#rules/summon/serialLottery';
import { type Family, Refusal } from '../family';
import { follow } from '../news';
import type { Session } from '../Session';
import { welcome } from './evocation';
import { needPlaces } from './hero/growth';
import { hasDone } from './mission';

interface State {
  /** Heroes of each draw, by slot. */
  drawn: Record<number, number[]>;
  /**
   * Claimed slots, at most one of each round, since a claim closes the whole round.
   */
  taken: number[];
}
/** How many heroes of each star are in a draw. */
const DRAW: readonly (readonly [star: number, count: number])[] = [
  [BEST, 1],
  [4, 3],
  [3, 6],
];

function stateOf(session: Session, slot: number): SlotState {
  const { drawn, taken } = session.of(seriallottery);
  // once a draw of a round is chosen, the round's other draws are closed
  if (taken.some((each) => roundOf(each) === roundOf(slot))) return SlotState.Claimed;
  if (!drawn[slot]) return SlotState.Waiting;
  // Claimable speaks of the round's task alone. That all draws of the round are made is checked
  // separately when the player claims.
  return hasDone(session, serialRound(roundOf(slot))?.condition ?? '') ? SlotState.Claimable : SlotState.Drawn;
}
const statesOf = (session: Session): Record<number, SlotState> =>
  Object.fromEntries(
    Array.from({ length: ROUNDS }, (_, i) => slotsOf(i + 1))
      .flat()
      .map((slot) => [slot, stateOf(session, slot)]),
  );

/**
 * Slot 4 is refused until one of slots 1 to 3 is claimed, and slots 1 to 3 are refused from then
 * on.
 */
function checkSlot(session: Session, slot: number): void {
  if (!slotsOf(currentRound(statesOf(session))).includes(slot)) throw new Refusal('ConditionNotMet');
}

/** Ten heroes. The best one never appears in two draws, so that there is something to choose. */
function drawTen(session: Session): number[] {
  const before = Object.values(session.of(seriallottery).drawn).flat();
  const heroes = DRAW.flatMap(([star, count]) => {
    // Only the best star is kept free of repeats. Lower stars may come again, even within one
    // draw, because each roll is made on the full list.
    const kinds = heroTable.all().filter((hero) => hero.star === star && (star < BEST || !before.includes(hero.id)));
    return Array.from({ length: count }, () => kinds[session.roll(kinds.length)]!.id);
  });
  // Shuffles, since the heroes are put together by star and the best one would otherwise always
  // come first.
  for (let i = heroes.length - 1; i > 0; i--) {
    const other = session.roll(i + 1);
    [heroes[i], heroes[other]] = [heroes[other]!, heroes[i]!];
  }
  return heroes;
}

/** Three rounds of three draws: the player keeps the heroes of one draw of each round. */
export const seriallottery: Family<State> = {
  name: 'seriallottery',
  start: () => ({ drawn: {}, taken: [] }),
  ...follow(CMD_PLAYER_SERIAL_LOTTERY_INFO, (session) =>
    record(SPlayerSerialLotteryInfos, { rewardInfo: statesOf(session) }),
  ),
  calls: {
    'RPC_SerialLottery_Proxy.async_getLotteryInfo': (session, slot) => [session.of(seriallottery).drawn[slot] ?? []],
    'RPC_SerialLottery_Proxy.async_lottery': (session, slot) => {
      const { drawn } = session.of(seriallottery);
      checkSlot(session, slot);
      if (drawn[slot]) throw new Refusal('RewardTaken');
      drawn[slot] = drawTen(session);
      return [drawn[slot]];
    },
    'RPC_SerialLottery_Proxy.async_getRewards': (session, slot) => {
      const { drawn, taken } = session.of(seriallottery);
      checkSlot(session, slot);
      const isComplete = slotsOf(roundOf(slot)).every((each) => drawn[each]);
      if (!isComplete || stateOf(session, slot) !== SlotState.Claimable) throw new Refusal('ConditionNotMet');
      const heroes = drawn[slot]!;
      // Room is checked for all ten before the first is added, so a refusal leaves neither a part
      // of the draw handed out nor the slot claimed.
      needPlaces(session, heroes.length);
      for (const heroId of heroes) welcome(session, heroId);
      taken.push(slot);
      return [heroes];
    },
  },
};
