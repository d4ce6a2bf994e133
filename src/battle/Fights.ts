import { LogUtil } from '#core/device/LogUtil';
import { type CopyRow, copyTable } from '#core/tables/t_copy';
import { ClockManager } from '#core/time/ClockManager';
import { timer } from '#engine/stage/Timer';
import { type SFightAction, SFightActionEnd, type SFightActionList, type SFightInfo } from '#protocol/fight';
import { cacheFightData, removeCacheFightData } from './keptFights';

/** Timers rest while the page sleeps, and battles go on: every so many milliseconds the time left is worked out anew. */
const LOOK = 5000;

/** One battle with all that the server has told of it. */
export interface RunningFight {
  readonly info: SFightInfo;
  /** The copy that is fought. */
  readonly copyId: number;
  readonly actions: SFightAction[];
  /** Known once the last action has arrived. */
  end?: SFightActionEnd;
  /** Server time of the first moment, as if the battle had always run at normal speed. */
  begun: number;
  /** Only for replays: called when it is over. */
  video?: () => void;
}

/** How far a battle has come. One whose outcome has been told is no longer kept. */
export enum Stage {
  /** Its request is under way. */
  Asked,
  /** The server has told it, and it is played back or only timed. */
  Running,
  /** It has been fought, but the page doesn't know its outcome yet. */
  Over,
}

/** One battle of the player, from the request to the outcome. Only `Fights` changes it. */
export interface Battle {
  readonly copyId: number;
  readonly copyType: number;
  /** What it takes to come back into it. */
  readonly mapId: number;
  readonly params: unknown;
  readonly stage: Stage;
  /** While it runs. */
  readonly fight?: RunningFight;
  /** How long it took, where the page has heard its end. */
  readonly seconds: number;
}

/** All battles of the player: how far each has come, and which of them is on the screen. */
export class Fights {
  static readonly ins = new Fights();
  /** Shows a battle or its next actions; false when it isn't on the screen. */
  told?: (fight: RunningFight, news: readonly SFightAction[]) => boolean;
  /** A battle behind the screen has come to its end. */
  over?: (fight: RunningFight) => void;
  /** A battle makes room for the next of its kind, and its outcome isn't known yet. */
  unheard?: (battle: Battle) => void;
  /** The one on the screen. It stays there when it is over, until the player leaves its field. All others are behind. */
  front?: Battle;
  private readonly own = new Map<number, Battle>();

  /** There is one of each kind at a time. */
  get battles(): ReadonlyMap<number, Battle> {
    return this.own;
  }
  /** The battle of a kind that isn't over. */
  current(copyType: number): Battle | undefined {
    const battle = this.own.get(copyType);
    return battle?.stage === Stage.Over ? undefined : battle;
  }
  /** What the server has told of the battle of a kind that runs. */
  of(copyType: number): RunningFight | undefined {
    return this.own.get(copyType)?.fight;
  }

  // ---- from stage to stage

  /** A battle begins with its request. One of its kind that is over makes room. */
  ask({ id: copyId, type: copyType }: CopyRow, mapId: number, params?: unknown): Battle {
    const battle: Battle = { copyId, copyType, mapId, params, stage: Stage.Asked, seconds: 0 };
    const last = this.own.get(copyType);
    if (last?.stage === Stage.Over) this.unheard?.(last);
    // the last one asked for is the last one in the list
    this.own.delete(copyType);
    this.own.set(copyType, battle);
    return battle;
  }
  /** The server begins to tell it. */
  add(info: SFightInfo): void {
    const battle = this.own.get(info.copyType);
    // the player has given it up meanwhile
    if (battle) this.run(battle, { info, copyId: battle.copyId, actions: [], begun: ClockManager.inst.nowMillisecond });
  }
  private run(battle: Battle, fight: RunningFight): void {
    if (battle.fight) this.stop(battle);
    Object.assign(battle, { stage: Stage.Running, fight });
  }
  addActions({ actions }: SFightActionList): void {
    const all = actions as SFightAction[];
    const sign = all[0]?.cellId.sign;
    const battle = [...this.own.values()].find(({ fight }) => fight?.info.cellId.sign === sign);
    if (!battle?.fight) {
      LogUtil.debug('这个副本战斗已经被清除', undefined, all.at(-1));
      return;
    }
    const { fight } = battle;
    fight.actions.push(...all);
    fight.end = all.findLast((action) => action instanceof SFightActionEnd) as SFightActionEnd | undefined;
    cacheFightData(battle);
    if (!this.told?.(fight, all)) this.runBehind(fight);
  }
  /** It has been fought: from now on only its outcome is awaited. */
  end(battle: Battle): void {
    // its end is told a moment after the last blow
    const limit = copyTable.get(battle.copyId)?.timeLimit ?? Number.POSITIVE_INFINITY;
    const seconds = Math.min(limit, (battle.fight?.end?.clock ?? 0) / 1000);
    this.stop(battle);
    Object.assign(battle, { stage: Stage.Over, seconds });
  }
  /** Its outcome has been told, or there is none. */
  settle(battle: Battle): void {
    this.stop(battle);
    // the next round may have been asked for meanwhile
    if (this.own.get(battle.copyType) === battle) this.own.delete(battle.copyType);
  }
  /** The player gives it up: nobody asks for its outcome. */
  drop(copyType: number): void {
    const battle = this.own.get(copyType);
    if (battle) this.settle(battle);
  }
  private stop(battle: Battle): void {
    const { fight } = battle;
    if (!fight) return;
    removeCacheFightData(battle.copyType);
    timer.clearAll(fight);
    Object.assign(battle, { fight: undefined });
  }

  // ---- while it runs

  /** Ends the battle in the background at the time at which it would end on the screen. */
  runBehind(fight: RunningFight): void {
    if (!fight.end) return;
    const left = fight.begun + fight.end.clock - ClockManager.inst.nowMillisecond;
    timer.clearAll(fight);
    timer.once(Math.max(1, left), fight, () => this.over?.(fight));
    if (left > LOOK) timer.once(LOOK, fight, () => this.runBehind(fight));
  }
  show(fight: RunningFight): void {
    timer.clearAll(fight);
  }
  /** Saves the running battles for a page that may be opened later. */
  keep(): void {
    for (const battle of this.own.values()) cacheFightData(battle);
  }
  /** Continues a battle that was saved by an earlier page. */
  resume(copy: CopyRow, fight: RunningFight, mapId: number, params?: unknown): void {
    const battle = this.ask(copy, mapId, params);
    this.run(battle, fight);
    cacheFightData(battle);
    this.runBehind(fight);
  }
}
