/** Turns the picture of a figure into one that breathes: a net over the picture whose knots follow a few bones. */
import type { Key, SkeletonFile, SkinData } from '#engine/skeleton/format';

type Point = [x: number, y: number];
/** Places of the sculpted figure's joints on the picture. */
export type Joints = Record<string, Point>;

const COLUMNS = 8;
const ROWS = 12;
const BREATH = 3600;

/** Each bone of the puppet with the joints that it reaches along; the first is where it turns. */
const BONES: { name: string; parent?: string; along: string[] }[] = [
  { name: 'feet', along: ['footL', 'shinL'] },
  { name: 'feet2', parent: 'feet', along: ['footR', 'shinR'] },
  { name: 'waist', parent: 'feet', along: ['hips', 'spine'] },
  { name: 'chest', parent: 'waist', along: ['chest', 'neck'] },
  { name: 'head', parent: 'chest', along: ['head', 'hair1'] },
  { name: 'left', parent: 'chest', along: ['armL', 'foreL', 'gripL'] },
  { name: 'right', parent: 'chest', along: ['armR', 'foreR', 'gripR'] },
];

/** There and back in one breath, each part a little later than the one below it. */
const sway = (amount: number, late: number): Key[] => [
  [0, -amount * late, 'quadInOut'],
  [BREATH * (0.25 + late * 0.2), amount, 'quadInOut'],
  [BREATH * (0.75 + late * 0.2), -amount, 'quadInOut'],
  [BREATH, -amount * late],
];

function distance([x, y]: Point, [ax, ay]: Point, [bx, by]: Point): number {
  const [dx, dy] = [bx - ax, by - ay];
  const share = Math.min(1, Math.max(0, ((x - ax) * dx + (y - ay) * dy) / (dx * dx + dy * dy || 1)));
  return Math.hypot(x - ax - dx * share, y - ay - dy * share);
}

/** None for figures without arms and head. */
export function puppet(sheet: string, width: number, height: number, joints: Joints): SkeletonFile | undefined {
  if (BONES.some(({ along }) => along.some((name) => !joints[name]))) return undefined;
  // places count from the ground between the feet
  const middle = (joints.footL[0] + joints.footR[0]) / 2;
  const place = ([x, y]: Point): Point => [x - middle, y - height];
  const paths = BONES.map(({ along }) => along.map((name) => place(joints[name])));
  const soft = height * 0.05;

  const corner = (at: Point): SkinData['corners'][number] => {
    const pulls = paths.map((path) => {
      const near = Math.min(...path.slice(1).map((to, i) => distance(at, path[i], to)));
      return 1 / (near + soft) ** 4;
    });
    const least = [...pulls].sort((a, b) => b - a)[2];
    const kept = pulls.map((pull) => (pull < least ? 0 : pull));
    const sum = kept.reduce((a, b) => a + b);
    return kept.flatMap((pull, i) => {
      const [x, y] = paths[i][0];
      return pull
        ? [[BONES[i].name, Math.round(at[0] - x), Math.round(at[1] - y), +(pull / sum).toFixed(3)] as const]
        : [];
    }) as SkinData['corners'][number];
  };

  const skin: SkinData = { uvs: [], triangles: [], corners: [] };
  for (let row = 0; row <= ROWS; row++) {
    for (let column = 0; column <= COLUMNS; column++) {
      const [u, v] = [column / COLUMNS, row / ROWS];
      skin.uvs.push(+u.toFixed(3), +v.toFixed(3));
      skin.corners.push(corner(place([u * width, v * height])));
      if (row === ROWS || column === COLUMNS) continue;
      const at = row * (COLUMNS + 1) + column;
      skin.triangles.push(at, at + 1, at + COLUMNS + 1, at + 1, at + COLUMNS + 2, at + COLUMNS + 1);
    }
  }
  const start = (name: string): Point => paths[BONES.findIndex((bone) => bone.name === name)][0];
  return {
    width,
    height,
    sheet,
    parts: { figure: { frame: [0, 0, width, height], skin } },
    bones: BONES.map(({ name, parent }) => {
      const [x, y] = start(name);
      const [fromX, fromY] = parent ? start(parent) : [0, 0];
      return { name, parent, x: Math.round(x - fromX), y: Math.round(y - fromY) };
    }),
    slots: [{ name: 'figure', bone: 'feet', part: 'figure' }],
    animations: {
      idle: {
        duration: BREATH,
        bones: {
          waist: { y: sway(height * 0.004, 0), rotation: sway(0.35, 0) },
          chest: { y: sway(height * 0.006, 0.2), rotation: sway(0.6, 0.2) },
          head: { y: sway(height * 0.003, 0.4), rotation: sway(1.3, 0.5) },
          left: { rotation: sway(1.6, 0.4) },
          right: { rotation: sway(-1.6, 0.3) },
        },
      },
    },
  };
}
