/*
 * Checks what comes out of building package descriptions: the order in which parts, class hook and
 * the owner's texts arrive, how pages, groups and growth act on parts, how clicks travel and how
 * clips run. The panel tests share the Panels package, which is registered once when the module
 * loads, and build their own objects from it. Clicks and time are driven by hand through `stage`
 * and `timer`.
 */
import { expect, test } from 'vitest';
import { stage } from '../stage/Stage';
import { timer } from '../stage/Timer';
import { buildObject } from './buildObject';
import type { Controller } from './Controller';
import type { GButton } from './GButton';
import { GComponent } from './GComponent';
import type { GGroup } from './GGroup';
import type { GMovieClip } from './GMovieClip';
import { root } from './GRoot';
import type { GTextField } from './GTextField';
import { PackageShelf } from './PackageShelf';
import type { ChildDescription, ClipDescription } from './packageFormat';
import { testPackage } from './testPackage';
import { UIObjectFactory } from './UIObjectFactory';

const text = (n: string, words: string, more: Partial<ChildDescription> = {}): ChildDescription => ({
  k: 'text',
  n,
  b: [0, 0, 100, 20],
  p: { text: words },
  ...more,
});

testPackage('Panels', {
  Card: {
    w: 200,
    h: 100,
    c: [['c_state', ['open', 'locked', 'done']]],
    kids: [
      text('title', '{lv=1}级', {
        st: [['c_state', { 1: { color: '#ff0000' } }]],
      }),
      { k: 'group', n: 'group_price', b: [0, 50, 100, 20], kids: [text('txt_price', '60')], on: [['c_state', [0]]] },
      { k: 'graph', n: 'ground', b: [0, 0, 200, 100], r: [0, 1, 0, 0.5] },
    ],
  },
  Screen: {
    w: 400,
    h: 400,
    kids: [
      { k: 'comp', n: 'card', u: 'ui://Panels/Card', b: [50, 50, 200, 100], p: { title: 'mine' } },
      { k: 'button', n: 'btn_ok', b: [0, 300, 100, 60], kids: [text('title', 'OK', { b: [10, 10, 80, 40] })] },
    ],
  },
});

/**
 * Types for the fields that the build puts on the component by part name, members of groups
 * included.
 */
interface Card extends GComponent {
  c_state: Controller;
  group_price: GGroup;
  txt_price: GTextField;
}

test('parts are there when the class sets to work, texts of the owner come after it', () => {
  const seen: string[] = [];
  class CardView extends GComponent {
    declare c_state: Controller;
    override constructFromXML(): void {
      seen.push(this.title, this.c_state.selectedPage);
    }
  }
  // Registered before the build, which picks the class, and cleared after it so that later tests
  // get plain cards.
  UIObjectFactory.setPackageItemExtension('ui://Panels/Card', CardView);
  const card = (buildObject('ui://Panels/Screen') as GComponent).getChild<CardView>('card')!;
  UIObjectFactory.extensions.clear();
  expect(card).toBeInstanceOf(CardView);
  // The hook still saw the card's own title and its first page; 'mine' from Screen was set
  // afterwards.
  expect([...seen, card.title]).toEqual(['{lv=1}级', 'open', 'mine']);
});

test('pages show, hide and dress their parts, and keep what code wrote there', () => {
  const card = buildObject('ui://Panels/Card') as Card;
  const title = card.getChild<GTextField>('title')!;
  const usual = title.color;
  const changes: number[] = [];
  card.c_state.on('changed', changes, () => changes.push(card.c_state.selectedIndex));

  card.c_state.selectedPage = 'locked';
  expect([title.color, card.group_price.display.visible]).toEqual(['#ff0000', false]);
  // Written while page 1 is selected, so it belongs to that page: page 2 shows the usual colour,
  // and the green is back with page 1.
  title.color = '#00ff00';
  card.c_state.selectedIndex = 2;
  expect(title.color).toBe(usual);
  // Neither the same index again nor setSelectedIndex(-1) reaches the listener, so only three
  // changes are heard.
  card.c_state.selectedIndex = 2;
  card.c_state.setSelectedIndex(-1);
  card.c_state.selectedIndex = 1;
  expect(title.color).toBe('#00ff00');
  expect(changes).toEqual([1, 2, 1]);
});

test("a group's members belong to the panel, and go with it", () => {
  const card = buildObject('ui://Panels/Card') as Card;
  root.addChild(card);
  expect(card.txt_price.text).toBe('60');
  card.group_price.visible = false;
  expect(card.txt_price.internalVisible).toBe(false);
  card.dispose();
  expect(card.txt_price.isDisposed).toBe(true);
});

test('parts follow the size of their panel', () => {
  const card = buildObject('ui://Panels/Card') as Card;
  // The ground grows by 1 in width and 0.5 in height: 200 + 60 = 260 and 100 + 40 * 0.5 = 120.
  card.setSize(260, 140);
  const ground = card.getChild('ground')!;
  expect([ground.width, ground.height]).toEqual([260, 120]);
});

test('a button does its own step first; then its listeners hear, then those around it', () => {
  const screen = root.addChild(buildObject('ui://Panels/Screen') as GComponent);
  const button = screen.getChild<GButton>('btn_ok')!;
  button.mode = 'check';
  const order: string[] = [];
  screen.on('click', order, () => order.push('screen'));
  button.on('click', order, () => order.push(`button ${button.selected}`));
  stage.click(button);
  expect(order).toEqual(['button true', 'screen']);

  // greyed buttons can still be clicked, disabled ones can't
  button.grayed = true;
  stage.click(button);
  button.enabled = false;
  stage.click(button);
  expect(order).toEqual(['button true', 'screen', 'button false', 'screen']);

  button.enabled = true;
  // The point lies on the button, which spans 0 to 100 across and 300 to 360 down; the cancelling
  // alone keeps the click away.
  stage.pointer('down', 20, 320);
  stage.cancelClick();
  stage.pointer('up', 20, 320);
  expect(order).toHaveLength(4);
  screen.dispose();
});

test('the pictures of a clip run through their values, and once it has been played it rests', () => {
  const moves: ClipDescription['layers'][number]['moves'] = [
    ['scale', [1, 2, 1]],
    ['rotation', [0, 80]],
  ];
  const layers = [{ u: 'ui://Films/ring', b: [10, 0, 20, 20] as [number, number, number, number], moves }];
  const film: ClipDescription = { t: 'clip', w: 40, h: 20, frames: 4, ms: 50, layers };
  PackageShelf.add({ id: 'films000', name: 'Films', res: 1, atlases: [], items: { film } });
  const clip = root.addChild(buildObject('ui://Films/film') as GMovieClip);
  const picture = clip.children[0]!;
  const seen: number[][] = [];
  clip.setPlaySettings(0, -1, 1, 0, () => seen.push([]));
  for (let frame = 0; frame < 5; frame++) {
    seen.push([picture.scale, picture.rotation]);
    timer.advance(50);
  }
  // Each of the 4 frames is a quarter of the way: after one, rotation is 20 and scale 1.5, rounded
  // to 2. The end value 80 is never shown. The empty entry comes from the callback, after which
  // the clip stands at its first frame.
  expect(seen.map((each) => each.map(Math.round))).toEqual([[1, 0], [2, 20], [2, 40], [2, 60], [], [1, 0]]);
  // however often the screen is drawn
  clip.setPlaySettings();
  let changes = 0;
  // 61 steps of 33 ms make 2013 ms, about 40 frames of 50 ms. A clip that dropped the remainder at
  // each change would take 66 ms per frame and reach only about 30.
  for (let time = 0, last = 0; time < 2000; time += 33) {
    timer.advance(33);
    if (clip.frame !== last) changes++;
    last = clip.frame;
  }
  // A precision of -0.5 allows a distance below 10^0.5 / 2, about 1.58, so 39 to 41 pass.
  expect(changes).toBeCloseTo(40, -0.5);
  clip.dispose();
});
