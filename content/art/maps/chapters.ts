/** Each chapter of the campaign: the ground of its march and its fights, the air, and the distance. */
import type { Ground } from './grounds';
import type { Painting } from './Painting';
import { SHAPES, scatter } from './shapes';

/**
 * An entry has no name or key, so a chapter can be told apart only by its place in the list. The
 * ground will not do for that, since several chapters share one.
 */
export interface Chapter {
  ground: Ground;
  /** Colours of the distance, of the light, of the shade, and of edges lit from behind. */
  air: [fog: string, key: string, shade: string, rim: string];
  /** From the zenith down to the horizon. */
  sky: [string, string, string, string];
  /**
   * Where a chapter leaves this out, the reader gets undefined and not 0.
   */
  stars?: number;
  /** What stands beside the way on the chapter's map. */
  things: (keyof typeof SHAPES)[];
  /**
   * Adds the distance on top of whatever p already holds. The entries below draw neither sky nor
   * stars, so an opaque sky has to be in the painting first, or it would cover the rest. The work
   * is done on p; the result may be the end of a chain or undefined.
   */
  paint(p: Painting): unknown;
}

/**
 * These are pieces of SVG text: the paint methods use them by value, while things names them by
 * key.
 */
const { boulder, wheel, ship, shard, tent, wave, whale, tree, hall, seat, letter, clock, isle, gate, moon } = SHAPES;

/**
 * The hand-placed coordinates are written for a picture 2048 wide, with 1024 as its middle. Layers
 * go from far to near, so the order of the calls in each paint method is what gives depth.
 */
export const CHAPTERS: Chapter[] = [
  {
    // 晨港外环
    ground: 'deck',
    air: ['#7a6aa8', '#fff0dc', '#7c80c0', '#ffc88a'],
    sky: ['#1a2258', '#5a4a98', '#d88a98', '#ffd0a0'],
    stars: 160,
    things: ['ship', 'hall'],
    paint: (p) => {
      // The ring reaches 1.75 radii to each side, so it spans x from 210 to 630.
      p.mist('#ffd8a0', 1200, 440, 700, 110, 0.8).planet(420, 210, 120, ['#fff0d8', '#e8a898', '#6a4a90'], '#ffe0c0');
      // At this scale the lamp is about 314 high and its top stands near y 186. Both rows of
      // towers follow it, so they rise in front of its foot.
      p.lamp(1240, 500, 0.8, '#4a3f80', 0.5).city('#6a588e', 500, 150, 0.35).city('#453c72', 560, 170, 0.6);
    },
  },
  {
    // 碎石航道
    ground: 'rocks',
    air: ['#4a6a9c', '#f4f8ff', '#6a80b8', '#8ae0ff'],
    sky: ['#0c1436', '#1f3a70', '#3f6a9c', '#8ab4c8'],
    stars: 320,
    things: ['boulder', 'shard'],
    paint: (p) => {
      p.mist('#5aa0e0', 700, 330, 620, 110).mist('#a070d0', 1600, 250, 400, 100);
      // Depth comes from three passes in which the rocks get fewer, larger and darker. In reverse
      // order the small, distant ones would lie in front of the near ones.
      scatter(p, boulder, '#54709c', { count: 16, from: 150, to: 420, size: 0.6 });
      scatter(p, boulder, '#35507c', { count: 12, from: 220, to: 500, size: 1.3 });
      scatter(p, boulder, '#223660', { count: 8, from: 430, to: 560, size: 2.1 });
    },
  },
  {
    // 锈铁墓场
    ground: 'scrap',
    air: ['#a87a5a', '#ffecd0', '#8a6c80', '#ffb868'],
    sky: ['#2c2036', '#6a4448', '#b87850', '#f0b878'],
    things: ['wheel', 'hall', 'clock'],
    paint: (p) => {
      // With 320 as the base width, a cloud measures between 128 and 448 across.
      p.mist('#ffd08a', 900, 400, 600, 100, 0.7).clouds('#5a3c44', 18, 60, 320, 320);
      scatter(p, wheel, '#96644c', { count: 8, from: 400, to: 470, size: 1.3 });
      // Wheels and ridges alternate, so each ridge rises in front of the wheels painted just
      // before it.
      p.range('#805040', 480, 80, 70);
      scatter(p, wheel, '#5c3a38', { count: 7, from: 470, to: 540, size: 2 });
      p.range('#4c3034', 560, 60, 50);
    },
  },
  {
    // 梦海边境
    ground: 'dream',
    air: ['#9a8ae0', '#fff0fc', '#8a84d8', '#ffc0f0'],
    sky: ['#241c60', '#5a48b0', '#a888e0', '#f0c8f0'],
    stars: 260,
    things: ['moon', 'whale', 'boulder'],
    paint: (p) => {
      p.mist('#ff9ae0', 1400, 360, 560, 120).mist('#7ac0ff', 500, 300, 500, 120);
      // The moon is placed by hand and the mist repeats its centre, 1020 and 230, to glow over it.
      // The two have to be moved together.
      p.add(`<g transform="translate(1020 230) scale(2)" fill="#fff0c8">${moon}</g>`).mist(
        '#fff0c8',
        1020,
        230,
        200,
        150,
        0.5,
      );
      scatter(p, whale, '#7c6ad0', { count: 4, from: 250, to: 380, size: 0.8 });
      // The floors of the two banks lie at 496 and 568, so the farther one shows above the crests
      // of the nearer.
      p.cloudSea('#a898e8', 470, 130).cloudSea('#c4b0f0', 530, 190);
    },
  },
  {
    // 荧光温室
    ground: 'garden',
    air: ['#1f6a6a', '#f0ffe8', '#4f86a0', '#8affe0'],
    sky: ['#06222e', '#0f4a52', '#1f7068', '#2f9484'],
    things: ['tree', 'boulder'],
    paint: (p) => {
      p.mist('#5affd0', 700, 380, 620, 120, 0.5).mist('#b08aff', 1500, 260, 420, 120, 0.4);
      scatter(p, tree, '#1f7a70', { count: 16, from: 420, to: 470, size: 1.1 });
      scatter(p, tree, '#14565a', { count: 12, from: 490, to: 540, size: 1.7 });
      // Painted last, so the lights drift in front of both rows of trees.
      p.sparks('#e0ffc8', 180);
    },
  },
  {
    // 风暴航门
    ground: 'storm',
    air: ['#4a5a84', '#e8f0ff', '#6a6aa4', '#8adcff'],
    sky: ['#0e1228', '#28305a', '#4a5a8a', '#8a9cb8'],
    things: ['ship', 'wave'],
    paint: (p) => {
      p.clouds('#161c3c', 26, 20, 260, 420).clouds('#5a6a98', 20, 180, 380, 300);
      for (const x of [340, 1010, 1630]) {
        // The flag is read during painting, so a scene has to clear it before the call. For x =
        // 340 the bolt runs from (340, 60) through (370, 170) and (336, 176) to (388, 326).
        if (p.isStill)
          p.add(`<path d="M${x} 60 l30 110 l-34 6 l52 150" fill="none" stroke="#d8f4ff" stroke-width="6"/>`);
        // Centred at the height where the bolt bends. Without the bolt a weaker glow remains at
        // the same three places.
        p.mist('#9ae0ff', x, 170, 120, 140, p.isStill ? 0.6 : 0.25);
      }
      // The ships come after this ridge and before the next, so they stand between the two.
      p.range('#3c4870', 470, 70, 130);
      scatter(p, ship, '#262c50', { count: 6, from: 450, to: 520, size: 1.3 });
      p.range('#2c3458', 560, 40, 90);
    },
  },
  {
    // 熔炉星
    ground: 'forge',
    air: ['#7a2c2c', '#ffe6c8', '#8a5a80', '#ff9a4a'],
    sky: ['#1c0a1e', '#5a1c2c', '#d8502a', '#ffb04a'],
    things: ['shard', 'hall'],
    paint: (p) => {
      p.mist('#ff8a3a', 1100, 480, 700, 120, 0.7).planet(520, 170, 96, ['#ffd0a0', '#c8484a', '#3a1024']);
      // The clouds follow the planet and so can cross its disc. The far peaks can reach 450 - 190
      // - 95, that is y 165, which is up among those clouds.
      p.clouds('#3a1220', 22, 60, 330, 320).range('#8a2c2c', 450, 190, 130).range('#5a1c2a', 510, 120, 90);
      p.city('#38121e', 560, 150, 0.5, ['#ff9a3a', '#ffe07a']).sparks('#ffc06a', 150);
    },
  },
  {
    // 无声圣殿
    ground: 'shrine',
    air: ['#d88a86', '#fff0d4', '#a0789c', '#ffd08a'],
    sky: ['#2a2a66', '#8a4f98', '#f08a72', '#ffd49a'],
    stars: 100,
    things: ['isle', 'gate'],
    paint: (p) => {
      p.planet(980, 330, 112, ['#fffbe8', '#ffe8b0', '#ffd890']).clouds('#ffd0b0', 15, 180, 400);
      // Three ridges at 430, 500 and 570 carry the depth, with the isles painted between the first
      // two and the gates between the last two. Each ridge may cover only what was painted before
      // it.
      p.range('#b56a90', 430, 120, 96);
      scatter(p, isle, '#6a3f78', { count: 6, from: 220, to: 390, size: 1 });
      p.range('#7c4878', 500, 110, 72);
      scatter(p, gate, '#4c2e5c', { count: 5, from: 490, to: 510, size: 0.7 });
      p.range('#4c2e5c', 570, 60, 44);
    },
  },
  {
    // 镜面星环
    ground: 'mirror',
    air: ['#78a8dc', '#e4eefc', '#7c94d8', '#c0e0f8'],
    sky: ['#101c54', '#2c58a8', '#6aa4e0', '#d0ecfa'],
    stars: 300,
    things: ['shard'],
    paint: (p) => {
      // The curve starts and ends outside the picture, which hides its ends. It does not touch its
      // control point at -140: halfway along it reaches 420 / 2 - 140 / 2, that is y 140.
      p.add('<path d="M-40 420 Q1024 -140 2090 420" fill="none" stroke="#c8e8ff" stroke-width="26" opacity=".5"/>');
      // By the same sum this arc peaks at 185, which is 45 below the first, while their ends are
      // 40 apart, so the two run almost parallel.
      p.add('<path d="M-40 460 Q1024 -90 2090 460" fill="none" stroke="#a8b8ff" stroke-width="10" opacity=".6"/>');
      p.planet(1500, 260, 90, ['#ffffff', '#a8d0f8', '#5070c8']);
      scatter(p, shard, '#7aa8e0', { count: 16, from: 430, to: 470, size: 1.1 });
      scatter(p, shard, '#5a84cc', { count: 10, from: 500, to: 540, size: 1.8 });
    },
  },
  {
    // 深渊集市
    ground: 'market',
    air: ['#5a3a78', '#ffe8cc', '#7c5aa0', '#ffb070'],
    sky: ['#120a28', '#34204e', '#6a3c70', '#c8784c'],
    stars: 80,
    things: ['tent', 'seat'],
    paint: (p) => {
      p.mist('#ffa050', 1024, 470, 900, 100, 0.6).city('#4a2c60', 470, 160, 0.6, ['#ffc060', '#ff7ac0']);
      scatter(p, tent, '#7a3c64', { count: 14, from: 480, to: 510, size: 1 });
      scatter(p, tent, '#3a2248', { count: 10, from: 540, to: 570, size: 1.6 });
      // Starting at 300 instead of the default 60 keeps the lights in the lower part of the sky,
      // down to 560.
      p.sparks('#ffc870', 220, 300);
    },
  },
  {
    // 寂潮前线
    ground: 'front',
    air: ['#2c2850', '#dcd8ff', '#5a54a0', '#b08aff'],
    sky: ['#06060f', '#141430', '#2c2858', '#5a4a90'],
    stars: 60,
    things: ['wave', 'boulder'],
    paint: (p) => {
      p.mist('#8a5ae0', 1024, 420, 900, 90, 0.5);
      scatter(p, wave, '#3c3470', { count: 9, from: 390, to: 440, size: 1.3 });
      // Comes between the two rows of waves, so the farther ones lie behind the lamp and the
      // nearer ones can roll over its foot.
      p.lamp(420, 470, 0.5, '#1c1a3a', 0.35);
      scatter(p, wave, '#24204a', { count: 8, from: 460, to: 520, size: 2 });
    },
  },
  {
    // 长灯塔
    ground: 'tower',
    air: ['#7fb4c4', '#fff6e0', '#6a8cb0', '#c8fff4'],
    sky: ['#123058', '#3a7c9c', '#b4d8cc', '#e8f0d8'],
    stars: 140,
    things: ['hall', 'isle'],
    paint: (p) => {
      p.mist('#fff0c0', 1024, 470, 700, 110, 0.7).clouds('#f0fff8', 14, 200, 420, 260);
      // Place and scale of each lamp: the outer two are larger than the inner two, and the middle
      // stays free for the great lamp that follows.
      for (const [x, s] of [
        [180, 0.62],
        [600, 0.45],
        [1440, 0.5],
        [1840, 0.66],
      ] as const)
        p.lamp(x, 480, s, '#3f7488', 0.45);
      // The order matters: the first sea rises over the feet of the four small lamps, the great
      // lamp stands in front of that sea, and the second sea then comes up over its foot in turn.
      p.cloudSea('#9cc8cc', 480, 150).lamp(1024, 560, 0.98, '#2c5a72', 0.55).cloudSea('#cfe6de', 560, 240);
    },
  },
  {
    // 余烬灯廊
    ground: 'forge',
    air: ['#8a4a44', '#ffe0b8', '#8a6078', '#ffb060'],
    sky: ['#1e1228', '#5a2c40', '#b85a40', '#ffb068'],
    things: ['hall', 'ship'],
    paint: (p) => {
      p.mist('#ff9a4a', 1024, 460, 900, 90, 0.6).clouds('#4a2434', 16, 80, 330, 300);
      // Seven lamps from x 150 to 1890, with their feet at 500 and 480 by turns and scales of
      // 0.42, 0.5 and 0.58. Those at i = 0, 3 and 6 have beams; the others pass 0, for which lamp
      // leaves the beams out.
      for (let i = 0; i < 7; i++)
        p.lamp(150 + i * 290, 500 - (i % 2) * 20, 0.42 + (i % 3) * 0.08, '#54283a', i % 3 ? 0 : 0.5);
      p.range('#3c1c2c', 560, 50, 70).sparks('#ffb868', 160);
    },
  },
  {
    // 逆光群岛
    ground: 'shrine',
    air: ['#e8b070', '#fff4d8', '#a88aa8', '#fff0b0'],
    sky: ['#3a6aa8', '#88b0c8', '#ffd890', '#fff4c8'],
    things: ['isle', 'tree'],
    paint: (p) => {
      // The mist shares the planet's centre and comes after it, so its light lies over the disc as
      // well as around it.
      p.planet(1024, 350, 150, ['#ffffff', '#fff8d8', '#ffe8a0']).mist('#fff4c0', 1024, 350, 700, 160, 0.8);
      scatter(p, isle, '#a87868', { count: 7, from: 240, to: 400, size: 0.8 });
      scatter(p, isle, '#7a5460', { count: 5, from: 330, to: 450, size: 1.5 });
      p.cloudSea('#f0c898', 550, 170);
    },
  },
  {
    // 漂流邮局
    ground: 'deck',
    air: ['#6aa0a8', '#fff8e4', '#6c8ca8', '#ffe0a0'],
    sky: ['#163a58', '#3c7c90', '#8ac0b8', '#f4e4b8'],
    stars: 80,
    things: ['letter', 'hall'],
    paint: (p) => {
      p.clouds('#e0f0e0', 14, 160, 380, 260);
      // The small letters go behind the far towers and the larger ones between the far and near
      // towers, so the swarm seems to pass through the city.
      scatter(p, letter, '#f8ecd0', { count: 46, from: 90, to: 440, size: 0.36 });
      p.city('#4c8490', 490, 130, 0.35, ['#ffe8a0', '#ffb060']);
      scatter(p, letter, '#fff8e4', { count: 16, from: 200, to: 460, size: 0.8 });
      p.city('#2f5c70', 560, 150, 0.5, ['#ffe8a0', '#ffb060']);
    },
  },
  {
    // 水晶回声谷
    ground: 'mirror',
    air: ['#a87ac8', '#fff0ff', '#8c7cd0', '#a0fff0'],
    sky: ['#1e1248', '#54308c', '#b070c8', '#ffc8e0'],
    stars: 200,
    things: ['shard', 'boulder'],
    paint: (p) => {
      p.mist('#7affe8', 640, 380, 500, 110, 0.4);
      scatter(p, shard, '#9a68c8', { count: 18, from: 390, to: 450, size: 1.5 });
      scatter(p, shard, '#6c48a4', { count: 12, from: 470, to: 540, size: 2.4 });
    },
  },
  {
    // 睡着的城
    ground: 'dream',
    air: ['#5a6ab0', '#f0f0ff', '#6a74c0', '#ffe8b0'],
    sky: ['#0c1438', '#243470', '#4c60a8', '#98a4d8'],
    stars: 380,
    things: ['hall', 'moon'],
    paint: (p) => {
      p.add(`<g transform="translate(520 220) scale(2.4)" fill="#fff4d0">${moon}</g>`).mist(
        '#fff4d0',
        520,
        220,
        240,
        170,
        0.5,
      );
      // At 0.08 only about one try in twelve gives a lit window. The colour is listed twice
      // because city chooses between two entries; with a list of one, about three lit windows in
      // ten would get undefined as their fill.
      p.city('#4a5c9c', 480, 190, 0.08, ['#ffe8a0', '#ffe8a0']).cloudSea('#7080c0', 510, 110);
      p.city('#2c3a74', 560, 170, 0.05, ['#ffe8a0', '#ffe8a0']);
    },
  },
  {
    // 万钟机坊
    ground: 'scrap',
    air: ['#b8945a', '#fff4d8', '#907c80', '#ffe08a'],
    sky: ['#2c2438', '#7a5c50', '#c89c5c', '#f8dc98'],
    things: ['clock', 'wheel'],
    paint: (p) => {
      p.mist('#ffe8a8', 1100, 420, 700, 120, 0.7);
      // Clocks and towers take turns, so each row of towers rises in front of the clocks painted
      // just before it.
      scatter(p, clock, '#a87c4c', { count: 9, from: 210, to: 380, size: 1 });
      p.city('#8a6448', 480, 190, 0.3, ['#ffe8a0', '#ffc060']);
      scatter(p, clock, '#6c4c40', { count: 6, from: 380, to: 450, size: 1.6 });
      p.city('#543a38', 560, 140, 0.4, ['#ffe8a0', '#ffc060']);
    },
  },
  {
    // 云上牧场
    ground: 'garden',
    air: ['#a8d4f0', '#fffce8', '#7ca0c8', '#ffffff'],
    sky: ['#2c6ac0', '#68a8e8', '#b8e0f8', '#f8fff0'],
    things: ['tree', 'isle'],
    paint: (p) => {
      p.mist('#fffbe0', 1500, 200, 300, 200, 0.8).clouds('#ffffff', 26, 80, 360, 300);
      scatter(p, isle, '#7cb08c', { count: 4, from: 250, to: 380, size: 0.9 });
      p.cloudSea('#d8ecf8', 470, 170);
      // Comes after the sea at 470 and before the one at 560, so the trees stand in front of the
      // far clouds and rise out of the near ones.
      scatter(p, tree, '#68a07c', { count: 9, from: 500, to: 520, size: 0.9 });
      p.cloudSea('#f0faff', 560, 230);
    },
  },
  {
    // 双月渡口
    ground: 'storm',
    air: ['#3c6a80', '#eafcff', '#5c80a8', '#a8f0e0'],
    sky: ['#081a30', '#14405c', '#2c7080', '#7cb8ac'],
    stars: 280,
    things: ['ship', 'tree'],
    paint: (p) => {
      p.planet(560, 200, 110, ['#fffbe8', '#ffe8b8', '#b89878']).planet(1450, 270, 74, [
        '#f0ffff',
        '#9ae0e8',
        '#3c7a9c',
      ]);
      p.range('#2c5c70', 480, 60, 140);
      scatter(p, ship, '#1c4054', { count: 4, from: 480, to: 510, size: 1 });
      // Dashes of 70 and gaps of 50 repeat after 120 units, about 17 times across the picture.
      p.add('<path d="M0 540 H2048" stroke="#bff4e8" stroke-width="5" stroke-dasharray="70 50" opacity=".5"/>');
    },
  },
  {
    // 遗忘剧场
    ground: 'arena',
    air: ['#5a2c4c', '#fff0dc', '#84588c', '#ffb080'],
    sky: ['#180818', '#4c1430', '#8c2c48', '#e07850'],
    things: ['seat', 'tent'],
    paint: (p) => {
      // The folds stand 256 apart, so nine of them cover 0 to 2048, with the first and last
      // hanging partly outside. Each is 250 wide at the top and 210 at the hem, which leaves a gap
      // of 6 between neighbours at the top.
      for (let i = 0; i < 9; i++)
        p.add(
          `<path d="M${i * 256 - 130} 0 Q${i * 256 - 60} 300 ${i * 256 - 110} 560 H${i * 256 + 100} Q${i * 256 + 60} 280 ${i * 256 + 120} 0 Z" fill="${i % 2 ? '#7c2038' : '#96283e'}"/>`,
        );
      // Laid over the curtains but before the seats, so it lights the cloth while the seats stay
      // dark against it.
      p.mist('#ffd090', 1024, 420, 500, 160, 0.7);
      scatter(p, seat, '#4c1830', { count: 22, from: 470, to: 490, size: 0.7 });
      scatter(p, seat, '#301024', { count: 16, from: 540, to: 560, size: 1.05 });
    },
  },
  {
    // 黑潮鲸路
    ground: 'front',
    air: ['#1c3c5c', '#dcf4ff', '#44689c', '#5ae0f0'],
    sky: ['#030a18', '#0a2440', '#164868', '#3c8498'],
    stars: 140,
    things: ['whale', 'wave'],
    paint: (p) => {
      p.mist('#3cc0e0', 800, 380, 700, 110, 0.4);
      scatter(p, whale, '#1e5070', { count: 5, from: 190, to: 380, size: 1.5 });
      scatter(p, wave, '#123850', { count: 10, from: 450, to: 510, size: 1.6 });
      p.sparks('#8af0ff', 140);
    },
  },
  {
    // 沉默图书馆
    ground: 'shrine',
    air: ['#7a7060', '#fff4dc', '#7c7c9c', '#ffe09a'],
    sky: ['#1c1c30', '#3c3c50', '#786c60', '#d8c08c'],
    things: ['hall', 'seat'],
    paint: (p) => {
      p.mist('#ffe8a8', 1024, 400, 700, 140, 0.6);
      scatter(p, hall, '#686058', { count: 14, from: 430, to: 450, size: 1.5 });
      scatter(p, hall, '#484450', { count: 10, from: 510, to: 530, size: 2.2 });
      p.sparks('#ffe8b0', 120);
    },
  },
  {
    // 烈日演武场
    ground: 'arena',
    air: ['#e8b878', '#fffbe8', '#a88c98', '#ffffff'],
    sky: ['#2c78c8', '#80b8e0', '#f0dca8', '#fff4d0'],
    things: ['tent', 'gate'],
    paint: (p) => {
      p.planet(1100, 190, 90, ['#ffffff', '#fffbe0', '#ffe890']).mist('#fff8d0', 1100, 190, 420, 260, 0.8);
      // The wall's top is slightly arched: the control point at 370 lifts its middle to 450 / 2 +
      // 370 / 2, that is y 410, against 450 at the sides.
      p.range('#c89468', 450, 80, 130).add('<path d="M0 640 V450 Q1024 370 2048 450 V640 Z" fill="#a87454"/>');
      // Twelve poles stand 175 apart, from x 70 to 1995, and each pennant starts 8 further right,
      // at the edge of its pole. Their feet at 470 are below the top of the wall, so they have to
      // be painted after it.
      for (let i = 0; i < 12; i++)
        p.add(
          `<path d="M${70 + i * 175} 470 V300 h8 V470 Z" fill="#6c4844"/><path d="M${78 + i * 175} 304 l70 14 l-70 40 Z" fill="${i % 2 ? '#d8483c' : '#3c78c8'}"/>`,
        );
    },
  },
  {
    // 倒悬花园
    ground: 'garden',
    air: ['#c888a8', '#fff4f0', '#a07cb0', '#c8ffb0'],
    sky: ['#3c2c6c', '#8c58a0', '#e898b0', '#ffe0c8'],
    things: ['tree', 'shard'],
    // The minus sign in the scale mirrors each tree top to bottom about its own origin. Heights
    // repeat after four trees, sizes after three and colours after two, so the same combination
    // returns only after twelve.
    paint: (p) => {
      // what grows here grows downwards
      for (let i = 0; i < 15; i++)
        p.add(
          `<g transform="translate(${(40 + i * 140).toFixed(0)} ${(60 + (i % 4) * 28).toFixed(0)}) scale(${1.2 + (i % 3) * 0.4} -${1.2 + (i % 3) * 0.4})" fill="${i % 2 ? '#7c4c90' : '#68407c'}">${tree}</g>`,
        );
      p.clouds('#ffe8f0', 14, 260, 420, 260);
      scatter(p, isle, '#a0648c', { count: 5, from: 330, to: 440, size: 1 });
      p.sparks('#ffd8f0', 160);
    },
  },
  {
    // 星尘矿脉
    ground: 'rocks',
    air: ['#5c3c6c', '#fff0e0', '#806ca8', '#ffd060'],
    sky: ['#100a20', '#2c1c48', '#5c3c70', '#c8788c'],
    stars: 420,
    things: ['shard', 'boulder'],
    paint: (p) => {
      // Two thin bands that cross the whole picture: mist widens the half width of 1000 to 1500,
      // which is past both edges, and the half height of 60 to 108.
      p.mist('#ffc850', 1024, 300, 1000, 60, 0.6).mist('#ff80c0', 1024, 340, 1000, 80, 0.3);
      p.range('#54366c', 450, 130, 90);
      scatter(p, shard, '#e8b858', { count: 12, from: 450, to: 480, size: 0.55 });
      p.range('#34204c', 540, 100, 70).sparks('#ffe090', 240);
    },
  },
  {
    // 空椅子王庭
    ground: 'shrine',
    air: ['#3c5880', '#fff8e8', '#6478a8', '#ffdc90'],
    sky: ['#0c1630', '#1c3460', '#3c6490', '#c0c0a8'],
    stars: 200,
    things: ['seat', 'hall', 'gate'],
    paint: (p) => {
      p.mist('#ffe8b0', 1024, 360, 460, 170, 0.6);
      scatter(p, hall, '#30507c', { count: 12, from: 440, to: 460, size: 1.7 });
      // This one seat is placed by hand in the middle, after the halls and before the gates, so it
      // stands between the two rows.
      p.add(`<g transform="translate(1024 470) scale(2.6)" fill="#1c3054">${seat}</g>`);
      scatter(p, gate, '#203a64', { count: 6, from: 520, to: 540, size: 0.9 });
    },
  },
  {
    // 最后的集市
    ground: 'market',
    air: ['#e09a78', '#fff4e0', '#a07c9c', '#fff0a0'],
    sky: ['#38407c', '#9c6c98', '#f0a080', '#ffe0a8'],
    stars: 40,
    things: ['tent', 'ship'],
    paint: (p) => {
      p.planet(1300, 390, 90, ['#fffbe0', '#ffe8a0', '#ffc880']).clouds('#ffd8c0', 14, 160, 360, 260);
      scatter(p, tent, '#b06c74', { count: 10, from: 460, to: 480, size: 1 });
      // Comes between the two rows of tents, so the nearer ones can cover its foot.
      p.lamp(640, 500, 0.6, '#7c4c68', 0.4);
      scatter(p, tent, '#70445c', { count: 7, from: 540, to: 560, size: 1.7 });
    },
  },
  {
    // 寂潮之心
    ground: 'front',
    air: ['#4c1c44', '#ffe8f4', '#74488c', '#ff7ab0'],
    sky: ['#08040e', '#240c28', '#541c48', '#b04470'],
    things: ['wave', 'shard'],
    paint: (p) => {
      // The planet covers the middle of the mist, which remains as a glow around it. Its dark
      // colour is also the second colour of the sky, so the two should be changed together.
      p.mist('#ff5a9a', 1024, 300, 420, 180, 0.7).planet(1024, 290, 130, ['#ffe0f0', '#c8487c', '#240c28'], '#ff9ac8');
      scatter(p, wave, '#481c44', { count: 9, from: 400, to: 450, size: 1.7 });
      scatter(p, wave, '#2c1030', { count: 8, from: 490, to: 540, size: 2.5 });
    },
  },
  {
    // 黎明海
    ground: 'home',
    air: ['#f0b8a0', '#e8dcd0', '#8c84b8', '#ffffff'],
    sky: ['#4c6cc0', '#a8a8e0', '#ffc8b0', '#fff0c8'],
    things: ['ship', 'isle'],
    paint: (p) => {
      p.planet(1024, 430, 120, ['#ffffff', '#fff4d0', '#ffdc98']).clouds('#fff0e8', 22, 150, 390, 320);
      // The lamps shrink from a scale of 0.58 at both ends to 0.3 at i = 4, whose x of 1030 is
      // close to the planet at 1024, so the row seems to recede towards the light.
      for (let i = 0; i < 9; i++) p.lamp(90 + i * 235, 520, 0.3 + Math.abs(i - 4) * 0.07, '#a07c9c', 0.4);
      // The crests can rise to about y 489, above the lamps' feet at 520, so this bank has to come
      // after them.
      p.cloudSea('#ffdcc8', 540, 150);
    },
  },
  {
    // 雾中航标
    ground: 'rocks',
    air: ['#b8c8cc', '#ffffff', '#8ca4b8', '#ffe8c0'],
    sky: ['#7c98a8', '#a0b8c0', '#c4d4d4', '#e4ece4'],
    things: ['boulder', 'ship'],
    paint: (p) => {
      // The broad clouds go in first here, so the rocks and the lamp stand out in front of them;
      // the sea at the end then closes over the lamp's foot.
      p.clouds('#ffffff', 26, 100, 480, 420);
      scatter(p, boulder, '#9cb0b8', { count: 10, from: 300, to: 470, size: 1.4 });
      p.lamp(1240, 520, 0.5, '#8ca0ac', 0.5).cloudSea('#d0dcdc', 520, 170);
    },
  },
];
