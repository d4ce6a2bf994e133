/*
 * Makes one picture per halo, numbered from 0 by its place in `HALOS`, all with the same camera.
 */
import { HALOS } from '../../props/halos';
import { thing } from '../kinds';
import type { Pictures } from '../Picture';

export default Object.fromEntries(
  HALOS.map((halo, i) => [
    `Guild/huoyue${i}.png`,
    thing([200, 200], [{ who: halo }], { dots: 1, camera: { from: [0, 1.3, 7], look: [0, 1.1, 0], fov: 30 } }),
  ]),
) satisfies Pictures;
