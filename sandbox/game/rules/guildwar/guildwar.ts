/*
 * Runs the weekly war in which a guild attacks the strongholds of a rival. The hourly step takes
 * it through its phases: it pairs the guilds that are ready, lets neighbours and rivals skirmish
 * while fighting lasts, then pays the fighters, and in the end mails the boxes nobody opened.
 * Players act in between, through a challenge that is entered with a goal and settled when the
 * fight ends. All of it works on the week's shared wars, in which strongholds and boxes are
 * numbered from 1.
 */
import { ConstConfig } from '#core/config/ConstConfig';
import { guildBattleBuffTable } from '#core/tables/t_guild_battle_buff';
import { guildBattleStarTable } from '#core/tables/t_guild_battle_star';
import { Identity } from '#net/Identity';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { CMD_COMPLETE_GUILDBATTLE, SCompleteGuildBattle } from '#protocol/copyresult';
import {
  CMD_GUILD_BATTLE_END,
  CMD_UPDATE_GUILD_BATTLE_NODE,
  SGuildBattleBattleInfo,
  SGuildBattleEnd,
  SGuildBattleGuild,
  SGuildBattleGuildInfo,
  SGuildBattleInfo,
  SGuildBattleLog,
  SGuildBattleNodeInfo,
  SGuildBattleStatus,
  SGuildBattleTreasure,
  SGuildBattleUpdate,
} from '#protocol/guildbattle';
import { SPlayerEntity, SPlayerRankInfo } from '#protocol/pvp';
import { CopyType } from '#rules/copies/CopyType';
import { GuildUtil } from '#rules/guild/GuildUtil';
import { RUIN } from '#rules/guild/guildWar';
import { readRewards } from '#rules/items/rewardText';
import { Toplist } from '#rules/ranks/Toplist';
import { ToplistConfig } from '#rules/ranks/ToplistConfig';
import { type Bonus, type Family, Refusal } from '../../family';
import { type Foe, foeOf } from '../../fights/battle';
import { enter, settle } from '../../fights/copies';
import { give } from '../../goods/bag';
import { dropOf } from '../../goods/draws';
import { earn, send } from '../../goods/letters';
import { allGuilds, type Guild, guildOf, membersOf, needGuild } from '../../people/guilds';
import { onTop } from '../../people/heroes';
import { lineUpOf } from '../../people/lineUps';
import { isNeighbour } from '../../people/neighbours';
import { rivalOf } from '../../people/people';
import { identityOf } from '../../people/player';
import { foreigner } from '../../people/strangers';
import { ranked } from '../../ranks/toplists';
import type { Session } from '../../Session';
import { HOUR, lastOf } from '../../time/calendar';
import type { World } from '../../World';
import { lifeOf } from '../guild/life';
import {
  hasWon,
  isFighting,
  isOver,
  type Node,
  node,
  personIn,
  rankingOf,
  rankingOn,
  type Shared,
  type Side,
  starsOf,
  startOf,
  state,
  type War,
  warOf,
} from './state';
import { beginWar, harderBy, note, skirmish } from './strongholds';

const COPY = 1401;
/**
 * Activity a guild must have when the war begins in order to take part.
 */
const LEAST_ACTIVITY = 600;
/**
 * Item given to a fighter, depending on whether his guild has won.
 */
const BOXES = { won: 501412, lost: 501411 };

function payWar(world: World, server: number): void {
  const week = world.shared(state, server);
  // The step comes every hour between the end of fighting and the end of the event, so without
  // this mark everybody would be paid again each time.
  if (week.isPaid) return;
  week.isPaid = true;
  const ranking = rankingOn(world, server);
  // who fought is paid, though the guild may have been disbanded since
  for (const { own } of Object.values(week.wars))
    for (const fighter of own.nodes) {
      const session = world.session(fighter.who);
      if (isNeighbour(session)) continue;
      // Drawn anew for each fighter, then written in the form that letters take: 2 of item 5 and 1
      // of item 7 become "5#2&7#1".
      const drop = dropOf(session, Number(ConstConfig.getMapValue('GuildBattle', 3)));
      send(session, 'GuildWarFought', drop.map(({ id, count }) => `${id}#${count}`).join('&'));
      // The ranking also holds rivals, so a fighter is found by being the same object on the own
      // side. One who is missing gives -1 + 1 = 0, which skips the ranking reward.
      const rank = ranking.findIndex((each) => each.isOwn && each.fighter === fighter) + 1;
      const band = rank && ToplistConfig.getRankRewardCfg(rank, Toplist.GuildWar);
      if (band) send(session, 'GuildWarRank', band.rewards, rank);
    }
  // Only guilds that still exist can be told the result. A guild that has not won is told that its
  // foe has.
  for (const guild of allGuilds(world, server)) {
    const war = week.wars[guild.id];
    if (!war) continue;
    const winner = hasWon(war) ? new Identity(1, 1, server, guild.id) : new Identity(1, 1, war.foe.server, war.foe.id);
    for (const member of membersOf(world, guild))
      member.push(CMD_GUILD_BATTLE_END, record(SGuildBattleEnd, { winGuildId: winner }));
  }
}

/** Boxes that fighters have left closed come by letter. */
function sendBoxes(world: World, wars: readonly War[]): void {
  for (const war of wars)
    for (const { who } of war.own.nodes) {
      const session = world.session(who);
      // Neighbours get no box, and a fighter who has one already is passed over.
      if (isNeighbour(session) || Object.values(war.boxes).some(({ by }) => by === who)) continue;
      const itemId = hasWon(war) ? BOXES.won : BOXES.lost;
      // There are as many boxes as fighters and nobody has more than one, so a free one is always
      // left. With 1 and 3 taken this finds 2.
      const free = war.own.nodes.findIndex((_, i) => !war.boxes[i + 1]) + 1;
      // Written down so that the steps of the following hours find the fighter served and send no
      // second letter.
      war.boxes[free] = { by: who, itemId };
      send(session, 'ActivityLeft', `${itemId}#1`, '联盟竞赛');
    }
}

// ---- what the screens ask for

const guildInfo = ({ player: { server } }: Session, { id, name }: Guild, rank: number): SGuildBattleGuildInfo =>
  record(SGuildBattleGuildInfo, {
    guildId: new Identity(1, 1, server, id),
    guildName: name,
    serverName: `S${server}`,
    rank,
  });
const foeInfo = ({ foe: { id, name: guildName, server, rank } }: War): SGuildBattleGuildInfo =>
  record(SGuildBattleGuildInfo, { guildId: new Identity(1, 1, server, id), guildName, serverName: `S${server}`, rank });

/**
 * Stars are kept as losses of the side that was attacked, so the guild's own score is read from
 * its rival's strongholds and the rival's from the guild's.
 */
function infoOf(session: Session, guild: Guild, war: War, isOwn: boolean): SGuildBattleInfo {
  const { world, player } = session;
  const { nodes, buff: buffLevel } = isOwn ? war.own : war.rival;
  // The best three of this one war, from both sides.
  const best = rankingOf([war]).slice(0, 3);
  return record(SGuildBattleInfo, {
    force: Number(isOwn),
    myGuild: record(SGuildBattleGuild, {
      guildId: new Identity(1, 1, player.server, guild.id),
      guildName: guild.name,
      star: starsOf(war.rival),
    }),
    rivalGuild: record(SGuildBattleGuild, {
      guildId: new Identity(1, 1, war.foe.server, war.foe.id),
      guildName: war.foe.name,
      star: starsOf(war.own),
    }),
    nodes: nodes.map((each, i) =>
      record(SGuildBattleNodeInfo, {
        index: i + 1,
        player: rivalOf(personIn(world, each, isOwn), CopyType.MainLine),
        star: each.lost,
        successDefend: each.defended,
        ruinsAttackCount: each.ruins,
      }),
    ),
    ranks: Object.fromEntries(best.map((one, i) => [i + 1, personIn(world, one.fighter, one.isOwn).card.name])),
    buffLevel: isOwn ? buffLevel : war.own.buff,
  });
}
/**
 * Guards calls that need a running event. Both a guild without a war and a war that is over are
 * refused alike; the hours after the fighting, when boxes are opened, still pass.
 */
const needWar = (session: Session): { guild: Guild; war: War } => {
  const guild = needGuild(session);
  const war = warOf(session);
  if (!war || isOver(session.now)) throw new Refusal('ActivityNotStarted');
  return { guild, war };
};
/**
 * Gives nothing for a player who is not on the list of this war, even if he is a member of the
 * guild, and also when there is no war.
 */
const fighterOf = (session: Session, war?: War): Node | undefined =>
  war?.own.nodes.find(({ who }) => who === session.player.id);
function tellNode(session: Session, guild: Guild, war: War, index: number): void {
  // The caller has to pass a number that exists, counted from 1.
  const target = war.rival.nodes[index - 1]!;
  const news = record(SGuildBattleUpdate, {
    index,
    star: target.lost,
    successDefend: target.defended,
    totalStar: starsOf(war.rival),
    buffLevel: war.own.buff,
    guildId: new Identity(1, 1, session.player.server, guild.id),
  });
  // Goes to the members of the own guild. Call it after the stronghold has been changed, since the
  // message is filled from its present state.
  for (const member of membersOf(session.world, guild)) member.push(CMD_UPDATE_GUILD_BATTLE_NODE, news);
}
/** What the guild's buff adds to a fighter. */
function buffOf({ buff }: Side): Bonus[] {
  const row = guildBattleBuffTable.get(buff);
  // A buff level without a row adds nothing.
  if (!row) return [];
  return [
    [2, 1, row.attack],
    [2, 2, row.defence],
    [2, 0, row.life],
    [1, 3, row.speed],
  ];
}

/** Each Friday a guild fights another one for the strongholds of its members. */
export const guildwar: Family<object, Shared> = {
  ...state,
  next: ({ now }) => lastOf(now, HOUR) + HOUR,
  due(world, server, time) {
    // Wars are told apart by their starting time, which also shows whether the stored ones belong
    // to this week.
    const start = startOf(time);
    const week = world.shared(state, server);
    if (isOver(time)) {
      // Wars of an earlier week are left alone here. Repeating this every hour does no harm,
      // because each box sent is recorded.
      if (week.start === start) sendBoxes(world, Object.values(week.wars));
      return;
    }
    // The first step of the fighting hours sets up the wars and returns, so skirmishes begin an
    // hour later.
    if (week.start !== start) {
      // a server that was off until the evening leaves this war out
      if (!isFighting(time)) return;
      // Checked once, at the start: a guild without members, of too low a level or with less than
      // 600 activity sits out the whole war, even if it catches up later.
      const isReady = (guild: Guild): boolean => {
        const [anybody] = membersOf(world, guild);
        return (
          !!anybody &&
          guild.level >= GuildUtil.getOpenLvByName('GuildWar') &&
          lifeOf(anybody, guild).activity >= LEAST_ACTIVITY
        );
      };
      const ready = allGuilds(world, server).filter(isReady);
      // A war in which the guild has no fighters is dropped.
      const wars = ready
        .map((guild) => [guild.id, beginWar(world, guild)] as const)
        .filter(([, war]) => war.own.nodes.length);
      // Replaces last week's wars as a whole and clears the mark of payment, so nothing of the old
      // week may be needed after this.
      Object.assign(week, { start, wars: Object.fromEntries(wars), isPaid: false });
      return;
    }
    if (!isFighting(time)) {
      payWar(world, server);
      return;
    }
    const hour = Math.floor(time / HOUR);
    const [anybody] = world.everyone(server);
    for (const guild of allGuilds(world, server)) {
      const war = week.wars[guild.id];
      if (!war) continue;
      // Each fighter strikes in every fifth hour. Number 12 is up when the hour number leaves a
      // remainder of 3, since 12 + 3 divides by 5.
      const isUp = ({ who }: Node): boolean => (who + hour) % 5 === 0;
      // Real players of the own side attack by themselves, so only neighbours are played here. The
      // rival's side is played in full.
      for (const each of war.own.nodes)
        if (isUp(each) && isNeighbour(world.session(each.who))) skirmish(anybody!, war, true, each, time);
      for (const each of war.rival.nodes) if (isUp(each)) skirmish(anybody!, war, false, each, time);
      const [member] = membersOf(world, guild);
      // Sent once for all skirmishes of the hour. It names the first stronghold, but also carries
      // the guild's total of stars and its buff.
      if (member) tellNode(member, guild, war, 1);
    }
  },
  calls: {
    'RPC_GuildBattle_Proxy.async_getBattleList': (session) => {
      const { world, player, now } = session;
      const { start, wars } = session.shared(state);
      // The stored wars may still be last week's, so the start has to match as well.
      const isStart = start === startOf(now) && !isOver(now);
      const pairs = isStart ? allGuilds(world, player.server).filter(({ id }) => wars[id]) : [];
      const own = isStart ? warOf(session) : undefined;
      const status = {
        isStart,
        isSettle: isStart && !isFighting(now),
        isAttend: !!own,
        isActiveMember: !!fighterOf(session, own),
      };
      // Ranks come from the guild toplist, matched by name, so that both screens agree. A name
      // that is not in it would get 0.
      const names = ranked(world, player.server, Toplist.Guild).map(({ property1 }) => property1);
      const list = pairs.map((guild) =>
        record(SGuildBattleBattleInfo, {
          info1: guildInfo(session, guild, names.indexOf(guild.name) + 1),
          info2: foeInfo(wars[guild.id]!),
        }),
      );
      return [list, record(SGuildBattleStatus, status)];
    },
    'RPC_GuildBattle_Proxy.async_getInfo': (session, force) => {
      const { guild, war } = needWar(session);
      return [infoOf(session, guild, war, force === 1)];
    },
    'RPC_GuildBattle_Proxy.async_getRank': ({ world, player }) => [
      rankingOn(world, player.server).map(({ fighter, isOwn }, i) => {
        const { entityId, name, sex, level, vipLevel, combat, dressShows } = personIn(world, fighter, isOwn).card;
        const miniPlayer = record(SMiniPlayer, { entityId, name, sex, level, vipLevel, combat, dressShows });
        // Stars and score travel in fields of a general ranking message.
        return record(SPlayerRankInfo, { miniPlayer, rank: i + 1, workShip: fighter.stars, extra: fighter.score });
      }),
    ],
    'RPC_GuildBattle_Proxy.async_getLog': (session) => {
      const [guild, war] = [needGuild(session), warOf(session)];
      // The log does not ask whether the event is still on, so it can be read after the war.
      // Without a war it is an empty list.
      if (!war) return [[]];
      const entity = (who: number, isOwn: boolean) => {
        // The log holds just the players' numbers. A bare node is made for the lookup, which needs
        // one.
        const { entityId, name } = personIn(session.world, node(who, 0), isOwn).card;
        return record(SPlayerEntity, { entityId, name });
      };
      // Turned round on a copy, so that the stored log keeps its order. The attacker belongs to
      // the side that made the entry and the defender to the other one. Times are sent in seconds.
      return [
        war.log.toReversed().map(({ isOwn, by, at, failed, star, score, buff: buffLevel, total: totalStar, time }) =>
          record(SGuildBattleLog, {
            attacker: entity(by, isOwn),
            beAttacker: entity(at, !isOwn),
            failed,
            typeEx: Number(!star),
            buffLevel,
            star,
            score,
            totalStar,
            time: Math.floor(time / 1000),
            guildName: isOwn ? guild.name : war.foe.name,
          }),
        ),
      ];
    },
    'RPC_GuildBattle_Proxy.async_challenge': (session, index, star) => {
      const { war } = needWar(session);
      const target = war.rival.nodes[index - 1];
      if (!isFighting(session.now)) throw new Refusal('ActivityEnded');
      // Membership is not enough: the player must be among the fighters listed for this war.
      if (!fighterOf(session, war)) throw new Refusal('ConditionNotMet');
      if (!target || star < 0 || star > RUIN) throw new Refusal('BadParameter');
      const isRuin = target.lost >= RUIN;
      // A ruin can only be attacked for 0 stars, anything else for at least 1 and no more than it
      // has left. With 2 of 3 lost, asking for 1 passes, while asking for 2 makes 4 and is
      // refused.
      if (isRuin ? star > 0 : !star || target.lost + star > RUIN)
        throw new Refusal('GuildStarsLeft', String(RUIN - target.lost));
      // Ruins still pay, so the number of attacks on each is limited.
      if (isRuin && target.ruins >= ConstConfig.getValue2('GuildBattle')) throw new Refusal('TimesUsedUp');
      // The more stars are asked for, the stronger the defenders: the bonus goes onto three
      // attributes alike.
      const harder: Bonus[] = [0, 1, 2].map((code) => [2, code, harderBy(star)]);
      const foe: Foe = foeOf(foreigner(session.world, target.who), CopyType.MainLine);
      // Builds new fighters with the bonus on top instead of changing those that were handed over.
      const force = foe.force.map((one) => ({ ...one, bonuses: onTop(one.bonuses ?? [], harder) }));
      const own = lineUpOf(session, CopyType.MainLine).map((one) => ({
        ...one,
        bonuses: onTop(one.bonuses, buffOf(war.own)),
      }));
      // The goal keeps the stronghold and the stars asked for until the fight is settled.
      enter(session, COPY, { foe: { ...foe, force }, own, goal: { index, star }, byLife: true });
    },
    'RPC_GuildBattle_Proxy.async_getTreasureInfo': (session) => {
      const { war } = needWar(session);
      const opened = Object.entries(war.boxes).map(([index, { by, itemId }]) => {
        const { name } = session.world.session(by).player;
        return [index, record(SGuildBattleTreasure, { name, rewards: { [itemId]: 1 } })];
      });
      // The first number tells a victory (1) from anything else (2), the second how many boxes
      // there are.
      return [hasWon(war) ? 1 : 2, war.own.nodes.length, Object.fromEntries(opened)];
    },
    'RPC_GuildBattle_Proxy.async_getTreasureReward': (session, index) => {
      const { war } = needWar(session);
      const by = session.player.id;
      // Boxes open only after the fighting, when it is settled which kind they hold.
      if (isFighting(session.now) || !fighterOf(session, war)) throw new Refusal('ConditionNotMet');
      if (index < 1 || index > war.own.nodes.length) throw new Refusal('BadParameter');
      if (Object.values(war.boxes).some((box) => box.by === by)) throw new Refusal('RewardTaken');
      const taken = war.boxes[index];
      // Here the box belongs to somebody else, whose name goes into the refusal.
      if (taken) throw new Refusal('RewardTaken', session.world.session(taken.by).player.name);
      const itemId = hasWon(war) ? BOXES.won : BOXES.lost;
      // Handed over before the box is marked, so if this is refused the box stays closed and can
      // be tried again.
      give(session, [{ id: itemId, count: 1 }]);
      war.boxes[index] = { by, itemId };
      return [{ [itemId]: 1 }];
    },
  },
};

settle<SCompleteGuildBattle, { index: number; star: number }>(
  CopyType.GuildWar,
  CMD_COMPLETE_GUILDBATTLE,
  (session, fought) => {
    const { index } = fought.goal;
    const guild = guildOf(session);
    const war = warOf(session);
    const own = fighterOf(session, war);
    const guildId = new Identity(1, 1, session.player.server, guild?.id ?? 0);
    const done = { index, playerId: identityOf(session), guildId };
    // The player may have left the guild, or the fighting may have ended, while he fought. He then
    // gets an answer without stars or reward, and the war stays as it is.
    if (!guild || !war || !own || !isFighting(session.now)) return record(SCompleteGuildBattle, done);
    // others may have taken some of the stars meanwhile: those that are left are won, or a ruin
    const star = Math.min(fought.goal.star, RUIN - war.rival.nodes[index - 1]!.lost);
    // The stars are worked out before this line because it takes them from the stronghold. With 3
    // asked for and 2 lost meanwhile, 1 is left to win.
    note(war, true, own, index, star, fought.won, session.now);
    tellNode(session, guild, war, index);
    // Row 1 pays for a victory that brings stars, row 0 for one over a ruin. A lost fight pays
    // nothing.
    const rewards = fought.won ? readRewards(guildBattleStarTable.get(star ? 1 : 0)?.rewards) : [];
    earn(session, 'BagFull', rewards, true);
    return record(SCompleteGuildBattle, {
      ...done,
      star,
      reward: Object.fromEntries(rewards.map(({ id, count }) => [id, count])),
    });
  },
);
