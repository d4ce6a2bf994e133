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
  put('over all', 20, 3100);
  put('between', 5);
  queue._render({} as RenderContext);
  expect(drawn).toEqual(['far', 'between', 'near', 'over all']);
});
