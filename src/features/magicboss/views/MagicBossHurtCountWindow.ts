/*
 * Provides the window for damage by team together with the items for its teams and their players.
 * Window and team item fill their lists with nothing, so no player item receives data from here.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { MagicBossHurtCountWindow as Fields, MagicBossHurtCountItem as ItemFields } from '#ui/fields/MagicBoss';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

export class MagicBossHurtPlayerItem extends ListRenderer {}

export class MagicBossHurtCountItem extends ListRenderer<object, ItemFields> {
  override setData(team: object): void {
    super.setData(team);
    // An empty array clears whatever a reused item showed before.
    this.view.playerList.data = [];
  }
}

/** Damage by team. These bosses are fought by one team, so the list is empty. */
export class MagicBossHurtCountWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.MagicBoss, 'MagicBossHurtCountWindow');
  }
  override updateAll(): void {
    this.view.teamList.data = [];
  }
}
