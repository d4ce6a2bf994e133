/*
 * Unpacks the base info of a recorded fight for display. The constructor walks the sides once and
 * files each side's player, heroes and robot skills under the force of its player, while the ranks
 * are read from the base info on each access. A side that is absent leaves no entry, so the level
 * getters fall back to 0.
 */
import { Cache } from '#core/cache/Cache';
import type { Identity12 } from '#net/Identity';
import type { SFightSide, SMapFightEntity, SMapFightPlayer } from '#protocol/fight';
import { TPlayerRole } from '#protocol/playerrows';
import type { SFightVideoBaseInfo } from '#protocol/video';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { SkillConfig, type SkillInfo } from '#rules/heroes/SkillConfig';
import { FightUtil } from '../FightUtil';

/** A hero of a recorded fight, and whose it was. */
export type VideoRole = TPlayerRole & { entityId: Identity12 };
const ROBOT_SLOTS = 4;

/**
 * Keyed by position, so of two entities with the same posIndex the later one stays. roleId comes
 * from the entity's own key, entityId from its owner's.
 */
function rolesOf({ entities }: SFightSide): Record<number, VideoRole> {
  return Object.fromEntries(
    (entities as SMapFightEntity[]).map(({ entityKey, ownerEntityKey, entityShows, posIndex }) => {
      const { heroId, level, star } = FightUtil.changeShowsToHero(entityShows);
      const values = { roleId: entityKey.tag, heroId, level, star, entityId: ownerEntityKey };
      return [posIndex, Object.assign(new TPlayerRole(), values)];
    }),
  );
}
/**
 * Pads with null up to ROBOT_SLOTS: two skills give [a, b, null, null]. A longer list isn't cut.
 */
function robotSkills({ machineSkills }: SMapFightPlayer): (SkillInfo | null)[] {
  const skills: (SkillInfo | null)[] = SkillConfig.getSkillInfosByIds(machineSkills);
  while (skills.length < ROBOT_SLOTS) skills.push(null);
  return skills;
}

/** A recorded fight as lists show it. What differs by side goes by force, 1 and 2. */
export class VideoRecordInfo {
  readonly id: number;
  readonly copyType: number;
  readonly copyName: string;
  readonly forcePlayers: Record<number, SMapFightPlayer> = {};
  readonly forceRoles: Record<number, Record<number, VideoRole>> = {};
  readonly forceRobotSkills: Record<number, (SkillInfo | null)[]> = {};

  constructor(readonly baseInfo: SFightVideoBaseInfo) {
    this.id = baseInfo.id;
    this.copyType = baseInfo.fightInfo.copyType;
    // A copy type without a config row gets an empty name, not an error.
    this.copyName = CopyConfig.getCfgByCopyType(this.copyType)?.name ?? '';
    for (const side of baseInfo.fightInfo.sides as SFightSide[]) {
      const player = side.player as SMapFightPlayer;
      this.forcePlayers[player.force] = player;
      this.forceRoles[player.force] = rolesOf(side);
      this.forceRobotSkills[player.force] = robotSkills(player);
    }
  }
  get rank1(): number {
    return this.baseInfo.value[1] ?? 0;
  }
  get rank2(): number {
    return this.baseInfo.value[2] ?? 0;
  }
  get level1(): number {
    return this.forcePlayers[1]?.level ?? 0;
  }
  get level2(): number {
    return this.forcePlayers[2]?.level ?? 0;
  }
  /** Of a cup. */
  get round(): number {
    // For cup fights the same value[1] holds the round, so rank1 has no meaning as a rank there.
    return this.rank1;
  }
  get isMyRecord(): boolean {
    return Cache.video.isMyRecord(this);
  }
}
