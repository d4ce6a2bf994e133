import { type LevelRow, levelTable } from '#core/tables/t_level';

/** What each level of the player needs and opens. */
export class PlayerConfig {
  static getLevelInfo(level: number): LevelRow | undefined {
    return levelTable.get(level);
  }
}
