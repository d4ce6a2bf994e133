import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import type { SFightAttribute } from '#protocol/cards';
import type { SRoleMech } from '#protocol/mech';
import type { TPlayerRole } from '#protocol/playerrows';
import { ItemData } from '../items/ItemData';
import { ItemUtil } from '../items/ItemUtil';
import { RewardUtil } from '../items/RewardUtil';
import type { AttrInfo } from './AttrInfo';
import { AttrUtil } from './AttrUtil';
import { HeroConfig } from './HeroConfig';
import { HeroMoNengUtil } from './HeroMoNengUtil';
import { GOD_STAR, isWeaponOf, MONENG, RUNE_LEFT, RUNE_RIGHT } from './mayWear';
import type { SkillInfo } from './SkillConfig';
import type { HeroSelectInfo } from './starNeeds';

declare module '#core/cache/Cache' {
  interface Caches {
    hero: HeroCache;
  }
}

/** Levels that one press may raise, by the level from which on it holds. */
const STEPS = [
  [80, 1],
  [30, 5],
  [0, 10],
] as const;

const EQUIP_SLOTS = [1, 2, 3, 4];

type Check = (role: TPlayerRole) => boolean;

/** What the player could do for the heroes now, for buttons and red dots. */
export class HeroCache extends CacheBase {
  /** What the last stage brought, for the window that celebrates it. */
  upStageAttrInfos?: AttrInfo[];
  upStageSkillInfo?: SkillInfo;
  todayRebirthNum = 0;
  /** Plans of god equipment. */
  roleMech?: SRoleMech;
  /** Heroes chosen as material, by the place of their slot. */
  readonly starSelectedRoles = new Map<number, Set<number>>();
  /** Props that stand in for heroes, likewise: the number of a stack once for each that is taken from it. */
  readonly starSelectedItems = new Map<number, readonly number[]>();
  /** Heroes chosen for a fusion: first who is raised, then each group of material. */
  starPalaceSelectRoles: ReadonlySet<number>[] = [];

  forgetStarChoice(): void {
    this.starSelectedRoles.clear();
    this.starSelectedItems.clear();
  }
  /** Heroes who were chosen may have left since, or are needed elsewhere. */
  reviewStarChoice(): void {
    const { player } = Cache;
    for (const ids of this.starSelectedRoles.values())
      for (const id of ids) {
        const role = player.getRole(id);
        if (!role || player.isLocked(role)) ids.delete(id);
      }
  }

  getMaxCfgUpLevel(level: number): number {
    return STEPS.find(([above]) => level > above)?.[1] ?? 10;
  }
  /** How many levels one press raises: as many as can be paid for, up to the stage's end. */
  getMaxUpgradeLevel(level: number, stage: number): number {
    const most = this.getMaxCfgUpLevel(level);
    if (most === 1) return 1;
    const gate = HeroConfig.getStageInfo(stage)?.level || Number.POSITIVE_INFINITY;
    const sum = new Map<number, number>();
    let count = 0;
    while (count < most && level + count < gate) {
      const cost = HeroConfig.getLevelConsume(level + count);
      if (!cost.size) break;
      for (const [id, amount] of cost) sum.set(id, (sum.get(id) ?? 0) + amount);
      if (![...sum].every(([id, amount]) => Cache.pack.itemPack.getOwnCount(id) >= amount)) break;
      count++;
    }
    return count;
  }
  getIsStarMaxLevel({ star, level }: TPlayerRole): boolean {
    return HeroConfig.getLevelLimit(star) <= level;
  }
  isStageMaxLevel({ stage, level }: TPlayerRole): boolean {
    return HeroConfig.getStageInfo(stage)?.level === level;
  }

  private anyMain(check: Check): number {
    return [...Cache.formation.getMainRoles().values()].some(check) ? 1 : 0;
  }
  /** Neither lifted by the stele nor a guest. */
  private growsByItself({ roleId }: TPlayerRole): boolean {
    return !Cache.stele.isRoleInSlot(roleId) && !Cache.stele.isCreateRole(roleId);
  }
  /** Whether a hero could gain a level, had the player these items, too. */
  canLevelWith(role: TPlayerRole, gains: readonly ItemData[]): boolean {
    const comes = (id: number): number => gains.find((item) => item.id === id)?.itemAmount ?? 0;
    const cost = [...HeroConfig.getLevelConsume(role.level)];
    return (
      this.growsByItself(role) &&
      !this.isStageMaxLevel(role) &&
      !this.getIsStarMaxLevel(role) &&
      cost.every(([id, count]) => Cache.pack.itemPack.getOwnCount(id) + comes(id) >= count)
    );
  }
  private readonly canLevel: Check = (role) => this.canLevelWith(role, []);
  private readonly canStage: Check = (role) =>
    this.growsByItself(role) &&
    this.isStageMaxLevel(role) &&
    !this.getIsStarMaxLevel(role) &&
    RewardUtil.isEnoughConsume(HeroConfig.getStageInfo(role.stage)?.cost);

  /** Without a hero it checks those of the main formation. */
  checkUpLevelRedTip(role?: TPlayerRole): number {
    return role ? Number(this.canLevel(role)) : this.anyMain(this.canLevel);
  }
  checkUpStageRedTip(role?: TPlayerRole): number {
    return role ? Number(this.canStage(role)) : this.anyMain(this.canStage);
  }
  checkUpgradeRedTip(role: TPlayerRole): boolean {
    return this.canLevel(role) || this.canStage(role);
  }

  // ---- stars

  /** Items that can stand in for heroes of a star. Those already chosen are left out. */
  standIns({ heroId, phyle, star, num }: HeroSelectInfo, spoken: readonly number[] = []): ItemData[] {
    if (heroId) return [];
    return Cache.pack.itemPack.getHeroUpStarItems(phyle, star).flatMap((stack) => {
      const left = stack.itemAmount - spoken.filter((uid) => uid === stack.uid).length;
      return Array.from({ length: Math.min(left, num) }, () => new ItemData(stack.data, 1));
    });
  }
  private readonly canStar: Check = (role) => {
    if (Cache.stele.isCreateRole(role.roleId) || !HeroConfig.getStarInfo(role.heroId, role.star + 1)) return false;
    const used: number[] = [];
    const isManned = HeroConfig.getStarConsumeHeros(role.heroId, role.star).every(
      ({ heroId, phyle, star, num }) =>
        Cache.player.getHeroCountByCondition(role.roleId, heroId, phyle, star, true, num, used, used) === num,
    );
    return isManned && RewardUtil.isEnoughConsume(HeroConfig.getStarInfo(role.heroId, role.star)?.cost);
  };
  checkStarRedTip(role?: TPlayerRole): number {
    return role ? Number(this.canStar(role)) : this.anyMain(this.canStar);
  }
  /** The attributes that a hero has, for a comparison later on. */
  attributesOf({ roleId }: TPlayerRole): AttrInfo[] {
    const fight = Cache.role.roleCombatDataDict.get(roleId)?.fightAttr as SFightAttribute | undefined;
    return fight ? AttrUtil.fightAttrToAttrInfos(fight).filter(({ value }) => value > 0) : [];
  }

  // ---- equipment

  /** Free pieces for a slot, the best first. Of equal weapons a hero's own comes first: it gains stars more easily. */
  equipsFor(slot: number, heroId = 0): ItemData[] {
    const isOwn = (item: ItemData): number => Number(item.effect === heroId);
    const fits = (item: ItemData): boolean =>
      ItemUtil.isCommonEquip(item) && item.subtype === slot && (slot !== MONENG.slot || isWeaponOf(heroId, item));
    return Cache.pack.itemPack
      .getItemsByFun(fits)
      .sort((a, b) => HeroMoNengUtil.worthOf(b) - HeroMoNengUtil.worthOf(a) || isOwn(b) - isOwn(a));
  }
  /** Free pieces that are better than what a hero wears, by slot. */
  getBestEquips(roleId: number): Map<number, ItemData> {
    const worn = Cache.pack.getPackRoleCache(roleId)?.getEquips();
    const best = new Map<number, ItemData>();
    const role = Cache.player.getRole(roleId);
    if (!role) return best;
    const slots = role.star >= MONENG.star ? [...EQUIP_SLOTS, MONENG.slot] : EQUIP_SLOTS;
    for (const slot of slots) {
      const [first] = this.equipsFor(slot, role.heroId);
      const now = worn?.get(slot);
      if (first && (!now || HeroMoNengUtil.worthOf(first) > HeroMoNengUtil.worthOf(now))) best.set(slot, first);
    }
    return best;
  }
  private readonly canDress: Check = ({ roleId }) => this.getBestEquips(roleId).size > 0;
  checkEquipRedTip(role?: TPlayerRole): number {
    return role ? Number(this.canDress(role)) : this.anyMain(this.canDress);
  }
  /** Whether the hero's own weapon can reach its next level or star. */
  private readonly isEquipCanRise: Check = ({ roleId }) => {
    const { itemPack } = Cache.pack;
    const weapon = Cache.pack.getPackRoleCache(roleId)?.getEquips().get(MONENG.slot);
    if (!weapon) return false;
    if (HeroMoNengUtil.isStarDue(weapon))
      return HeroMoNengUtil.getStarMaterials(weapon).some(({ id }) => itemPack.getMoNengRiseItemCountById(id) > 0);
    const cost = HeroMoNengUtil.getLevelCost(weapon);
    return !!cost && itemPack.getItemCountById(cost.id) >= cost.itemAmount;
  };
  checkEquipRiseRedTip(role?: TPlayerRole): number {
    return role ? Number(this.isEquipCanRise(role)) : this.anyMain(this.isEquipCanRise);
  }
  /** A free piece of god equipment for each empty slot of a hero. */
  getBestGodEquips(roleId: number): Map<number, ItemData> {
    const worn = Cache.pack.getPackMechCache(roleId)?.getEquips();
    const free = Cache.pack.itemPack.getItemsByFun((item) => ItemUtil.isGodEquip(item) && !worn?.has(item.subtype));
    return new Map(free.reverse().map((item) => [item.subtype, item]));
  }
  private readonly canWearMech: Check = ({ roleId, star }) =>
    star >= GOD_STAR && this.getBestGodEquips(roleId).size > 0;
  checkGodEquipRedTip(role?: TPlayerRole): number {
    return role ? Number(this.canWearMech(role)) : this.anyMain(this.canWearMech);
  }
  private readonly lacksRune =
    (isLeft: boolean): Check =>
    ({ roleId, level, star }) => {
      const { slot } = isLeft ? RUNE_LEFT : RUNE_RIGHT;
      const isOpen = isLeft ? level >= RUNE_LEFT.level : star >= RUNE_RIGHT.star;
      return (
        isOpen && !Cache.pack.getPackRoleCache(roleId)?.getRunes().has(slot) && !!Cache.pack.itemPack.getBestRune()
      );
    };
  /** Whether a rune slot is empty and a rune available. */
  checkRuneRedTip(role?: TPlayerRole, isLeft = true): number {
    const check = this.lacksRune(isLeft);
    return role ? Number(check(role)) : this.anyMain(check);
  }
  /** Whether anything can make the hero stronger now. God equipment has a dot of its own. */
  checkRedTip(role: TPlayerRole): boolean {
    const checks = [this.canLevel, this.canStage, this.canDress, this.isEquipCanRise, this.canStar];
    return [...checks, this.lacksRune(true), this.lacksRune(false)].some((check) => check(role));
  }
  /** Whether a hero of the main formation could grow. */
  checkPlayerHeroTip(): number {
    return this.anyMain((role) => this.checkRedTip(role));
  }
}
