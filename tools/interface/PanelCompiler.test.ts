/*
 * Compiles short panel sources and compares the descriptions that come out: places and growth,
 * pivots, pages, picture variants, movements, lists and first words. `compile` puts its source
 * into a package `Shop` and takes the item `Main` from it, so each source needs a component of
 * that name. Each call makes a new `Panels`, so no test depends on the sources of another.
 */
import { expect, test } from 'vitest';
import type { ComponentDescription } from '#engine/interface/packageFormat';
import { Panels } from './Panels';

const compile = (source: string): ComponentDescription =>
  new Panels(new Map([['Shop', source]])).packages[0]!.items.Main as ComponentDescription;

test('parts keep to the edges at which they stand when the screen grows', () => {
  const { kids } = compile(`Main module
  graph 40x40 @10,20
  graph 40x40 @-10,-20
  graph 40x40 @c,c
  graph fill=5
  col 300x @0,100
    graph 300x50
    graph 300x30`);
  // A module is 720x1280, so `@-10,-20` puts a 40x40 part at 720-10-40 = 670 and 1280-20-40 =
  // 1220. `r` tells how much x, width, y and height grow per unit of the screen. The column itself
  // is gone; its graphs carry its y of 100.
  expect(kids.map(({ b, r }) => [b, r])).toEqual([
    [[10, 20, 40, 40], undefined],
    [
      [670, 1220, 40, 40],
      [1, 0, 1, 0],
    ],
    [
      [340, 620, 40, 40],
      [0.5, 0, 0.5, 0],
    ],
    [
      [5, 5, 710, 1270],
      [0, 1, 0, 1],
    ],
    [[0, 100, 300, 50], undefined],
    [[0, 150, 300, 30], undefined],
  ]);
});

test('a longer number at the end of a line stays within it', () => {
  const { kids } = compile(`Main comp 200x40 row
  txt_name grow "攻击"
  txt_value "12"`);
  // With the pivot at its right edge, the text has its x at 200, the width of the component, and
  // longer words reach further to the left.
  expect(kids[1]!.b[0]).toBe(200);
  expect(kids[1]!.p!.pivot).toBe('1,0,1');
});

test('what stands in the middle or at the far side stays there when its words change', () => {
  const { kids } = compile(`Main comp 200x90
  row @c,0 gap=4
    img #pip
    txt_power "12"
  row @-8,30 gap=4
    img #pip
    txt_price "12"
  row center @0,60 200x30
    txt_count "3/20"`);
  expect(kids.map(({ flow }) => flow?.[2])).toEqual([0.5, 1, 0.5]);
  // The row already keeps its parts centred, so a text in it must not get a pivot as well.
  expect(kids[2]!.kids![0]!.p!.pivot).toBeUndefined();
});

test('pages decide what shows and what differs; repeated lines count', () => {
  const { c, kids } = compile(`Main comp 100x100
  ctrl c_star 0..3
  txt_name "{lv=5}级" ?c_star=2,3
    | c_star=3 color=gold
  img #star1 @0,0 ?c_star={n}..3 *1..2`);
  expect(c).toEqual([['c_star', ['0', '1', '2', '3']]]);
  // `*1..2` makes the picture twice, with 1 and then 2 for `{n}`, so the ranges are 1..3 and 2..3.
  expect(kids.map(({ on }) => on)).toEqual([[['c_star', [2, 3]]], [['c_star', [1, 2, 3]]], [['c_star', [2, 3]]]]);
  expect(kids[0]!.st).toEqual([['c_star', { 3: { color: '#ffc857' } }]]);
});

test('icons are drawn for the size at which they show, soft lights and stretched grounds once', () => {
  const { kids } = compile(`Main comp 400x400
  img #gold/trophy 24x24
  img #gold/trophy
  img #gold/trophy 150x150
  img #halo 400x400
  img #plate 300x300`);
  const names = kids.map(({ p }) => String(p!.url).replace(/.*\?\//, ''));
  expect(names).toEqual(['gold/trophy@0.5', 'gold/trophy', 'gold/trophy@4', 'halo', 'plate']);
});

test('what a movement turns or scales does so around its middle', () => {
  const { kids, tr } = compile(`Main comp 100x100
  img_rays #rays 100x100
  img_glow #glow 100x100
  ~ always
    img_rays rotation 0>360 4000
    img_glow alpha .4>1 900 pulse +100`);
  expect(kids.map(({ p }) => p!.pivot)).toEqual(['.5,.5', undefined]);
  expect(tr!.always![1]).toEqual({
    target: 'img_glow',
    prop: 'alpha',
    from: 0.4,
    to: 1,
    ms: 900,
    ease: 'pulse',
    delay: 100,
  });
});

test('a list has the rows that its layout gives it; samples are for previews', () => {
  const { kids } = compile(`Main comp 400x400
  list_star row static gap=4 item=Star rows=5
  list_item item=Star sample=3
  list_tab item=Star rows="初级|高级"
Star item 20x20`);
  expect(kids.map(({ s, own }) => [s, own])).toEqual([
    [5, true],
    [3, undefined],
    [2, ['初级', '高级']],
  ]);
  // Five rows of 20 with four gaps of 4 are 5*20 + 4*4 = 116 wide.
  expect(kids[0]!.b).toEqual([0, 0, 116, 20]);
});

test('the game shows no samples: words of named texts, variables and marked parts wait for code', () => {
  const { kids } = compile(`Main comp 200x200
  text "积分"
  txt_name "云海听风"
  txt_level "{lv=58}级"
  txt_none hidden "暂无排名"
  txt_hint own "点击空白处关闭"
  row_own:Row sample
Row item 20x20`);
  // `p.text` is what the game begins with, `eg` what a preview shows in its place.
  expect(kids.map(({ p, eg }) => [p!.text, eg])).toEqual([
    ['积分', undefined],
    ['', '云海听风'],
    ['{lv=}级', '{lv=58}级'],
    ['暂无排名', undefined],
    ['点击空白处关闭', undefined],
    [undefined, true],
  ]);
  expect(kids.at(-1)!.p!.visible).toBe(false);
});
