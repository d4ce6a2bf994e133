/*
 * Loads the figures of CAST into the holders of a view by way of GLoader and fades each one in
 * when its own file is there.
 */
import type { GComponent } from '#engine/interface/GComponent';
import { GLoader } from '#engine/interface/GLoader';
import { Tween } from '#engine/stage/Tween';
import type { Figures } from './panels';

/** Who welcomes the player: name, height, and which way they look. */
const CAST = [
  { holder: 'spineLeft', hero: 'seraph', height: 430, turned: false },
  { holder: 'spineRight', hero: 'valkyr', height: 430, turned: true },
  { holder: 'spineCenter', hero: 'captain', height: 600, turned: false },
] as const;
const APPEAR = 300;

/** Puts three heroes on a screen. */
export function showFigures(view: GComponent & Figures): void {
  for (const { holder, hero, height, turned } of CAST) {
    const figure = new GLoader();
    figure.setSize(height, height);
    figure.fill = 'fit';
    // The pivot lies in the middle of the lower edge, so a figure mirrored by scale -1 turns on
    // the spot.
    figure.setPivot(0.5, 1, true);
    figure.setScale(turned ? -1 : 1, 1);
    figure.alpha = 0;
    // Registered before the address is set, so that a load which ends at once isn't missed.
    figure.on('loaded', view, () => Tween.to(figure, { alpha: 1 }, APPEAR));
    figure.url = `assets/spine/${hero}.json`;
    view[holder].addChild(figure);
  }
}
