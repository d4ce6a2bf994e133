/*
 * Each test fills a list on the root and checks what its rows report, where they stand or what is
 * selected. `Row` writes showing, hiding and filling into the shared `log`, which is emptied
 * before each test along with the root. Tweens and frames are moved on by hand, so no test waits
 * for real time.
 */
import { beforeEach, expect, test } from 'vitest';
import { CLICK_ITEM } from '#engine/interface/GList';
import { root } from '#engine/interface/GRoot';
import { testPackage } from '#engine/interface/testPackage';
import { UIObjectFactory } from '#engine/interface/UIObjectFactory';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import { GList, ListAnimation } from './GList';
import { ListRenderer } from './ListRenderer';

let log: string[] = [];

class Row extends ListRenderer<string> {
  override onShow(): void {
    log.push('show');
  }
  override onHide(): void {
    log.push('hide');
  }
  override setData(data: string, index: number, length: number, extra: unknown): void {
    super.setData(data);
    log.push(`${data}${index}/${length}${extra ?? ''}`);
  }
}
testPackage('Rows', { Row: { k: 'button' } });
// Must come before the first list is filled: `fill` reports an item that isn't a `ListRenderer`
// and leaves it without data.
UIObjectFactory.setPackageItemExtension('ui://Rows/Row', Row);

/**
 * Rows are 100 wide and 50 high, so a height of 120 shows two whole rows and part of a third.
 */
function listOf(...data: string[]): GList {
  const list = root.addChild(new GList());
  list.defaultItem = 'ui://Rows/Row';
  list.setSize(100, 120);
  list.makeScrollable();
  list.data = data;
  timer.flush();
  return list;
}
beforeEach(() => {
  for (const child of [...root.children]) child.dispose();
  log = [];
});

test('items are told when they are taken into use, filled and given back', () => {
  const list = listOf('a', 'b');
  list.extData = '!';
  // Both old rows go back to the pool before one is taken out again, hence two 'hide' in a row
  // before the next 'show'.
  list.data = ['c'];
  (list.getChildAt(0) as Row).refresh();
  list.data = [];
  expect(log).toEqual(['show', 'a0/2', 'show', 'b1/2', 'hide', 'hide', 'show', 'c0/1!', 'c0/1!', 'hide']);
});

test('selecting in code counts as a tap; a chosen item is not chosen any more when it comes back', () => {
  const list = listOf('a', 'b', 'c');
  const taps: unknown[] = [];
  list.on(CLICK_ITEM, taps, (item: Row) => taps.push(item.getData()));
  list.selectedIndex = 2;
  list.setSelectedIndex(0);
  list.selectedIndex = -1;
  stage.click(list.getChildAt(1)!);
  // Index 2 raises the event for 'c', `setSelectedIndex(0)` is silent, -1 has no item to report,
  // and the real click adds 'b'.
  expect([taps, list.selectedData]).toEqual([['c', 'b'], 'b']);
  (list.selectedItem as Row).btnSelected = true;
  // The marked row passes through `returnToPool`, which takes its mark off before the row serves
  // another element.
  list.data = ['d', 'e', 'f'];
  expect(list.children.map((item) => [(item as Row).selected, item.touchable])).toEqual(Array(3).fill([false, true]));
  expect([list.selectedIndex, list.selectedData]).toEqual([-1, null]);
});

test('a removed item slides out before it goes', () => {
  const data = ['a', 'b'];
  const list = listOf(...data);
  const [first] = list.children;
  // The row is removed only when its tween of 200 ms ends: after 100 ms it has gone half its
  // width, to -50, and still counts as a child.
  list.removeItem(0, true);
  Tween.advance(100);
  expect([first!.x, list.numChildren]).toEqual([-50, 2]);
  Tween.advance(100);
  expect([list.numChildren, list.data]).toEqual([1, ['b']]);
  list.removeItem(0, true);
  Tween.advance(100);
  // Refilling in the middle of a slide stops the tween, and with it the removal at its end.
  // Otherwise the reused row would slide on and take 'c' out of the new data.
  list.data = ['c', 'd'];
  Tween.advance(200);
  timer.flush();
  expect([list.getChildAt(0)!.x, list.data]).toEqual([0, ['c', 'd']]);
});

test('rows that fly in begin below the list, and are seen nowhere else before', () => {
  const list = listOf();
  list.animateType = ListAnimation.FlyUp;
  list.data = ['a', 'b'];
  list.doAnimateShow();
  timer.flush();
  // Row 0 belongs at 0 and starts one list height lower, at 120. The flush before this must not
  // put it back early.
  expect(list.getChildAt(0)!.y).toBe(list.height);
  Tween.advance(300);
  expect(list.getChildAt(0)!.y).toBe(0);
});

test.each(['plain', 'virtual'])('a %s list scrolled while its rows fly in shows each in its place', (kind) => {
  const list = listOf();
  const rows = [...'abcdefghij'];
  if (kind === 'plain') list.data = rows;
  else list.setVirtualData(rows);
  // makes all rows of a plain one
  list.getChildAt(9);
  timer.flush();
  list.animateType = ListAnimation.FlyUp;
  list.doAnimateShow();
  list.scrollToView(9);
  Tween.advance(300);
  timer.flush();
  const seen = list.children.filter((row) => list.isChildInView(row) && row.display.renderable);
  // Ten rows of 50 make 500, so at the end the view reaches from 380 to 500: 'h' is cut off at the
  // top, 'i' and 'j' are whole.
  expect(seen.map((row) => [(row as Row).getData(), row.y])).toEqual([
    ['h', 350],
    ['i', 400],
    ['j', 450],
  ]);
});

test.each([
  ['nothing', () => {}],
  ['a refill', (list: GList) => list.setVirtualData([...'klmnopqrst'])],
  ['a way to the end', (list: GList) => list.scrollToView(9)],
])('rows grow one after the other, and after %s meanwhile all are whole', (_, meanwhile) => {
  const list = listOf();
  list.setVirtualData([...'abcdefghij']);
  list.animateType = ListAnimation.ScaleIn;
  list.doAnimateShow();
  const sizes = (): number[] => list.children.map(({ scaleX }) => scaleX);
  expect(sizes()).toEqual(Array(list.numChildren).fill(0));
  // Row i starts after i times 10 ms and grows for 30 ms, so by now the first is whole and the
  // last is still growing.
  Tween.advance(30);
  expect([sizes()[0], sizes().at(-1)! < 1]).toEqual([1, true]);
  meanwhile(list);
  // The last row ends at 10 * (n - 1) + 30 ms, of which 30 have passed.
  Tween.advance(10 * (list.numChildren - 1));
  timer.flush();
  expect(sizes()).toEqual(Array(list.numChildren).fill(1));
});

test('a plain list makes the rows in sight first, the others in later frames or for whoever asks', () => {
  const ten = Array.from({ length: 10 }, (_, i) => `r${i}-`);
  // Counts fillings only, since 'show' and 'hide' don't begin with an r.
  const made = (): number => log.filter((line) => line.startsWith('r')).length;
  const list = listOf(...ten);
  const first = made();
  const height = list.scrollPane!.contentHeight;
  list.getChildAt(5);
  const asked = made();
  // on a busy machine each frame has time for one row
  for (let frame = 0; frame < 4; frame++) timer.advance(16);
  // Three rows are in sight, asking for row 5 makes all up to it, which is six, and four frames
  // add the other four.
  expect([first, asked, made(), list.numItems]).toEqual([3, 6, 10, 10]);
  // The height was right before the later rows existed, so the scroll range doesn't change as they
  // come.
  expect(list.scrollPane!.contentHeight).toBe(height);
  list.data = ten;
  // code that scrolls to a row finds it in its place
  list.scrollToView(9);
  expect(list.isChildInView(list.getChildAt(9)!)).toBe(true);
  log = [];
  list.data = ten;
  // Replaces data whose later rows are still to be made. The next frame must not add any of them
  // to the single new row.
  list.data = ['a'];
  timer.advance(16);
  expect(list.numItems).toBe(1);
});

test('a grid makes whole lines: all that is seen fades in together', () => {
  const list = listOf();
  list.axis = 'grid';
  list.setSize(250, 120);
  list.data = Array.from({ length: 40 }, (_, i) => `r${i}-`);
  // Two cells of 100 fit into a width of 250, so an odd number would mean a line made by half.
  expect(log.filter((line) => line.startsWith('r')).length % 2).toBe(0);
});

test('a virtual list fills its items anew as they come into view', () => {
  const list = listOf();
  list.setVirtualData(Array.from({ length: 100 }, (_, i) => `r${i}-`));
  expect(log.filter((line) => line.startsWith('r'))).toEqual(['r0-0/100', 'r1-1/100', 'r2-2/100']);
  // Scrolls to row 50 first, because a virtual list has no object for an element out of view.
  const item = list.getItemByIndex(50) as Row;
  expect([item.getData(), item.itemIndex, item.isShow]).toEqual(['r50-', 50, true]);
});

test('what was chosen stays chosen while rows before it go', () => {
  const list = listOf('a', 'b', 'c');
  list.setSelectedIndex(1);
  // The chosen index moves from 1 to 0 along with 'b', and the rows left are numbered again.
  // Removing row 0 after that removes the chosen one, which ends the selection.
  list.removeItem(0);
  expect([list.selectedData, (list.selectedItem as Row).getData()]).toEqual(['b', 'b']);
  expect(list.children.map((item) => (item as Row).itemIndex)).toEqual([0, 1]);
  list.removeItem(0);
  expect([list.selectedIndex, list.selectedData]).toEqual([-1, null]);
});

test('a redraw presses nothing, a refresh presses the chosen row', () => {
  const list = listOf('a', 'b');
  let taps = 0;
  list.setSelectedIndex(1);
  list.on(CLICK_ITEM, null, () => taps++);
  list.redraw();
  expect([taps, list.selectedData]).toEqual([0, 'b']);
  // Filling again clears the selection, and setting the index afterwards raises the event once.
  list.refresh();
  expect([taps, list.selectedData]).toEqual([1, 'b']);
});

test('in a virtual list a choice out of view counts, and a marked row can be pressed when it shows something else', () => {
  const list = listOf();
  const rows = Array.from({ length: 100 }, (_, i) => `r${i}`);
  const taps: unknown[] = [];
  list.setVirtualData(rows);
  list.on(CLICK_ITEM, null, (item: Row) => taps.push(item.getData()));
  list.selectedIndex = 0;
  (list.selectedItem as Row).btnSelected = true;
  // Scrolls away from the marked row 0, whose object may now show another element; `renderItem`
  // takes the mark off then.
  list.selectedIndex = 50;
  expect(taps).toEqual(['r0', 'r50']);
  expect(list.children.every(({ touchable }) => touchable)).toBe(true);
  // A copy, because the same array would count as the same data and keep the selection.
  list.setVirtualData([...rows]);
  expect(list.selectedIndex).toBe(-1);
});

test('a list that holds nothing says its words, once it has been filled', () => {
  const list = root.addChild(new GList());
  list.defaultItem = 'ui://Rows/Row';
  list.setSize(300, 200);
  list.text = '还没有战报，去竞技场打一场吧';
  // The words stand in the middle of a height of 200, while a single row lies at 0 and doesn't
  // count.
  const beside = (): boolean => list.display.children.some(({ visible, y }) => visible && y > 50);
  const seen = [beside()];
  for (const data of [[], ['a'], null, []]) {
    list.data = data;
    seen.push(beside());
  }
  list.pushItem('b');
  // Before the first filling nothing is said, and null says nothing either, as the elements may
  // still be on their way. Only the two empty arrays show the words, until the pushed row hides
  // them.
  expect([...seen, beside()]).toEqual([false, true, false, false, true, false]);
  expect(list.numChildren).toBe(1);
});
