import { URLManager } from '#core/screens/URLManager';
import { loader } from '#engine/stage/Loader';
import { stage } from '#engine/stage/Stage';

/** Pages hardly wider than the interface need nothing beside it. */
const WIDE = 1.05;
/** A little darker towards the interface, which is what matters. */
const SHADE = 'linear-gradient(90deg, #0a0b2f30, #0a0b2fd0 34%, #0a0b2fd0 66%, #0a0b2f30)';
/** How bright the harbour is behind a window. */
const DIMMED = '#808080';

/** Screens without a 3D scene stand before the harbour, too, where the page is wide. */
export function showBesides(): void {
  const shade = (): void => {
    const { style } = document.body;
    style.backgroundColor = stage.isShaded ? DIMMED : '';
    style.backgroundBlendMode = stage.isShaded ? 'normal, multiply' : '';
  };
  const show = (): void => {
    if (stage.reach < WIDE) return;
    stage.off('resize', show, show);
    const picture = loader.formatURL(URLManager.getDistanceUrl('home'));
    document.body.style.background = `${SHADE}, url("${picture}") center / cover`;
    stage.on('shade', show, shade);
    shade();
  };
  stage.on('resize', show, show);
  show();
}
