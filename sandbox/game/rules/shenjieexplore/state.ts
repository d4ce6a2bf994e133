import { type ServerConstName, serverConstTable } from '#core/tables/t_server_const';
import type { ShenJieEvent } from '#rules/copies/shenjie';
import type { Family } from '../../family';
import type { Session } from '../../Session';
import { DAY, lastOf, ZONE } from '../../time/calendar';

export interface Cell {
  event: ShenJieEvent;
  used: boolean;
  /** Rows of what the cell offers, and their states. */
  content: Record<number, number>;
}
export interface Run {
  currentLayerStart: number;
  currentLayer: number;
  lastFightRoleId: number;
  /** Life of wounded heroes; unhurt ones have no entry. */
  roleBloods: Record<number, number>;
  monsterBloods: Record<number, number>;
  monsterMaxBloods: Record<number, number>;
  itemNums: Record<number, number>;
  itemUseTimes: Record<number, number>;
  buffs: Record<number, number>;
  /** All cells of the layer, drawn when it is entered. */
  cells: Record<number, Cell>;
  /** Contents that have come up. They come again when all have. */
  seen: number[];
  claimed: number[];
  unsoldItems: Record<number, number>;
  soldItems: Record<number, number>;
  /** What the layer has brought. */
  gains: Record<number, number>;
  /** The battle that is being watched. */
  fight?: Outcome;
}
export interface State {
  highestLayer: number;
  /**
   * The layer of the last fight. The next run begins some layers below it, so that nobody starts where he can't win.
   */
  lastLayer: number;
  /** Guards beaten on all layers together. */
  degree: number;
  lastPassLayerNum: number;
  isContinuousFight: boolean;
  /** The outcome of a battle that a restart has cut short, for a page that still asks. */
  ended?: Outcome;
}
/** How a battle ends. Kept until it is settled, since its course is lost in a restart. */
export interface Outcome {
  began: number;
  layer: number;
  cell: number;
  roleId: number;
  failed: boolean;
  /** Of the hero, with all buffs. */
  life: number;
  maxLife: number;
  monsterBlood: number;
  monsterMaxBlood: number;
  totalHurt: number;
}

/** What is kept about a player. */
export const state: Family<State> = {
  name: 'shenjieexplore',
  start: () => ({ highestLayer: 0, lastLayer: 0, degree: 0, lastPassLayerNum: 0, isContinuousFight: false }),
};
export const COPY = 1301;
export const EVERY = 2 * DAY;
/** It runs on the days on which the thunder realm doesn't. */
const FIRST = DAY - ZONE;
export const SHOWN = 100;
/** The next run begins at most so many layers higher. */
export const RISE = 3;
export const BUFFS = 6;

export const constOf = (name: ServerConstName): number => serverConstTable.get(name)!.value;
export const listOf = (name: ServerConstName): readonly number[] => serverConstTable.get(name)!.list;
export const beganAt = ({ now }: Session): number => lastOf(now, EVERY, FIRST);
export const add = (sums: Record<number, number>, id: number, count = 1): void =>
  void (sums[id] = (sums[id] ?? 0) + count);
