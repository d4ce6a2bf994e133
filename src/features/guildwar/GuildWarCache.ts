import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import { ConstConfig } from '#core/config/ConstConfig';
import type { CopyRow } from '#core/tables/t_copy';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds, Seconds } from '#core/time/units';
import { record } from '#net/records';
import type {
  SGuildBattleBattleInfo,
  SGuildBattleEnd,
  SGuildBattleInfo,
  SGuildBattleStatus,
  SGuildBattleTreasure,
  SGuildBattleUpdate,
} from '#protocol/guildbattle';
import { TPlayerRole } from '#protocol/playerrows';
import type { SRivalPlayerInfo } from '#protocol/pvp';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { BOXES_END, ENDS, MOST_BUFF } from '#rules/guild/guildWar';

/** The kind of boxes that the winners open. */
export const GOLD = 1;
export const isOwnBox = (box?: SGuildBattleTreasure): boolean => !!box && box.name === Cache.role.playerInfo?.name;

export enum GuildWarStatus {
  NotStart,
  Miss,
  Fighting,
  Reward,
}

/** The state of the guild war, as the server sent it last. */
export class GuildWarCache extends CacheBase {
  battleStatus?: SGuildBattleStatus;
  vsInfos: SGuildBattleBattleInfo[] = [];
  /** The player's own guild. */
  battleInfo?: SGuildBattleInfo;
  /** The stronghold that changed last. */
  battleUpdate?: SGuildBattleUpdate;
  battleEnd?: SGuildBattleEnd;
  readonly maxBuffLevel = MOST_BUFF;

  get copyCfg(): CopyRow {
    return CopyConfig.getCfgByCopyType(CopyType.GuildWar)!;
  }
  get status(): GuildWarStatus {
    const { isStart, isBye, isAttend, isSettle } = this.battleStatus ?? {};
    if (!isStart) return GuildWarStatus.NotStart;
    if (isBye || !isAttend) return GuildWarStatus.Miss;
    return isSettle ? GuildWarStatus.Reward : GuildWarStatus.Fighting;
  }
  get maxChallengeCount(): number {
    return ConstConfig.getValue('GuildBattle');
  }
  get maxRuinBeAttackCount(): number {
    return ConstConfig.getValue2('GuildBattle');
  }
  get challengeCount(): number {
    return Cache.copy.getPlayerCopyDataByGroup(this.copyCfg.group).enterNum;
  }
  get isCanChallenge(): boolean {
    return this.challengeCount < this.maxChallengeCount;
  }
  get leftChallengeCountStr(): string {
    return `${this.maxChallengeCount - this.challengeCount}/${this.maxChallengeCount}`;
  }
  /** Seconds until the server's clock shows this hour today; below 0 if it is past. */
  private until(hour: number): number {
    const { inst } = ClockManager;
    const left = inst.getDayStart(inst.nowMillisecond) + hour * Milliseconds.hour - inst.nowMillisecond;
    return Math.floor(left / 1000);
  }
  get lefttime(): number {
    return this.until(ENDS);
  }
  /** The boxes close in the night after the war. */
  get rewardLefttime(): number {
    const left = this.until(BOXES_END);
    return left > 0 ? left : left + Seconds.day;
  }
  /** The other guild. Guilds of different servers may have the same number, so the server is compared too. */
  get myVsInfo(): SGuildBattleBattleInfo | undefined {
    const own = Cache.guild.myGuildInfo?.guildId;
    const server = Cache.role.entityId?.server;
    return this.vsInfos.find((pair) =>
      [pair.info1, pair.info2].some(({ guildId }) => guildId.id === own && guildId.server === server),
    );
  }
}

/** A defender's heroes in the form that other lists use. */
export const rivalToRoles = ({ heros }: SRivalPlayerInfo): TPlayerRole[] =>
  heros.map(({ heroId, level, star, combat }) => record(TPlayerRole, { heroId, level, star, combat }));
