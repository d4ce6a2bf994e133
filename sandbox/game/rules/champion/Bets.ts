/*
 * Takes the bets on the one match of a round that state.focus points to, and pays them out. Each
 * player gets coins once a round, may hold one open bet, and keeps a list of settled ones. The
 * coins on both sides lie in the shared state, where bets of players and of simulated neighbours
 * meet in stake(). Run calls settle() when the fight stage is over, before the next draw replaces
 * the stakes that the rates come from.
 */
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SGuess, SGuessRecord, SGuessResult, SOddUpdate } from '#protocol/pvp';
import type { CupFacts } from '#rules/cups/cups';
import { payoutOf, ratesOf } from '#rules/cups/odds';
import { Refusal } from '../../family';
import { give, owned, pay } from '../../goods/bag';
import { type Person, rivalOf } from '../../people/people';
import type { Session } from '../../Session';
import type { World } from '../../World';
import type { Cup } from './Cup';
import { type Match, type Own, personOf, type Race, type Shared, STAGES, Stage } from './plan';
import type { Run } from './Run';

/**
 * Settled bets kept for a player.
 */
const RECORDS = 30;

/** The match to bet on between players of one team. */
export const guessRecord =
  ({ copyType }: CupFacts) =>
  (_world: World, match?: Match): SGuess => {
    if (!match) return record(SGuess, {});
    const { winner: stauts, odds, videoId } = match;
    const [fInfo, sInfo] = match.players.map((player) => rivalOf(player, copyType));
    return record(SGuess, { fInfo, sInfo, stauts, odds, videoId });
  };

/** The bets on one match of each round of a cup. */
export class Bets<Guess> {
  constructor(private readonly cup: Cup<Guess>) {}

  /**
   * Names a round of a particular cup: all stages of one round give the same key, and the start
   * keeps the same round of two cups apart.
   */
  private keyOf({ start, step }: Shared): string {
    return `${start}_${Math.floor(step / STAGES)}`;
  }
  fill(session: Session, state: Shared): void {
    const own = session.of(this.cup.family);
    const { coin, grant } = this.cup.plan.facts;
    if (!this.isBetting(state) || own.filled === this.keyOf(state)) return;
    // Marked even if nothing is lacking, so coins spent later in the round aren't filled up again.
    own.filled = this.keyOf(state);
    // Fills up to the grant and takes nothing away: with a grant of 60, a player with 10 gets 50,
    // and one with 80 keeps 80.
    const lacks = grant - owned(session, coin);
    if (lacks > 0) give(session, [{ id: coin, count: lacks }], true);
    this.tellCoins(session);
  }
  private tellCoins(session: Session): void {
    session.push(this.cup.plan.pushes.coin, this.cup.plan.coinRecord(owned(session, this.cup.plan.facts.coin)));
  }
  isBetting({ step }: Shared): boolean {
    return step < this.cup.last && this.cup.stageOf(step) === Stage.Guess;
  }
  guessOf({ world, state }: Run<Guess>): Guess {
    const { races, focus, stakes } = state;
    const race = races[focus];
    if (!race) return this.cup.plan.guessRecord(world);
    const { sides, winner, videoId } = race;
    const players = sides.map((who) => personOf(world, who)) as [Person, Person];
    return this.cup.plan.guessRecord(world, {
      players,
      winner,
      videoId,
      odds: { [sides[0]]: stakes[0], [sides[1]]: stakes[1] },
    });
  }
  info(session: Session): [guess: Guess, coins: number, bets: Record<string, number>] {
    const run = this.cup.of(session);
    const { state } = run;
    // Comes before the balance is read, so that the answer includes the coins of this round.
    this.fill(session, state);
    const { bet } = session.of(this.cup.family);
    const bets = bet?.race === this.keyOf(state) ? { [bet.on]: bet.stake } : {};
    return [this.guessOf(run), owned(session, this.cup.plan.facts.coin), bets];
  }
  place(session: Session, stake: number, { sign }: Identity): void {
    const run = this.cup.of(session);
    const { state } = run;
    const own = session.of(this.cup.family);
    if (!this.isBetting(state)) throw new Refusal('GuessClosed');
    // Whoever bets without having opened the page gets the round's coins first, and can pay from
    // them.
    this.fill(session, state);
    if (own.bet) throw new Refusal('GuessTwice');
    // The position in sides, 0 or 1, is also the index in stakes; -1 means that the sign isn't in
    // this match.
    const side = state.races[state.focus]?.sides.indexOf(sign) ?? -1;
    if (side < 0 || !Number.isInteger(stake) || stake < 1) throw new Refusal('BadParameter');
    pay(session, [{ id: this.cup.plan.facts.coin, count: stake }]);
    // Stays until settle() clears it, which is what refuses a second bet.
    own.bet = { race: this.keyOf(state), on: sign, stake };
    this.stake(run, side, stake);
  }
  stake(run: Run<Guess>, side: number, coins: number): void {
    const { state } = run;
    state.stakes[side]! += coins;
    const [one, other] = state.races[state.focus]!.sides;
    // The raw coins on each side are sent, not rates.
    const odds = { [one]: state.stakes[0], [other]: state.stakes[1] };
    run.tell(this.cup.plan.pushes.odds, record(SOddUpdate, { odds }));
  }
  settle(session: Session, own: Own, { stakes }: Shared, race: Race): void {
    const { on, stake } = own.bet!;
    const { pushes, facts } = this.cup.plan;
    const round = race.round + facts.first;
    // The winner counts from 1, so 1 stands for sides[0].
    const isWon = race.sides[race.winner - 1] === on;
    const gain = isWon ? payoutOf(stake, ratesOf(...stakes, facts)[race.winner - 1]!) : 0;
    own.bet = undefined;
    // Newest first. A win is noted with its whole payout, a loss with the stake as a negative
    // number: a lost 60 becomes -60.
    own.records.unshift({ videoId: race.videoId, value: isWon ? gain : -stake, round, on });
    // Cuts off what lies beyond the newest 30.
    own.records.splice(RECORDS);
    if (gain) give(session, [{ id: facts.coin, count: gain }], true);
    // the page adds the win by itself: the balance is told last, so that it is right in the end
    session.push(pushes.result, record(SGuessResult, { ret: isWon ? 0 : 1, round, coin: gain }));
    this.tellCoins(session);
  }
  records(session: Session): SGuessRecord[] {
    // bets are settled when the cup is caught up
    this.cup.of(session);
    return session
      .of(this.cup.family)
      .records.map(({ videoId, value, round, on }) =>
        record(SGuessRecord, { videoId, value, extend: round, entityId: Identity.parse(on) }),
      );
  }
}
