/*
 * Keeps what belongs to the account rather than to its heroes: experience, VIP level, client
 * settings and rename marks. The entries of `data` build the client's records from this state and
 * from the session's player row. Level and experience live apart, the level in that row and the
 * experience in the family's state, so `gainExp` changes both together. It and `setVip` change the
 * state first and push a message afterwards, since the messages are built from the new values.
 */
import { levelTable } from '#core/tables/t_level';
import { EntityKind } from '#core/values/EntityKind';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import {
  CMD_ADD_EXP,
  CMD_LEVEL_UP,
  CMD_PLAYER_COMBAT_DATA,
  CMD_PLAYER_CONFIG,
  CMD_PLAYER_LOGIN_DATA,
  CMD_PLAYER_PLAYER,
  CMD_PLAYER_RENAME_INFO,
  SAddExp,
  SLevelUp,
  SPlayerCombatData,
  SPlayerLoginData,
  SRename,
} from '#protocol/player';
import { TPlayer, TPlayerConfig } from '#protocol/playerrows';
import { CMD_PLAYER_VIP_INFO, SPlayerVipInfo } from '#protocol/vip';
import { type Family, Refusal, tell } from '../family';
import type { Session } from '../Session';
import { heroes, powerToTell } from './heroes';

/** Of the settings and marks that a page keeps with its player. */
const MOST_SIGNS = 20_000;

interface State {
  /**
   * Counted from the start of the present level, not from level 1.
   */
  exp: number;
  vip: number;
  /** The settings record, as one text of the client's. */
  config: string;
  named: boolean;
  renames: number;
}

declare module '../family' {
  // TypeScript merges this into the original interface only if the type parameters are the same
  // there.
  interface Family<Own, Shared> {
    /** Commands that it carries out, as the panel of the page lists them. */
    commands?: readonly { name: string; key: string; values: readonly [name: string, type: string][] }[];
    /** The VIP levels whose gift was bought. */
    vipGifts?(session: Session): readonly number[];
  }
}

export const identityOf = (session: Session): Identity =>
  new Identity(EntityKind.Player, 1, session.player.server, session.player.id);

export const vipOf = (session: Session): number => session.of(player).vip;
function vipInfoOf(session: Session): SPlayerVipInfo {
  // Families without gifts add nothing. Levels 1 and 3 become `{1: 1, 3: 1}`, and a level named
  // twice appears once.
  const gifts = session.world.families.flatMap((family) => family.vipGifts?.(session) ?? []);
  return record(SPlayerVipInfo, {
    level: vipOf(session),
    vipBuyGiftMap: Object.fromEntries(gifts.map((level) => [level, 1])),
  });
}
export const tellVip = (session: Session): void => session.push(CMD_PLAYER_VIP_INFO, vipInfoOf(session));
export function setVip(session: Session, level: number): void {
  const state = session.of(player);
  // An unchanged level sends no message.
  if (state.vip === level) return;
  state.vip = level;
  tellVip(session);
}

/** The account itself: record, name, level, settings. */
export const player: Family<State> = {
  name: 'player',
  start: () => ({ exp: 0, vip: 0, config: '', named: false, renames: 0 }),
  data: [
    tell(CMD_PLAYER_PLAYER, (session) => {
      // Renamed because `player` means the family here, which the next line needs.
      const { player: role } = session;
      const state = session.of(player);
      // `maxCombat` is never below `combat`: with 5000 stored and a present power of 4200 it stays
      // 5000.
      return record(TPlayer, {
        playerId: role.id,
        username: role.account,
        name: role.name,
        sex: role.sex,
        career: role.career,
        vipLevel: state.vip,
        oldProxy: 1,
        oldServer: role.server,
        level: role.level,
        levelDt: role.levelled,
        exp: state.exp,
        combat: heroes.power(session),
        maxCombat: Math.max(session.player.combat, heroes.power(session)),
        createDt: role.created,
        gameDt: role.created,
      });
    }),
    tell(CMD_PLAYER_LOGIN_DATA, (session) => {
      // The list goes out as JSON only where the conditions allow commands; otherwise the text is
      // empty.
      const commands = session.world.families.flatMap((family) => family.commands ?? []);
      return record(SPlayerLoginData, {
        playerId: session.player.id,
        entityId: identityOf(session),
        proxyId: 1,
        serverId: session.player.server,
        testStr: session.conditions.commands ? JSON.stringify(commands) : '',
      });
    }),
    tell(CMD_PLAYER_CONFIG, (session) =>
      record(TPlayerConfig, { playerId: session.player.id, extend: session.of(player).config }),
    ),
    tell(CMD_PLAYER_VIP_INFO, vipInfoOf),
    tell(CMD_PLAYER_COMBAT_DATA, (session) => record(SPlayerCombatData, { combat: powerToTell(session) })),
    tell(CMD_PLAYER_RENAME_INFO, (session) => {
      const { named, renames } = session.of(player);
      return record(SRename, { initName: named, renameCount: renames });
    }),
  ],
  calls: {
    'RPC_Game_Proxy.async_saveConfig': (session, text) => {
      // Exactly 20,000 UTF-16 units still pass. A longer text is refused before the old settings
      // are replaced.
      if (text.length > MOST_SIGNS) throw new Refusal('BadParameter');
      session.of(player).config = text;
    },
  },
};

/** Experience for the player, with every level that it is worth. */
export function gainExp(session: Session, amount: number): void {
  const state = session.of(player);
  const { player: role } = session;
  // Copied as numbers, since the loop changes both originals.
  const before = { level: role.level, exp: state.exp };
  state.exp += amount;
  let needed = levelTable.get(role.level)?.exp ?? 0;
  // With 80 held, 200 gained and levels that need 100 and then 150, 280 becomes 180 and then 30,
  // two levels higher. The last condition stops the rise where the table has no next level.
  while (needed && state.exp >= needed && levelTable.get(role.level + 1)) {
    state.exp -= needed;
    role.level++;
    role.levelled = session.now;
    needed = levelTable.get(role.level)?.exp ?? 0;
  }
  // the last level fills up and stays full
  if (needed) state.exp = Math.min(state.exp, needed);
  const { exp } = state;
  // Without a new level the client gets the difference after the cap: 90 of 100 plus 50 on the
  // last level tells 10. After a rise a difference would mean nothing, so the new total is sent.
  if (role.level === before.level) session.push(CMD_ADD_EXP, record(SAddExp, { exp: exp - before.exp }));
  else session.push(CMD_LEVEL_UP, record(SLevelUp, { level: role.level, exp, levelDt: role.levelled }));
}
