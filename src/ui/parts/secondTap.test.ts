/*
 * Plays sequences of taps against `tapped` and checks which of them are heard. Each part that is
 * put on the root writes its title or name into `done` when it is pressed, so the list tells what
 * the taps have done. Time is that of the engine's timer and moves only when a test advances it,
 * so each pause is exact. The rules under test compare these pauses with 200 ms for aiming and 700
 * ms of `REST`, and distances with 64.
 */
import { afterEach, expect, test } from 'vitest';
import { GComponent } from '#engine/interface/GComponent';
import type { GObject } from '#engine/interface/GObject';
import { root } from '#engine/interface/GRoot';
import { GTextField } from '#engine/interface/GTextField';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { useSession } from '#net/calls';
import { NetProxy } from '#protocol/NetProxy';
import { GButton } from './GButton';
import { ListRenderer } from './ListRenderer';
import { isHarmless } from './offers';
import { forgetTaps, REST, tapped, viewChanges } from './secondTap';

// Puts the filter between the stage and the listeners; the taps below go through the stage and not
// straight to the parts.
stage.within = tapped;
const done: string[] = [];

/** Shows something where all taps of these tests fall; `title` is what stands on it. */
function put<T extends GObject>(part: T, title = '', name = title): T {
  part.setSize(100, 100);
  if (part instanceof GComponent && title)
    part.addChild(Object.assign(new GTextField(), { name: 'title' })).text = title;
  if (part instanceof GButton) {
    part.clickDelay = -1;
    // Reads the title at the moment of the press, so a button that changes its title leaves a
    // different entry each time.
    part.onClick(null, () => done.push(part.title));
  } else part.on('click', null, () => done.push(name));
  return root.addChild(Object.assign(part, { name }));
}
/**
 * The pause comes before the tap, so a list of pauses gives the time between one tap and the next.
 */
function tap(pause: number, x = 50): void {
  timer.advance(pause);
  stage.pointer('down', x, 50);
  stage.pointer('up', x, 50);
}
/** A mask over all that closes with a tap, as the window of gained items does. */
function gains(): void {
  const mask = put(new GComponent(), '', 'closed');
  mask.opaque = true;
  // A plain tap on the mask must count as free, or the tap 350 ms after it has come would be
  // ignored and it would stay open.
  isHarmless(mask);
  viewChanges(mask);
  mask.on('click', null, () => {
    mask.removeFromParent();
    viewChanges(mask);
  });
}
// The last tap and the time of the last change outlive a test; left as they are, they would decide
// about the first tap of the next one.
afterEach(() => {
  root.removeChildren();
  forgetTaps();
  done.length = 0;
});

// The taps are 350 ms apart. The third comes 350 ms after the mask has gone: a gift hears it, a
// purchase only hears the fourth, at 700. A price with 元 outweighs the word for a gift.
test.each([
  ['领取', ['领取', 'closed', '领取', 'closed']],
  ['购买', ['购买', 'closed', '购买']],
  ['6元领取', ['6元领取', 'closed', '6元领取']],
])('whoever taps four times on %s, and closes what it brings, does %o', (title, expected) => {
  put(new GButton(), title).onClick(null, gains);
  for (let taps = 0; taps < 4; taps++) tap(REST / 2);
  expect(done).toEqual(expected);
});

// An offer leaves out plain numbers, so 升级 1 is the same as 升级 0 and all three taps count. In the
// other cases the taps at 250 and 500 ms fall within `REST`.
test.each<[what: string, change: (button: GButton) => void, times: number]>([
  ['costs more with each step', (button) => (button.title = `升级 ${done.length}`), 3],
  ['lies where the first was', () => put(new GButton(), '确定'), 1],
  ['wants a pause before each press', (button) => (button.pause = REST), 1],
])('three quick taps on a button that %s: it hears the first, and the same afterwards', (_, change, times) => {
  const button = put(new GButton(), '升级 0');
  button.onClick(null, change, [button]);
  for (const pause of [REST, 250, 250]) tap(pause);
  expect(done).toHaveLength(times);
  tap(REST);
  expect(done).toHaveLength(times + 1);
});

// Pauses of 200 ms never exceed the time for aiming, and ignored taps count as the last one too,
// so even four seconds of drumming press nothing new.
test.each([
  ['升级', [300], ['提升']],
  ['升级', [350, 350], ['提升', '升级']],
  // a finger that drums hasn't seen it
  ['升级', Array(20).fill(200), ['提升']],
  ['领取', [300], ['提升', '领取']],
])('%s lies where somebody goes on tapping, after %o ms each: he has pressed %o', (title, pauses, pressed) => {
  put(new GButton(), '提升').onClick(null, () => put(new GButton(), title));
  for (const pause of [REST, ...pauses]) tap(pause);
  expect(done).toEqual(pressed);
});

test('a screen that changes below a window keeps nobody from pressing what the window has shown for a while', () => {
  const screen = put(new GComponent(), '', 'screen');
  const button = put(new GButton(), '出战');
  tap(REST);
  button.removeFromParent();
  put(new GButton(), '确定');
  timer.advance(2 * REST);
  // The button lies on a higher layer than the screen, so this isn't noted as a change under the
  // finger. Otherwise the tap 300 ms later would be ignored.
  viewChanges(screen);
  tap(300);
  expect(done).toEqual(['出战', '确定']);
});

// A tap without a hearer notes no change, so there is nothing the button could have come too soon
// after.
test('a tap that nobody hears keeps no other from being heard', () => {
  tap(REST);
  put(new GButton(), '升级');
  tap(300);
  expect(done).toEqual(['升级']);
});

test('who goes on tapping where he can follow somebody, or no longer, does the second only when he could read it', () => {
  const button = put(new GButton(), '关注');
  button.onClick(null, () => (button.title = button.title === '关注' ? '取消关注' : '关注'));
  // The title changes with the first tap. Those 300 and 600 ms later are ignored, the one at 900
  // is heard.
  for (const pause of [REST, 300, 300, 300]) tap(pause);
  expect(done).toEqual(['关注', '取消关注']);
});

test('who taps again and again while an answer is on its way does nothing else as soon as it is there', () => {
  let refuse = (): void => {};
  useSession({ send: (_method, _args, reply) => (refuse = () => reply(1, null)), showErrorMsg: () => {} });
  const button = put(new GButton(), '前往');
  const turn = (): string => (button.title = '放弃');
  button.onClick(null, () => NetProxy.pack.async_use(null, null, turn, 1, 1, 1, 0));
  for (let taps = 0; taps < 3; taps++) tap(REST);
  timer.advance(REST);
  refuse();
  // The last tap is 1000 ms old by now, so only the change noted when the answer came, 300 ms ago,
  // holds this one back.
  tap(300);
  expect(done).toEqual(['前往']);
});

test('a second tap does not buy what stands in the row by now', () => {
  const row = put(new ListRenderer(), '', 'row');
  const gift = row.addChild(new GTextField());
  const buy = put(new GButton(), '购买');
  row.addChild(buy);
  gift.text = '经验 100';
  const next = ['经验 50', '钻石 10', '钻石 5'];
  // From 经验 100 to 经验 50 only the number differs, so the second tap counts. The third finds 钻石 in
  // the row and is ignored.
  buy.onClick(null, () => (gift.text = next.shift()!));
  for (const pause of [REST, 300, 300]) tap(pause);
  expect(gift.text).toBe('钻石 10');
});

test('a second tap does not send away whom the first has hired', () => {
  const row = put(new ListRenderer(), '', 'row');
  const button = put(new GButton(), '雇佣');
  row.addChild(button);
  button.onClick(null, () => (button.title = button.title === '取消' ? '雇佣' : '取消'));
  for (const pause of [REST, 400]) tap(pause);
  expect(button.title).toBe('取消');
});

test('who has missed a button by a little presses it with the next tap', () => {
  put(new GComponent(), '', 'beside').opaque = true;
  put(new GButton(), '购买').x = 60;
  tap(REST);
  // Only 20 away from the first tap, but what that one pressed still lies in its place: the finger
  // has moved, not the screen.
  tap(300, 70);
  expect(done).toEqual(['beside', '购买']);
});

test('who taps on anywhere, as fingers do, buys nothing that comes under his next tap', () => {
  put(new GButton(), '跳过').width = 300;
  tap(REST, 100);
  put(new GButton(), '再抽十次').width = 300;
  // A distance of 60 is still below 64, so this counts as the same finger tapping on.
  tap(300, 160);
  expect(done).toEqual(['跳过']);
});

test('who presses a button that has come beside the one he has pressed aims at it', () => {
  put(new GButton(), '领取').height = 60;
  tap(REST);
  put(new GButton(), '快速作战').y = 65;
  timer.advance(300);
  // Also 60 away, but 领取 still lies where it was pressed, so the tap is heard. `tap` can't be used
  // because it stays at a height of 50.
  for (const type of ['down', 'up'] as const) stage.pointer(type, 50, 110);
  expect(done).toEqual(['领取', '快速作战']);
});

test('who taps with both thumbs buys nothing that has come under one of them', () => {
  for (const x of [0, 200]) put(new GButton(), '跳过').x = x;
  for (let taps = 0; taps < 6; taps++) {
    if (taps === 4) for (const x of [0, 200]) put(new GButton(), '再抽十次').x = x;
    // The thumbs are 200 apart, too far to count as one place; the pause of 150 ms is what stops
    // the last two taps.
    tap(150, taps % 2 ? 250 : 50);
  }
  expect(done).toEqual(Array(4).fill('跳过'));
});

test('a view that comes by itself takes no tap that was meant for what lay below it', () => {
  const view = put(new GComponent(), '', 'view');
  view.addChild(put(new GButton(), '开启远征'));
  viewChanges(view);
  tap(100);
  expect(done).toEqual([]);
  tap(250);
  // The view is 350 ms old now. Only the first entry matters, as the click goes on to the view,
  // which adds its own name.
  expect(done[0]).toBe('开启远征');
});

test('nor does one that comes while what was pressed last is still there', () => {
  put(new GButton(), '升级').x = 200;
  tap(REST, 250);
  const view = put(new GComponent(), '', 'view');
  view.addChild(put(new GButton(), '购买'));
  timer.advance(REST);
  viewChanges(view);
  // 升级 still lies where it was pressed, which would let this tap through; the age of the view, 100
  // ms, has to be checked before that.
  tap(100);
  expect(done).toEqual(['升级']);
});

test('who taps on where nothing hears him answers no question that comes there before he has seen it', () => {
  for (const pause of [REST, 300]) tap(pause);
  timer.advance(250);
  const question = put(new GComponent(), '', 'question');
  question.addChild(put(new GButton(), '确定'));
  viewChanges(question);
  // These taps come 50, 350 and 650 ms after the question, all within `REST`; the next one comes
  // at 950.
  for (const pause of [50, 300, 300]) tap(pause);
  expect(done).toEqual([]);
  tap(300);
  expect(done[0]).toBe('确定');
});

test('who knows where a button will lie presses it as soon as it has come', () => {
  const view = new GComponent();
  put(new GButton(), '商店').onClick(null, () => timer.once(200, view, () => viewChanges(put(view, '', 'view'))));
  view.addChild(put(new GButton(), '购买')).x = 200;
  view.width = 300;
  tap(REST);
  for (let steps = 0; steps < 3; steps++) timer.advance(100);
  // The view is younger than 200 ms, but that only counts after a rest of 700. The last tap is 300
  // ms old, so the view is taken as its result.
  tap(0, 250);
  expect(done).toEqual(['商店', '购买', 'view']);
});

test('who says yes to a question has not answered the next one, though it stands in the same window', () => {
  const question = put(new GComponent(), '', 'question');
  question.addChild(put(new GButton(), '确定')).onClick(null, () => {
    // Stands for the window going and coming again. Each call clears the offer of the last tap, so
    // the same button isn't taken for a repetition.
    for (let changes = 0; changes < 2; changes++) viewChanges(question);
  });
  for (const pause of [REST, 300]) tap(pause);
  expect(done).toEqual(['确定', 'question']);
});

test('who has pressed something elsewhere meanwhile means what lies there now', () => {
  put(new GButton(), '购买');
  put(new GButton(), '一件').x = 200;
  tap(REST);
  tap(300, 250);
  put(new GButton(), '确定');
  // The last tap was on 一件, which is still there, so what has changed at the first place since
  // then doesn't matter.
  tap(300);
  expect(done).toEqual(['购买', '一件', '确定']);
});

test('a button that wants a pause hears who goes on tapping when he has seen what it has brought', () => {
  // The same button with the same title would hear every tap; its pause makes it ignore those at
  // 300 and 600 ms.
  put(new GButton(), '刷新').pause = REST;
  for (const pause of [REST, 300, 300, 300]) tap(pause);
  expect(done).toEqual(['刷新', '刷新']);
});

test('who goes on tapping after closing what he has bought can buy the same again, though its window has come anew', () => {
  const view = put(new GComponent(), '', 'view');
  view.addChild(put(new GButton(), '购买')).onClick(null, gains);
  viewChanges(view);
  for (const pause of [REST, 300]) tap(pause);
  viewChanges(view);
  // The view has come anew with the closing tap, so 350 ms are too few and 700 are just enough.
  for (const pause of [350, 350]) tap(pause);
  expect(done.filter((each) => each === '购买')).toHaveLength(2);
});

test('a button that has stood there for long is heard, whatever comes elsewhere', () => {
  put(new GButton(), '出战');
  timer.advance(REST);
  const offer = put(new GComponent(), '', 'offer');
  offer.x = 200;
  // The time is kept for this view alone, and 出战 doesn't lie in it.
  viewChanges(offer);
  tap(50);
  expect(done).toEqual(['出战']);
});

test('nor does what comes elsewhere keep him waiting where he taps on', () => {
  put(new GButton(), '提升').onClick(null, () => put(new GButton(), '升级'));
  tap(REST);
  timer.advance(500);
  const note = put(new GComponent(), '', 'note');
  note.x = 200;
  viewChanges(note);
  // This is 700 ms after 升级 has come. Had the note counted as a change, it would be only 200.
  tap(200);
  expect(done).toEqual(['提升', '升级']);
});
