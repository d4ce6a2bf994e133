import { Cache } from '#core/cache/Cache';
import { type MissionRow, missionTable } from '#core/tables/t_mission';
import { MissionType } from '#rules/missions/MissionType';
import { MissionUtil } from '../missions/MissionUtil';

export const CHAPTERS = [1, 2, 3, 4, 5] as const;

export const chapterTasks = (chapter: number): readonly MissionRow[] =>
  missionTable.where({ type: MissionType.Warship, extend: chapter });
const isClaimed = (chapter: number): boolean => !!Cache.zhanjian?.zhanjianInfo?.chapter.includes(chapter);

/** The first chapter of warship tasks whose gift is still to come; nothing once all were given. */
export const currentChapter = (): number | undefined => CHAPTERS.find((chapter) => !isClaimed(chapter));

/** Tasks that are done, whether their reward was taken or not. */
export const chapterProgress = (chapter: number): number =>
  chapterTasks(chapter).filter(({ id }) => MissionUtil.hasCommited(id) || MissionUtil.hasCompleted(id)).length;

/** All rewards of its tasks were taken: the chapter's gift is due. */
export const isChapterDone = (chapter = currentChapter()): boolean =>
  !!chapter && chapterTasks(chapter).every(({ id }) => MissionUtil.hasCommited(id));

/** Whether something of the present chapter can be taken. */
export function chapterDot(): number {
  const chapter = currentChapter();
  if (!chapter) return 0;
  const isDue = ({ id }: MissionRow): boolean => !MissionUtil.hasCommited(id) && MissionUtil.hasCompleted(id);
  return isChapterDone(chapter) || chapterTasks(chapter).some(isDue) ? 1 : 0;
}
