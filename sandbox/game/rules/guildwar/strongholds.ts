import { guildBattleScoreTable } from '#core/tables/t_guild_battle_score';
import { DIFFICULTY, MOST_BUFF, RUIN } from '#rules/guild/guildWar';
import { type Guild, membersOf } from '../../people/guilds';
import { heroes } from '../../people/heroes';
import { FOREIGN_SERVERS, foreigner } from '../../people/strangers';
import type { Session } from '../../Session';
import type { World } from '../../World';
import { type Node, node, starsOf, type War } from './state';

const FIGHTER_LEVEL = 25;
const MOST_LOG = 200;
/** What the stars aimed at add to the defenders' power, in hundredths of a percent. */
export const harderBy = (stars: number): number => ((DIFFICULTY[stars - 1] ?? 100) - 100) * 100;
const NAMES = ['潮汐', '长夜灯', '第七港', '晨钟', '北极星', '旧航线', '远航者', '银河渡口'];
/** Foreigners among whom the foes are chosen. */
const POOL = 400;

const scoreOf = (index: number, star: number): number => {
  const row = guildBattleScoreTable.get(index);
  return (row && [0, row.score1, row.score2, row.score3][star]) ?? 0;
};

/**
 * Chooses as many foes as the guild has fighters, of the same strength. They may come from anywhere, and fight under
 * one guild's name.
 */
export function beginWar(world: World, guild: Guild): War {
  const fighters = membersOf(world, guild)
    .filter(({ player }) => player.level >= FIGHTER_LEVEL && !player.gone)
    .map((member) => node(member.player.id, heroes.power(member)))
    .sort((a, b) => b.combat - a.combat);
  const pool = Array.from({ length: POOL }, (_, i) => {
    // a guild's members play on one server
    const number = guild.id + i * FOREIGN_SERVERS;
    return node(number, foreigner(world, number).card.combat);
  });
  const foes = fighters.map(({ combat }) => {
    const away = (each: Node): number => Math.abs(each.combat - combat);
    const next = pool.reduce((best, each) => (away(each) < away(best) ? each : best));
    return pool.splice(pool.indexOf(next), 1)[0]!;
  });
  const [first] = foes;
  const server = first ? foreigner(world, first.who).who.server : 0;
  return {
    own: { nodes: fighters, buff: 0 },
    rival: { nodes: foes.sort((a, b) => b.combat - a.combat), buff: 0 },
    foe: { id: 1000 + guild.id, name: NAMES[(guild.id + server) % NAMES.length]!, server, rank: 1 + (guild.id % 5) },
    log: [],
    boxes: {},
  };
}

/** What a challenge changes: stars, points, or the buff that a ruin gives. */
export function note(
  war: War,
  isOwn: boolean,
  by: Node,
  index: number,
  star: number,
  won: boolean,
  time: number,
): void {
  const [attackers, defenders] = isOwn ? [war.own, war.rival] : [war.rival, war.own];
  const target = defenders.nodes[index - 1]!;
  const score = won ? scoreOf(index, star) : 0;
  if (!star) target.ruins++;
  if (!won) target.defended++;
  else if (star) target.lost += star;
  else attackers.buff = Math.min(MOST_BUFF, attackers.buff + 1);
  if (won) by.stars += star;
  by.score += score;
  const numbers = { star, score, buff: attackers.buff, total: starsOf(defenders) };
  war.log.push({ isOwn, by: by.who, at: target.who, failed: !won, time, ...numbers });
  war.log.splice(0, war.log.length - MOST_LOG);
}
/** Neighbours and strangers attack those whom they can beat; the stronger one usually wins. */
export function skirmish(session: Session, war: War, isOwn: boolean, by: Node, time: number): void {
  const { nodes } = isOwn ? war.rival : war.own;
  const able = nodes.findIndex(({ lost, combat }) => lost < RUIN && combat < by.combat * 1.1);
  if (able < 0) return;
  const { lost, combat } = nodes[able]!;
  const ease = by.combat / Math.max(1, combat);
  const star = Math.min(RUIN - lost, ease > 1.3 ? 3 : ease > 1 ? 2 : 1);
  const won = ease * (0.8 + session.random() * 0.4) > 1 + harderBy(star) / 10_000;
  note(war, isOwn, by, able + 1, star, won, time);
}
