/*
 * Keeps a record of which places in each grid cell are taken, and turns a cell and a place into a
 * world position. Marks are static and last until clearPos or clear removes them.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { Framework } from '#core/device/Framework';
import { AIUtils, type GridPoint } from '../ai/AIUtils';

const PLACES = [
  [0, 0],
  [-0.75, 1.5],
  [0.75, 1.5],
  [-0.75, -1.5],
  [0.75, -1.5],
];

/** Finds places for several fighters in one cell of the battle grid. */
export class GridMgr {
  private static cells = new Map<string, boolean[]>();

  static clear(): void {
    GridMgr.cells.clear();
  }
  private static keyOf({ x, y }: GridPoint): string {
    return `${x}_${y}`;
  }
  static getPos(gridPos: GridPoint, startZ = 0, place = 0): Vector3 {
    // A taken place is only reported; the caller still gets its position.
    if (GridMgr.isUse(gridPos, place)) Framework.logError('当前格子位置已经被占用');
    const key = GridMgr.keyOf(gridPos);
    // Places may be taken out of order. Gaps read as undefined, which isUse turns into false.
    const cell = GridMgr.cells.get(key) ?? [];
    cell[place] = true;
    GridMgr.cells.set(key, cell);
    // further fighters share these places
    const [x, z] = PLACES[place % PLACES.length]!;
    // Place 7 gives 7 % 5 = 2, so it shifts by 0.75 in x and 1.5 in z.
    return AIUtils.sgposToCpos(gridPos, startZ).add(new Vector3(x, 0, z));
  }
  static isUse(gridPos: GridPoint, place: number): boolean {
    return !!GridMgr.cells.get(GridMgr.keyOf(gridPos))?.[place];
  }
  /** The first free place in the cell. */
  static canUse(gridPos: GridPoint): number {
    return GridMgr.cells.get(GridMgr.keyOf(gridPos))?.length ?? 0;
  }
  static clearPos(gridPos: GridPoint | undefined, place: number): void {
    const cell = gridPos && GridMgr.cells.get(GridMgr.keyOf(gridPos));
    if (cell) cell[place] = false;
  }
}
