import { environment } from '#core/run/environment';
import { page } from '#core/run/globals';
import { recover, showReloadView } from '#loader/page/recover';

/** Milliseconds before each further try. */
const PAUSES = [500, 1500, 4000];

/** Runs one script and calls back when it has run. Our scripts are modules, others are classic ones. */
export function loadSingleScript(address: string, done?: () => void, isModule = true, tries = 0): void {
  page.logMsg?.(`开始加载脚本${address}`);
  const script = document.createElement('script');
  if (isModule) script.type = 'module';
  // the native shell runs them as they come, and needs them to stay
  if (!environment.isNative) script.async = false;
  script.src = address;
  script.onload = () => {
    if (!environment.isNative) script.remove();
    page.logMsg?.(`加载脚本完成${address}`);
    done?.();
  };
  script.onerror = () => {
    script.remove();
    const pause = PAUSES[tries];
    // some browsers remember that a module failed, and only reload it with a new page
    if (pause === undefined) {
      // a player who has already pressed something is asked before the page reloads
      if (navigator.userActivation?.hasBeenActive) showReloadView();
      else recover();
    } else setTimeout(() => loadSingleScript(address, done, isModule, tries + 1), pause);
  };
  document.body.appendChild(script);
}

/** Runs scripts strictly one after another. */
export function loadScript(addresses: string[], done?: () => void): void {
  const [first, ...rest] = addresses;
  if (first === undefined) done?.();
  else loadSingleScript(first, () => loadScript(rest, done));
}
