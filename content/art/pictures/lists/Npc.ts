import { bust } from '../kinds';
import type { Photo, Pictures, Role } from '../Picture';

/** Head and chest, turned to the text at the right. */
const speaker = (hero: Role): Photo =>
  bust([170, 196], hero, {
    dots: 1.5,
    camera: { on: 'head', from: [0.1, 0.02, 3.2], look: [0.06, -0.04, 0], fov: 15 },
  });

export default {
  'Npc/10402.png': speaker({
    who: '白苓',
    bare: true,
    pose: { handL: [0.3, -0.1, 0.75], handR: [-0.2, -0.8, 0.2], head: [2, 10, 0] },
  }),
  'Npc/10505.png': speaker({
    who: '陆远',
    pose: {
      handR: [-0.3, -0.3, 0.5],
      aimR: [0.3, 0.95, 0.1],
      both: 0,
      handL: [0.7, 0.05, 0.6],
      head: [-2, 14, 0],
      wind: 20,
    },
  }),
  'Npc/30101.png': speaker({
    who: '小灯',
    bare: true,
    pose: { handL: [0.8, 0.1, 0.5], handR: [-0.3, -0.3, 0.5], head: [0, 10, -8] },
  }),
  'Npc/30402.png': speaker({
    who: '螺丝',
    pose: { handR: [-0.3, 0.1, 0.5], aimR: [-0.1, 1, 0], handL: [0.4, -0.5, 0.5], head: [-6, 6, 8] },
  }),
  'Npc/40508.png': speaker({
    who: '晨曦',
    bare: true,
    pose: { handL: [0.6, -0.2, 0.7], handR: [-0.1, -0.5, 0.55], head: [4, 8, 6], wings: 10 },
  }),
} satisfies Pictures;
