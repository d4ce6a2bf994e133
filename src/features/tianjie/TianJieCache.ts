import { Cache } from '#core/cache/Cache';
import { CacheBase } from '#core/cache/CacheBase';
import type { CopyRow } from '#core/tables/t_copy';
import { type CopyTianJieRow, copyTianJieTable } from '#core/tables/t_copy_tian_jie';
import { copyTianJiePoolTable } from '#core/tables/t_copy_tian_jie_pool';
import { copyTianJieTargetTable } from '#core/tables/t_copy_tian_jie_target';
import type { STianJieData } from '#protocol/tianjie';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { cycleOf, getSection, LAST_SECTION, STARS, TIANJIE } from '#rules/copies/tianjie';

/** Raised when the server has sent a new record. */
export const TIANJIE_DATA = 'TianJieData';

/** Two chapters side by side; one may be missing. */
export type ChapterPair = [left: CopyTianJieRow | undefined, right: CopyTianJieRow | undefined];

/** The player's progress in TianJie, worked out from the server's last record. */
export class TianJieCache extends CacheBase {
  tianJieData?: STianJieData;

  get copyCfg(): CopyRow {
    return CopyConfig.getCfg(TIANJIE)!;
  }
  get chapter(): number {
    return this.tianJieData?.chapter ?? 1;
  }
  /** The next section to fight. */
  get section(): number {
    return this.tianJieData?.section ?? 1;
  }

  get freeEnterNum(): number {
    return this.copyCfg.freeEntries;
  }
  get leftEnterNum(): number {
    return Cache.copy.getLeftEntries(this.copyCfg);
  }
  get isHasLefttime(): boolean {
    return this.leftEnterNum > 0;
  }
  /** How many attempts can still be bought today; depends on the VIP level. */
  get leftPayNum(): number {
    const most = CopyConfig.getBuyTier(this.copyCfg, Cache.role.vipLevel)?.most ?? 0;
    return Math.max(0, most - Cache.copy.getPlayerCopyDataByGroup(this.copyCfg.group).payNum);
  }

  isChapterEnable(chapter: number): boolean {
    return this.chapter >= chapter;
  }
  isSectionEnable(chapter: number, section: number): boolean {
    return this.chapter > chapter || (this.chapter === chapter && this.section >= section);
  }

  getChapterStar(chapter: number): number {
    const sections = this.tianJieData?.starMap[chapter];
    if (!sections) return 0;
    const isWhole = chapter < this.chapter || (this.section === LAST_SECTION && !!sections[LAST_SECTION]?.length);
    const passed = isWhole ? LAST_SECTION : this.section - 1;
    let stars = 0;
    for (let section = 1; section <= passed; section++) stars += sections[section]?.length || STARS;
    return stars;
  }
  /** The stars of a section, or whether one of its tasks is done. */
  getSectionStar(chapter: number, section: number, taskId = -1): number {
    const sections = this.tianJieData?.starMap[chapter];
    if (!sections) return 0;
    const tasks = sections[section];
    if (tasks) return taskId === -1 ? tasks.length || STARS : Number(tasks.includes(taskId));
    const isPassed = chapter < this.chapter || (chapter === this.chapter && section < this.section);
    if (!isPassed) return 0;
    return taskId === -1 ? STARS : 1;
  }
  isGetStarReward(chapter: number, stars: number): boolean {
    const target = copyTianJieTargetTable.where({ chapter }).find((row) => row.stars === stars);
    return !!target && target.id in (this.tianJieData?.starTargetReward ?? {});
  }
  /** The number of prayers until a good result is guaranteed. */
  getProtectLeftTimes(poolId: number): number {
    const cycle = cycleOf(copyTianJiePoolTable.get(poolId)!);
    return cycle - ((this.tianJieData?.totalPrayerNum[poolId] ?? 0) % cycle);
  }

  /** The chapters in pairs, the highest first. */
  getChapterListData(): ChapterPair[] {
    const count = copyTianJieTable.all().filter(({ section }) => section === 1).length;
    const pairs = Array.from({ length: Math.ceil(count / 2) }, (_, i): ChapterPair => {
      const [first, second] = [getSection(2 * i + 1, 1), getSection(2 * i + 2, 1)];
      return i % 2 ? [first, second] : [second, first];
    });
    return pairs.reverse();
  }
}
