/*
 * Checks the drawing order of RenderQueue with plain objects that carry only the fields the queue
 * reads. Each fake element logs a name when it is drawn, so the log is the order under test. One
 * test covers the transparent queue, the other the opaque queue under a plain camera.
 */
import { expect, test } from 'vitest';
import type { RenderContext } from './RenderContext';
import type { RenderElement } from './RenderElement';
import { RenderQueue } from './RenderQueue';

test('glass is drawn from far to near, in the order of its materials', () => {
  const drawn: string[] = [];
  const queue = new RenderQueue(true);
  const put = (name: string, distance: number, renderQueue = 3000): void => {
    const render = { _distanceForSort: distance, sortingFudge: 0 };
    queue.elements.push({
      material: { renderQueue },
      render,
      _render: () => drawn.push(name),
    } as never as RenderElement);
  };
  put('near', 1);
  put('far', 9);
  // The farthest of the four, yet drawn last: 3100 sorts behind 3000 before distance is compared.
  put('over all', 20, 3100);
  put('between', 5);
  queue._render({} as RenderContext);
  expect(drawn).toEqual(['far', 'between', 'near', 'over all']);
});

test('a mirror shows the bodies of figures alone, also where the shadow is drawn first', () => {
  const drawn: string[] = [];
  const queue = new RenderQueue(false);
  for (const order of [
    ['shadow', 'body'],
    ['body', 'outline', 'shadow'],
  ]) {
    // Only the shadow counts as blended, so the body must be found at index 1 in one element and
    // at index 0 in the other.
    const _passes = order.map((name) => ({ name, isBlended: () => name === 'shadow' }));
    queue.elements.push({
      material: { renderQueue: 2000 },
      render: { _distanceForSort: 0 },
      renderSubShader: { id: 1, _passes },
      _prepare: () => true,
      _renderPass: (_: unknown, pass: { name: string }) => drawn.push(pass.name),
    } as never as RenderElement);
  }
  queue._render({ camera: { isPlain: true } } as RenderContext);
  expect(drawn).toEqual(['body', 'body']);
});
