import { copyTable } from '#core/tables/t_copy';
import { record } from '#net/records';
import type { SFightAttribute } from '#protocol/cards';
import { SIntIntPair, SIntIntPairs } from '#protocol/value';
import { SZhanJianInfo } from '#protocol/warship';
import { CopyType } from '#rules/copies/CopyType';
import { SHARE } from '#rules/heroes/AttrInfo';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { PLAY_BONUSES } from '#rules/warships/playBonuses';
import { ZhanJianConfig } from '#rules/warships/ZhanJianConfig';
import { ZhanJianUtil } from '#rules/warships/ZhanJianUtil';
import type { Force } from '../fights/fight';

export const SHIPS = 5;

/** What is kept of a player's ships: the page's record without the parts that follow from the others. */
export type Fleet = {
  [K in keyof SZhanJianInfo as K extends `__${string}` | 'blessPer' ? never : K]: SZhanJianInfo[K];
};
export const noShips = (): Fleet => ({
  unlockMap: {},
  blessMap: {},
  levelMap: {},
  jingLianLevelMap: {},
  danMap: {},
  fashionStarMap: {},
  equipZhanJian: {},
  skillMap: {},
  starMap: {},
  relation: [],
  equipFashion: 0,
  chapter: [],
});

/** The ships of somebody who has played up to a level, as far as alloy and blueprints go. */
export function fleetAt(level: number): Fleet {
  const fleet = noShips();
  const count = Math.min(SHIPS, Math.ceil((level - 15) / 9));
  for (let type = 1; type <= count; type++) {
    // the first ships grow quickly, later ones catch up
    const late = Math.max(0, (type - 1) * 14 - (level - 16) * 2);
    const grown = Math.max(1, Math.min(60, Math.round(12 + level * 0.8 - late)));
    fleet.unlockMap[type] = true;
    fleet.levelMap[type] = grown;
    fleet.skillMap[type] = Math.min(10, 1 + Math.floor(grown / 6));
    fleet.starMap[type] = Math.max(0, Math.min(5, Math.floor((level - 15 - type * 9) / 12)));
  }
  if (count > 0) fleet.equipZhanJian[CopyType.MainLine] = { 0: 1 };
  return fleet;
}
/** The record that the page gets. */
export const infoOf = (fleet: Fleet): SZhanJianInfo => {
  const pairs = (first: number): SIntIntPairs =>
    record(SIntIntPairs, { pairs: [record(SIntIntPair, { first, second: 100 })] });
  const gathered = Object.entries(fleet.blessMap).filter(([, bless]) => bless > 0);
  const { equipZhanJian, ...rest } = structuredClone(fleet);
  // for other battles the campaign's ship goes with the first team until one is chosen
  const usual = copyTable.all().map(({ type }) => [type, equipZhanJian[CopyType.MainLine] ?? {}]);
  return record(SZhanJianInfo, {
    ...rest,
    equipZhanJian: { ...Object.fromEntries(usual), ...equipZhanJian },
    blessPer: Object.fromEntries(gathered.map(([type, bless]) => [type, pairs(bless)])),
  });
};
/** Shares are those of what a hero has without the ship. */
function raise(attributes: Partial<SFightAttribute>, bonuses: readonly (readonly number[])[]): void {
  const own = { ...attributes };
  for (const [group = 0, code = 0, value = 0] of bonuses) {
    const field = AttrUtil.attrMap[code]!;
    const gain = group >= SHARE ? ((own[field] ?? 0) * value) / 10_000 : value;
    attributes[field] = (attributes[field] ?? 0) + Math.round(gain);
  }
}

/** Adds a ship to a team: it fires, and strengthens the heroes by its skill and in its own kind of battle. */
export function sendShip(info: SZhanJianInfo, copyType: number, force: Force, team: number): void {
  const type = info.equipZhanJian[copyType]?.[team] ?? 0;
  const ship = ZhanJianUtil.getSalvo(info, type);
  if (!ship) return;
  force.ship = ship;
  const learned = ZhanJianConfig.getSkillByType(type).filter(({ level }) => level <= info.skillMap[type]!);
  const play = PLAY_BONUSES[type];
  const bonuses = [
    ...learned.flatMap(({ teamAttributes }) => teamAttributes),
    ...(play?.copyTypes.includes(copyType) ? [play.attribute] : []),
  ];
  for (const { attributes } of force.fighters) raise(attributes, bonuses);
}
