import { environment } from '#core/run/environment';
import { Paramas } from '#core/run/Paramas';
import { PhpPoint, Point } from '#core/run/PhpPoint';
import { loader } from '#engine/stage/Loader';
import { DeviceUtil } from '#loader/page/DeviceUtil';
import { LoaderEvent, loaderEvents } from '#loader/page/loaderEvents';

export interface ServerEntry {
  id: number;
  name: string;
  url: string;
  loginIP: string;
  loginPort: number | string;
  /** Ticket for the login server. */
  flag: string;
  /** 2 smooth, 3 busy, 4 under maintenance. */
  state?: number | string;
  serverTime?: number;
}
export interface ServerAnswer {
  data?: ServerEntry[];
  total?: number;
  pagenum?: number;
  isnew?: number;
  accid?: string;
  qn_user_id?: string;
  game_channel_id?: string;
  l_h5_sign?: string;
}
/** "current", "rec" or the number of a page. */
export interface ServerGroup {
  content: string;
  type: string;
}

/** What the requests say, in this order. Any group of the chooser is asked for in the same way. */
const ACCOUNT = 'time l_h5_sign my_sign';
const KEYS = {
  current: `r type channel_id user_id kolt_verify game_channel_id ${ACCOUNT} pf kolt_pid qn_token wx_cdn wx_server`,
  rec: `type channel_id user_id game_channel_id ${ACCOUNT} qn_token wx_cdn wx_server`,
  group: `r type channel_id user_id game_channel_id ${ACCOUNT} qn_token wx_cdn wx_server`,
};
const PARAMETERS: Record<string, string> = {
  r: 'startTime',
  channel_id: 'qn_channel_id',
  user_id: 'accid',
  game_channel_id: 'qn_game_channel_id',
  time: 'qn_time',
  l_h5_sign: 'qn_l_h5_sign',
};

/** Index by which the views show a state. */
export const statusOf = ({ state = 3 }: ServerEntry): number => Number.parseInt(String(state), 10) - 2;

/** The servers that the account may enter, as the operator lists them. */
export class ServerList {
  /** Loads a group, each only once a page; null when that fails for good. */
  static fetchGroup(type: string, keys = KEYS.group): Promise<ServerAnswer | null> {
    const read = (key: string): string => (key === 'type' ? type : Paramas.text(PARAMETERS[key] ?? key));
    const query = keys.split(' ').map((key) => `${key}=${encodeURIComponent(read(key))}`);
    return loader.load(`${Paramas.text('serverList')}?${query.join('&')}`, 'json', 0);
  }

  /** Calls back when there is a list with at least one server. */
  static async startGetPhp(): Promise<ServerAnswer | null> {
    loaderEvents.event(LoaderEvent.Tips, '正在请求开服列表');
    if (Paramas.text('host')) {
      PhpPoint.send(Point.get_service_suc);
      return ServerList.ofHost(Paramas.text('host'));
    }
    PhpPoint.send(Point.loadSelectServerJs);
    if (Paramas.getParam('debug')) PhpPoint.send(Point.TestInfo, environment.address);
    const current = await ServerList.fetchGroup('current', KEYS.current);
    if (!current) {
      ServerList.report('获取不到php最近登录列表');
      return null;
    }
    ServerList.takeAccount(current);
    PhpPoint.send(Point.getPhpServerList, DeviceUtil.logWXDevices());
    if (current.data?.length) return current;
    const recommended = await ServerList.fetchGroup('rec', KEYS.rec);
    if (recommended?.data?.length) return recommended;
    loaderEvents.event(LoaderEvent.Tips, '当前没有开服列表');
    ServerList.report('获取不到php推荐表返回');
    return null;
  }

  private static takeAccount({ accid, qn_user_id, game_channel_id, l_h5_sign, isnew }: ServerAnswer): void {
    if (accid) Paramas.setParam('accid', accid);
    if (game_channel_id) Paramas.setParam('qn_game_channel_id', game_channel_id);
    if (l_h5_sign) Paramas.setParam('qn_l_h5_sign', l_h5_sign);
    Paramas.setParam('qn_user_id', qn_user_id);
    Paramas.setParam('isFirstLogin', isnew ?? 0);
    Paramas.setParam('iphoneType', DeviceUtil.model);
  }
  private static report(what: string): void {
    PhpPoint.send(Point.sendError, `fileVersion:${Paramas.text('gameVersion')},${what}:${Paramas.text('serverList')}`);
  }

  /** The answer for pages with one fixed server, without asking anybody. */
  private static ofHost(host: string): ServerAnswer {
    const [loginIP = '', loginPort = ''] = host.split(':');
    const entry: ServerEntry = {
      id: Paramas.number('server_id'),
      name: Paramas.text('auditServiceName') || host,
      url: Paramas.text('serverUrl'),
      loginIP,
      loginPort: Number(loginPort),
      flag: Paramas.text('server_sign'),
      state: '3',
    };
    return { data: [entry], total: 1, isnew: 1, pagenum: 100 };
  }
}

/** The list that the loader got. */
export class ServerListCache {
  static data: ServerAnswer = {};

  /** Groups of the chooser: own servers, the newest, then pages from the highest numbers down. */
  static get dataLeft(): ServerGroup[] {
    const { total = 0, pagenum = 0 } = ServerListCache.data;
    const size = pagenum > 0 ? pagenum : Math.max(1, total);
    const pages: ServerGroup[] = [];
    for (let start = 0; start < total; start += size) {
      const end = Math.min(start + size, total);
      pages.unshift({ content: `${start + 1}－${end}区`, type: String(pages.length + 1) });
    }
    return [{ content: '已有角色', type: 'current' }, { content: '最 新 服', type: 'rec' }, ...pages];
  }
}
