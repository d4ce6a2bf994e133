/*
 * Drives a real DanMuLayer by raised events and a hand-advanced timer, and reads the result back
 * from the children of the shared layer. The steps build on each other: texts queue while nothing
 * is shown, fill the lanes, pause behind a window or a shade, and are dropped by a clear.
 */
import { expect, test, vi } from 'vitest';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName as E } from '#core/events/LocalEventName';
import { MathUitl } from '#core/values/MathUitl';
import { GComponent } from '#engine/interface/GComponent';
import type { GTextField } from '#engine/interface/GTextField';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { LayerManager } from '#ui/views/LayerManager';
import { DanMuLayer } from './DanMuLayer';

const layer = LayerManager.UI_DanMu;
const send = (text: string): void => Dispatcher.raise(E.CommonDanmuSend, { text });
const shown = (): string[] => layer.children.map((each) => `${(each as GTextField).text} in ${(each.y - 270) / 40}`);

test('texts start one after the other, each in a free lane; who comes fifth follows the farthest', () => {
  // the first is the slowest
  vi.spyOn(MathUitl, 'random').mockImplementation((least, most) =>
    most > 100 ? (shown().length ? 7000 : 9000) : least,
  );
  new DanMuLayer();
  for (const text of ['a', ' ', 'b', 'c', 'd', 'e']) send(text);
  timer.advance(5000);
  expect(shown()).toEqual([]);
  Dispatcher.raise(E.CommonDanmuShow, true);
  timer.advance(1000);
  // A second show halfway to the first launch must leave the running timers alone.
  Dispatcher.raise(E.CommonDanmuShow, true);
  expect(shown()).toEqual([]);
  // The blank text was never queued, so five launches bring five texts. All lanes are taken when e
  // comes; its 7000 is below the 9000 of a, so it follows a into lane 0.
  for (let i = 0; i < 5; i++) timer.advance(2000);
  expect(shown()).toEqual(['a in 0', 'b in 1', 'c in 2', 'd in 3', 'e in 0']);

  send('f');
  const window = LayerManager.UI_Popup.addChild(new GComponent());
  // First the open window hides the layer, then the shade alone; f stays queued both times.
  for (const isShaded of [false, true]) {
    stage.isShaded = isShaded;
    timer.advance(2000);
    expect([layer.alpha, shown().length]).toEqual([0, 5]);
    window.removeFromParent();
  }
  stage.isShaded = false;
  for (let i = 0; i < 2; i++) timer.advance(2000);
  expect([layer.alpha, shown().at(-1)]).toEqual([1, 'f in 0']);

  send('never');
  Dispatcher.event(E.CommonDanmuClear);
  timer.advance(2000);
  expect(shown()).toEqual([]);
  send('later');
  Dispatcher.raise(E.CommonDanmuSend);
  timer.advance(2000);
  expect(shown()).toEqual([]);
  Dispatcher.raise(E.CommonDanmuShow, true);
  timer.advance(2000);
  expect(shown()).toEqual(['later in 0']);
});
