/*
 * Plays out the player's choice on an event cell and returns a number that tells how it went. The
 * steps share the run and the cell: they take a price, give what was won and mark the cell used
 * once nothing is left to do there. Prices are paid first, so a payment that throws gives nothing.
 * No step looks at the used flag, so a spent cell has to be turned away before a step is called.
 */
import { FingerOutcome, QuizState, ShenJieEvent } from '#rules/copies/shenjie';
import { readRewards } from '#rules/items/rewardText';
import { Refusal } from '../../family';
import { pay } from '../../goods/bag';
import { earn } from '../../goods/letters';
import type { Session } from '../../Session';
import { addBuff, contentOf, gain } from './layer';
import { add, type Cell, listOf, type Run } from './state';

type Step = (session: Session, run: Run, cell: Cell, id: number, choice: number) => number;
export const STEPS: Partial<Record<ShenJieEvent, Step>> = {
  [ShenJieEvent.Quiz](session, run, cell, id, answer) {
    // An id that isn't on the cell reads as undefined, so it is refused just like a question that
    // was answered before.
    if (cell.content[id] !== QuizState.Open) throw new Refusal('BadParameter');
    const { discountOrAnswer, items } = contentOf(id, ShenJieEvent.Quiz);
    const state = answer === discountOrAnswer ? QuizState.Right : QuizState.Wrong;
    if (state === QuizState.Right) gain(session, run, items);
    cell.content[id] = state;
    cell.used = Object.values(cell.content).every((each) => each !== QuizState.Open);
    return state;
  },
  /** Of three answers the kind one brings a weak buff, the paid one a strong buff, the third nothing. */
  [ShenJieEvent.Talk](session, run, cell, id, answer) {
    const { optionsList, cost } = contentOf(id, ShenJieEvent.Talk);
    if (!optionsList[answer - 1]) throw new Refusal('BadParameter');
    // Prices stand in the order of the answers, which count from 1: answer 2 takes slice(1, 2),
    // the second price. A price of 0 is dropped.
    pay(
      session,
      readRewards(cost)
        .slice(answer - 1, answer)
        .filter(({ count }) => count > 0),
    );
    const buff = listOf('ShenJieTalk')[answer - 1];
    if (buff) addBuff(session, run, buff);
    cell.used = true;
    return 1;
  },
  [ShenJieEvent.Finger](session, run, cell, id) {
    const { items: stake } = contentOf(id, ShenJieEvent.Finger);
    pay(session, stake);
    const [won = 0, drawn = 0, lost = 0] = listOf('ShenJieFinger');
    const outcome = 1 + session.roll(3);
    const percent = { [FingerOutcome.Won]: won, [FingerOutcome.Lost]: lost, [FingerOutcome.Drawn]: drawn }[outcome]!;
    // The percent applies to the whole stake, which is already paid: 50 at 150 percent gives back
    // 75, so the next lines book a net gain of 25. Below 100 percent the booked amount is
    // negative.
    const prize = readRewards(stake).map((each) => ({ id: each.id, count: Math.round((each.count * percent) / 100) }));
    earn(session, 'BagFull', prize, true);
    for (const [i, each] of readRewards(stake).entries()) add(run.gains, each.id, prize[i]!.count - each.count);
    cell.used = true;
    return outcome;
  },
  /** Opens the goods, which are bought one by one. */
  [ShenJieEvent.Merchant](_session, _run, cell) {
    cell.used = true;
    return 1;
  },
  [ShenJieEvent.Chest](session, run, cell, id) {
    const { items, cost } = contentOf(id, ShenJieEvent.Chest);
    pay(session, cost);
    // nothing on the page says what was in it
    gain(session, run, items, false);
    cell.used = true;
    return 1;
  },
};
