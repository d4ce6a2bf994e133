/*
 * Builds five wide banners and five titles of golden letters, numbered alike from 201 to 205. The
 * banners carry a camera and count as photos; the titles are recipes for the client's build. Each
 * banner starts from the defaults of banner() and brings its own camera, which replaces the
 * default one as a whole. The left side stays calm in all five, and actors that are given a place
 * stand to the right of the middle.
 */
import { banner, word } from '../kinds';
import type { Pictures } from '../Picture';

/**
 * Shared by the five banners so that they keep one shape, about 4.5 times as wide as high.
 */
const BANNER: [number, number] = [672, 148];
const NAME: [number, number] = [300, 76];

/**
 * Fields given here win over those of banner(), but `finish` is merged: `{ motes: 26 }` ends as `{
 * calm: 'left', motes: 26 }`. The second banner sets neither light nor fog distances and so keeps
 * [-0.3, 0.8, 0.6] and [8, 22]; the `fog` inside its mood is a colour, not a distance.
 */
export default {
  'CopyHall/itemBanner201.png': banner(BANNER, {
    mood: 'night',
    fog: [7, 16],
    actors: ['vault'],
    lamps: [
      { at: [1.6, 1.2, -1.5], colour: '#ffb43a', reach: 4.6, strength: 2.2 },
      { at: [-0.75, 0.5, 1.2], strength: 1.4 },
      { at: [2.2, 2.4, 2.2], colour: '#ffd890', reach: 3.4, strength: 0.9 },
    ],
    camera: { from: [-0.7, 1.15, 6.2], look: [-0.7, 0.86, 0], fov: 18 },
    finish: { halo: [0.72, 0.2], motes: 26, corners: 0.25 },
  }),
  'CopyHall/itemBanner202.png': banner(BANNER, {
    mood: { fog: '#17335c', key: '#c8e0f4', shade: '#3f6a9a', rim: '#8affea' },
    actors: [
      'training',
      { who: '雷虎', at: [1.35, 0, 0.1], turn: 62, clip: 'attack', time: 0.4, face: 'shout' },
      { who: '铜锤', at: [2.75, 0, -0.1], turn: -58, clip: 'hurt', time: 0.15 },
    ],
    lamps: [{ at: [2, 1.8, 0.9], colour: '#ffe0b0', reach: 2.8, strength: 1.1 }],
    effects: [{ name: 'hit_cut', race: 'god', at: [2.15, 0.95, 0.4], age: 0.18, size: 0.34 }],
    camera: { from: [-0.5, 1.1, 6.3], look: [-0.5, 0.84, 0], fov: 18 },
  }),
  'CopyHall/itemBanner203.png': banner(BANNER, {
    mood: 'night',
    // Each call hands the painting on, so the steps chain. The stops of the sky rise from 0 to 1.
    paint: (p) =>
      p
        .sky([
          [0, '#0c1038'],
          [0.7, '#3a3a8c'],
          [1, '#c8688a'],
        ])
        .mist('#8a5af0', 480, 60, 200, 60, 0.6)
        .stars(130, 0.9)
        .planet(590, 46, 40, ['#ffe0b0', '#e8836a', '#4a2560'], '#ffe0c0'),
    actors: [{ who: 'starForge', at: [1.9, 0, 0], turn: -20 }],
    lamps: [
      { at: [1.9, 1.5, 0.5], colour: '#ff9a3a', reach: 2.6, strength: 1.8 },
      { at: [0.4, 1, 0.2], reach: 1.8 },
    ],
    effects: [{ name: 'hit_cut', race: 'god', at: [2.05, 1.16, 0.25], age: 0.16, size: 0.42 }],
    camera: { from: [-0.4, 1.2, 6.4], look: [-0.4, 0.82, 0], fov: 18 },
    finish: { halo: [0.76, 0.4], motes: 30 },
  }),
  'CopyHall/itemBanner204.png': banner(BANNER, {
    mood: 'dusk',
    light: [0.2, 0.8, 0.6],
    fog: [9, 30],
    paint: (p) =>
      p
        .sky([
          [0, '#141a5c'],
          [0.6, '#6a4ab0'],
          [1, '#f08a9a'],
        ])
        .mist('#ffc8a0', 470, 130, 260, 50, 0.8)
        .stars(90, 0.7)
        .planet(612, 36, 46, ['#d8f0ff', '#7aa8f0', '#2f3f9a'], '#e8f4ff'),
    actors: [
      'lampWay',
      { who: 'corvette', at: [1.6, 0.02, 0.6], turn: 58, lean: [4, -10], size: 0.92, shadow: false },
      { who: 'monster_24', at: [3.6, 0.42, -0.9], turn: 58, lean: [4, -10], size: 0.85, shadow: false },
    ],
    lamps: [
      { at: [1, 0.4, -0.6], reach: 2 },
      { at: [3, 0.4, -0.6], reach: 2 },
    ],
    camera: { from: [-0.5, 0.95, 6.3], look: [-0.5, 0.76, 0], fov: 18 },
  }),
  'CopyHall/itemBanner205.png': banner(BANNER, {
    mood: { fog: '#241a4e', key: '#a8a4e8', shade: '#40388a', rim: '#7ae8ff' },
    fog: [7, 15],
    paint: (p) =>
      p.sky([
        [0, '#120c34'],
        [1, '#2a1f5c'],
      ]),
    actors: [{ who: 'mine', at: [0.2, 0, 0] }],
    lamps: [
      { at: [1.6, 1.5, 1], colour: '#ffd08a', strength: 1.5 },
      { at: [3.1, 1.2, -0.8], colour: '#5ae8ff', reach: 2, strength: 2 },
      { at: [0.3, 1.4, -0.8], colour: '#c87aff', reach: 2, strength: 2 },
      { at: [0, 0.6, 1.2], reach: 1.8 },
    ],
    camera: { from: [-0.5, 1.15, 6.2], look: [-0.5, 0.84, 0], fov: 18 },
    finish: { motes: 26 },
  }),
  'CopyHall/itemBg201.png': word(NAME, '金库巡逻', { lined: true }),
  'CopyHall/itemBg202.png': word(NAME, '模拟训练舱', { lined: true }),
  'CopyHall/itemBg203.png': word(NAME, '锻造星台', { lined: true }),
  'CopyHall/itemBg204.png': word(NAME, '友谊航线', { lined: true }),
  'CopyHall/itemBg205.png': word(NAME, '方体矿脉', { lined: true }),
} satisfies Pictures;
