/*
 * Draws lesson pages as chalk symbols, three scenes to a page, without any words. The short
 * helpers each return one plain Chalk record, LESSONS groups those records by lesson and scene,
 * and `lesson` wraps three groups in their frames to give a Recipe. Coordinates count over the
 * whole page and not from the top of a frame, so a symbol must be placed within the band of the
 * scene it belongs to. The loop at the end numbers the lessons by their position.
 */
import type { Chalk, Recipe, Scene } from '../../recipes/Recipe';
import type { Pictures } from '../Picture';

/**
 * Measured from the page's top left corner, with y growing downwards; the page is 560 wide and 781
 * high.
 */
type Spot = [x: number, y: number];
/**
 * The base of the other symbol helpers. Left out, colour is white and the symbol stands upright; a
 * turn of 86, as for the three red figures in the healing lesson, lays it almost flat on its side.
 */
const it = (draw: string, at: Spot, size: number, colour: Chalk['colour'] = 'white', turn = 0): Chalk => ({
  draw,
  at,
  size,
  colour,
  turn,
});
/**
 * Points from `at` to `to`, so swapping the two reverses what the scene says. In the lesson on
 * races five yellow arrows form a closed ring: anchor, eye, gears, gate, horns and back to the
 * anchor. Red is the default, and is what the blows in the first lesson use.
 */
const arrow = (at: Spot, to: Spot, colour: Chalk['colour'] = 'red'): Chalk => ({ draw: 'arrow', at, to, colour });
/**
 * At 72 a tile is larger than the symbols set on the same spot, leaving a border of 9 around a
 * shield of 54 and of 11 around a shot of 50. It is listed ahead of its symbol in each pair.
 */
const tile = (at: Spot, colour: Chalk['colour']): Chalk => it('tile', at, 72, colour);
/**
 * Bars are stacked into a column that shows strength. In the third lesson those of size 28 start
 * at y = 92 and climb by 26, to 66 and 40, so they overlap a little and read as one pile. Two
 * figures get two bars and three get three; five of one colour get five, but five of mixed colours
 * only four.
 */
const bar = (x: number, y: number, size: number, colour: Chalk['colour']): Chalk =>
  it('plain-square', [x, y], size, colour);

/**
 * A frame is its top edge and its height, so this one covers y from 18 to 256. Symbols of the
 * first scene keep their centres inside that range.
 */
const TOP: Scene['frame'] = [18, 238];
/**
 * Covers 284 to 512, leaving a gap of 28 below the first frame. Moving a frame does not move its
 * symbols, whose y values would have to be shifted as well.
 */
const HALF: Scene['frame'] = [284, 228];
/**
 * Covers 540 to 764, again 28 below the frame before it, and ends 17 short of the page's foot at
 * 781.
 */
const LOW: Scene['frame'] = [540, 224];

/** Three scenes a lesson, from top to bottom. */
const LESSONS: [Chalk[], Chalk[], Chalk[]][] = [
  // front row and back row
  [
    [
      ...(
        [
          [212, 92],
          [212, 184],
        ] as Spot[]
      ).flatMap((at) => [tile(at, 'blue'), it('checked-shield', at, 54, 'blue')]),
      ...(
        [
          [96, 62],
          [96, 138],
          [96, 214],
        ] as Spot[]
      ).flatMap((at) => [tile(at, 'green'), it('high-shot', at, 50, 'green')]),
      arrow([420, 110], [268, 98]),
      arrow([420, 172], [268, 180]),
      it('imp-laugh', [476, 138], 104, 'red'),
    ],
    [
      it('checked-shield', [268, 402], 150, 'blue'),
      it('high-shot', [108, 414], 104, 'green'),
      it('hearts', [108, 328], 58, 'yellow'),
      arrow([510, 342], [356, 364]),
      arrow([516, 400], [362, 402]),
      arrow([510, 458], [356, 438]),
    ],
    [
      it('checked-shield', [92, 654], 106, 'blue'),
      it('high-shot', [236, 684], 112, 'green', 78),
      it('broken-heart', [244, 598], 66, 'red'),
      arrow([400, 640], [312, 668]),
      it('imp-laugh', [470, 652], 118, 'red'),
    ],
  ],
  // each race beats the next
  [
    [
      it('anchor', [280, 62], 66, 'blue'),
      it('all-seeing-eye', [430, 118], 66, 'white'),
      it('gears', [372, 214], 66, 'green'),
      it('temple-gate', [188, 214], 66, 'yellow'),
      it('bull-horns', [130, 118], 66, 'red'),
      arrow([326, 66], [398, 92], 'yellow'),
      arrow([430, 158], [406, 190], 'yellow'),
      arrow([332, 222], [230, 222], 'yellow'),
      arrow([156, 194], [132, 160], 'yellow'),
      arrow([164, 92], [236, 64], 'yellow'),
    ],
    [
      it('anchor', [110, 398], 112, 'blue'),
      it('all-seeing-eye', [452, 398], 104, 'white'),
      arrow([186, 380], [372, 380], 'yellow'),
      it('bright-explosion', [372, 350], 118, 'yellow'),
    ],
    [
      it('anchor', [110, 652], 112, 'blue'),
      it('gears', [452, 652], 104, 'green'),
      arrow([186, 640], [372, 640], 'white'),
      it('bright-explosion', [372, 620], 54, 'white'),
    ],
  ],
  // the more of one race, the stronger
  [
    [
      ...[0, 1].map((i) => it('person', [80 + i * 62, 176], 96, 'blue')),
      ...[0, 1, 2].map((i) => it('person', [286 + i * 58, 176], 96, 'blue')),
      ...[0, 1].map((i) => bar(110, 92 - i * 26, 28, 'yellow')),
      ...[0, 1, 2].map((i) => bar(344, 92 - i * 26, 28, 'yellow')),
    ],
    [
      ...[0, 1, 2, 3, 4].map((i) => it('person', [92 + i * 68, 438], 110, 'blue')),
      ...[0, 1, 2, 3, 4].map((i) => bar(478, 480 - i * 38, 40, 'yellow')),
    ],
    [
      ...(['blue', 'white', 'green', 'yellow', 'red'] as const).map((c, i) => it('person', [92 + i * 68, 676], 110, c)),
      ...[0, 1, 2, 3].map((i) => bar(478, 724 - i * 38, 40, 'yellow')),
    ],
  ],
  // when to heal
  [
    [
      ...[0, 1, 2].map((i) => it('person', [260 + i * 92, 170], 108, 'blue')),
      it('heart-beats', [260, 72], 56, 'green'),
      it('half-heart', [352, 72], 56, 'yellow'),
      it('broken-heart', [444, 72], 56, 'red'),
      it('person', [92, 170], 108, 'green'),
    ],
    [
      it('health-normal', [108, 398], 122, 'green'),
      arrow([184, 392], [360, 392], 'green'),
      it('person', [440, 420], 130, 'blue'),
      it('hearts', [440, 328], 58, 'green'),
    ],
    [0, 1, 2].map((i) => it('person', [120 + i * 150, 674], 120, 'red', 86)),
  ],
  // who strikes first
  [
    [
      it('stopwatch', [120, 138], 118, 'green'),
      it('sprint', [300, 142], 140, 'green'),
      arrow([378, 138], [496, 138], 'yellow'),
    ],
    [
      it('hourglass', [120, 400], 112, 'red'),
      it('cannon', [330, 410], 150, 'red'),
      ...[0, 1, 2].map((i) => it('plain-circle', [432 + i * 34, 350], 22, 'white')),
    ],
    [
      it('sprint', [130, 654], 132, 'green'),
      it('crossed-swords', [286, 640], 92, 'yellow'),
      it('cannon', [442, 670], 132, 'red', 24),
    ],
  ],
  // frozen, and freed
  [
    [
      it('ice-cube', [180, 140], 176, 'blue'),
      it('person', [180, 140], 92, 'white'),
      it('crossed-swords', [420, 130], 104, 'white'),
      it('cross-mark', [420, 130], 128, 'red'),
    ],
    [
      it('ringing-bell', [116, 396], 124, 'yellow'),
      arrow([192, 390], [316, 390], 'yellow'),
      it('ice-cube', [420, 396], 156, 'blue'),
    ],
    [
      it('person', [130, 660], 124, 'white'),
      it('person', [246, 660], 124, 'green'),
      arrow([320, 620], [476, 620], 'yellow'),
      arrow([320, 694], [476, 694], 'yellow'),
    ],
  ],
  // a long fight
  [
    [
      it('hourglass', [280, 136], 154, 'white'),
      it('hearts', [110, 136], 104, 'red'),
      it('hearts', [450, 136], 104, 'green'),
    ],
    [
      it('poison-bottle', [96, 398], 100, 'green'),
      it('flame', [200, 398], 100, 'red'),
      arrow([262, 396], [360, 396]),
      it('half-heart', [440, 396], 120, 'red'),
    ],
    [
      it('crossed-swords', [116, 652], 110, 'white'),
      arrow([190, 650], [322, 650], 'green'),
      it('heart-plus', [424, 650], 126, 'green'),
    ],
  ],
  // over the wall
  [
    [
      ...([74, 140, 206] as const).map((y) => it('checked-shield', [220, y], 70, 'blue')),
      it('health-normal', [420, 92], 76, 'green'),
      it('high-shot', [420, 190], 76, 'red'),
    ],
    [
      it('checked-shield', [280, 420], 134, 'blue'),
      it('ninja-heroic-stance', [92, 400], 120, 'white'),
      arrow([150, 344], [430, 348], 'yellow'),
      it('health-normal', [462, 424], 88, 'green'),
    ],
    [
      it('ninja-heroic-stance', [180, 652], 140, 'white'),
      it('crossed-swords', [310, 632], 80, 'yellow'),
      it('health-normal', [440, 676], 96, 'green', 40),
    ],
  ],
];

/**
 * The order of the three lists is their order down the page. The tuple type makes a lesson with
 * two or four scenes fail to compile, which matters because there is a frame for exactly three.
 */
const lesson = ([high, half, low]: [Chalk[], Chalk[], Chalk[]]): Recipe => ({
  size: [560, 781],
  lesson: [
    { frame: TOP, things: high },
    { frame: HALF, things: half },
    { frame: LOW, things: low },
  ],
});

/**
 * Holds the closing page from the start, as it has a name and not a number. Its four caps stand at
 * x = 96, 218, 340 and 462, step between y = 100 and 166 in turn, and tilt from -30 to 36 in steps
 * of 22.
 */
const list: Pictures = {
  // caps in the air, and a certificate
  'Training/typeOver.png': lesson([
    [
      ...[0, 1, 2, 3].map((i) =>
        it(
          'graduate-cap',
          [96 + i * 122, 100 + (i % 2) * 66],
          92,
          (['yellow', 'white', 'blue', 'green'] as const)[i],
          i * 22 - 30,
        ),
      ),
    ],
    [it('person', [170, 408], 156, 'blue'), it('lantern-flame', [390, 414], 132, 'yellow')],
    [it('diploma', [280, 652], 190, 'white'), it('laurels', [280, 652], 60, 'yellow')],
  ]),
};
// Adds type1 to type8. The numbers come from positions in LESSONS, so a new lesson belongs at the
// end unless the later pictures are meant to change their numbers.
for (const [i, scenes] of LESSONS.entries()) list[`Training/type${i + 1}.png`] = lesson(scenes);
export default list;
