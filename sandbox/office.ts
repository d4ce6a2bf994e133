/** The operator's web back end: server list, announcements, real-name checks, device quality, analytics points. */

import { createHash } from 'node:crypto';
import type { ServerResponse } from 'node:http';
import { provinceTable } from '#core/tables/t_province';
import type { Conditions } from './conditions';
import type { Players } from './players';
import type { Tickets } from './tickets';

const API = '/kolt_center/game/api/';
/**
 * Servers on one page of the list; the client is told the number as `pagenum`.
 */
const PAGE = 10;

/** Names of the servers, the oldest first; the newest one is where new players go. */
export const SERVERS = ['晨港', '碎星湾', '长灯塔'];

/** Server states as the list words them: the client shows them as smooth, busy, in maintenance. */
const STATES = { smooth: 2, full: 3, maintenance: 4 };

const NOTICE = [
  ['启航公告', '指挥官，欢迎登上启明号！<br/>长灯熄灭，航路沉寂。集结你的英雄，把灯一盏一盏点亮。'],
  ['新手福利', '第二天登录就送五星英雄橘晴，七日登录天天有惊喜。'],
  ['温馨提示', '这里是开发用的本地服务器，所有数据只保存在你的电脑上。'],
];

/**
 * Answers from the players, the tickets and the conditions it is given, and itself remembers only
 * the real-name results, in memory. The time comes from `now`, so tickets, ages and server times
 * follow whatever clock the caller passes in.
 */
export class Office {
  /** Accounts that handed in a real name, with the status they got. */
  private readonly registered = new Map<string, number>();

  constructor(
    private readonly players: Players,
    private readonly tickets: Tickets,
    private readonly conditions: Conditions,
    private readonly signKey: string,
    private readonly now: () => number,
  ) {}

  /** Answers the calls of the back end; false for every other address. */
  serve(address: URL, response: ServerResponse, port: number): boolean {
    // Nothing has been written to the response at this point, so the caller can still answer it.
    if (!address.pathname.startsWith(API)) return false;
    const query = address.searchParams;
    const json = (value: unknown): void =>
      void response.writeHead(200, { 'content-type': 'application/json; charset=utf-8' }).end(JSON.stringify(value));
    const text = (value: string): void =>
      void response.writeHead(200, { 'content-type': 'text/plain; charset=utf-8' }).end(value);
    switch (address.pathname.slice(API.length)) {
      case 'serverList.php':
        if (this.conditions.serverList === 'unreachable') response.writeHead(503).end();
        else json(this.serverList(query, port));
        break;
      case 'notice.php':
        // Titles and texts alternate in one flat row, title^^text^^title^^text, so a notice must
        // stay a pair.
        text(NOTICE.flat().join('^^'));
        break;
      case 'getFCM.php':
        json(this.signed(query, query.get('ts')) ? this.realName(query.get('user_id') ?? '') : { code: -3 });
        break;
      case 'checkFCM.php':
        json(this.signed(query, query.get('ts')) ? this.register(query) : { code: -3 });
        break;
      case 'getIpInfo.php':
        json({ ret: 1, data: { '127.0.0.1': provinceTable.all()[0]!.city } });
        break;
      case 'checkLFD.php':
        json({ code: 0, isLFD: false });
        break;
      case 'point.php':
      case 'player_info.php':
        text('1');
        break;
      default:
        response.writeHead(404).end();
    }
    return true;
  }

  /**
   * `rec` offers the newest server, `current` those where the account has a role, the last played
   * first. Any other type is a page number from 1: page 1 covers ids 1 to 10, page 2 is empty with
   * three servers, and so is a type that isn't a number.
   */
  private serverList(query: URLSearchParams, port: number): unknown {
    const account = query.get('user_id') ?? '';
    const type = query.get('type') ?? 'current';
    const own = SERVERS.map((_, index) => index + 1).filter((id) => this.players.of(account, id).length > 0);
    const newest = SERVERS.length;
    let ids: number[];
    if (type === 'rec') ids = [newest];
    else if (type === 'current') ids = own.sort((a, b) => this.lastSeen(account, b) - this.lastSeen(account, a));
    else ids = SERVERS.map((_, index) => index + 1).slice((Number(type) - 1) * PAGE, Number(type) * PAGE);
    const data = this.conditions.serverList === 'empty' ? [] : ids.map((id) => this.entry(id, account, port));
    // `total` and `isnew` don't depend on the condition: an emptied list still tells how many
    // servers there are.
    return { data, total: SERVERS.length, pagenum: PAGE, isnew: own.length ? 0 : 1, qn_user_id: account };
  }

  private entry(id: number, account: string, port: number): unknown {
    // The zeros only complete the table: an empty list builds no entries, and an unreachable one
    // is answered with 503 before.
    const state = { open: STATES.smooth, full: STATES.full, maintenance: STATES.maintenance, empty: 0, unreachable: 0 }[
      this.conditions.serverList
    ];
    return {
      id,
      name: `${id}区 ${SERVERS[id - 1]}`,
      url: '',
      loginIP: 'localhost',
      loginPort: port,
      flag: this.conditions.refuseTickets ? 'refused' : this.tickets.issue(`account ${account}`, this.now()),
      state,
      serverTime: Math.floor(this.now() / 1000),
    };
  }

  /**
   * Needs at least one role on that server, as the maximum of nothing is -Infinity. The caller
   * sorts only servers that have one.
   */
  private lastSeen(account: string, server: number): number {
    return Math.max(...this.players.of(account, server).map((player) => player.seen));
  }

  /** Requests are signed with the time and a key that client and back end share. */
  private signed(query: URLSearchParams, ...signed: (string | null)[]): boolean {
    // The order of the values matters, as they are joined without a separator before the key is
    // appended. The digest is compared as lower-case hex.
    return (
      query.get('sign') ===
      createHash('md5')
        .update(signed.join('') + this.signKey)
        .digest('hex')
    );
  }

  private realName(account: string): unknown {
    // A status that was handed in goes before the one from the conditions; 0 means that no real
    // name is known.
    const issm = this.registered.get(account) ?? this.conditions.realName;
    return issm === 0 ? { code: -8 } : { code: 1, data: { issm } };
  }

  /** The card number holds the birthday: digits 7 to 14. */
  private register(query: URLSearchParams): unknown {
    const card = query.get('id_card') ?? '';
    // Eighteen characters: six digits, the birthday, three digits, and a digit or a capital X.
    // Anything else leaves `year` undefined and is refused with -1.
    const [, year, month, day] = /^\d{6}(\d{4})(\d\d)(\d\d)\d{3}[\dX]$/.exec(card) ?? [];
    if (!year || !query.get('real_name')) return { code: -1 };
    const today = new Date(this.now());
    const hadBirthday =
      today.getMonth() + 1 > Number(month) ||
      (today.getMonth() + 1 === Number(month) && today.getDate() >= Number(day));
    // Born on 15 June 2008, somebody is 2026 - 2008 - 1 = 17 on 14 June 2026 and gets 5; a day
    // later it is 18 and 1.
    const age = today.getFullYear() - Number(year) - (hadBirthday ? 0 : 1);
    const issm = age >= 18 ? 1 : age >= 16 ? 5 : age >= 8 ? 4 : 3;
    // From now on `realName` answers with this status, whatever the conditions say, until the
    // process ends.
    this.registered.set(query.get('user_id') ?? '', issm);
    return { code: 1, data: { issm } };
  }
}
