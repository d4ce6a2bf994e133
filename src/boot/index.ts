/** The page's first script: prepares the run parameters, then loads engine, interface and loader one after another. */
import { page } from '#core/run/globals';
import { coverPage, loadScript, loadSingleScript, publishHelpers, showLogo } from './page';
import { readQuery } from './readQuery';
import { fetchDebugLogin, fillParameters, startRelease } from './runParameters';

page.params ??= {};
page.urlParams ??= {};
const { params, urlParams } = page;

function prepare(): void {
  fillParameters(params, urlParams, location);
  if (params.isDebug) void fetchDebugLogin(params);
  else startRelease(params);
  showLogo(`${params.preloadUrl}login/unpack/entryBg.png?v=${params.fileVersion}`);
  document.title = String(urlParams.title || params.gameName || document.title);
  if (!params.isDebug) console.log = () => {};
}

// a slow first copy of this script may arrive after the page has asked for a second one
if (!page.hasloadVersion) {
  page.hasloadVersion = true;
  page.screenOrientation = 'portrait';
  Object.assign(urlParams, readQuery(page.OPEN_DATA?.appurl ?? location.href));
  Object.assign(params, { hasload: true, fileVersion: '1000466', startTime: urlParams.startTime ?? Date.now() });
  coverPage();
  publishHelpers();
  loadSingleScript(`platform.js?v=${params.startTime}`, () => {
    prepare();
    loadScript([params.libsCode, params.nxlib, params.fgui, params.loadingRoot] as string[]);
  });
}
