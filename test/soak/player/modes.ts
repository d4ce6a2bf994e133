/*
 * Lets a test player go through the game's battle modes and collect the rewards that belong to
 * them. playDaily and playRest are the ways in, and voyages can also be called alone; requests go
 * out through the SensiblePlayer. Many loops have no counter and run until a request is refused or
 * no fight comes about. The result of player.fights steers them: true for a victory, false for a
 * defeat, undefined when there was no fight. Progress is read from the session, from the last
 * message the player knows or from a fresh answer.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { copyTable } from '#core/tables/t_copy';
import { copyMagicFieldTable } from '#core/tables/t_copy_magic_field';
import { copyThunderEventTable } from '#core/tables/t_copy_thunder_event';
import { copyTianJieTargetTable } from '#core/tables/t_copy_tian_jie_target';
import { guildCopyTable } from '#core/tables/t_guild_copy';
import { heroTable } from '#core/tables/t_hero';
import { skillTable } from '#core/tables/t_skill';
import { xingHangMissionTable } from '#core/tables/t_xing_hang_mission';
import { Identity } from '#net/Identity';
import {
  CMD_COMPLETE_ARENA,
  CMD_COMPLETE_DAILYCOPY,
  CMD_COMPLETE_ELEMENT_PALACE,
  CMD_COMPLETE_ENDLESS,
  CMD_COMPLETE_GUILDCOPY,
  CMD_COMPLETE_GUILDREALMCOPY,
  CMD_COMPLETE_MAGICFIELD,
  CMD_COMPLETE_SKYLADDER,
  CMD_COMPLETE_STAR_CONQUER,
  CMD_COMPLETE_THUNDER,
  CMD_COMPLETE_TIANJIECOPY,
  CMD_COMPLETE_TOWER,
  CMD_COMPLETE_VALHALLA,
} from '#protocol/copyresult';
import { CMD_PLAYER_VALHALLA_INFO } from '#protocol/misc';
import { CMD_PLAYER_PALACE_INFO } from '#protocol/palace';
import type { SThunderPoint } from '#protocol/thunder';
import { CMD_XING_HANG_INFO } from '#protocol/voyage';
import { CopyType } from '#rules/copies/CopyType';
import { TEAM_SIZE } from '#rules/copies/CrossTeamConfig';
import { OPENS } from '#rules/copies/magicField';
import { TEMPLES } from '#rules/copies/temples';
import { canStepTo, FLOORS, ThunderEvent } from '#rules/copies/thunder';
import { TRAIL_BUFFS } from '#rules/copies/trail';
import { FIRST, VALHALLA } from '#rules/copies/valhalla';
import { lackOf } from '#rules/copies/voyages';
import { readSignChests } from '#rules/guild/guildWork';
import { owned } from '../../../sandbox/game/goods/bag';
import { guildOf } from '../../../sandbox/game/people/guilds';
import { type Hero, heroes } from '../../../sandbox/game/people/heroes';
import { copyhall } from '../../../sandbox/game/rules/copyhall';
import { crossteam } from '../../../sandbox/game/rules/crossteam/crossteam';
import { friend } from '../../../sandbox/game/rules/friend';
import { tianjie } from '../../../sandbox/game/rules/tianjie';
import { trialtower } from '../../../sandbox/game/rules/trialtower';
import { voyage } from '../../../sandbox/game/rules/voyage';
import { dayOf, MINUTE, weekOf } from '../../../sandbox/game/time/calendar';
import type { SensiblePlayer } from './SensiblePlayer';

/** After so many lost battles of a kind the player stops. */
const LOSSES = 2;
const [ARENA, TRAIL, GUILD_BOSS, REALM, THUNDER, TOWER, TIANJIE, LADDER] = [401, 301, 501, 701, 801, 1201, 1601, 1701];
const EXPEDITION = 2501;
const RIVALS = 3;
const BUFF_EVERY = 5;
const REALM_STAGES = [1, 2, 3];
const REQUEST = 1;
const FEATHERS = 110420001;
const PRAYER = 5;

/** The level that unlocks a kind of battle. */
const levelOf = (copyId: number): number => copyTable.get(copyId)?.openLevel ?? 1;

/** The modes that all players play each day: the daily copies and the arena. */
export function playDaily(player: SensiblePlayer): void {
  dailyCopies(player);
  if (player.level < levelOf(ARENA)) return;
  // The arena is asked again each round, because the refresh that ends a round may bring other
  // rivals. With an empty list the fight is left out, but the refresh is still tried.
  for (let i = 0; i < RIVALS; i++) {
    const [arena] = player.asks('RPC_Arena_Proxy.async_getArenaInfo') ?? [];
    const [weakest] = arena?.fights ?? [];
    if (weakest) player.fights(ARENA, CMD_COMPLETE_ARENA, 'RPC_Arena_Proxy.async_challenge', weakest.entityId);
    // the page does so after each victory
    player.tries('RPC_Arena_Proxy.async_refresh');
  }
}
/** Fights for new floors, and sweeps passed ones. */
function dailyCopies(player: SensiblePlayer): void {
  for (const { id, code, group, openLevel } of copyTable.where({ type: CopyType.Daily })) {
    if (player.level < openLevel) continue;
    const enter = 'RPC_Copy_Proxy.async_enterDailyCopy';
    // Counts the passed entries of the group, as a function so that both loops below read the
    // session anew. With three entries the next fight asks for floor 4; a defeat ends that loop,
    // and floor 3 is then swept until the request is refused. At 0 there is nothing to sweep.
    const best = (): number => Object.keys(player.session.of(copyhall).passed[group] ?? {}).length;
    while (player.fights(id, CMD_COMPLETE_DAILYCOPY, enter, code, best() + 1));
    while (best() && player.tries(enter, code, best()));
  }
}

/** All other modes, as far as the level has unlocked them. */
export function playRest(player: SensiblePlayer): void {
  const modes: [from: number, play: (player: SensiblePlayer) => void][] = [
    [8, (one) => one.together(() => friends(one))],
    [10, guild],
    [levelOf(TRAIL), trail],
    [levelOf(TOWER), tower],
    [16, voyages],
    [levelOf(TEMPLES), temples],
    [levelOf(THUNDER), thunder],
    [24, magicFields],
    [levelOf(VALHALLA), valhalla],
    [levelOf(LADDER), ladder],
    [levelOf(TIANJIE), sky],
    [levelOf(EXPEDITION), expedition],
  ];
  for (const [from, play] of modes) if (player.level >= from) play(player);
}

function tower(player: SensiblePlayer): void {
  const floor = (): number => player.session.of(trialtower).floor;
  // Defeats add up over the whole call, whatever victories lie between them: lost, won, lost ends
  // the climb. floor() reads the session each time, so the next request follows the player's
  // progress.
  for (let losses = 0; losses < LOSSES; ) {
    const won = player.fights(
      TOWER,
      CMD_COMPLETE_TOWER,
      'RPC_CopyTower_Proxy.async_challengeTowerCopy',
      0,
      floor() + 1,
    );
    if (won === undefined) return;
    if (!won) losses++;
  }
}
/** One climb a day, with a buff before the first floor and after every fifth. */
function trail(player: SensiblePlayer): void {
  if (!player.isNew('trail')) return;
  const buffs = skillTable.where({ ...TRAIL_BUFFS, grade: 1 });
  const enter = 'RPC_Endless_Proxy.async_enterCopy';
  // The floors won pick the buff: 0 gives the first, 5 the second, and with three buffs 15 starts
  // over at the first. Other counts, such as 7, give 0. An empty list gives 0 too, since a
  // remainder by zero is NaN and finds no entry.
  const buffAt = (won: number): number => (won % BUFF_EVERY ? 0 : (buffs[(won / BUFF_EVERY) % buffs.length]?.id ?? 0));
  for (let won = 0; player.fights(TRAIL, CMD_COMPLETE_ENDLESS, enter, buffAt(won), 0); won++);
  player.tries('RPC_Endless_Proxy.async_getLayerReward', true);
}

function friends(player: SensiblePlayer): void {
  const { world } = player.session;
  const known = player.session.of(friend).friends;
  if (player.isNew('friends') && known.length < 20)
    for (const { entityId } of player.asks('RPC_Friend_Proxy.async_getSuggestedList')?.[0] ?? [])
      player.tries('RPC_Friend_Proxy.async_oper', REQUEST, entityId);
  for (const id of known) {
    const { server } = world.session(id).player;
    if (!player.once(dayOf(player.session.now), 'RPC_Friend_Proxy.async_sendIntimacy', new Identity(1, 1, server, id)))
      break;
  }
  while (player.tries('RPC_Friend_Proxy.async_getIntimacy', 0));
}
function guild(player: SensiblePlayer): void {
  if (!guildOf(player.session)) {
    const [guilds = []] = player.asks('RPC_Guild_Proxy.async_getGuildList') ?? [];
    if (!guilds.some(({ guildId }) => player.tries('RPC_Guild_Proxy.async_joinGuild', guildId))) return;
  }
  const today = dayOf(player.session.now);
  player.once(today, 'RPC_Guild_Proxy.async_sign', 1);
  for (const { need } of readSignChests(ConstConfig.getStr('GuildSignRewards')))
    if (!player.once(today, 'RPC_Guild_Proxy.async_getGuildSignRewards', need)) break;
  for (let level = 1; player.once(0, 'RPC_Guild_Proxy.async_getActivityLevelRewards', level); level++);
  // The comparison with undefined makes a defeat lead to another try at the same boss; the loop
  // ends when no fight comes about any more. Testing for plain truth would give up at the first
  // defeat. The realm below works the same way.
  for (const { id } of guildCopyTable.all())
    while (
      player.fights(GUILD_BOSS, CMD_COMPLETE_GUILDCOPY, 'RPC_Guild_Proxy.async_challengeGuildCopy', id) !== undefined
    );
  const realm = 'RPC_GuildRealm_Proxy.async_challengeGuildRealmCopy';
  while (player.fights(REALM, CMD_COMPLETE_GUILDREALMCOPY, realm) !== undefined);
  for (const stage of REALM_STAGES) player.tries('RPC_GuildRealm_Proxy.async_getGuildRealmStageReward', stage);
}

/** Sends heroes who are free and fit, as long as there is energy. */
export function voyages(player: SensiblePlayer): void {
  const { session } = player;
  const back = session.of(voyage).sent.flatMap(({ ends }, i) => (ends <= session.now ? [i] : []));
  if (back.length) player.tries('RPC_XingHang_Proxy.async_complete', back);
  // a new day begins without offers; like the page, asks for them
  if (player.isNew('voyages')) player.tries('RPC_XingHang_Proxy.async_refresh');
  // The offers are read from the last message, so it is requested after the refresh; asked before,
  // it could still show the old offers.
  player.ask(CMD_XING_HANG_INFO);
  const offers = xingHangMissionTable.pick(player.knows(CMD_XING_HANG_INFO)?.refreshMission ?? []);
  for (const row of offers.toSorted((a, b) => b.color - a.color)) {
    // Worked out anew for each offer, since a request that went through may add to those away.
    // Ended voyages are completed first for the same reason: whoever is still listed as sent
    // counts as busy, even when the voyage is over.
    const away = session.of(voyage).sent.flatMap(({ heroes }) => heroes);
    const free = session.of(heroes).heroes.filter(({ roleId }) => !away.includes(roleId));
    const crew: Hero[] = [];
    // Fills the places one by one; race 0 takes anyone. The hero with the most stars is chosen
    // until one of the crew has the stars the offer asks for, and from then on the one with the
    // fewest, which spares good heroes for later offers. With 5 stars asked, three open places and
    // heroes of 6, 4 and 3 stars, the crew becomes 6, 3, 4. A place that nobody fits is left out,
    // and lackOf judges the result.
    for (const race of row.phylesList) {
      const fits = (hero: Hero): boolean =>
        !crew.includes(hero) && (!race || heroTable.get(hero.heroId)?.phyle === race);
      const best = free.filter(fits).sort((a, b) => b.star - a.star);
      const one = crew.some(({ star }) => star >= row.star) ? best.at(-1) : best[0];
      if (one) crew.push(one);
    }
    if (lackOf(row, crew)) continue;
    // The request wants the position in the list as it stands now. It is looked up by id, because
    // offers is sorted by color and earlier requests may have changed the list.
    const index = player.knows(CMD_XING_HANG_INFO)!.refreshMission.indexOf(row.id);
    if (
      !player.tries(
        'RPC_XingHang_Proxy.async_request',
        index,
        crew.map(({ roleId }) => roleId),
      )
    )
      return;
  }
}

function temples(player: SensiblePlayer): void {
  player.ask(CMD_PLAYER_PALACE_INFO);
  const open = Object.entries(player.knows(CMD_PLAYER_PALACE_INFO)?.type_palaceInfo ?? {});
  for (const [race, { passLayer }] of open) {
    // The message was read once, so the floor is counted here. From 3 passed, victories on 4 and 5
    // and a defeat on 6 leave 5, which is then swept until refused. At 0 the sweep is skipped.
    let floor = passLayer;
    const challenge = 'RPC_ElementPalace_Proxy.async_challengePalaceCopy';
    while (player.fights(TEMPLES, CMD_COMPLETE_ELEMENT_PALACE, challenge, 0, Number(race), floor + 1)) floor++;
    while (floor && player.tries('RPC_ElementPalace_Proxy.async_sweepPalaceCopy', 0, Number(race), floor));
  }
}

/** The order in which places on the map are preferred: those that heal first, fights last. */
const WAY = [
  ThunderEvent.Portal,
  ThunderEvent.Spring,
  ThunderEvent.Revival,
  ThunderEvent.Guard,
  ThunderEvent.Captain,
  ThunderEvent.Master,
  ThunderEvent.Shop,
];
function thunder(player: SensiblePlayer): void {
  // Each round asks for the state anew, as the step before may have changed it. Lost fights count
  // against LOSSES; leaving a place goes straight on to the next round.
  for (let losses = 0; losses < LOSSES; ) {
    const [info] = player.asks('RPC_Thunder_Proxy.async_getThunderInfo') ?? [];
    if (!info || info.layer >= FLOORS) return;
    const { points } = info.layerInfo;
    const kindOf = ({ eventId }: SThunderPoint): number => copyThunderEventTable.get(eventId)?.kind ?? 0;
    if (info.point.status === 1) {
      if (!leavePlace(player, kindOf(info.point))) return;
      continue;
    }
    const width = (row: number): number => points.filter(({ point }) => point === row).length;
    // Kinds missing from WAY are dropped here. In the sort they would get the index -1 and come
    // before the preferred places.
    const ways = points
      .filter((place) => WAY.includes(kindOf(place)) && canStepTo(info.point, place, width))
      .sort((a, b) => WAY.indexOf(kindOf(a)) - WAY.indexOf(kindOf(b)));
    if (!ways[0]) return;
    const won = enterPlace(player, ways[0], kindOf(ways[0]));
    if (won === undefined) return;
    if (!won) losses++;
  }
}
function enterPlace(player: SensiblePlayer, { point, index }: SThunderPoint, kind: ThunderEvent): boolean | undefined {
  const peaceful = {
    [ThunderEvent.Portal]: 'RPC_Thunder_Proxy.async_getTransferReward',
    [ThunderEvent.Spring]: 'RPC_Thunder_Proxy.async_spring',
    [ThunderEvent.Revival]: 'RPC_Thunder_Proxy.async_recover',
    [ThunderEvent.Shop]: 'RPC_Thunder_Proxy.async_goToShop',
  } as const;
  // A refusal becomes undefined instead of false, so that thunder stops there; false would count
  // as a lost battle.
  if (kind in peaceful) return player.tries(peaceful[kind as keyof typeof peaceful], point, index) || undefined;
  return player.fights(THUNDER, CMD_COMPLETE_THUNDER, 'RPC_Thunder_Proxy.async_fightRival', point, index);
}
function leavePlace(player: SensiblePlayer, kind: ThunderEvent): boolean {
  if (kind === ThunderEvent.Shop) return player.tries('RPC_Thunder_Proxy.async_shopEnd');
  const [info] = player.asks('RPC_Thunder_Proxy.async_getThunderInfo')!;
  if (kind === ThunderEvent.Portal)
    return player.tries('RPC_Thunder_Proxy.async_transfer', info.point.point, info.point.index);
  // The way out of places that are neither shop nor portal: the skill offered first is taken, and
  // 0 is sent when none is offered.
  const [[skill = 0] = []] = player.asks('RPC_Thunder_Proxy.async_getRandomSkills') ?? [];
  return player.tries('RPC_Thunder_Proxy.async_chooseSkill', skill);
}

/** Fights the bosses that cost nothing. They come at noon. */
function magicFields(player: SensiblePlayer): void {
  const { now } = player.session;
  if (now - dayOf(now) < OPENS * MINUTE) return;
  for (const { type, copyGroup, vip } of copyMagicFieldTable.all())
    if (!vip && player.isNew(`field ${type}`))
      player.fights(copyGroup, CMD_COMPLETE_MAGICFIELD, 'RPC_MagicField_Proxy.async_challengeMagicField', type);
}
function valhalla(player: SensiblePlayer): void {
  player.ask(CMD_PLAYER_VALHALLA_INFO);
  // The first request carries the known floor itself, not the one after it as in temples. Each
  // victory raises the count kept here; without a message it starts at 0.
  let floor = player.knows(CMD_PLAYER_VALHALLA_INFO)?.floor ?? 0;
  while (player.fights(VALHALLA, CMD_COMPLETE_VALHALLA, 'RPC_Valhalla_Proxy.async_challengeCopy', floor, FIRST))
    floor++;
}
function ladder(player: SensiblePlayer): void {
  // A defeat doesn't end this loop; it goes on until there is no rank or no fight. The rank is
  // asked each time, because the fight before may have changed it.
  for (;;) {
    const [info] = player.asks('RPC_SkyLadder_Proxy.async_getSkyLadderInfo') ?? [];
    const rank = info?.players[0]?.rank;
    const challenge = 'RPC_SkyLadder_Proxy.async_challenge';
    if (!rank || player.fights(LADDER, CMD_COMPLETE_SKYLADDER, challenge, LADDER, rank) === undefined) return;
  }
}
function sky(player: SensiblePlayer): void {
  const state = player.session.of(tianjie);
  const challenge = 'RPC_TianJie_Proxy.async_challengeTianJieCopy';
  while (player.fights(TIANJIE, CMD_COMPLETE_TIANJIECOPY, challenge, state.chapter, state.section));
  for (const { id } of copyTianJieTargetTable.all())
    if (!player.once(0, 'RPC_TianJie_Proxy.async_getStarReward', id)) break;
  // The stock is counted before each prayer: at 5 another one is tried, at 4 the loop ends without
  // a request.
  while (owned(player.session, FEATHERS) >= PRAYER && player.tries('RPC_TianJie_Proxy.async_prayer', 1, 1));
}
/** Climbs with the strongest who come along, and sweeps with what is left of the day. */
function expedition(player: SensiblePlayer): void {
  const own = player.session.of(crossteam);
  // others don't grow as fast: each week he looks for new company
  player.once(weekOf(player.session.now), 'RPC_Team_Proxy.async_quitTeam', 0);
  // Quitting has to come before this line, since a team is created only when the player has none.
  // With a team, or without an answer, the list is empty and no one is invited.
  const [team] = (!own.team && player.asks('RPC_Team_Proxy.async_createTeam')) || [];
  if (team) {
    const [others] = player.asks('RPC_Team_Proxy.async_getPlayerList', false, false)!;
    for (const { entityId } of others.toSorted((a, b) => b.combat - a.combat).slice(0, TEAM_SIZE - 1))
      player.tries('RPC_Team_Proxy.async_inviteTeamate', team.teamId, entityId);
  }
  const challenge = 'RPC_StarConquer_Proxy.async_challengeCopy';
  for (;;) {
    const won = player.fights(EXPEDITION, CMD_COMPLETE_STAR_CONQUER, challenge);
    // after a member's defeat the next one fights on
    if (won === undefined || (!won && player.knows(CMD_COMPLETE_STAR_CONQUER)!.settle)) break;
  }
  while (own.layer && player.tries('RPC_StarConquer_Proxy.async_sweepCopy', own.layer));
  player.tries('RPC_StarConquer_Proxy.async_getHangUpReward');
}
