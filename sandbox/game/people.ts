/*
 * Builds what players see of each other, from a short card up to a full view with the heroes of a
 * party. The short and the public card share the same fields, and the public one adds the guild.
 * The calls first turn an identity into a session and then read everything from that session, not
 * from the caller's.
 */
import { dressShowTable } from '#core/tables/t_dress_show';
import type { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SMiniPlayer, SPublicPlayer } from '#protocol/cards';
import { SPlayerShowInfo, SRoleShowInfo } from '#protocol/player';
import { TPlayerItem } from '#protocol/playerrows';
import { type Family, Refusal } from './family';
import { guildOf } from './guilds';
import { heroes, heroOf, partyOf, rowOf, skillsOf } from './heroes';
import { isAround } from './neighbours';
import { identityOf, vipOf } from './player';
import type { Session } from './Session';
import type { World } from './World';

const AVATAR = 1;
const FRAME = 2;
const USUAL_FRAME = 20001;

/** What others see somebody wear, by kind of dress; the rules of dress-up bring the player's choice. */
export const looks = {
  of(session: Session): Record<number, number> {
    // Copied first because sort works in place and would reorder the player's own heroes. Stars
    // decide before levels: five stars at level 10 go before four stars at level 60.
    const best = [...session.of(heroes).heroes].sort((a, b) => b.star - a.star || b.level - a.level)[0];
    const avatar = dressShowTable.where({ heroId: best?.heroId ?? 0 }).find(({ type }) => type === AVATAR);
    // Without a hero or a fitting avatar row the avatar is 0.
    return { [AVATAR]: avatar?.id ?? 0, [FRAME]: USUAL_FRAME };
  },
  medals: (_session: Session): number[] => [],
};

const cardOf = (session: Session): Partial<SMiniPlayer> => {
  const { player } = session;
  return {
    entityId: identityOf(session),
    name: player.name,
    sex: player.sex,
    career: player.career,
    level: player.level,
    vipLevel: vipOf(session),
    combat: heroes.power(session),
    online: Number(isAround(session)),
    dressShows: looks.of(session),
    equipMedals: looks.medals(session),
  };
};
/** The card by which others know a player. */
export const miniOf = (session: Session): SMiniPlayer => record(SMiniPlayer, cardOf(session));
export function publicOf(session: Session): SPublicPlayer {
  // A player without a guild gets an empty guild name and position 0.
  const guild = guildOf(session);
  return record(SPublicPlayer, {
    ...cardOf(session),
    guildName: guild?.name ?? '',
    guildPos: guild?.members[session.player.id]?.position ?? 0,
  });
}
/** The player whom an identity names, or a refusal. */
export function playerOf(world: World, who: Identity): Session {
  // Checked before the session is asked for, so an unknown id ends in a refusal that names the
  // reason.
  if (!world.players.get(who.id)) throw new Refusal('PlayerNotExist');
  return world.session(who.id);
}

const MAIN_LINE = 2;
function showOf(session: Session, roleId: number): SRoleShowInfo {
  const hero = heroOf(session, roleId);
  // A hero who wears nothing may lack `worn` altogether and then shows an empty list. Each worn
  // piece goes out as a single item that belongs to the player shown.
  return record(SRoleShowInfo, {
    info: rowOf(session, hero),
    skills: skillsOf(session, hero).map(({ skillId }) => skillId),
    equipItems: Object.values(hero.worn ?? {}).map(({ uid, id }) =>
      record(TPlayerItem, { playerId: session.player.id, itemUid: uid, itemId: id, itemNum: 1 }),
    ),
  });
}
/** What players get to know of each other. */
export const people: Family<object> = {
  name: 'people',
  start: () => ({}),
  calls: {
    'RPC_Game_Proxy.async_showPlayerInfo': (session, who) => {
      const other = playerOf(session.world, who);
      // Keyed by role id, and limited to the heroes of one party rather than all that the player
      // owns.
      const roleMap = Object.fromEntries(
        partyOf(other, MAIN_LINE).map(({ roleId }) => [roleId, showOf(other, roleId)] as const),
      );
      return [record(SPlayerShowInfo, { publicPlayer: publicOf(other), roleMap })];
    },
    'RPC_Game_Proxy.async_showPlayerRoleInfo': (session, who, roleId) => [showOf(playerOf(session.world, who), roleId)],
  },
};
