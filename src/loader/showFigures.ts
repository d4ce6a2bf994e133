import type { GComponent } from '#engine/interface/GComponent';
import { GLoader } from '#engine/interface/GLoader';
import { timer } from '#engine/stage/Timer';
import { Tween } from '#engine/stage/Tween';
import type { Figures } from './panels';

/** Who welcomes the player: name, height, and which way they look. */
const CAST = [
  { holder: 'spineLeft', hero: 'seraph', height: 430, turned: false },
  { holder: 'spineRight', hero: 'valkyr', height: 430, turned: true },
  { holder: 'spineCenter', hero: 'captain', height: 600, turned: false },
] as const;
const BREATH = 3400;
const APPEAR = 300;

/** Puts three heroes on a screen; they breathe, each in its own time. */
export function showFigures(view: GComponent & Figures): void {
  const shown = CAST.map(({ holder, hero, height, turned }) => {
    const picture = new GLoader();
    picture.setSize(height, height);
    picture.fill = 'fit';
    picture.setPivot(0.5, 1, true);
    picture.alpha = 0;
    picture.on('loaded', view, () => Tween.to(picture, { alpha: 1 }, APPEAR));
    picture.url = `assets/icon/hero/picture/${hero}.png`;
    view[holder].addChild(picture);
    return { picture, side: turned ? -1 : 1 };
  });
  timer.frameLoop(1, view, () => {
    for (const [index, { picture, side }] of shown.entries()) {
      const breath = Math.sin((timer.now / BREATH + index / 3) * 2 * Math.PI);
      picture.setScale(side * (1 - 0.004 * breath), 1 + 0.011 * breath);
    }
  });
}
