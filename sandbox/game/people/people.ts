import { type Identity, Identity12 } from '#net/Identity';
import { record } from '#net/records';
import { SMiniPlayer, SPublicPlayer } from '#protocol/cards';
import { SPlayerShowInfo, SRoleShowInfo } from '#protocol/player';
import { TPlayerItem } from '#protocol/playerrows';
import { SRivalHeroInfo, SRivalPlayerInfo } from '#protocol/pvp';
import type { SZhanJianInfo } from '#protocol/warship';
import { CopyType } from '#rules/copies/CopyType';
import { type Family, Refusal } from '../family';
import type { Session } from '../Session';
import type { World } from '../World';
import { guildOf } from './guilds';
import { combatOf, extendOf, heroes, learnedBy, type Piece, partyOf, rowOf, type Standing } from './heroes';
import { lineUpOf } from './lineUps';
import { isAround } from './neighbours';
import { identityOf, vipOf } from './player';
import { isStranger, showStranger, stranger } from './strangers';

/** Lists of people are no longer than this. */
const FOUND = 20;

/** What other players see of somebody's clothes. */
export interface Look {
  /** By kind of dress. */
  worn: Record<number, number>;
  medals: number[];
}
declare module '../family' {
  interface Family<Own, Shared> {
    look?(session: Session): Look;
  }
}
export const lookOf = (session: Session): Look =>
  Object.assign({ worn: {}, medals: [] }, ...session.world.families.map((family) => family.look?.(session)));

const factsOf = (session: Session): Partial<SMiniPlayer> => {
  const { player } = session;
  const { worn, medals } = lookOf(session);
  return {
    entityId: identityOf(session),
    name: player.name,
    sex: player.sex,
    career: player.career,
    level: player.level,
    vipLevel: vipOf(session),
    combat: heroes.power(session),
    online: Number(isAround(session)),
    dressShows: worn,
    equipMedals: medals,
  };
};
/** The card by which others know a player. */
export const miniOf = (session: Session): SMiniPlayer => record(SMiniPlayer, factsOf(session));
function publicOf(session: Session): SPublicPlayer {
  const guild = guildOf(session);
  return record(SPublicPlayer, {
    ...factsOf(session),
    guildName: guild?.name ?? '',
    guildPos: guild?.members[session.player.id]?.position ?? 0,
  });
}
/** Somebody to be met in a list or a fight: a player, a neighbour, or a stranger. */
export interface Person {
  readonly who: Identity;
  readonly level: number;
  /** Worked out when somebody looks: it says how strong all heroes of the party are. */
  readonly card: SPublicPlayer;
  /** A team's line-up, the first of team 0; that of the campaign where none was saved for the kind. */
  team(copyType: number, team?: number): readonly Standing[];
  /** The ships of a generated person. Those of players and neighbours are known to their family. */
  ships?: SZhanJianInfo;
}
/** The small card of anybody. */
export function cardOf({ card }: Person): SMiniPlayer {
  const { entityId, name, sex, career, level, vipLevel, combat, online, dressShows, equipMedals } = card;
  const worn = { dressShows, equipMedals };
  return record(SMiniPlayer, { entityId, name, sex, career, level, vipLevel, combat, online, ...worn });
}
export function personOf(session: Session): Person {
  let card: SPublicPlayer | undefined;
  return {
    who: identityOf(session),
    level: session.player.level,
    get card() {
      card ??= publicOf(session);
      return card;
    },
    team: (copyType, team) => lineUpOf(session, copyType, team),
  };
}
/** The person to whom an identity belongs. Some lists write other types into it, for mirrors and hidden players. */
export const find = (world: World, who: Identity): Person =>
  isStranger(who) ? stranger(world, who.server, who.id) : personOf(playerOf(world, who));
/** A foe's line-up with what their cards say, for screens that show a rival. */
export function rivalOf(person: Person, copyType: number, extra = 0): SRivalPlayerInfo {
  return record(SRivalPlayerInfo, { publicPlayer: person.card, extra, heros: rivalHeroes(person, copyType) });
}
export const rivalHeroes = ({ who, team }: Person, copyType: number, index = 0): SRivalHeroInfo[] =>
  team(copyType, index).map((hero) => {
    const { type, proxy, server, id } = who;
    return record(SRivalHeroInfo, {
      entityKey: new Identity12(type, proxy, server, id, hero.roleId),
      combat: combatOf(hero),
      heroId: hero.heroId,
      level: hero.level,
      star: hero.star,
      pos: hero.place,
    });
  });
/** The player whom an identity names, or a refusal. */
export function playerOf(world: World, who: Identity): Session {
  if (!world.players.get(who.id)) throw new Refusal('PlayerNotExist');
  return world.session(who.id);
}

function showOf(session: Session, roleId: number): SRoleShowInfo {
  const hero = session.of(heroes).heroes.find((each) => each.roleId === roleId);
  if (!hero) throw new Refusal('HeroNotExist');
  const shown = (pieces: Record<number, Piece> = {}): TPlayerItem[] =>
    Object.values(pieces).map(({ uid, id, extra }) =>
      record(TPlayerItem, {
        playerId: session.player.id,
        itemUid: uid,
        itemId: id,
        itemNum: 1,
        extend: extendOf(extra),
      }),
    );
  return record(SRoleShowInfo, {
    info: rowOf(session, hero),
    skills: learnedBy(hero, hero.stage),
    talents: Object.values(hero.talents ?? {}),
    equipItems: shown(hero.worn),
    mechItems: shown(hero.mech),
  });
}
function showPlayer(world: World, who: Identity, copyType: number): SPlayerShowInfo {
  if (isStranger(who)) return showStranger(world, who);
  const other = playerOf(world, who);
  const roleMap = Object.fromEntries(
    partyOf(other, copyType).map(({ roleId }) => [roleId, showOf(other, roleId)] as const),
  );
  return record(SPlayerShowInfo, { publicPlayer: publicOf(other), roleMap });
}
/** The first players of the own server with this in their names. */
export const searchPlayers = (session: Session, name: string): Session[] =>
  session.world
    .everyone(session.player.server)
    .filter((other) => other !== session && name && other.player.name.includes(name))
    .slice(0, FOUND);

/** What players get to know of each other. */
export const people: Family<object> = {
  name: 'people',
  start: () => ({}),
  calls: {
    'RPC_Game_Proxy.async_showPlayerInfo': ({ world }, who) => [showPlayer(world, who, CopyType.MainLine)],
    'RPC_Game_Proxy.async_showPlayerInfoByCopyType': ({ world }, who, copyType) => [showPlayer(world, who, copyType)],
    'RPC_Game_Proxy.async_viewPlayers': ({ world }, all) => [all.slice(0, FOUND).map((who) => find(world, who).card)],
    'RPC_Game_Proxy.async_searchByName': (session, name) => [searchPlayers(session, name).map(miniOf)],
    'RPC_Game_Proxy.async_showPlayerRoleInfo': ({ world }, who, roleId) => {
      const shown = isStranger(who) ? showStranger(world, who).roleMap[roleId] : showOf(playerOf(world, who), roleId);
      if (!shown) throw new Refusal('HeroNotExist');
      return [shown];
    },
  },
};
