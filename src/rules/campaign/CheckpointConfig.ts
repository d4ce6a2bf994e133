import { Framework } from '#core/device/Framework';
import { mapChapterEntries } from '#core/tables/c_mapChapter';
import { type CheckpointRow, checkpointTable } from '#core/tables/t_checkpoint';
import type { CheckpointPlotRow } from '#core/tables/t_checkpoint_plot';
import { copyMonsterTable } from '#core/tables/t_copy_monster';
import { heroTable } from '#core/tables/t_hero';
import { monsterTable } from '#core/tables/t_monster';
import { checkpointEntries } from '#core/tables/v_checkpoint';

/** The copy that stands for every checkpoint of the campaign. */
export const CHECKPOINT = 101;
/** How a boss is fought with a lent hero. */
export const SUPPORTED = 2;
const DEFAULT_SCALE = 100;
/** The figure for checkpoints without monsters. */
const ANYBODY = 'yingyan';

export interface MonsterModel {
  name: string;
  /** In percent. */
  scale: number;
  headHeight: number;
}

/** Monsters that march against the party on a checkpoint; those listed twice come twice as often. */
export function getCheckpointMonsterModels(checkpointId: number): MonsterModel[] {
  const row = checkpointTable.get(checkpointId);
  if (!row) return [];
  const group = copyMonsterTable.get(row.idleMonsterId);
  if (!group) return [{ name: ANYBODY, scale: DEFAULT_SCALE, headHeight: 2 }];
  return group.monstersList.flatMap(({ id }) => {
    const monster = monsterTable.get(id);
    if (!monster) {
      Framework.logError(`查找怪物模型出差！t_monster配置表里没有这个怪物的数据,id=${id}`);
      return [];
    }
    const headHeight = monster.headHeight || 2;
    if (monster.model) return [{ name: monster.model, scale: monster.scale || DEFAULT_SCALE, headHeight }];
    const hero = heroTable.get(monster.heroId);
    if (hero) return [{ name: hero.model, scale: DEFAULT_SCALE, headHeight }];
    Framework.logError(`查找怪物模型出差！t_hero配置表里没有这个英雄的数据,heroId=${monster.heroId},monsterId=${id}`);
    return [];
  });
}

/** Who leads a line-up. */
export const bossOf = (lineUp: number): number =>
  Number.parseInt(copyMonsterTable.get(lineUp)?.monsters ?? '', 10) || 0;

/** The race of a hero, or of a monster by its own number. */
export const raceOf = (id: number): number => heroTable.get(monsterTable.get(id)?.heroId ?? id)?.phyle ?? 0;
export const racesOf = (lineUp: number): number[] =>
  (copyMonsterTable.get(lineUp)?.monstersList ?? []).map(({ id }) => raceOf(id));

/** Places of a chapter's checkpoints on its map. */
export const getChapterPath = ({
  area,
  chapter,
}: Pick<CheckpointRow, 'area' | 'chapter'>): { x: number; y: number }[] =>
  mapChapterEntries.get(`${area}_${chapter}`) ?? [];

/** A reward for passing a checkpoint, given once. */
export interface ClearReward {
  id: number;
  reward: string;
}
export const getCrossAwardList = (): ClearReward[] =>
  (checkpointEntries.get(0) ?? []).map(([id, reward]) => ({ id: Number(id), reward: String(reward) }));

/** Plots that checkpoints carry. */
export enum PlotKind {
  ChapterOpens = 1,
  CheckpointWon,
  SupportHero,
}
/** The hero whom the story lends to the party, from `t_checkpoint_plot`. With cell 0 the player chooses the place. */
export function supportOf(plot?: CheckpointPlotRow): { heroId: number; star: number; level: number; cell: number } {
  const [{ heroId = 0, star = 0, level = 0, cell = 0 } = {}] = plot?.supportHeroList ?? [];
  return { heroId, star, level, cell };
}
