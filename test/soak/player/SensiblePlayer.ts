import { missionTable } from '#core/tables/t_mission';
import type { Command } from '#net/records';
import { CMD_COMPLETE_CHECKPOINT } from '#protocol/copyresult';
import type { Calls } from '#protocol/servercalls';
import { CHECKPOINT } from '#rules/campaign/CheckpointConfig';
import { readConditions } from '#rules/missions/conditions';
import { Deed } from '#rules/missions/Deed';
import { MissionStatus } from '#rules/missions/MissionRecord';
import { MissionType } from '#rules/missions/MissionType';
import { Refusal } from '../../../sandbox/game/family';
import { handup } from '../../../sandbox/game/rules/handup';
import { mission } from '../../../sandbox/game/rules/mission';
import type { Session } from '../../../sandbox/game/Session';
import { dayOf } from '../../../sandbox/game/time/calendar';
import type { Caller } from '../../../sandbox/testWorld';
import { Bosses } from './Bosses';
import { claim } from './claims';
import { grow, lineUp, strengthenAll, takeApart } from './growth';
import { Ledger } from './Ledger';
import { playDaily, playRest } from './modes';
import { buyCards, buyPacks } from './purchases';
import { shop } from './shopping';
import { summon } from './summons';

/** After so many defeats at a visit the player stops until evening or tomorrow: other places haven't helped. */
const LOSSES = 4;

/** How players play: everything, or only the campaign with tasks, daily copies and the arena; and what they pay for. */
export enum Habit {
  Free = 'free',
  Cards = 'cards',
  Few = 'few',
  Packs = 'packs',
}

/** Plays like a person who comes twice a day, claims everything and spends it where it helps most. */
export class SensiblePlayer {
  /** Bosses won today, and the longest series without changing the heroes. */
  won = 0;
  lost = 0;
  longest = 0;
  bosses = new Bosses();
  /** In which order the heroes took their places when they won last. */
  turn = 0;
  readonly ledger: Ledger;
  /** Bosses lost at this visit. */
  private losses = 0;
  private readonly taken = new Set<string>();

  constructor(
    private readonly caller: Caller,
    readonly habit: Habit,
  ) {
    this.ledger = new Ledger(caller.session);
  }

  get session(): Session {
    return this.caller.session;
  }
  get checkpoint(): number {
    return this.session.of(handup).checkpoint;
  }
  get level(): number {
    return this.session.player.level;
  }

  /** Carries out several requests as one; returns nothing when one of them is refused. */
  private attempt<T>(deed: () => T): T | undefined {
    try {
      return this.session.world.act(deed);
    } catch (error) {
      if (error instanceof Refusal) return undefined;
      throw error;
    }
  }
  /** Carries out several requests as one, which is faster when they check something first. */
  together(deeds: () => void): void {
    this.session.world.act(deeds);
  }
  /** Returns the answer of a request, or nothing when it is refused. */
  asks<N extends keyof Calls>(name: N, ...args: Calls[N]['args']): Calls[N]['results'] | undefined {
    return this.attempt(() => this.caller.call(name, ...args));
  }
  tries<N extends keyof Calls>(name: N, ...args: Calls[N]['args']): boolean {
    if (!this.asks(name, ...args)) return false;
    this.book(name);
    return true;
  }
  private book(name: string): void {
    this.ledger.note(name.replace(/^RPC_|_Proxy.*/g, ''));
  }
  /** For rewards that can be claimed once in a period: returns true when it has been claimed, now or earlier. */
  once<N extends keyof Calls>(since: number, name: N, ...args: Calls[N]['args']): boolean {
    const sign = `${since} ${name} ${JSON.stringify(args)}`;
    const isTaken = this.taken.has(sign) || this.tries(name, ...args);
    if (isTaken) this.taken.add(sign);
    return isTaken;
  }
  /** Whether this is the first time today. */
  isNew(what: string): boolean {
    const sign = `${dayOf(this.session.now)} ${what}`;
    if (this.taken.has(sign)) return false;
    this.taken.add(sign);
    return true;
  }
  /** Asks for a push, and returns its latest data. */
  ask(command: Command<unknown>): void {
    this.caller.ask(command);
  }
  knows<R>(command: Command<R>): R | undefined {
    return this.caller.last(command);
  }
  /** Fights a battle to its end; returns whether it was won, or nothing when it couldn't begin. */
  fights<N extends keyof Calls>(
    copyId: number,
    end: Command<{ failed: boolean }>,
    name: N,
    ...args: Calls[N]['args']
  ): boolean | undefined {
    const isFought = this.attempt(() => {
      this.caller.call(name, ...args);
      this.caller.call('RPC_Copy_Proxy.async_finishCopy', copyId);
      return true;
    });
    if (!isFought) return undefined;
    this.book(name);
    return !this.caller.last(end)!.failed;
  }

  visit(): void {
    this.caller.come();
    this.losses = 0;
    this.ledger.note('World');
    if (this.habit === Habit.Cards) buyCards(this);
    if (this.habit === Habit.Packs) buyPacks(this);
    this.story();
    this.prepare();
    this.march();
    this.together(() => grow(this));
    this.march();
    playDaily(this);
    if (this.habit !== Habit.Few) playRest(this);
    this.prepare();
    this.ledger.endVisit();
    this.caller.leave();
  }
  endDay(): void {
    this.bosses.endDay();
    Object.assign(this, { won: 0, lost: 0, longest: 0 });
    this.ledger.day.clear();
  }
  /** Claims everything, and spends it on the heroes. */
  private prepare(): void {
    this.together(() => claim(this));
    this.together(() => {
      summon(this);
      takeApart(this);
      shop(this);
      strengthenAll(this);
      grow(this);
    });
  }

  /** Like the page, accepts the next main mission, plays its plot and claims its reward. */
  private story(): void {
    const statusOf = (id: number): MissionStatus | undefined =>
      this.session.of(mission).missions.find((each) => each.id === id)?.status;
    for (const { id, conditions } of missionTable
      .where({ type: MissionType.MainLine })
      .toSorted((a, b) => a.step - b.step)) {
      const status = statusOf(id);
      if (status === MissionStatus.Committed) continue;
      if (!status && !this.tries('RPC_Mission_Proxy.async_request', id)) return;
      const [{ type = 0, num = 0 } = {}] = readConditions(conditions);
      if (type === 1) this.tries('RPC_Mission_Proxy.async_drama', num);
      if (type === Deed.Guide) this.tries('RPC_Mission_Proxy.async_compelteGuide', num);
      if (type === 7) this.tries('RPC_Game_Proxy.async_rename', 0, `${this.session.player.name.slice(0, 6)}一`, 1);
      if (statusOf(id) !== MissionStatus.Completed || !this.tries('RPC_Mission_Proxy.async_commit', id)) return;
    }
  }
  private march(): void {
    let row = 0;
    while (this.losses < LOSSES) {
      const { checkpoint } = this;
      const won = this.fights(
        CHECKPOINT,
        CMD_COMPLETE_CHECKPOINT,
        'RPC_Checkpoint_Proxy.async_challangeCheckpoint',
        0,
        0,
        0,
      );
      if (won === undefined) return;
      this.bosses.note(checkpoint, won);
      if (won) {
        this.won++;
        this.longest = Math.max(this.longest, ++row);
        this.story();
      } else {
        this.lost++;
        this.losses++;
        row = 0;
        // like everybody who loses, tries the same heroes in other places; those that win are kept
        this.turn++;
        lineUp(this);
      }
    }
  }
}
