import { armyCorpsTable } from '#core/tables/t_army_corps';
import { compoundTable } from '#core/tables/t_compound';
import { heroTable } from '#core/tables/t_hero';
import { heroLevelTable } from '#core/tables/t_hero_level';
import { heroRelationTable } from '#core/tables/t_hero_relation';
import { heroStageTable } from '#core/tables/t_hero_stage';
import { heroStarTable } from '#core/tables/t_hero_star';
import { heroTalentTable } from '#core/tables/t_hero_talent';
import { type ItemEquipRow, itemEquipTable } from '#core/tables/t_item_equip';
import { skillTable } from '#core/tables/t_skill';
import { CopyType } from '#rules/copies/CopyType';
import { RACES } from '#rules/copies/temples';
import { getHeroIndexes } from '#rules/formation/grid';
import { CAREERS, skillRow } from '#rules/guild/guildSkills';
import { AT_ONCE } from '#rules/heroes/decomposed';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { MONENG, mayWear } from '#rules/heroes/mayWear';
import { starNeeds } from '#rules/heroes/starNeeds';
import { fitOf, TALENT_STARS } from '#rules/heroes/talents';
import { ItemConfig } from '#rules/items/ItemConfig';
import { ItemType, RUNE } from '#rules/items/ItemType';
import { readRewards } from '#rules/items/rewardText';
import { MoneyId } from '#rules/player/MoneyId';
import { ZhanJianConfig } from '#rules/warships/ZhanJianConfig';
import { ZhanJianUtil } from '#rules/warships/ZhanJianUtil';
import { bag, canPay, owned } from '../../../sandbox/game/goods/bag';
import { guildOf } from '../../../sandbox/game/people/guilds';
import { type Hero, heroes } from '../../../sandbox/game/people/heroes';
import { guildskill } from '../../../sandbox/game/rules/guildskill';
import { herorelation } from '../../../sandbox/game/rules/herorelation';
import { machinestory } from '../../../sandbox/game/rules/machinestory';
import { zhanjian } from '../../../sandbox/game/rules/zhanjian';
import type { Session } from '../../../sandbox/game/Session';
import type { SensiblePlayer } from './SensiblePlayer';

const PARTY = 5;
/** How many heroes of each career a party has, and how many it may have when others are missing. */
const USUAL: Record<number, number> = { 1: 1, 2: 2, 4: 1, 8: 1 };
const ALIKE = 2;
/** How many stars a hero may have less than the others, and how many a tank: without one a party loses more than that. */
const [BEHIND, TANK_BEHIND] = [1, 2];
const TANK = 4;
/** Who takes his place first: tanks only stand in front, the others fill the rest from behind. */
const PLACING = [TANK, 2, 8, 1];
/** No hero is raised more than so many levels above the others, but for those who can't rise any further. */
const AHEAD = 5;
const SLOTS = [1, 2, 3, 4];
/** More than the number of grades of a colour. */
const GRADES = 10;
/** Few heroes wear runes so early: above this number they are taken apart. */
const RUNES = 50;
const SHIPS = [1, 2, 3, 4, 5];
const ALLOY = 304201;
/** The levels that unlock these features. */
const [ASSISTANTS, FACTORY, BRAINS, STELE] = [8, 25, 27, 28];
const ASSISTANT_TYPES = [1, 2, 3];
/** The stars of heroes who are material for the highest stars, and how many of a race are kept for that. */
const PARTS = 5;
const STOCK = 12;
/** So many copies of each hero of the party are kept for its own stars. */
const COPIES = 4;
/** So many levels before a stage, its alloy is saved. */
const SOON = 10;

/** A tank, a fighter, two shooters and a healer: the strongest of each, unless they are far behind the others. */
export function party(session: Session): Hero[] {
  const all = session.of(heroes).heroes.toSorted((a, b) => b.star - a.star || b.level - a.level);
  const best: Hero[] = [];
  const take = (most: (career: number) => number, least: number): void => {
    for (const hero of all) {
      if (best.length === PARTY || hero.star < least) return;
      const career = careerOf(hero);
      const alike = best.filter((each) => careerOf(each) === career).length;
      const isNew = !best.some(({ heroId }) => heroId === hero.heroId);
      if (isNew && alike < most(career) && placed([...best, hero]).size > best.length) best.push(hero);
    }
  };
  take((career) => Number(career === TANK), (all[0]?.star ?? 0) - TANK_BEHIND);
  take((career) => USUAL[career] ?? 0, (all[0]?.star ?? 0) - BEHIND);
  take(() => ALIKE, 0);
  return best;
}
const careerOf = ({ heroId }: Hero): number => heroTable.get(heroId)?.career ?? 0;
/** Heroes who fit on few places are placed first. */
function placed(heroes: readonly Hero[]): Map<number, number> {
  const places = new Map<number, number>();
  const cells = (hero: Hero): readonly number[] => getHeroIndexes(heroTable.get(hero.heroId)?.career);
  for (const hero of heroes.toSorted((a, b) => cells(a).length - cells(b).length)) {
    const free = cells(hero).find((cell) => ![...places.values()].includes(cell));
    if (free) places.set(hero.roleId, free);
  }
  return places;
}

/** Sends the party into the campaign; each turn lets the heroes choose their places in another order. */
export function lineUp(player: SensiblePlayer): void {
  // the fighter stands beside the tank, whoever shoots behind
  const left = party(player.session).toSorted((a, b) => PLACING.indexOf(careerOf(a)) - PLACING.indexOf(careerOf(b)));
  const order: Hero[] = [];
  for (let turn = player.turn; left.length; ) {
    const next = turn % left.length;
    turn = Math.floor(turn / left.length);
    order.push(...left.splice(next, 1));
  }
  const places = placed(order);
  player.tries('RPC_Role_Proxy.async_setArrange', CopyType.MainLine, 1, { 0: Object.fromEntries(places) });
}

/** Spends everything where it makes the party stronger. */
export function grow(player: SensiblePlayer): void {
  const { session } = player;
  // heroes with few stars soon reach their highest level, so they are raised first
  const byStar = (): Hero[] => party(session).toSorted((a, b) => a.star - b.star);
  for (let again = true; again; )
    again = byStar().some((hero) => star(player, hero)) || fuse(player) || succeed(player);
  const team = party(session);
  // what was spent on heroes who have made room for others goes to those
  const replaced = session.of(heroes).heroes.filter((hero) => hero.level > 1 && !team.includes(hero));
  for (const { roleId } of replaced.toSorted((a, b) => b.level - a.level))
    if (!player.tries('RPC_Role_Proxy.async_rebirthHero', roleId)) break;
  while (train(player, team));
  forge(player);
  for (const hero of team) {
    dress(player, hero);
    arm(player, hero);
  }
  buildShips(player, team);
  for (const career of CAREERS) while (learn(player, career));
  for (const hero of team) while (study(player, hero));
  lineUp(player);
}

/** Raises the lowest hero first: its stage when that is due, otherwise its level. */
function train(player: SensiblePlayer, team: readonly Hero[]): boolean {
  const byLevel = team.toSorted((a, b) => a.level - b.level);
  const lowest = byLevel.find(({ level, star }) => level < HeroConfig.getLevelLimit(star));
  const most = (lowest?.level ?? 0) + AHEAD;
  return byLevel.some((hero) => {
    if (hero.level < HeroConfig.getMaxLevel(hero.star, hero.stage)) {
      const { cost = '' } = heroLevelTable.get(hero.level) ?? {};
      const levels = Math.min(AHEAD, most - hero.level);
      return (
        levels > 0 &&
        player.ledger.affords(readRewards(cost)) &&
        player.tries('RPC_Role_Proxy.async_upgradeRole', hero.roleId, levels)
      );
    }
    const stage = heroStageTable.get(hero.stage);
    const isDue = stage?.level === hero.level && hero.stage < HeroConfig.getMaxStage(hero.heroId, hero.star);
    return (
      isDue &&
      player.ledger.affords(readRewards(stage.cost)) &&
      player.tries('RPC_Role_Proxy.async_stageRole', hero.roleId)
    );
  });
}
/** Raises other heroes until they can be used as material for the party's next stars. */
function fuse(player: SensiblePlayer): boolean {
  const team = party(player.session);
  const raceOf = ({ heroId }: Hero): number | undefined => heroTable.get(heroId)?.phyle;
  const races = new Set(team.map(raceOf));
  const free = player.session.of(heroes).heroes.filter((hero) => !team.includes(hero) && races.has(raceOf(hero)));
  const partsOf = (race?: number): number => free.filter((hero) => hero.star === PARTS && raceOf(hero) === race).length;
  const short = new Set([...races].filter((race) => partsOf(race) <= STOCK));
  const isRaised = free
    .filter((hero) => hero.star < PARTS && short.has(raceOf(hero)))
    .toSorted((a, b) => b.star - a.star)
    .some((hero) => star(player, hero));
  if (isRaised) return true;
  // who has all heroes for his next star only lacks stones: they are saved for him
  if (team.some((hero) => materialOf(player, hero))) return false;
  // heroes with more stars are only fused if the next star of a party member needs them
  const own = new Set(team.map(({ heroId }) => heroId));
  const copiesOf = ({ heroId, star }: Hero): number =>
    free.filter((each) => each.heroId === heroId && each.star === star).length;
  return team
    .flatMap(({ heroId, star }) => starNeeds(heroId, star))
    .filter((need) => need.star > PARTS && !need.heroId)
    .some((need) => {
      const fitting = free.filter(
        (hero) =>
          (!need.phyle || raceOf(hero) === need.phyle) &&
          (!own.has(hero.heroId) || hero.star > PARTS || copiesOf(hero) > COPIES),
      );
      if (fitting.some((hero) => hero.star === need.star)) return false;
      return fitting.some((hero) => hero.star === need.star - 1 && star(player, hero));
    });
}
/** Replaces a hero who can't be raised any further by one who can. */
function succeed(player: SensiblePlayer): boolean {
  const { session } = player;
  const team = party(session);
  const most = ({ heroId }: Hero): number => HeroConfig.getMaxStar(heroId);
  const [last] = team
    .filter((hero) => hero.star >= most(hero) || hero.level >= HeroConfig.getLevelLimit(hero.star))
    .toSorted((a, b) => a.star - b.star);
  if (!last || team.some((hero) => materialOf(player, hero))) return false;
  const next = session
    .of(heroes)
    .heroes.filter(
      (hero) =>
        hero.star <= last.star &&
        most(hero) > last.star &&
        careerOf(hero) === careerOf(last) &&
        !team.some(({ heroId }) => heroId === hero.heroId),
    )
    .toSorted((a, b) => b.star - a.star || most(b) - most(a))
    .find((hero) => materialOf(player, hero));
  return !!next && star(player, next);
}
/** The heroes that the next star consumes: copies, those of the race and any. Nothing when some are missing. */
function materialOf({ session }: SensiblePlayer, hero: Hero): [number[], number[], number[]] | undefined {
  const team = party(session);
  const free = session.of(heroes).heroes.filter((each) => each !== hero && !team.includes(each));
  // copies of the party's own heroes are kept as material for them
  const own = new Set(team.map(({ heroId }) => heroId));
  const given: [number[], number[], number[]] = [[], [], []];
  const needs = starNeeds(hero.heroId, hero.star);
  if (!needs.length || hero.star >= HeroConfig.getMaxStar(hero.heroId)) return undefined;
  for (const need of needs)
    for (let i = 0; i < need.num; i++) {
      const at = free.findIndex(
        (each) =>
          each.star === need.star &&
          (need.heroId ? each.heroId === need.heroId : each.star > PARTS || !own.has(each.heroId)) &&
          (!need.phyle || heroTable.get(each.heroId)?.phyle === need.phyle) &&
          !session.world.heldBy(session, each),
      );
      if (at < 0) return undefined;
      given[need.heroId ? 0 : need.phyle ? 1 : 2].push(free.splice(at, 1)[0]!.roleId);
    }
  return given;
}
function star(player: SensiblePlayer, hero: Hero): boolean {
  const material = materialOf(player, hero);
  if (!material || !player.ledger.affords(readRewards(heroStarTable.get(hero.heroId * 100 + hero.star)?.cost)))
    return false;
  const [same, ofRace, any] = material;
  return player.tries('RPC_Role_Proxy.async_starRole', hero.roleId, same, ofRace, {}, any, {});
}

/** Takes apart heroes whom nobody needs as material. Rare ones bring most, so they go first. */
export function takeApart(player: SensiblePlayer): void {
  const { session } = player;
  const own = new Set(party(session).map(({ heroId }) => heroId));
  const free = session
    .of(heroes)
    .heroes.filter((hero) => !own.has(hero.heroId) && hero.star === PARTS && !session.world.heldBy(session, hero))
    .toSorted((a, b) => (heroTable.get(a.heroId)?.rarity ?? 0) - (heroTable.get(b.heroId)?.rarity ?? 0));
  const spare = RACES.flatMap((race) =>
    free.filter(({ heroId }) => heroTable.get(heroId)?.phyle === race).slice(STOCK),
  );
  for (let from = 0; from < spare.length; from += AT_ONCE)
    player.tries(
      'RPC_Role_Proxy.async_sacrificeHero',
      spare.slice(from, from + AT_ONCE).map(({ roleId }) => roleId),
    );
}

/** The party wears at most five pieces of each kind; the others are forged into better ones. */
function forge(player: SensiblePlayer): void {
  const { session } = player;
  let coins = owned(session, MoneyId.coin);
  const wanted: Record<number, number> = {};
  for (const { key, input, output, coins: price } of compoundTable.all()) {
    if (!SLOTS.includes(itemEquipTable.get(output)?.subtype ?? 0)) continue;
    const [{ id, count: pieces } = { id: 0, count: 1 }] = readRewards(input);
    const count = Math.floor(Math.min((owned(session, id) - PARTY) / pieces, price ? coins / price : Infinity));
    if (count <= 0) continue;
    wanted[key] = count;
    coins -= count * price;
  }
  if (Object.keys(wanted).length) player.tries('RPC_Shop_Proxy.async_compound', wanted);
}
function dress(player: SensiblePlayer, hero: Hero): void {
  const worth = (row?: ItemEquipRow): number => (row ? row.level * GRADES + row.itemLevel : 0);
  const best = new Map(
    SLOTS.map((slot) => [slot, { uid: 0, worth: worth(itemEquipTable.get(hero.worn?.[slot]?.id ?? 0)) }]),
  );
  for (const { uid, id } of player.session.of(bag).stacks) {
    const row = itemEquipTable.get(id);
    const known = row?.type === ItemType.Equipment ? best.get(row.subtype) : undefined;
    if (known && worth(row) > known.worth) best.set(row!.subtype, { uid, worth: worth(row) });
  }
  const better = [...best].filter(([, { uid }]) => uid).map(([slot, { uid }]) => [slot, uid]);
  if (better.length) player.tries('RPC_Equip_Proxy.async_equip', hero.roleId, Object.fromEntries(better));
}

/** Gives each hero the weapon that fits all, as long as there are any, and strengthens it. */
function arm(player: SensiblePlayer, hero: Hero): void {
  const { session } = player;
  const { slot } = MONENG;
  if (!hero.worn?.[slot]) {
    const weapon = session.of(bag).stacks.find(({ id }) => mayWear(hero, slot, ItemConfig.getCfg(id)!));
    if (!weapon || !player.tries('RPC_Equip_Proxy.async_equip', hero.roleId, { [slot]: weapon.uid })) return;
  }
  const upgrade = 'RPC_Equip_Proxy.async_upgradeMoNengEquip';
  while (player.tries(upgrade, hero.roleId, hero.worn![slot]!.uid));
  player.tries('RPC_Equip_Proxy.async_starMoNengEquip', hero.roleId, hero.worn![slot]!.uid);
}

/** Spends alloy on ships, the cheapest step first, except for what the party's next stages need. */
function buildShips(player: SensiblePlayer, team: readonly Hero[]): void {
  const { session, ledger } = player;
  const state = session.of(zhanjian);
  for (const ship of SHIPS)
    if (!state.unlockMap[ship] && ledger.affords(readRewards(ZhanJianConfig.getStarCfg(ship, 0)?.cost)))
      player.tries('RPC_ZhanJian_Proxy.async_unlockZhanJian', ship);
  for (const ship of SHIPS.filter((each) => state.unlockMap[each])) {
    player.tries('RPC_ZhanJian_Proxy.async_starZhanJian', ship);
    player.tries('RPC_ZhanJian_Proxy.async_jingLianZhanJian', ship);
    const pill = ZhanJianUtil.pill?.id ?? 0;
    const most = ZhanJianConfig.getUpgradeCfg(ship, state.levelMap[ship])?.remouldMax ?? 0;
    const pills = Math.min(owned(session, pill), most - (state.danMap[ship] ?? 0));
    if (pills > 0) player.tries('RPC_ZhanJian_Proxy.async_addFirePower', ship, pill, pills);
  }
  const stages = team.flatMap(({ level, stage }) => {
    const row = heroStageTable.get(stage);
    return row && row.level - level <= SOON ? readRewards(row.cost) : [];
  });
  const kept = stages.reduce((sum, { id, count }) => sum + (id === ALLOY ? count : 0), 0);
  for (;;) {
    const [next] = SHIPS.flatMap((ship) => {
      const row = state.unlockMap[ship] ? ZhanJianConfig.getUpgradeCfg(ship, state.levelMap[ship]) : undefined;
      return row ? [{ ship, alloy: readRewards(row.cost)[0]?.count ?? 0, coins: row.coins }] : [];
    }).sort((a, b) => a.alloy - b.alloy);
    if (!next || owned(session, ALLOY) - next.alloy < kept) return;
    if (!ledger.affords([{ id: MoneyId.coin, count: next.coins }])) return;
    if (!player.tries('RPC_ZhanJian_Proxy.async_upgradeZhanJian', next.ship, 0)) return;
  }
}
function learn(player: SensiblePlayer, career: number): boolean {
  const level = (player.session.of(guildskill).levels[career] ?? 0) + 1;
  const row = skillRow(career, level);
  if (!row || !guildOf(player.session) || !player.ledger.affords(readRewards(row.cost))) return false;
  return player.tries('RPC_Guild_Proxy.async_learnGuildSkill', career, level);
}
/** Learns the recommended talents. */
function study(player: SensiblePlayer, hero: Hero): boolean {
  const career = careerOf(hero);
  const known = Object.values(hero.talents ?? {}).map((id) => skillTable.get(id));
  return TALENT_STARS.some((stars, i) => {
    if (hero.star < stars) return false;
    const now = skillTable.get(hero.talents?.[i + 1] ?? 0);
    const rows = heroTalentTable
      .where({ level: (now?.level ?? 0) + 1 })
      .filter(({ series }) => (now ? series === now.series : known.every((skill) => skill?.series !== series)));
    const [best] = rows.toSorted((a, b) => fitOf(b, career) - fitOf(a, career));
    if (!best || !fitOf(best, career) || !player.ledger.affords(readRewards(best.cost))) return false;
    return player.tries('RPC_Role_Proxy.async_upgradeTalent', hero.roleId, best.series, i + 1);
  });
}

/** Raises everything that strengthens all heroes at once, with the items of other modes. */
export function strengthenAll(player: SensiblePlayer): void {
  const { session } = player;
  const runes = session.of(bag).stacks.filter(({ id }) => itemEquipTable.get(id)?.subtype === RUNE);
  if (runes.length > RUNES)
    player.tries(
      'RPC_Equip_Proxy.async_decomposeRune',
      runes.map(({ uid }) => uid),
    );
  const { active } = session.of(herorelation);
  const { best } = session.of(heroes);
  for (const row of heroRelationTable.all()) {
    const isDue = row.heroIdsList.every((id) => (best[id] ?? 0) >= row.needStar);
    if (isDue && !active.includes(row.id)) player.tries('RPC_HeroRelation_Proxy.async_completeRelationStory', row.id);
  }
  const { corps } = session.of(machinestory);
  for (const { group, corps: id, stage, cost } of armyCorpsTable.all())
    if (stage === (corps[group]?.[id] ?? 0) + 1 && canPay(session, cost))
      player.tries('RPC_ArmyGroup_Proxy.async_upgradeCorps', group, id);
  for (const [from, upgrade] of [
    [
      ASSISTANTS,
      () => ASSISTANT_TYPES.some((type) => player.tries('RPC_Assistant_Proxy.async_upgradeAssistant', type)),
    ],
    [FACTORY, () => player.tries('RPC_Machine_Proxy.async_upgradeFightFactory')],
    [BRAINS, () => RACES.some((race) => player.tries('RPC_DigitalBrain_Proxy.async_upgradeBrain', race))],
    [STELE, () => player.tries('RPC_ResonanceStele_Proxy.async_upgradeSteleAmpl')],
  ] as const)
    if (player.level >= from) while (upgrade());
}
