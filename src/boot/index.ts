/** The page's first script: prepares the run parameters, then loads engine, interface and loader one after another. */
import { contentVersion } from '#core/run/contentVersion';
import { environment, findEnvironment } from '#core/run/environment';
import { page } from '#core/run/globals';
import { settings } from '#core/run/settings';
import { fetchTestLogin } from '#core/run/testLogin';
import { preloadParts, preloadScripts } from '#loader/files/preloadScripts';
import { coverPage, fillBar, publishHelpers, showLogo } from './page';
import { readQuery } from './readQuery';
import { initParamFiles, ofLink, startRelease } from './runParameters';
import { loadScript, loadSingleScript } from './scripts';

declare const __FORMAT__: string;
/** It stands here, since this script is new with each start: in a shared part it would change the names of all others. */
const FORMAT = typeof __FORMAT__ === 'undefined' ? '' : __FORMAT__;

page.params ??= {};
page.urlParams ??= {};
const { params, urlParams } = page;

function titleOf(given: unknown): string {
  try {
    return decodeURIComponent(String(given ?? ''));
  } catch {
    return String(given);
  }
}

function prepare(stamp?: string): void {
  // while an update is being copied, the next release's scripts may come under the stamp of this one
  if (stamp) urlParams.fileVersion = `${urlParams.fileVersion}.${stamp}${FORMAT}`;
  initParamFiles(params, urlParams, location);
  params.pageVersion = stamp;
  params.format = FORMAT;
  if (!params.isDebug) startRelease(params);
  else if (settings.test) fetchTestLogin(String(params.accid)).catch(() => alert('flag.php连接失败了'));
  showLogo(`${params.preloadUrl}login/unpack/entryBg.png?v=${params.fileVersion}`);
  document.title = titleOf(urlParams.title) || String(params.gameName || document.title);
  if (!params.isDebug || environment.isNative) console.log = () => {};
}

// a slow first copy of this script may arrive after a second one was requested
if (!page.hasloadVersion) {
  page.hasloadVersion = true;
  findEnvironment();
  page.screenOrientation = 'portrait';
  Object.assign(urlParams, settings.test?.parameters, ofLink(readQuery(environment.address)));
  Object.assign(params, { hasload: true, fileVersion: '1000466', startTime: urlParams.startTime ?? Date.now() });
  coverPage();
  publishHelpers();
  setTimeout(fillBar, 100);
  const version = contentVersion();
  loadSingleScript(environment.isNative ? 'platform.js' : `platform.js?v=${params.startTime}`, async () => {
    prepare((await version).filesVersion);
    const chain = [params.libsCode, params.fgui, params.loadingRoot] as string[];
    preloadScripts(chain);
    loadScript(chain);
  });
  preloadParts('next');
}
