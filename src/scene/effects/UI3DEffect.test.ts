/*
 * Tests when effects of the interface are visible, restarted or removed, and which anchor turns a
 * model. Models come from a mocked pool within the call itself, so no test has to wait for
 * loading. Time passes only where a test advances the timer, and some checks read private fields
 * by index.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { Paramas } from '#core/run/Paramas';
import { GComponent } from '#engine/interface/GComponent';
import { GList } from '#engine/interface/GList';
import { stage } from '#engine/stage/Stage';
import { timer } from '#engine/stage/Timer';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { Pool3D } from '#scene/models/Pool3D';
import type { ListRenderer } from '#ui/parts/ListRenderer';
import { UI3DEffect } from './UI3DEffect';

beforeEach(() => {
  Paramas.setParam('openUIEffect', true);
  vi.spyOn(Pool3D, 'get').mockImplementation((_url, _isWanted, take) => take(new Sprite3D('glow')));
  vi.spyOn(Pool3D, 'remove').mockReturnValue();
});

test('the effects of a list go when it closes, and come a moment after it is shown again', () => {
  const list = new GList();
  const effects = new UI3DEffect(list);
  effects.addEffect3d('glow', list);
  const { view } = effects['effectScene']!;
  expect(view.visible).toBe(true);
  list.event('CloseView');
  expect(view.visible).toBe(false);
  list.event('enterStage');
  // The delay after showing is 150 ms: at 149 the scene is still hidden, and one more makes it
  // visible.
  const seen = [149, 1].map((time) => {
    timer.advance(time);
    return view.visible;
  });
  expect(seen).toEqual([false, true]);
  effects.dispose();
});

test.each([true, false])(
  'a press and the parts of a screen have effects if the operator wants them (%s), the first screens always',
  (isWanted) => {
    Paramas.setParam('openUIEffect', isWanted);
    const button = new GComponent();
    // `undefined` lets the constructor fall back to the operator's parameter, while `true`
    // overrides it.
    const seen = [undefined, true].map((isSeen) => {
      const effects = new UI3DEffect(button, isSeen);
      effects.addEffect3d('glow', button);
      const { visible } = effects['effectScene']!.view;
      effects.dispose();
      return visible;
    });
    expect(seen).toEqual([isWanted, true]);
  },
);

test('hidden effects come back, unless they end by themselves', () => {
  const button = new GComponent();
  const effects = new UI3DEffect(button);
  // A time of 0 means no end, so only the second effect counts as one that ends by itself.
  const [lasting, short] = [0, 2000].map((time) => effects.addEffect3d(`glow${time}`, button, time));
  effects.hideEffect3d();
  expect([lasting!.active, short!.active]).toEqual([false, false]);
  effects.showEffect3d();
  // Hiding has already disposed of the short one, so showing can't bring it back.
  expect([lasting!.active, short!.isDispose]).toEqual([true, true]);
  effects.dispose();
});

test('a row has its effect once, however often the rows change places before the next frame', () => {
  const list = new GList();
  const row = Object.assign(new GComponent(), { itemIndex: 0, isShow: true }) as unknown as ListRenderer;
  const effects = new UI3DEffect(list);
  // Place 0 and the first 1 each add an entry; the later calls find one of these two. With the row
  // at 1 in the end, `resetEffectPos` removes the entry made for place 0, and one is left.
  for (const place of [0, 1, 1, 0, 1]) {
    row.itemIndex = place;
    effects.addEffect3d2('glow', row, row);
  }
  effects.resetEffectPos();
  expect(effects['effects'].length).toBe(1);
  effects.removeEffect3d('glow', row);
  expect(effects['effects']).toEqual([]);
  effects.dispose();
});

test('a figure that moved to another place is turned by drags there alone', () => {
  const [first, second] = [new GComponent(), new GComponent()];
  const effects = new UI3DEffect(first);
  const { transform } = effects.addModel3d('hero', first);
  // Moving the model takes its listeners off the first anchor before the second gets them.
  effects.resetModelPos(second);
  const turned = [first, second].map((anchor) => {
    const before = transform.localRotationEulerY;
    anchor.event('down', { stageX: 0 });
    // 50 pixels at 0.2 degrees each make the 10 degrees expected for the second anchor.
    stage.event('move', { stageX: 50 });
    stage.event('up');
    return Math.round(transform.localRotationEulerY - before);
  });
  expect(turned).toEqual([0, 10]);
  effects.dispose();
});
