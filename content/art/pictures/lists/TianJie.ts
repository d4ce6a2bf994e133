/*
 * Makes one bust and a numbered row of chapter pictures, one for each entry of STATIONS, all taken
 * with the same camera.
 */
import { STATIONS } from '../../props/temples';
import { bust, thing } from '../kinds';
import { FLAT } from '../moods';
import type { Pictures } from '../Picture';

const list: Pictures = {
  // chin and hands on the edge of the box
  'TianJie/girl.png': bust(
    [210, 260],
    {
      who: '晨曦',
      turn: 0,
      bare: true,
      pose: { handR: [0.1, -0.1, 0.62], handL: [-0.1, -0.1, 0.62], head: [8, 0, 10], wings: -75 },
    },
    {
      dots: 1.5,
      camera: { on: 'head', from: [0, 0.08, 3.2], look: [0.03, -0.05, 0], fov: 24.5 },
    },
  ),
};
// Numbers follow the order of STATIONS, so an entry put in the middle shifts the picture of every
// later chapter.
for (const [i, who] of STATIONS.entries())
  list[`TianJie/chapter_${i + 1}.png`] = thing([176, 150], [{ who, turn: -16 }], {
    mood: FLAT,
    camera: { from: [0, 3, 8], look: [0, 0.7, 0], fov: 34 },
  });
export default list;
