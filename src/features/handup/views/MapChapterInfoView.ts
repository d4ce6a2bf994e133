/*
 * Shows one checkpoint's boss, power and drops. The name, the model and the drops come from the
 * tables at once, while the power is requested through GameProxy and filled in when the callback
 * runs.
 */
import { Framework } from '#core/device/Framework';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { CheckpointRow } from '#core/tables/t_checkpoint';
import { dropTable } from '#core/tables/t_drop';
import { monsterTable } from '#core/tables/t_monster';
import { GameProxy } from '#net/GameProxy';
import { bossOf } from '#rules/campaign/CheckpointConfig';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { MapChapterInfoView as Fields } from '#ui/fields/Map';
import { BaseWindow } from '#ui/views/BaseWindow';

/** The boss of a checkpoint, its power, and the rewards. */
export class MapChapterInfoView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Map, 'MapChapterInfoView');
  }
  override updateAll({ row }: { row: CheckpointRow }): void {
    const { view } = this;
    const boss = bossOf(row.copyMonsterId);
    const monster = monsterTable.get(boss);
    // A boss id of 0 is passed over silently, and only an id that the table lacks is logged.
    // Either way the name and the model stay untouched, but the drops and the power are still
    // filled in.
    if (monster) {
      view.txt_checkpointName.text = row.name;
      // Stands until the answer arrives, so that no older number is read as this checkpoint's
      // power.
      view.txt_combat.text = '0';
      view.txt_bossName.text = HeroConfig.getById(monster.heroId)?.name ?? '';
      view.bossHeroModel.heroId = monster.heroId;
    } else if (boss) Framework.logError(`MapChapterInfoView 找不到t_monster id=${boss}`);
    view.list_drops.data = RewardUtil.parseToItemDatas(dropTable.get(row.dropId)?.rewards ?? '');
    GameProxy.handup.getCopyMonsterCombat(row.copyMonsterId, (combat) => {
      view.txt_combat.text = String(combat);
    });
  }
}
