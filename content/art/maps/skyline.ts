/** The painted distance behind each ground, and the air between. */
import { CHAPTERS, type Chapter } from './chapters';
import { GROUNDS, type Ground } from './grounds';
import type { Painting } from './Painting';

export interface Place {
  /** Colours of distance, sun, shade and edges lit from behind. */
  air: { fog: string; key: string; shade: string; rim: string };
  /**
   * Places made from chapters get the chapter's index here, counted from 0.
   */
  seed: number;
  /**
   * Adds the layers from back to front: what is added later covers what is there. Moving a call
   * changes what hides what, and in painters that use p.random it also changes every later draw.
   */
  paint(p: Painting): void;
}

/**
 * The door has its own fill, so it stays lit whatever colour the copies get.
 */
const ISLAND =
  '<path d="M-90 0 H92 L60 34 L30 44 L8 88 L-12 50 L-50 36 Z"/><path d="M-34 0 V-44 H34 V0 Z M-58 -42 Q-30 -52 0 -78 Q30 -52 58 -42 L44 -38 H-44 Z M-40 -72 Q-16 -82 0 -104 Q16 -82 40 -72 Z"/><rect x="-8" y="-28" width="16" height="28" fill="#ffd08a"/>';
/**
 * The pillars end at y = 40, so a gate placed at 500 with scale 0.7 has its foot at 528.
 */
const GATE =
  '<path d="M-96 -120 Q0 -98 96 -120 L92 -100 Q0 -82 -92 -100 Z M-72 -104 h16 V40 h-16 Z M56 -104 h16 V40 h-16 Z M-70 -72 h140 v12 h-140 Z"/>';
/**
 * Puts a shape at fixed places, unlike scatter, and draws no random values, so adding a copy
 * leaves the rest of the painting's draws as they were.
 */
const copies = (p: Painting, shape: string, colour: string, places: [x: number, y: number, scale: number][]): void => {
  for (const [x, y, scale] of places)
    p.add(`<g transform="translate(${x} ${y}) scale(${scale})" fill="${colour}">${shape}</g>`);
};

/**
 * Grounds with a distance of their own; for one without an entry PLACES takes the look of its
 * first chapter.
 */
const OWN: Partial<Record<Ground, Place>> = {
  deck: {
    air: { fog: '#2a2f66', key: '#f4f4ff', shade: '#6f78b4', rim: '#7ad0ff' },
    seed: 5,
    paint: (p) =>
      p
        .sky([
          [0, '#090a20'],
          [0.6, '#1b1f4e'],
          [1, '#3a3f80'],
        ])
        .mist('#3f4fd0', 420, 230, 420, 90)
        .mist('#8a3fb8', 1250, 150, 480, 110)
        .mist('#2f8fc8', 1750, 330, 380, 80)
        .mist('#c8508a', 900, 380, 500, 70)
        .stars(420)
        .planet(1330, 300, 210, ['#ffd9a8', '#e8836a', '#4a2560'], '#ffe0c0')
        .lamp(640, 470, 0.6, '#20255a')
        .city('#2c3168', 500, 170, 0.3)
        .city('#161a3e', 560, 200, 0.75),
  },
  shrine: {
    air: { fog: '#d88a86', key: '#fff0d4', shade: '#a0789c', rim: '#ffd08a' },
    seed: 9,
    paint: (p) => {
      p.sky([
        [0, '#2a2a66'],
        [0.4, '#8a4f98'],
        [0.7, '#f08a72'],
        [1, '#ffd49a'],
      ])
        .stars(120, 0.35)
        .mist('#ffe0a0', 980, 330, 190, 160, 0.8);
      // Has the same centre as the mist before it, which thus becomes a halo around the disc.
      p.planet(980, 330, 112, ['#fffbe8', '#ffe8b0', '#ffd890']).clouds('#ffd0b0', 15, 180, 400);
      p.range('#b56a90', 430, 120, 96);
      copies(p, ISLAND, '#6a3f78', [
        [330, 250, 1.2],
        [1560, 220, 1.5],
        [1240, 390, 0.7],
        [700, 380, 0.6],
      ]);
      // Comes after the islands and before the gates, so it can cover the lower parts of the
      // former but not of the latter.
      p.range('#7c4878', 500, 110, 72);
      copies(p, GATE, '#4c2e5c', [
        [180, 500, 0.7],
        [760, 500, 0.5],
        [1800, 500, 0.8],
        [1380, 500, 0.45],
      ]);
      // Has the colour of the gates, so that they and the ground in front melt into one
      // silhouette.
      p.range('#4c2e5c', 570, 60, 44);
    },
  },
  arena: {
    air: { fog: '#4a3470', key: '#fff2e0', shade: '#8068b0', rim: '#ffb0e0' },
    seed: 31,
    paint: (p) => {
      p.sky([
        [0, '#140c30'],
        [0.55, '#43266e'],
        [1, '#b8528a'],
      ])
        .mist('#e85aa0', 1024, 470, 760, 130, 0.6)
        .stars(240, 0.6);
      // The last two digits of each colour are its opacity: nothing at the first stop, about three
      // quarters at the last.
      const beam = p.down([
        [0, '#ffe8ff00'],
        [1, '#ffe0f4c0'],
      ]);
      for (let i = 0; i < 14; i++) {
        const x = 60 + i * 148;
        // Odd beams lean right and even ones left, by 60 to 150, so that neighbours can cross.
        const lean = (i % 2 ? 1 : -1) * (60 + p.random() * 90);
        // Starts as a point at y = 470 and widens to 92 at the upper edge.
        p.add(`<path d="M${x} 470 L${x + lean - 46} 0 H${x + lean + 46} Z" fill="${beam}" opacity=".32"/>`);
      }
      // the far side of the ring, full of little lights
      p.add(
        '<path d="M0 640 V400 Q1024 300 2048 400 V640 Z" fill="#54306e"/><path d="M0 640 V452 Q1024 356 2048 452 V640 Z" fill="#3c2258"/>',
      );
      for (let i = 0; i < 900; i++) {
        const x = p.random() * 2048;
        // Follows the upper rim of the stands, drawn just before as a curve from 400 at the sides
        // to 350 in the middle. This line gives 404 and 354, so with the 12 added below, lights
        // begin 16 under the rim and never float in the sky. Change the curve and these numbers
        // together.
        const top = 404 - 50 * (1 - ((x - 1024) / 1024) ** 2);
        p.add(
          `<circle cx="${x.toFixed(0)}" cy="${(top + 12 + p.random() * 120).toFixed(0)}" r="${(1.4 + p.random() * 1.8).toFixed(1)}" fill="${['#ffd27a', '#ff8ac0', '#8ad8ff', '#fff'][Math.floor(p.random() * 4)]}" opacity="${(0.3 + p.random() * 0.7).toFixed(1)}"/>`,
        );
      }
      // Eight masts, 256 apart, fill the width of 2048. The glow is centred at 288, the middle of
      // the lamp panel: 372 - 104 + 20.
      for (let i = 0; i < 8; i++)
        p.add(
          `<g transform="translate(${128 + i * 256} 372)"><path d="M-7 90 V-70 H7 V90 Z" fill="#2a1846"/><rect x="-34" y="-104" width="68" height="40" rx="6" fill="#2a1846"/><rect x="-28" y="-98" width="56" height="28" rx="3" fill="#fff6e0"/></g>`,
        ).mist('#fff0d0', 128 + i * 256, 288, 70, 40, 0.5);
    },
  },
  tower: {
    air: { fog: '#7fb4c4', key: '#fff6e0', shade: '#6a8cb0', rim: '#c8fff4' },
    seed: 17,
    paint: (p) => {
      p.sky([
        [0, '#123058'],
        [0.5, '#3a7c9c'],
        [0.85, '#b4d8cc'],
        [1, '#e8f0d8'],
      ])
        .stars(160, 0.4)
        .mist('#fff0c0', 1024, 470, 700, 110, 0.7);
      p.planet(360, 150, 84, ['#e8fff8', '#8ac8d0', '#3a7c9c']).clouds('#f0fff8', 14, 200, 420, 260);
      for (const [x, y, scale] of [
        [760, 470, 0.5],
        [1240, 440, 0.72],
        [1700, 480, 0.6],
        [180, 480, 0.66],
      ] as const)
        p.lamp(x, y, scale, '#3f7488', 0.45);
      // The big lamp goes between the second and the last sea of clouds, so that the last one can
      // hide its foot; the four smaller ones before lie behind all three.
      p.cloudSea('#9cc8cc', 470, 150)
        .cloudSea('#b4d6d4', 515, 190)
        .lamp(1024, 560, 0.95, '#2c5a72', 0.5)
        .cloudSea('#cfe6de', 560, 240);
    },
  },
  garden: {
    air: { fog: '#1f6a6a', key: '#f0ffe8', shade: '#4f86a0', rim: '#8affe0' },
    seed: 41,
    paint: (p) => {
      p.sky([
        [0, '#06222e'],
        [0.5, '#0f4a52'],
        [1, '#2f9484'],
      ])
        .mist('#5affd0', 700, 380, 620, 120, 0.5)
        .mist('#b08aff', 1500, 260, 420, 120, 0.4);
      // the glass roof
      for (let i = -4; i <= 12; i++)
        p.add(
          `<path d="M${i * 200} 0 Q${i * 200 + 100} 260 ${i * 200 + 60} 640" fill="none" stroke="#6ac0b4" stroke-width="6" opacity=".3"/>`,
        );
      // Draws one glowing mushroom with its foot at the given point, 310 high before scaling. The
      // cap colour must be written with six digits, because two more are appended for the opacity.
      const tree = (x: number, foot: number, s: number, c: string, cap: string): void => {
        // Made anew for each tree, as the colour of the cap differs; it fades from full at the
        // centre to faint at the rim.
        const glow = p.round(
          [
            [0, `${cap}ff`],
            [0.6, `${cap}b0`],
            [1, `${cap}30`],
          ],
          0.5,
          0.7,
          0.75,
        );
        p.add(
          `<g transform="translate(${x} ${foot}) scale(${s})"><path d="M-14 0 Q-4 -120 -10 -210 H10 Q4 -120 18 0 Z" fill="${c}"/><path d="M-120 -190 Q-100 -310 0 -310 Q100 -310 120 -190 Q60 -214 0 -206 Q-60 -214 -120 -190 Z" fill="${glow}"/></g>`,
        );
      };
      const caps = ['#5ae8d0', '#e88ae0', '#7ab8ff', '#c8f06a'];
      // Rows from far to near: each has fewer, larger and darker trees and stands lower. In the
      // first they are 130 to 223 high, that is 310 * 0.6 times 0.7 to 1.2.
      for (const [count, foot, size, c] of [
        [16, 470, 0.6, '#1a5f62'],
        [11, 540, 0.95, '#124a50'],
        [7, 610, 1.35, '#0c363e'],
      ] as const) {
        for (let i = 0; i < count; i++)
          tree(
            ((i + p.random() * 0.8) / count) * 2048,
            foot + p.random() * 20,
            size * (0.7 + p.random() * 0.5),
            c,
            caps[Math.floor(p.random() * 4)],
          );
        // Lies over the feet of the row just drawn but behind the next one, which keeps the rows
        // apart.
        p.mist('#2f9484', 1024, foot, 1024, 50, 0.4);
      }
      for (let i = 0; i < 160; i++)
        p.add(
          `<circle cx="${(p.random() * 2048).toFixed(0)}" cy="${(150 + p.random() * 420).toFixed(0)}" r="${(1 + p.random() * 2.6).toFixed(1)}" fill="#e0ffc8" opacity="${(0.3 + p.random() * 0.6).toFixed(1)}"/>`,
        );
    },
  },
  forge: {
    air: { fog: '#7a2c2c', key: '#ffe6c8', shade: '#8a5a80', rim: '#ff9a4a' },
    seed: 53,
    paint: (p) => {
      p.sky([
        [0, '#1c0a1e'],
        [0.5, '#5a1c2c'],
        [0.85, '#d8502a'],
        [1, '#ffb04a'],
      ]).mist('#ff8a3a', 1100, 480, 700, 120, 0.7);
      p.planet(520, 170, 96, ['#ffd0a0', '#c8484a', '#3a1024']).clouds('#3a1220', 22, 60, 330, 320);
      p.range('#8a2c2c', 450, 150, 110);
      // Ends fully transparent, so the streams die out on the slope without a hard edge.
      const lava = p.down([
        [0, '#ffd884'],
        [0.4, '#ff8a3a'],
        [1, '#d8402a00'],
      ]);
      for (const [x, s] of [
        [300, 1],
        [1180, 1.5],
        [1760, 1.1],
      ] as const) {
        // The crater is about 170 above the origin before scaling and the glow sits at 180, so it
        // stays over the mouth at every size: with s = 1.5 the mouth is near 265 and the glow at
        // 250.
        p.add(
          `<g transform="translate(${x} 520) scale(${s})"><path d="M-190 60 L-40 -170 L-14 -158 L10 -172 L36 -162 L200 60 Z" fill="#4a1826"/><path d="M-40 -170 L-14 -158 L10 -172 L36 -162 L24 -150 L-30 -154 Z" fill="#ffd884"/><g fill="none" stroke="${lava}" stroke-linecap="round"><path d="M-4 -154 Q-20 -124 0 -98 T-12 -40 T10 30" stroke-width="9"/><path d="M-24 -156 Q-34 -118 -54 -94 T-84 -20 M18 -154 Q28 -116 50 -92 T78 -14" stroke-width="6"/></g></g>`,
        ).mist('#ffb04a', x, 520 - 180 * s, 90 * s, 60 * s, 0.8);
      }
      // Painted after the volcanoes, so that their lower slopes stand behind the roofs.
      p.city('#38121e', 560, 150, 0.5, ['#ff9a3a', '#ffe07a']).range('#240a14', 610, 40, 60);
      for (let i = 0; i < 150; i++)
        p.add(
          `<circle cx="${(p.random() * 2048).toFixed(0)}" cy="${(p.random() * 560).toFixed(0)}" r="${(0.8 + p.random() * 2).toFixed(1)}" fill="#ffc06a" opacity="${(0.3 + p.random() * 0.7).toFixed(1)}"/>`,
        );
    },
  },
  home: {
    air: { fog: '#8ab4f0', key: '#fff4e0', shade: '#8490d0', rim: '#ffe8b0' },
    seed: 67,
    paint: (p) => {
      p.sky([
        [0, '#1c2f7c'],
        [0.45, '#4a7ad8'],
        [0.8, '#a8d0f8'],
        [1, '#ffe8c8'],
      ])
        .stars(200, 0.5)
        .mist('#ffd8a0', 1300, 430, 760, 120, 0.8);
      // The planet comes before clouds, lamp and city, all of which can pass in front of it.
      p.planet(620, 250, 190, ['#f0fbff', '#8ac4f0', '#4468c0'], '#ffffff').clouds('#ffffff', 20, 220, 470, 300);
      p.lamp(1420, 520, 0.85, '#5a78c0', 0.5)
        .city('#7f9fdc', 520, 120, 0.35, ['#fff6d8', '#ffd27a'])
        .city('#5f80c8', 570, 130, 0.4, ['#fff6d8', '#ffd27a'])
        .cloudSea('#c4dcfa', 585, 170);
    },
  },
};

/** Zenith, two steps on the way down, horizon. */
const HEIGHTS = [0, 0.35, 0.68, 0.86];

/**
 * Turns a chapter into a place: the list of air colours becomes named fields, so their order in
 * the chapter must be fog, key, shade, rim.
 */
export function placeOf({ air: [fog, key, shade, rim], sky, stars, paint }: Chapter, seed: number): Place {
  return {
    air: { fog, key, shade, rim },
    seed,
    paint(p) {
      // Pairs each colour with a height by position, so a sky may have four colours at most; a
      // fifth would get no height.
      p.sky(sky.map((colour, i) => [HEIGHTS[i]!, colour]));
      // Zero or no stars skips the call.
      if (stars) p.stars(stars, 0.6);
      // This is the chapter's own painter, taken from the parameter, not the method around it, so
      // nothing calls itself. It paints over sky and stars.
      paint(p);
    },
  };
}
/**
 * Gives -1 for a ground that no chapter uses. Such a ground needs an entry in OWN, or PLACES fails
 * as soon as the module loads.
 */
const firstOn = (ground: string): number => CHAPTERS.findIndex((chapter) => chapter.ground === ground);

/** What a ground shows wherever it isn't part of a chapter: its own distance, or that of its first chapter. */
export const PLACES = Object.fromEntries(
  GROUNDS.map((ground) => [ground, OWN[ground] ?? placeOf(CHAPTERS[firstOn(ground)]!, firstOn(ground))]),
) as Record<Ground, Place>;
