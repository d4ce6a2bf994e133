/*
 * Walks one `HeroModel` through a series of heroes and checks after each step which figure or
 * picture is visible. The steps build on each other, since they also check that the figure is
 * reused and when it is disposed.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { HeroRow } from '#core/tables/t_hero';
import { GLoader } from '#engine/interface/GLoader';
import { SkeletonSprite } from '#engine/skeleton/SkeletonSprite';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroModel } from './HeroModel';

afterEach(() => vi.restoreAllMocks());

test('heroes are shown as moving figures, those without one by their picture, strangers not at all', () => {
  const heroes: Record<number, Partial<HeroRow>> = {
    1: { id: 1, picture: 'captain', skeleton: 'captain' },
    2: { id: 2, picture: 'droid', skeleton: '' },
    3: { id: 3, picture: 'medic', skeleton: 'medic' },
  };
  vi.spyOn(HeroConfig, 'getById').mockImplementation((id) => heroes[id] as HeroRow);
  // Keeps the loaders from fetching pictures; only their addresses are compared.
  vi.spyOn(GLoader.prototype, 'loadContent').mockReturnValue();
  const model = Object.assign(new HeroModel(), { loader_pic: new GLoader() });
  model.setSize(300, 400);
  const shown = (): [figure: string | null, picture: string] => {
    // A hidden figure stays among the children, so only a visible one counts.
    const figure = model.children.find((child) => child instanceof SkeletonSprite && child.visible);
    return [(figure as SkeletonSprite | undefined)?.url ?? null, model.loader_pic.url];
  };

  model.heroId = 1;
  expect(shown()).toEqual(['assets/spine/captain.json', '']);
  const figure = model.children[0]!;
  expect([figure.width, figure.height]).toEqual([300, 400]);
  model.heroId = 2;
  expect(shown()).toEqual([null, 'assets/icon/hero/picture/droid.png']);
  model.heroId = 3;
  // Still one child: the figure hidden for hero 2 was given a new address.
  expect([shown(), model.numChildren]).toEqual([['assets/spine/medic.json', ''], 1]);
  model.heroId = 99;
  expect([shown(), figure.isDisposed]).toEqual([[null, ''], true]);
  // The old figure is disposed, so this has to create another.
  model.boneName = 'valkyr';
  expect(shown()).toEqual(['assets/spine/valkyr.json', '']);
});
