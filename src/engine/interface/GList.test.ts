/*
 * Drives lists on the real root through simulated presses and a clock moved by hand, and checks
 * which rows exist, where they lie and how scrolling behaves. Most tests start from a virtual list
 * of rows 100 wide and 50 high, so a column 200 high shows four at rest. Time passes only when a
 * test advances it, so gliding and springing back can be looked at frame by frame.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { SLIP, stage } from '../stage/Stage';
import { timer } from '../stage/Timer';
import { Tween } from '../stage/Tween';
import { buildObject } from './buildObject';
import type { GButton } from './GButton';
import { CLICK_ITEM, GList } from './GList';
import { root } from './GRoot';
import { testPackage } from './testPackage';

const text = { k: 'text', n: 'title', b: [0, 0, 100, 20] as [number, number, number, number], p: { text: '' } };
testPackage('Lists', { Row: { k: 'button', kids: [text] }, Tall: { h: 80 } });

function listOf(axis: GList['axis'] = 'col', width = 100, height = 200): GList {
  const list = new GList();
  list.axis = axis;
  list.defaultItem = 'ui://Lists/Row';
  list.setSize(width, height);
  list.makeScrollable();
  root.addChild(list);
  return list;
}
/**
 * Sorts by place, since the order of the children need not be the order on screen.
 */
const titles = (list: GList): string[] =>
  [...list.children].sort((a, b) => a.y - b.y || a.x - b.x).map((item) => (item as GButton).title);
/**
 * Runs whole frames of 16 ms, tweens before timers, so the time is rounded up: 50 becomes four
 * frames, or 64 ms.
 */
const passTime = (milliseconds: number): void => {
  for (let left = milliseconds; left > 0; left -= 16) {
    Tween.advance(16);
    timer.advance(16);
  }
};

// The loop runs over a copy, so that children leaving the root on disposal can't make it skip any.
beforeEach(() => {
  for (const child of [...root.children]) child.dispose();
});

function virtualList(count: number, axis?: GList['axis']): GList {
  const list = listOf(axis);
  list.itemRenderer = (index, item) => {
    (item as GButton).title = `${index}`;
  };
  list.setVirtual();
  list.numItems = count;
  return list;
}

test('ten thousand rows need objects only for those in view', () => {
  const list = virtualList(10_000);
  expect(titles(list)).toEqual(['0', '1', '2', '3']);
  const objects = new Set(list.children);
  for (let y = 0; y < 5000; y += 37) {
    list.scrollPane!.posY = y;
    for (const item of list.children) objects.add(item);
  }
  // At most five rows of 50 can touch a view of 200 at once, so six objects leave one to spare
  // over all positions.
  expect(objects.size).toBeLessThanOrEqual(6);
  list.scrollPane!.scrollBottom();
  expect(titles(list)).toEqual(['9996', '9997', '9998', '9999']);
  expect(list.itemAt(9998)).toBe(list.children[list.itemIndexToChildIndex(9998)]);
  // fewer rows than fit into the list
  list.numItems = 5;
  // Five rows are 250 high, so the list can be scrolled by 50 at most and row 0 is just out of
  // view.
  expect(titles(list)).toEqual(['1', '2', '3', '4']);
});

test('rows of unequal height: the last one can be reached, and nothing jumps on the way up', () => {
  const list = virtualList(100);
  list.itemRenderer = (index, item) => {
    (item as GButton).title = `${index}`;
    // Heights repeat as 50, 80 and 110, so the place of a far row can't be had by multiplying one
    // height.
    item.height = 50 + (index % 3) * 30;
  };
  list.refreshVirtualList();
  const pane = list.scrollPane!;
  pane.scrollBottom();
  expect(pane.posY).toBe(pane.maxY);
  expect(titles(list).at(-1)).toBe('99');
  // All rows together are 7970 high, which makes 777 steps of 10 from the bottom; the limit of
  // 2000 only ends the loop if the list gets stuck.
  for (let step = 0; step < 2000 && pane.posY > 0; step++) {
    const watched = [...list.children].sort((a, b) => a.y - b.y)[1]!;
    const seenAt = watched.localToGlobal().y;
    const before = (watched as GButton).title;
    pane.posY -= 10;
    // Scrolling up by 10 must move a row down by exactly 10 on the stage. An object that shows
    // another row after the step is left out, as its jump is expected.
    if ((watched as GButton).title === before) expect(watched.localToGlobal().y - seenAt).toBe(10);
  }
  expect(titles(list)[0]).toBe('0');
});

test('a looping list goes on in both directions', () => {
  const list = virtualList(4, 'row');
  list.looping = true;
  list.scrollPane!.step = 100;
  list.refreshVirtualList();
  list.scrollPane!.scrollLeft(1, true);
  passTime(400);
  expect(titles(list)[0]).toBe('3');
  // Nine steps on from item 3 make 12, which is item 0 again after three rounds of four.
  for (let i = 0; i < 9; i++) list.scrollPane!.scrollRight();
  expect(titles(list)[0]).toBe('0');
  // the nearest copy of the item, not the first one
  list.scrollToView(3, false, true);
  // Copies of item 3 lie 400 apart, at 300, 700 and 1100; from item 0 at 800, the one at 700 is
  // only 100 back.
  expect(list.scrollPane!.posX).toBe(700);
  expect(titles(list)[0]).toBe('3');
});

test('a press selects a row and is told; selecting by code is silent here', () => {
  const list = virtualList(10);
  const clicked: number[] = [];
  list.on(CLICK_ITEM, clicked, (item: GButton) => clicked.push(list.itemIndexOf(item)));
  list.selectedIndex = 1;
  expect(clicked).toEqual([]);
  stage.click(list.itemAt(2)!);
  expect(clicked).toEqual([2]);
  expect(list.children.filter((item) => (item as GButton).selected)).toEqual([list.itemAt(2)]);
  // the selection belongs to the item, not to the object that shows it just now
  list.scrollPane!.posY = 250;
  expect(list.children.some((item) => (item as GButton).selected)).toBe(false);
  list.scrollPane!.posY = 0;
  expect((list.itemAt(2) as GButton).selected).toBe(true);
});

test('hidden rows keep their room unless they are folded; grids break lines', () => {
  // Two items of 100 and a gap of 10 just fill 210, so four items make two lines. Once the hidden
  // one is folded, the single item of the last line is centred at (210 - 100) / 2 = 55.
  const list = listOf('grid', 210, 300);
  list.columnGap = 10;
  list.gap = 5;
  list.numItems = 4;
  list.children[1]!.visible = false;
  list.layoutNow();
  const places = (): number[][] => list.children.filter((item) => item.visible).map(({ x, y }) => [x, y]);
  expect(places()).toEqual([
    [0, 0],
    [0, 55],
    [110, 55],
  ]);
  list.foldInvisibleItems = true;
  list.center = true;
  list.layoutNow();
  expect(places()).toEqual([
    [0, 0],
    [110, 0],
    [55, 55],
  ]);
});

test('a press that moves scrolls and is no click, unless everything fits', () => {
  const list = virtualList(30);
  let clicks = 0;
  list.on(CLICK_ITEM, list, () => clicks++);
  const swipe = (): void => {
    stage.pointer('down', 50, 180);
    for (let y = 170; y >= 60; y -= 10) {
      stage.pointer('move', 50, y);
      passTime(16);
    }
    stage.pointer('up', 50, 60);
  };
  swipe();
  expect(clicks).toBe(0);
  const released = list.scrollPane!.posY;
  // it has set off from where it was
  expect(released).toBe(120 - SLIP);
  passTime(3000);
  expect(list.scrollPane!.posY).toBeGreaterThan(released + 50);
  // Two rows are 100 high and fit into 200, so there is nothing to scroll and a press that moves
  // by 15 still counts as a click.
  list.numItems = 2;
  stage.pointer('down', 50, 40);
  stage.pointer('move', 50, 25);
  stage.pointer('up', 50, 25);
  expect(clicks).toBe(1);
});

test.each([
  ['glides', 180, 60, 0],
  ['springs back from beyond its edge', 20, 180, 200],
])('a tap on a list that %s presses nothing, one on a list that lies still does', (_, from, to, rest) => {
  const list = virtualList(30);
  const clicked = vi.fn();
  list.on(CLICK_ITEM, list, clicked);
  stage.pointer('down', 50, from);
  for (const part of [0.25, 0.5, 0.75, 1]) {
    stage.pointer('move', 50, from + part * (to - from));
    passTime(16);
  }
  // The second case holds the finger still beyond the edge before letting go; the first lets go
  // while moving.
  passTime(rest);
  stage.pointer('up', 50, to);
  // The counts add up over both taps: the early one finds the list moving and adds nothing, the
  // one about three seconds later is the first click.
  const clicks = [50, 3000].map((time) => {
    passTime(time);
    stage.click(list.children.find((row) => row.localToGlobal().y > 50)!);
    return clicked.mock.calls.length;
  });
  expect(clicks).toEqual([0, 1]);
});

test.each([12, 30, 240])('a list that is flung glides as far at %i frames a second', (rate) => {
  // The finger moves one pixel per millisecond for 150 ms, with event times passed in by hand.
  // Only the number and timing of the moves between differ by frame rate; the last move and the
  // release are the same for all.
  const glide = (frame: number, begin: number): number => {
    const pane = virtualList(100).scrollPane!;
    const tell = (type: 'down' | 'move' | 'up', time: number) => stage.pointer(type, 50, 180 - time, 0, time);
    tell('down', 0);
    for (let time = begin; time < 150; time += frame) {
      tell('move', time);
      timer.advance(frame);
    }
    tell('move', 150);
    tell('up', 150);
    const released = pane.posY;
    for (let time = 0; time < 3000; time += frame) timer.advance(frame);
    return pane.posY - released;
  };
  // Sixty frames a second is the measure; the other rates may differ from it by less than 5
  // percent.
  const usual = glide(1000 / 60, 5);
  // wherever its frames fall
  for (const share of [0.1, 0.5, 0.9])
    expect(Math.abs(glide(1000 / rate, (share * 1000) / rate) / usual - 1)).toBeLessThan(0.05);
});

test('a list that was flung beyond its edge glides back', () => {
  const list = virtualList(30);
  const pane = list.scrollPane!;
  stage.pointer('down', 50, 20);
  for (let y = 40; y <= 180; y += 20) {
    stage.pointer('move', 50, y);
    passTime(16);
  }
  stage.pointer('up', 50, 180);
  const way: number[] = [];
  // Stops at the edge, so `way` holds only positions away from it; the limit of 100 frames ends a
  // list that never returns.
  while (pane.posY && way.length < 100) {
    way.push(pane.posY);
    passTime(16);
  }
  const furthest = Math.min(...way);
  expect(pane.posY).toBe(0);
  // More than two frames must lie in the nearer half of the way back: from -80, at least three
  // between -40 and 0. A jump to the edge would leave none.
  expect(way.slice(way.indexOf(furthest)).filter((y) => y > furthest / 2).length).toBeGreaterThan(2);
});

test('a list that a finger holds beyond its edge glides back when it is let go', () => {
  const list = virtualList(30);
  const pane = list.scrollPane!;
  const tap = (meanwhile: () => void): void => {
    stage.pointer('down', 50, 50);
    meanwhile();
    passTime(32);
    stage.pointer('up', 50, 50);
    passTime(1000);
  };
  stage.pointer('down', 50, 20);
  for (let y = 40; y <= 180; y += 20) {
    stage.pointer('move', 50, y);
    passTime(16);
  }
  stage.pointer('up', 50, 180);
  passTime(64);
  // The tap catches the list 64 ms after release, still on its way back, and letting go must send
  // it on to 0.
  tap(() => expect(pane.posY).toBeLessThan(0));
  expect(pane.posY).toBe(0);
  // all rows fit in now, so they couldn't be pulled back
  pane.scrollBottom();
  // The list grows to 2000 under the finger while its rows need 1500, so the old position at the
  // bottom lies beyond the edge.
  tap(() => list.setSize(100, 2000));
  expect(pane.posY).toBe(0);
});

test('of two panes within each other one takes the press', () => {
  const outer = buildObject('ui://Lists/Tall') as GList;
  outer.setSize(100, 100);
  root.addChild(outer);
  outer.scrollable = 'y';
  const inner = virtualList(30, 'row');
  outer.addChild(inner);
  passTime(32);
  stage.pointer('down', 50, 50);
  // This first move goes 30 sideways and 5 up, which gives the press to the inner row; the next
  // goes mostly up, yet the outer pane must stay still.
  stage.pointer('move', 20, 45);
  stage.pointer('move', 10, 10);
  expect(inner.scrollPane!.posX).toBe(40 - SLIP);
  expect(outer.scrollPane!.posY).toBe(0);
  stage.pointer('up', 10, 10);
});
