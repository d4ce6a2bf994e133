/*
 * Keeps the likes and the short list of comments of one cup, and lets simulated neighbours join
 * in. What a whole server shares is read through cup.of(session), which catches the cup up first,
 * while a player's likes of the day lie in the session's own state. Limits are checked before a
 * like is counted or a comment is paid for, and comments of players and neighbours alike end in
 * shout().
 */
import type { Identity } from '#net/Identity';
import { record } from '#net/records';
import { STextInfo } from '#protocol/pvp';
import { COMMENT_COST } from '#rules/cups/cups';
import { MoneyId } from '#rules/player/MoneyId';
import { Refusal } from '../../family';
import { pay } from '../../goods/bag';
import { lineOf, neighboursOf } from '../../people/neighbours';
import { cardOf, find, miniOf } from '../../people/people';
import { identityOf } from '../../people/player';
import type { Session } from '../../Session';
import { dayOf } from '../../time/calendar';
import type { Cup } from './Cup';
import { type Own, personOf } from './plan';
import type { Run } from './Run';

const TEXTS = 8;
const LONGEST = 50;
/** A simulated player may repeat a comment after so many others. */
const FRESH = 8;
/** Simulated players act in one of so many ticks. */
const CALM = 4;
const LIKED = 9;

/** Likes and comments of those who watch a cup, simulated players among them. */
export class Audience {
  constructor(private readonly cup: Cup<unknown>) {}

  today(session: Session): Own {
    const own = session.of(this.cup.family);
    const day = dayOf(session.now);
    // The list is emptied at the first look on another day, not by a timer, so read it through
    // this method or it may still hold an earlier day's signs.
    if (own.day !== day) Object.assign(own, { day, liked: [] });
    return own;
  }
  like(session: Session, who: Identity): void {
    const { likes } = this.cup.of(session).state;
    const { liked } = this.today(session);
    if (who.sign === identityOf(session).sign) throw new Refusal('CannotSelf');
    if (liked.includes(who.sign)) throw new Refusal('LikedToday');
    if (liked.length >= this.cup.plan.likes) throw new Refusal('TimesUsedUp');
    find(session.world, who);
    liked.push(who.sign);
    likes[who.sign] = (likes[who.sign] ?? 0) + 1;
  }
  say(session: Session, text: string): void {
    const said = text.trim();
    if (!said) throw new Refusal('TextEmpty');
    // Measured after trimming: 50 characters with spaces around them still pass.
    if (said.length > LONGEST) throw new Refusal('TextTooLong');
    pay(session, [{ id: MoneyId.coin, count: COMMENT_COST }]);
    this.shout(session, said);
  }
  private shout(speaker: Session, text: string): void {
    const { world, player } = speaker;
    const { texts } = this.cup.of(speaker).state;
    texts.push({ who: identityOf(speaker).sign, text });
    // With 9 texts the oldest one goes. With fewer than 8 the count is negative, which splice
    // takes as zero.
    texts.splice(0, texts.length - TEXTS);
    const told = record(STextInfo, { miniPlayer: miniOf(speaker), text });
    for (const session of this.cup.players(world, player.server)) session.push(this.cup.plan.pushes.text, told);
  }
  texts(session: Session): STextInfo[] {
    const { world } = session;
    return this.cup
      .of(session)
      .state.texts.map(({ who, text }) => record(STextInfo, { miniPlayer: cardOf(personOf(world, who)), text }));
  }
  /** Simulated players bet, comment and like while the cup runs. */
  cheer(run: Run): void {
    const { world, state } = run;
    const around = neighboursOf(world, run.server);
    // Without neighbours the roll is over 1 instead of 0, and the speaker is undefined.
    const speaker = around[world.roll(around.length || 1)];
    if (!speaker || state.step === this.cup.last || world.roll(CALM)) return;
    if (this.cup.bets.isBetting(state)) {
      const [left, right] = state.stakes;
      // Backs the side whose share of the coins is below the favour, which pulls the rates back to
      // it: at 50,000 against 70,000 and a favour of 0.46, the left share is 0.417, so side 0 gets
      // the coins.
      this.cup.bets.stake(run, left / (left + right) < state.favour ? 0 : 1, 100 + world.roll(1500));
    }
    const said = new Set(state.texts.slice(-FRESH).map((each) => each.text));
    const text = lineOf(speaker, 'cup', said);
    if (text) this.shout(speaker, text);
    const liked = run.standing(world.roll(this.cup.plan.divisions))[world.roll(LIKED)];
    if (liked) state.likes[liked.who] = (state.likes[liked.who] ?? 0) + 1;
  }
}
