/*
 * Sets a skeleton figure into each holder that WELCOMING names, still transparent, and fades it in
 * over 300 ms once its own file has loaded.
 */
import { Paramas } from '#core/run/Paramas';
import type { GComponent } from '#engine/interface/GComponent';
import { SkeletonSprite } from '#engine/skeleton/SkeletonSprite';
import { Tween } from '#engine/stage/Tween';
import type { Figures } from './panels';
import { WELCOMING } from './welcoming';

const APPEAR = 300;

/** Puts three heroes on a screen. */
export function showFigures(view: GComponent & Figures): void {
  for (const { holder, hero, height, turned } of WELCOMING) {
    const figure = new SkeletonSprite();
    figure.setSize(height, height);
    figure.setPivot(0.5, 1, true);
    figure.setScale(turned ? -1 : 1, 1);
    figure.alpha = 0;
    // The listener comes before the address, so that even a load which ends at once would start
    // the fading.
    figure.once('loaded', view, () => Tween.to(figure, { alpha: 1 }, APPEAR));
    figure.url = `${Paramas.text('preloadUrl')}spine/${hero}.json`;
    view[holder].addChild(figure);
  }
}
