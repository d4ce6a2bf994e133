import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { steleLevelTable } from '#core/tables/t_stele_level';
import { type SteleSacredSquadRow, steleSacredSquadTable } from '#core/tables/t_stele_sacred_squad';
import { steleSlotTable } from '#core/tables/t_stele_slot';
import type {
  SAichemyInfo,
  SMagicLiquidInfo,
  SSteleAttribute,
  SSteleCreateInfo,
  SSteleSlot,
  SSteleSlotInfo,
  SSteleSquad,
} from '#protocol/stele';
import { RewardUtil } from '#rules/items/RewardUtil';
import { readRewards } from '#rules/items/rewardText';
import { paidLevels, SQUAD } from './stele';

declare module '#core/cache/Cache' {
  interface Caches {
    stele: SteleCache;
  }
}

/** The stele: its squad, the heroes lifted by it, and its alchemy. */
export class SteleCache extends CacheBase {
  squadInfo?: SSteleSquad;
  steleAttr?: SSteleAttribute;
  magicInfo?: SMagicLiquidInfo;
  aichemyInfo?: SAichemyInfo;
  createInfo?: SSteleCreateInfo;
  slotInfos = new Map<number, SSteleSlot>();
  /** The hero whom the player has just sent into a slot, and the level it had; 0 when there is none. */
  upLevelRoleId = 0;
  upLevelRoleLevel = 0;

  set slotInfo(info: SSteleSlotInfo | null) {
    this.slotInfos = new Map(info?.slot.map((slot) => [slot.slot, slot]));
  }
  get openedSlotNum(): number {
    return [...this.slotInfos.values()].filter(({ isLock }) => isLock === 1).length;
  }
  /** The next slot to be opened; 0 when all are. */
  get firstUnlockId(): number {
    const locked = [...this.slotInfos.values()].filter(({ isLock }) => isLock !== 1);
    return locked.length ? Math.min(...locked.map(({ slot }) => slot)) : 0;
  }
  getSlotInfoById(id: number): SSteleSlot | null {
    return this.slotInfos.get(id) ?? null;
  }
  getSlotByRoleId(roleId: number): SSteleSlot | null {
    return (roleId && [...this.slotInfos.values()].find(({ heroId }) => heroId === roleId)) || null;
  }
  isRoleInSlot(roleId: number): boolean {
    return !!this.getSlotByRoleId(roleId);
  }
  getSlotData(): SSteleSlot[] {
    return [...this.slotInfos.values()].filter(({ heroId }) => heroId > 0).sort((a, b) => a.slot - b.slot);
  }
  getSlotRoleIds(): number[] {
    return this.getSlotData().map(({ heroId }) => heroId);
  }

  // ---- the squad

  private get squad(): number[] {
    return Object.values(this.squadInfo?.squad ?? {});
  }
  private get squadStars(): number[] {
    return this.squad.map((roleId) => Cache.player.getRole(roleId)?.star ?? 0);
  }
  get isHeroFull(): boolean {
    return this.squad.length === SQUAD;
  }
  get heroTotalStar(): number {
    return this.squadStars.reduce((sum, star) => sum + star, 0);
  }
  get heroAvgStar(): number {
    return this.heroTotalStar / this.squad.length;
  }

  // ---- heroes that stay for a time

  isCreateRole(roleId: number): boolean {
    return roleId in (this.createInfo?.createHero ?? {});
  }
  getCreateRoleIds(): Map<number, number> {
    return new Map(Cache.player.roles.flatMap(({ roleId }) => (this.isCreateRole(roleId) ? [[roleId, 1]] : [])));
  }

  // ---- levels

  get level(): number {
    return this.squadInfo?.steleLevel ?? 0;
  }
  /** At the heroes' highest level further levels can be bought. */
  get isShowLevelUp(): boolean {
    return paidLevels(this.level, this.squadStars) > 0;
  }
  get isCanLevelUp(): boolean {
    const next = steleLevelTable.get(this.level + 1);
    return this.isShowLevelUp && !!next && RewardUtil.isEnoughConsume(next.cost);
  }
  /** What the amplification brings now; before its first level that level tells the price. */
  get amplification(): SteleSacredSquadRow | undefined {
    return steleSacredSquadTable.get(this.steleAttr?.level || 1);
  }
  get isMaxAttrLevel(): boolean {
    return !steleSacredSquadTable.get((this.steleAttr?.level ?? 0) + 1);
  }
  /** What the stars add to life, attack and defence. */
  getAddition(type: number, isNext = false): number {
    const { life = 0, damage = 0, defence = 0, nextLift = 0, nextDamage = 0, nextDefence = 0 } = this.steleAttr ?? {};
    return (isNext ? [nextLift, nextDamage, nextDefence] : [life, damage, defence])[type] ?? 0;
  }

  // ---- red dots

  checkMatrixRedTip(): number {
    return Number(this.isCanLevelUp || this.checkUnlockRedTip());
  }
  /** Only the special item lights the dot, not the diamonds that can replace it. */
  checkUnlockRedTip(): boolean {
    const row = this.firstUnlockId ? steleSlotTable.get(this.firstUnlockId - 1) : undefined;
    const [item] = readRewards(row?.cost);
    return !!item && RewardUtil.isEnoughConsume(`${item.id}#${item.count}`);
  }
  checkUpLevelRedTip(): number {
    return Number(!this.isMaxAttrLevel && RewardUtil.isEnoughConsume(this.amplification?.cost));
  }
}
