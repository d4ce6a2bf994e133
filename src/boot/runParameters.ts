import { environment } from '#core/run/environment';
import { type PublisherEvent, page } from '#core/run/globals';
import { Paramas } from '#core/run/Paramas';
import type { RunParameters } from '#core/run/RunParameters';
import { settings } from '#core/run/settings';

const API = '/kolt_center/game/api/';

/** Some are there for scripts around the game: it doesn't read them itself. */
function defaults(): RunParameters {
  return {
    firstHideLoading: true,
    openIndexDB: true,
    openIssm: false,
    accid: '',
    via: '',
    pf: '',
    publishVersion: '当前游戏版本:v1.0.0.1',
    allmapdata: 'assets/maps/allmapdata.data',
    host: '',
    serverUrl: '',
    roleName: '',
    roleLevel: 1,
    roleCareer: 1,
    openDynamicLoadCfg: true,
    isTestServer: false,
    platformId: 1,
    issmStatus: 0,
    platform: 'QQ',
    server_id: 0,
    proxy_id: 0,
    player_Id: -1,
    isFirstLogin: 0,
    createDt: 0,
    kolt_pid: '0',
    kolt_verify: 0,
    levelDt: -1,
    loadJsByText: false,
    isUnCompressBinary: false,
    platform_data: {},
    disableNxParticle: false,
    disableAnimator2: false,
    disableRenderque: true,
    disableStaticBatch2: true,
    preCompile: false,
    nxPreCompileShader: true,
    filterChatUrl: 'txt/filterChat.txt',
    lowModel: false,
    lowScene: false,
    lowEffect: false,
    lowEffectUI: false,
    low3dRes: false,
    lowSpine: false,
    bloom: true,
    isNative: environment.isNative,
    use3dData: true,
  };
}

/** Changes when the page asks for its scripts anew: under their old addresses the browser may keep another release's. */
function renewed(): string {
  try {
    return localStorage.renewed ? `.${localStorage.renewed}` : '';
  } catch {
    return '';
  }
}

/** Parameters that follow from the settings, so that the page's address can't change them. */
function computed(params: RunParameters, at: Pick<Location, 'protocol' | 'host' | 'href'>): RunParameters {
  const scheme = at.protocol === 'https:' ? 'https://' : 'http://';
  const backEnd = `${scheme}${settings.backEnd || at.host}`;
  const cdn = settings.contentServer ? `${scheme}${settings.contentServer}/kolt/` : '';
  const cdnPath = params.isDebug ? '' : cdn;
  const version = params.isNative ? '' : `?v=${params.fileVersion}${renewed()}`;
  const folder = `platform/${params.folder}/`;
  // the native shell holds a server's content as a whole
  const home = environment.isNative && params.serverUrl ? `${params.serverUrl}/` : 'Preloading/qn/';
  // the sign-in screen comes with the scripts, also while the content server is silent
  const preloadUrl = params.isDebug ? folder : `${environment.isNative ? cdnPath : ''}${home}${folder}`;
  // others fetch the picture of a shared link, so it needs its full address
  const picture = params.preRes
    ? `${params.preRes}shareIcon.png`
    : new URL(`${preloadUrl}login/unpack/entryBg.png`, at.href).href;
  return {
    // where the chosen server's content lies
    assetsUrl: '',
    phpFlag: backEnd,
    VA_VUD_URL:
      params.mirror_js_url && cdn
        ? `${cdn}Preloading/qn/sdk/${settings.publisherHead}?v=1.0.0.1`
        : settings.publisherScript
          ? scheme + settings.publisherScript.replace(/^(?=\/)/, at.host)
          : '',
    cdnPath,
    preloadUrl,
    gameDir: cdnPath,
    sendPHPUrl: `${backEnd}${API}point.php`,
    noticePHPUrl: `${backEnd}${API}notice.php`,
    loginPHPUrl: `${backEnd}${API}player_info.php`,
    serverList: `${backEnd}${API}serverList.php`,
    getIpInfo: `${backEnd}${API}getIpInfo.php`,
    checkFCM: `${backEnd}${API}checkFCM.php`,
    getFCM: `${backEnd}${API}getFCM.php`,
    qn_payinfo: `${backEnd}${API}qn_payinfo.php`,
    pendraCheckGift: `${backEnd}${API}pendrah5/checkGift.php`,
    pendraGetGift: `${backEnd}${API}pendrah5/getGift.php`,
    pendraChat: `${backEnd}${API}pendrah5/chat.php`,
    checkLFD: `${backEnd}${API}checkLFD.php`,
    initSDKParam: {
      shareContent: settings.shareText,
      img_url: picture,
      qzone_img_url: picture,
      shareTitle: params.gameName,
    },
    scriptVersion: version,
    libsCode: `libs/libCode_debug.js${version}`,
    nxlib: `libs/nxlib.js${version}`,
    fgui: `libs/interface.js${version}`,
    loadingRoot: `libs/LoadingRoot.js${version}`,
    message: 'js/message.js',
    shoal: 'js/Game.js',
    shoal1: 'js/Game1.js',
    shoal2: 'js/Game2.js',
    shoal3: 'js/Game3.js',
    preloadData: 'assets/data/zip/preloadData.data',
  };
}

/**
 * The first two switch the legal checks of age off, the next name the list of forbidden words and a shared picture. A debug
 * run signs in without the publisher, and looks for files that only testers have.
 */
const OPERATORS = ['forceCloseIssm', 'testIssm', 'filterChatUrl', 'preRes', 'isDebug'];

/** What a link may set; the rest comes from the operator's table alone. */
export function ofLink(query: RunParameters): RunParameters {
  if (settings.test) return query;
  return Object.fromEntries(Object.entries(query).filter(([name]) => !OPERATORS.includes(name)));
}

/** Fills the run parameters: defaults, then what address and platform table say, then what follows from them. */
export function initParamFiles(
  params: RunParameters,
  given: RunParameters,
  at: Pick<Location, 'protocol' | 'host' | 'href'>,
): void {
  const { fileVersion, startTime } = params;
  Object.assign(params, defaults(), { fileVersion, startTime }, given);
  // a link mustn't lead a player to somebody else's server
  if (!settings.test && !settings.loginHosts.includes(String(params.host))) params.host = '';
  // nor to a stranger's content: a server's own is a folder beside the common one
  if (!/^[\w-]*$/.test(String(params.serverUrl))) params.serverUrl = '';
  Object.assign(params, computed(params, at));
}

/** Sends the first statistics point, and collects the publisher's events until the game handles them. */
export function startRelease(params: RunParameters): void {
  const { game_channel_id: channel, user_id: user } = page.urlParams;
  void fetch(`${params.sendPHPUrl}?type=10&game_channel_id=${channel ?? 0}&username=${user ?? 0}`).catch(() => {});
  const events: PublisherEvent[] = [];
  Object.assign(params, { getCheckCodeTime: Date.now(), VEL_EVENTS: events });
  addEventListener('VEL_QN', (event) => {
    const { data } = event as unknown as { data: PublisherEvent };
    // only its name is logged: the rest may contain the player's token
    page.logMsg?.(`##### VEL_QN event :${data.action}`);
    events.push(data);
    Paramas.getParam('QN_EventHandle')?.(data);
  });
}
