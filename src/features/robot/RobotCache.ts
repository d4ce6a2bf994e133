import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import type { SMachineCore, SMachineFactory } from '#protocol/robot';
import { CopyType } from '#rules/copies/CopyType';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { getUnLockPosLv, isRankDue, nextStar, POSITIONS } from '#rules/robots/robotRules';

type Places = Record<number, number>;

/** The core, the factory and the plans of the player's robots. */
export class RobotCache extends CacheBase {
  coreInfo?: SMachineCore;
  factoryInfo?: SMachineFactory;
  /** The plan that the team of the plans' window uses. */
  robotMainPlanId = 0;
  /** The plan that is being edited: the skills by position. */
  robotPosDic?: Places;

  get fightLevel(): number {
    return this.factoryInfo?.fightLevel ?? 0;
  }
  get fightAdvance(): number {
    return this.factoryInfo?.fightAdvance ?? 0;
  }
  /** Whether the factory's next step is a rank and not a level. */
  get isShowUpStep(): boolean {
    return !!this.factoryInfo && isRankDue(this.fightLevel, this.fightAdvance);
  }
  isPosUnLock(position: number): boolean {
    return !!this.factoryInfo && this.fightAdvance >= getUnLockPosLv(position);
  }
  /** Whether the plan that is being edited has room for one more skill. */
  isEquipRobotSkill(): boolean {
    const { robotPosDic } = this;
    const open = POSITIONS.filter((position) => this.isPosUnLock(position));
    return !robotPosDic || open.length > Object.keys(robotPosDic).length;
  }
  isHasCollect(star: number, kind: number): boolean {
    return !!this.factoryInfo?.collects[star]?.includes(kind);
  }

  // ---- plans

  getRobotPlanOrder(plan: number): Places | undefined {
    return this.factoryInfo?.plan[plan];
  }
  getRobotPlanName(plan: number): string {
    return this.factoryInfo?.planName[plan] ?? '';
  }
  getRobotCopyPlanId(copyType: number, team = 0): number {
    return this.factoryInfo?.usingPlan[copyType]?.[team] ?? 0;
  }
  /** The uid of the robot on a position; 0 for none. */
  getEquipByPos(plan: number, position: number): number {
    return this.getRobotPlanOrder(plan)?.[position] ?? 0;
  }
  /** The plan used in the campaign, which the factory shows. */
  get mainPlan(): number {
    return this.getRobotCopyPlanId(CopyType.MainLine);
  }
  getDefaultPlan(): Places | undefined {
    return this.getRobotPlanOrder(this.mainPlan);
  }
  robotAt(plan: number, position: number): ItemData | undefined {
    return Cache.pack.robotPack.getItemByUid(this.getEquipByPos(plan, position));
  }
  /** The robots of a plan in the order of their turns, undefined for a free place. */
  placesOf(plan: number): (SkillInfo | undefined)[] {
    return POSITIONS.map((position) => {
      const robot = this.robotAt(plan, position);
      return robot && new SkillInfo(robot.effectEx);
    });
  }
  /** The skills of the robots that fight in a kind of battle, in the order of their turns. */
  getEquipedSkillInfos(copyType = CopyType.MainLine): SkillInfo[] {
    return this.placesOf(this.getRobotCopyPlanId(copyType)).filter((skill) => skill !== undefined);
  }

  // ---- single robots

  /** The pieces that can be consumed for a robot's star, without the robot itself. */
  spare(robot: ItemData, id: number): number {
    const isItself = id === robot.id && !Cache.pack.robotPack.isInPack(robot.uid);
    return Math.max(0, ItemUtil.getItemCount(id) - Number(isItself));
  }
  isUpStar(robot: ItemData): number {
    return Number(!!nextStar(robot)?.needs.every(({ id, count }) => this.spare(robot, id) >= count));
  }
  private get free(): ItemData[] {
    return Cache.pack.itemPack.getItemsByFun(ItemUtil.isRobot);
  }
  /** Robots that aren't used, of kinds that stand in no plan. */
  getWearRobots(): ItemData[] {
    const kinds = Cache.pack.robotPack.itemDatas.map(({ effect }) => effect);
    return this.free.filter(({ effect }) => !kinds.includes(effect));
  }
  /** Robots that can take a position of the main plan, one for each kind; the one that stands there is first. */
  getReplaceRobots(position: number): ItemData[] {
    const { mainPlan } = this;
    const worn = this.robotAt(mainPlan, position);
    const others = POSITIONS.filter((each) => each !== position).flatMap((each) => this.robotAt(mainPlan, each) ?? []);
    const kinds = others.map(({ effect }) => effect);
    const placed = Cache.pack.robotPack.itemDatas.filter((robot) => robot !== worn);
    const merged = new Map<number, ItemData>();
    for (const robot of [...(worn ? [worn] : []), ...this.free, ...placed]) {
      if (robot !== worn && kinds.includes(robot.effect)) continue;
      const known = merged.get(robot.id);
      if (known) known.itemAmount += robot.itemAmount;
      else merged.set(robot.id, new ItemData(robot.data, robot.itemAmount));
    }
    const first = (id: number): number => Number(id !== worn?.id);
    return [...merged.values()].sort((a, b) => first(a.id) - first(b.id) || a.id - b.id);
  }
}
