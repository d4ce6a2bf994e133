/*
 * Answers the calls that a page makes before it has a session, and leads it into the game. A
 * ticket for an account opens the list of its roles and the login, which picks a role or creates
 * one and hands out a token for that role alone. The page shows this token to enter the game, and
 * only then is the connection told which player it has. Refusals are thrown, and the connection
 * turns them into error frames.
 */
import type { Command, Message } from '#net/records';
import { CMD_SEND_PLAYER_BAG_ITEM_LIST, CMD_SEND_PLAYER_BAG_LIST, CMD_SEND_PLAYER_MONEY_LIST } from '#protocol/bag';
import type { SLoginGame } from '#protocol/login';
import { type SLogin, SLoginResult, type SQuery, SQueryResult } from '#protocol/loginserver';
import { CMD_PLAYER_CONFIG, CMD_PLAYER_INFO, CMD_PLAYER_LOGIN_DATA, CMD_PLAYER_PLAYER } from '#protocol/player';
import { CMD_KICK_REASON, CMD_SERVER_INFO } from '#protocol/session';
import { SInt } from '#protocol/value';
import { SERVERS } from '../office';
import type { Player } from '../players';
import { Refusal } from './family';
import type { Gate } from './Gate';
import { checkName } from './people/checkName';
import { growTo } from './stages';
import { playedToday } from './time/playTime';

/** Days for which a page may stay open: it shows its first token again after each lost line. */
const OPEN = 30;

/**
 * Local time, padded to two digits. Months count from 0 in JavaScript: month 2, day 5 at 7:08:09
 * ends in '03-05 07:08:09'.
 */
const moment = (time: number): string => {
  const date = new Date(time);
  const two = (value: number): string => String(value).padStart(2, '0');
  return `${date.getFullYear()}-${two(date.getMonth() + 1)}-${two(date.getDate())} ${two(date.getHours())}:${two(date.getMinutes())}:${two(date.getSeconds())}`;
};

const describe = (player: Player): string =>
  JSON.stringify({
    player_id: player.id,
    username: player.account,
    name: player.name,
    sex: player.sex,
    career: player.career,
    level: player.level,
    level_dt: moment(player.levelled),
    game_dt: moment(player.created),
    combat: player.combat,
  });

/** Who may play which role, and the way from the login server into the game. */
export class LoginServer {
  static readonly kickCommand = CMD_KICK_REASON;
  /**
   * Pushed in this order once the login has been answered. A command for which no record is kept
   * is passed over.
   */
  static readonly unasked: Command<unknown>[] = [
    CMD_SERVER_INFO,
    CMD_PLAYER_INFO,
    CMD_PLAYER_LOGIN_DATA,
    CMD_PLAYER_PLAYER,
    CMD_PLAYER_CONFIG,
    CMD_SEND_PLAYER_BAG_LIST,
    CMD_SEND_PLAYER_BAG_ITEM_LIST,
    CMD_SEND_PLAYER_MONEY_LIST,
  ];
  static kickRecord(reason: number): Message {
    const record = new SInt();
    record.value = reason;
    return record;
  }

  /**
   * What is called world here is the gate; the world of the rules is its own field world.
   */
  constructor(
    private readonly world: Gate,
    private readonly enter: (playerId: number) => void,
  ) {}

  /** Answers the calls of the login; nothing for all others. */
  answer(name: string, args: unknown[]): unknown[] | undefined {
    if (name === 'iloginapp.RPC_Login_Proxy.async_query') return [this.query(args[0] as SQuery)];
    if (name === 'iloginapp.RPC_Login_Proxy.async_login') return [this.login(args[0] as SLogin)];
    if (name === 'RPC_Login_Proxy.async_loginGame') {
      this.loginGame(args[0] as SLoginGame);
      return [];
    }
    // The page gets its own value back beside the server's time.
    if (name === 'RPC_Login_Proxy.async_ping') return [args[0], this.now];
    return undefined;
  }

  private get now(): number {
    return Date.now() + this.world.conditions.clockAhead;
  }
  private check(ticket: string, purpose: string): void {
    // A ticket counts only for the purpose it was issued for: one for an account doesn't enter the
    // game, and a role's token doesn't list roles.
    const state = this.world.conditions.refuseTickets ? 'wrong' : this.world.tickets.accepts(ticket, purpose, this.now);
    if (state !== 'valid') throw new Refusal(state === 'expired' ? 'LoginFlagExpired' : 'LoginFlagInvalid');
  }

  private query({ username, serverId, flag }: SQuery): SQueryResult {
    this.check(flag, `account ${username}`);
    const result = new SQueryResult();
    result.proxyId = 1;
    result.serverId = serverId;
    result.playerList = this.world.players.of(username, serverId).map(describe);
    return result;
  }
  private login(request: SLogin): SLoginResult {
    const { username, serverId, flag, playerId, name } = request;
    this.check(flag, `account ${username}`);
    const { players } = this.world;
    // Sought only among the roles of this account on this server, so the number of somebody else's
    // role isn't found.
    let player = players.of(username, serverId).find(({ id }) => id === playerId);
    if (!player) {
      // A number asks for an existing role; 0 asks for a new one.
      if (playerId) throw new Refusal('PlayerNotExist');
      if (this.world.conditions.serverList === 'full') throw new Refusal('GateUnavailable');
      // Servers count from 1, the list from 0: server 1 is SERVERS[0].
      if (!SERVERS[serverId - 1] || request.career !== 1) throw new Refusal('BadParameter');
      // a new role without a name chooses one in the game
      if (name.trim()) checkName(name, request.sex);
      if (players.named(name)) throw new Refusal('PlayerNameExists');
      const { world } = this.world;
      const { level } = world.conditions;
      // accounts that begin at a higher level need neighbours at once
      if (level > 1) world.live(serverId);
      // The connection runs this call as one deed: if something below throws, the new player is
      // forgotten again.
      const session = world.join(username, serverId, name, request.sex, request.career, this.now);
      if (level > 1) growTo(session, level);
      ({ player } = session);
    }
    const result = new SLoginResult();
    result.gateHost = 'localhost';
    result.gatePort = this.world.port;
    // The purpose must be spelled as loginGame spells it, or the token is refused.
    result.token = this.world.tickets.issue(`role ${player.id}`, this.now, OPEN);
    result.proxyId = 1;
    result.serverId = serverId;
    result.player = describe(player);
    result.playerInfo = JSON.stringify({ today_online_time: playedToday(player, this.now) });
    return result;
  }
  private loginGame({ playerId, flag }: SLoginGame): void {
    this.check(flag, `role ${playerId}`);
    // A token is good for many days, and its role may be gone by then. Entering takes for granted
    // that the player exists.
    if (!this.world.players.get(playerId)) throw new Refusal('PlayerNotExist');
    this.enter(playerId);
  }
}
