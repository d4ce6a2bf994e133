/*
 * Describes the background of a talk scene and five portraits of those who speak in it. The
 * portraits go through speaker, which supplies size, turn and a camera aimed at the head, so an
 * entry gives little more than its hero and pose. The hero's own fields are spread after the
 * defaults and win, as with the one portrait that turns by 12 instead of 24.
 */
import { wrench } from '../../props/held';
import { radioCorner } from '../../props/ship';
import { bust } from '../kinds';
import type { Photo, Pictures, Role } from '../Picture';

/**
 * Partial lets a portrait change single camera fields. The merge is shallow: a new look replaces
 * all three numbers, while from and fov keep their defaults unless given.
 */
type Camera = Partial<Photo['camera']>;

/** Head and chest, turned to the text at the right. Nothing may reach the edge: the text's bubble has none there. */
const speaker = (hero: Role, camera: Camera = {}, ...held: Role[]): Photo =>
  bust([170, 196], hero, {
    actors: [{ turn: 24, shadow: false, ...hero }, ...held],
    dots: 1.5,
    camera: { on: 'head', from: [0.1, 0.06, 3.2], look: [0.08, 0, 0], fov: 18.5, ...camera },
  });

/**
 * Anything held is passed after the camera as a further actor, as the wrench is with gripR. An
 * entry without camera changes but with something held would still need an empty object in
 * between.
 */
export default {
  // the radio corner at night: window above the title, desk below the talk
  'Npc/npcBg.png': {
    size: [720, 1560],
    mood: 'night',
    quality: 62,
    fog: [10, 24],
    actors: [radioCorner],
    lamps: [
      { at: [1.65, 1.5, 0.2], colour: '#ffb85a', reach: 3, strength: 1.5 },
      { at: [-1, 1.5, 0.3], colour: '#8ad8ff', reach: 1.8, strength: 0.7 },
      { at: [0, 5.3, -1.2], colour: '#8aa8ff', reach: 3, strength: 0.9 },
    ],
    camera: { from: [0, 3.1, 9.4], look: [0, 3.0, 0], fov: 42 },
    finish: { corners: 0.4, halo: [0.68, 0.74] },
  },
  'Npc/10402.png': speaker({
    who: '白苓',
    bare: true,
    pose: { handL: [0.3, -0.1, 0.75], handR: [-0.2, -0.8, 0.2], head: [2, 10, 0] },
  }),
  'Npc/10505.png': speaker(
    {
      who: '陆远',
      bare: true,
      pose: { handR: [-0.3, -0.75, 0.3], handL: [0.35, 0.05, 0.6], head: [-2, 14, 0] },
    },
    { look: [0.08, 0.05, 0], fov: 21 },
  ),
  'Npc/30101.png': speaker({
    who: '小灯',
    bare: true,
    pose: { handL: [0.8, 0.1, 0.5], handR: [-0.3, -0.3, 0.5], head: [0, 10, -8] },
  }),
  'Npc/30402.png': speaker(
    {
      who: '螺丝',
      bare: true,
      pose: { handR: [-0.3, -0.5, 0.5], aimR: [-0.25, 0.9, 0.1], handL: [0.5, -0.3, 0.6], head: [-6, 6, 8] },
    },
    { look: [0.04, 0.04, 0], fov: 22 },
    { who: wrench, held: 'gripR' },
  ),
  'Npc/40508.png': speaker(
    {
      who: '晨曦',
      bare: true,
      turn: 12,
      pose: { handL: [0.25, -0.35, 0.6], handR: [-0.1, -0.5, 0.55], head: [4, 8, 6], wings: -62 },
    },
    { look: [0, 0.05, 0], fov: 26 },
  ),
} satisfies Pictures;
