import { AT_ONCE, MOST_STARS } from '#rules/heroes/decomposed';
import { Deed } from '#rules/missions/Deed';
import { give } from '../../../sandbox/game/goods/bag';
import { openOrder, settlePayment } from '../../../sandbox/game/goods/purchases';
import { deeds } from '../../../sandbox/game/people/facts';
import { heroes } from '../../../sandbox/game/people/heroes';
import { neighboursOf } from '../../../sandbox/game/people/neighbours';
import { pageCalls } from '../../../sandbox/testCalls';
import type { Caller } from '../../../sandbox/testWorld';
import { Guesser } from '../../Guesser';
import { claim } from './claims';
import { Habit, SensiblePlayer } from './SensiblePlayer';
import { summon } from './summons';

/** What summons cost, and diamonds for whatever else is sold. */
const PURSE = '301001#10&301002#10&110010001#1000&110030001#100000';
/** So many heroes stay beside those in line-ups. */
const RESERVE = 60;
/** So many other things are done at each visit, of all that a page can ask for. */
const WHIMS = 12;
/** Calls that take whole records, whose fields can't be guessed, and those that would take away what others count. */
const LEFT_OUT = /disbandGuild|sacrificeHero|saveConfig/;
const whims = pageCalls.filter(
  ({ call, args }) => !LEFT_OUT.test(call) && !args.some(({ type }) => type.includes('.')),
);

/** Comes every day for years: claims, summons, buys, and tries everything else in turn. */
export class Veteran {
  private readonly player: SensiblePlayer;
  private readonly guesser: Guesser;
  private visits = 0;

  constructor(private readonly caller: Caller) {
    this.player = new SensiblePlayer(caller, Habit.Free);
    this.guesser = new Guesser(caller, 0);
  }
  /** Heroes summoned so far. */
  get summons(): number {
    return this.caller.session.of(deeds)[Deed.Summon]?.[0] ?? 0;
  }

  visit(): void {
    const { caller, player, guesser } = this;
    const { session } = caller;
    const { world } = session;
    caller.come();
    const hear = session.send!;
    session.send = (command, record) => {
      hear(command, record);
      guesser.hear(record);
    };
    world.act(() => give(session, PURSE, true));
    player.together(() => claim(player));
    player.together(() => {
      this.makeRoom();
      summon(player);
    });
    const others = neighboursOf(world, session.player.server);
    for (let i = 0; i < WHIMS; i++) {
      const turn = this.visits * WHIMS + i;
      guesser.other = others[turn % others.length]!.player.id;
      guesser.make(whims[turn % whims.length]!);
      const order = openOrder(session);
      if (order) world.act(() => settlePayment(session, order.id));
    }
    this.visits++;
    caller.leave();
  }
  /** Heroes whom nobody needs are taken apart for the next ones. */
  private makeRoom(): void {
    const { session } = this.caller;
    const { heroes: own, arranges } = session.of(heroes);
    const busy = new Set(arranges.map(({ roleId }) => roleId));
    const idle = own.filter(({ roleId, star, locked }) => star <= MOST_STARS && !locked && !busy.has(roleId));
    const free = idle.filter((hero) => !session.world.heldBy(session, hero)).slice(RESERVE);
    for (let from = 0; from < free.length; from += AT_ONCE)
      this.player.tries(
        'RPC_Role_Proxy.async_sacrificeHero',
        free.slice(from, from + AT_ONCE).map(({ roleId }) => roleId),
      );
  }
}
