import { Vector3 } from 'three/src/math/Vector3.js';
import { skillModelTable } from '#core/tables/t_skill_model';
import { Action } from '../models/AnimatorCtr';

/** A cell of the battle grid: column and row. */
export interface GridPoint {
  x: number;
  y: number;
}

const CENTRE = 2;
const ACTIONS: Record<string, Action> = { attack: Action.Attack, skill01: Action.Skill01, skill02: Action.Skill02 };

/** The grid on which fighters stand. Most maps lead along +z; some along -x. */
export class AIUtils {
  static isMoveX = false;
  /** Milliseconds for a row of the march. */
  static readonly gtime = 400;

  static get gw(): number {
    return AIUtils.isMoveX ? 2.2 : 1.5;
  }
  static get gh(): number {
    return AIUtils.isMoveX ? 1.3 : 3;
  }
  /** What a figure does in a skill's look. */
  static getActionName(skillId: number): Action {
    return ACTIONS[skillModelTable.get(skillId)?.action ?? ''] ?? Action.Idle;
  }
  static sgposToCpos({ x, y }: GridPoint, start = 0): Vector3 {
    const aside = AIUtils.gw * (CENTRE - x);
    const ahead = AIUtils.gh * y;
    return AIUtils.isMoveX ? new Vector3(start - ahead, 0, aside) : new Vector3(aside, 0, start + ahead);
  }
}
