import type { HeroItemData } from '../heroes/HeroItemData';
import { getMachineSkillInfos, SkillConfig, type SkillInfo } from '../heroes/SkillConfig';

/** A team of a match as both players may see it. */
export class FormationTeamInfo {
  combat = 0;
  /** The skill of its warship; 0 without one. */
  zhanjianSkillId = 0;
  machineLevel = 0;
  machineAdvance = 0;
  machineSkillIds: readonly number[] = [];
  private heroes: ReadonlyMap<number, HeroItemData> = new Map();
  private robots?: readonly (SkillInfo | undefined)[];

  constructor(readonly teamId: number) {}
  /** By cell. */
  get heroItemDatas(): ReadonlyMap<number, HeroItemData> {
    return this.heroes;
  }
  set heroItemDatas(heroes: ReadonlyMap<number, HeroItemData>) {
    this.heroes = heroes;
    for (const { role } of heroes.values()) this.combat += role?.combat ?? 0;
  }
  /** In the order of their places, with a gap for each free one. */
  get machineSkillInfos(): readonly (SkillInfo | undefined)[] {
    this.robots ??= getMachineSkillInfos(SkillConfig.getSkillInfosByIds(this.machineSkillIds), this.machineAdvance);
    return this.robots;
  }
  set machineSkillInfos(infos: readonly (SkillInfo | undefined)[]) {
    this.robots = infos;
  }
}
