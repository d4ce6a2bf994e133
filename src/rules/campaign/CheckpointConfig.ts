import { checkpointTable } from '#core/tables/t_checkpoint';
import { copyMonsterTable } from '#core/tables/t_copy_monster';
import { heroTable } from '#core/tables/t_hero';
import { monsterTable } from '#core/tables/t_monster';

const DEFAULT_SCALE = 100;
/** Who comes where no monsters are told. */
const ANYBODY = 'yingyan';

export interface MonsterModel {
  name: string;
  /** In percent. */
  scale: number;
  headHeight: number;
}

/** Monsters that march against the party on a checkpoint; those listed twice come twice as often. */
export function idleMonsters(checkpointId: number): MonsterModel[] {
  const row = checkpointTable.get(checkpointId);
  if (!row) return [];
  const group = copyMonsterTable.get(row.idleMonsterId);
  if (!group) return [{ name: ANYBODY, scale: DEFAULT_SCALE, headHeight: 2 }];
  return group.monsters.split('&').flatMap((entry) => {
    const monster = monsterTable.get(Number.parseInt(entry, 10));
    if (!monster) return [];
    const name = monster.model || heroTable.get(monster.heroId)?.model || ANYBODY;
    return [{ name, scale: monster.scale || DEFAULT_SCALE, headHeight: monster.headHeight || 2 }];
  });
}
