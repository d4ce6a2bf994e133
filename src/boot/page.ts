import { page } from '#core/run/globals';
import { Paramas } from '#core/run/Paramas';

const LAYERS = { overlay: 'outLoadingLayer', inner: 'loadingLayer', holder: 'logoDiv', logo: 'logoCon' };
/** Storage key of the last reload after an error. */
const RELOADED = 'reloadedAt';
/** Milliseconds within which a page that failed again is left standing instead of being loaded without end. */
const RELOAD_PAUSE = 20_000;

/** The white layer with the logo that covers the page until the loader has something to show. */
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

export function showLogo(address: string): void {
  const logo = document.getElementById(LAYERS.logo);
  if (logo) logo.style.backgroundImage = `url("${encodeURI(address)}")`;
}

/** Runs one script. It stays out of the page's markup once it has run. */
export function loadSingleScript(address: string, done?: () => void): void {
  page.logMsg?.(`开始加载脚本${address}`);
  const script = document.createElement('script');
  script.type = 'module';
  script.src = address;
  script.onload = () => {
    script.remove();
    page.logMsg?.(`加载脚本完成${address}`);
    done?.();
  };
  script.onerror = () => {
    script.remove();
    // a script that is lost on the way would leave the player before a bar that never moves
    setTimeout(() => loadSingleScript(address, done), 2000);
  };
  document.body.appendChild(script);
}

export function loadScript(addresses: string[], done?: () => void): void {
  const [first, ...rest] = addresses;
  if (first === undefined) done?.();
  else loadSingleScript(first, () => loadScript(rest, done));
}

function failed(message: unknown, _source?: string, _line?: number, _column?: number, error?: unknown): void {
  const detail = (error as Error | undefined)?.stack ?? (error ? String(error) : '');
  if (Paramas.isDebug) {
    alert(`游戏出现异常：${message}\n${detail}`);
    return;
  }
  const last = Number(sessionStorage.getItem(RELOADED) ?? 0);
  if (Date.now() - last < RELOAD_PAUSE) return;
  sessionStorage.setItem(RELOADED, String(Date.now()));
  location.reload();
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
