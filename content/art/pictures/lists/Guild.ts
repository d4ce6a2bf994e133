import { HALOS } from '../../props/halos';
import { thing, word } from '../kinds';
import type { Pictures } from '../Picture';

const halos = HALOS.map((halo, i) => [
  `Guild/huoyue${i}.png`,
  thing([200, 200], [{ who: halo }], { dots: 1, camera: { from: [0, 1.3, 7], look: [0, 1.1, 0], fov: 30 } }),
]);

export default {
  ...Object.fromEntries(halos),
  'Guild/finish.png': word([96, 60], '已完成'),
  'Guild/unfinished.png': word([96, 60], '未完成'),
} satisfies Pictures;
