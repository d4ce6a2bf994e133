import { loader } from '#engine/stage/Loader';
import { stage } from '#engine/stage/Stage';

/** Pages up to this ratio have no room beside the interface. */
const WIDE = 1.05;
/** Darker towards the interface. */
const SHADE = 'linear-gradient(90deg, #0a0b2f30, #0a0b2fd0 34%, #0a0b2fd0 66%, #0a0b2f30)';
/** How bright the picture is behind a window. */
const DIMMED = '#808080';

let picture = '';

function shade(): void {
  const { style } = document.body;
  style.backgroundColor = stage.isShaded ? DIMMED : '';
  style.backgroundBlendMode = stage.isShaded ? 'normal, multiply' : '';
}
function show(): void {
  if (stage.reach < WIDE) return;
  stage.off('resize', show, show);
  document.body.style.background = `${SHADE}, url("${loader.formatURL(picture)}") center / cover`;
  stage.on('shade', show, shade);
  shade();
}

/** On wide pages, shows a picture beside screens that have no 3D scene. */
export function showBesides(address: string): void {
  picture = address;
  stage.off('resize', show, show);
  stage.off('shade', show, shade);
  stage.on('resize', show, show);
  show();
}
