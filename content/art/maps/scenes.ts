/** Which ground and which distance a scene shows, by the scene numbers of the tables. */
import { CHAPTERS } from './chapters';
import type { Ground } from './grounds';
import { PLACES, type Place, placeOf } from './skyline';

interface Scene {
  ground: Ground;
  /** Scenes with the same distance share its files. */
  distance: string;
}

/** Scene of the first chapter; the others follow. */
const FIRST_CHAPTER = 111;
const USUAL: Record<number, Ground> = {
  101: 'deck',
  102: 'tower',
  103: 'garden',
  203: 'arena',
  302: 'shrine',
  1001: 'home',
};

/** Copies have the number of their scene, where it is free: a ground, under the sky of a chapter. */
const COPIES: Record<number, [ground: Ground, chapter: number]> = {
  201: ['market', 18], // 金库巡逻
  202: ['deck', 17], // 模拟训练舱
  206: ['forge', 26], // 锻造星台
  204: ['home', 15], // 友谊航线
  205: ['mirror', 26], // 方体矿脉
  301: ['tower', 20], // 无尽试炼
  501: ['arena', 7], // 联盟首领
  601: ['shrine', 12], // 神座之争
  701: ['garden', 20], // 联盟秘境
  801: ['front', 6], // 雷霆之境
  901: ['forge', 29], // 魔能首领·赤
  902: ['dream', 11], // 魔能首领·紫
  903: ['scrap', 24], // 魔能首领·金
  1002: ['arena', 8], // 竞技决赛
  1301: ['shrine', 4], // 神界探索
  1401: ['scrap', 6], // 联盟竞赛
  1501: ['shrine', 5], // 元素神殿
  1601: ['mirror', 19], // 天界远征
  1701: ['arena', 12], // 跨服排位赛
  1901: ['tower', 27], // 英灵神殿
  2001: ['arena', 9], // 周冠军赛
  2201: ['arena', 20], // 跨服竞技场
  2301: ['arena', 16], // 超凡段位赛
  2401: ['arena', 28], // 巅峰赛
  2501: ['rocks', 14], // 跨服远征
};

export const SCENES: Record<number, Scene> = {
  ...Object.fromEntries(Object.entries(USUAL).map(([id, ground]) => [id, { ground, distance: ground }])),
  ...Object.fromEntries(CHAPTERS.map(({ ground }, i) => [FIRST_CHAPTER + i, { ground, distance: `chapter${i + 1}` }])),
  ...Object.fromEntries(
    Object.entries(COPIES).map(([id, [ground, chapter]]) => [id, { ground, distance: `chapter${chapter}` }]),
  ),
};

/** How bright the air may be before the client's glow burns everything white. */
const BRIGHTEST = 0xb4;
function dimmed(place: Place): Place {
  const fog = [1, 3, 5].map((i) => Number.parseInt(place.air.fog.slice(i, i + 2), 16));
  const left = Math.min(1, BRIGHTEST / Math.max(...fog));
  const hex = fog
    .map((c) =>
      Math.round(c * left)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('');
  return {
    ...place,
    air: { ...place.air, fog: `#${hex}` },
    paint(p) {
      place.paint(p);
      p.add(`<rect width="${p.width}" height="${p.height}" opacity="${(1 - left).toFixed(2)}"/>`);
    },
  };
}

/** All distances, by name. */
export const DISTANCES: Record<string, Place> = {
  ...PLACES,
  ...Object.fromEntries(CHAPTERS.map((chapter, i) => [`chapter${i + 1}`, dimmed(placeOf(chapter, i))])),
};
