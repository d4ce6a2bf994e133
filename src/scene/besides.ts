import { URLManager } from '#core/screens/URLManager';
import { loader } from '#engine/stage/Loader';
import { stage } from '#engine/stage/Stage';

/** Pages up to this ratio have no room beside the interface. */
const WIDE = 1.05;
/** Darker towards the interface. */
const SHADE = 'linear-gradient(90deg, #0a0b2f30, #0a0b2fd0 34%, #0a0b2fd0 66%, #0a0b2f30)';
/** How bright the harbour is behind a window. */
const DIMMED = '#808080';

/** On wide pages, shows the harbour beside screens that have no 3D scene. */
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
