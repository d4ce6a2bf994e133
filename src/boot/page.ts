import { page } from '#core/run/globals';
import { Paramas } from '#core/run/Paramas';
import { recover } from '#loader/page/recover';
import { loadScript, loadSingleScript } from './scripts';

const LAYERS = { overlay: 'outLoadingLayer', inner: 'loadingLayer', holder: 'logoDiv', logo: 'logoCon' };

/** The white layer with the logo that covers the page until the loader has something to show. A page may bring its own. */
export function coverPage(): void {
  if (document.getElementById(LAYERS.overlay)) return;
  const layer = (id: string, style: string, parent: HTMLElement): HTMLElement => {
    const element = document.createElement('div');
    element.id = id;
    element.style.cssText = style;
    parent.appendChild(element);
    return element;
  };
  const overlay = layer(
    LAYERS.overlay,
    'display:block;z-index:10000;width:100%;height:100%;position:absolute;left:0;top:0;background:#FFFFFF',
    document.body,
  );
  const inner = layer(LAYERS.inner, 'width:100%;height:100%;background:#FFFFFF', overlay);
  const holder = layer(LAYERS.holder, 'width:100%;height:100%', inner);
  layer(
    LAYERS.logo,
    'width:66%;height:276px;margin:0 auto;position:relative;top:50%;transform:translateY(-138px);background:center/contain no-repeat',
    holder,
  );
}

/** Fills the page's own progress bar in about the time that the scripts need. */
export function fillBar(): void {
  const bar = document.getElementById('loadingBar');
  if (bar) Object.assign(bar.style, { transition: 'all 8s ease-in-out', transform: 'scale(1)' });
}

export function showLogo(address: string): void {
  // asked for now: the next scripts keep the page busy before it is drawn again
  new Image().src = encodeURI(address);
  const logo = document.getElementById(LAYERS.logo);
  if (logo) logo.style.backgroundImage = `url("${encodeURI(address)}")`;
}

/** Reports errors until the loader has its own reports. */
function failed(message: unknown, _source?: string, _line?: number, _column?: number, error?: unknown): void {
  const detail = (error as Error | undefined)?.stack ?? (error ? String(error) : '');
  if (Paramas.isDebug) alert(`游戏出现异常：${message}\n${detail}`);
  else recover();
}

export function publishHelpers(): void {
  const show = (display: string) => () => {
    const overlay = document.getElementById(LAYERS.overlay);
    if (overlay) overlay.style.display = display;
  };
  Object.assign(page, {
    loadSingleScript,
    loadScript,
    hideLoading: show('none'),
    showLoading: show('block'),
    removeLoading: () => document.getElementById(LAYERS.overlay)?.remove(),
    logMsg: (message: unknown) => console.log(message),
    onerror: failed,
  });
}
