import { Cache } from '#core/cache/Cache';
import { timer } from '#engine/stage/Timer';
import type { TPlayerRole } from '#protocol/playerrows';
import { BaseTabView } from '#ui/views/BaseTabView';

/**
 * A page about one hero. One action changes the hero, the currencies and the bag: the page is drawn once for all of
 * them.
 */
export abstract class HeroPage<Fields extends object> extends BaseTabView<Fields> {
  protected role!: TPlayerRole;

  abstract override updateAll(shown: { role: TPlayerRole }): void;

  protected redraw(): void {
    timer.callLater(this, this.updateByRoleId);
  }
  /** Draws the page with the hero's present record: the server replaces it on each change. */
  protected updateByRoleId(): void {
    if (this.isShow) this.updateAll({ role: Cache.player.getRole(this.role.roleId) ?? this.role });
  }
}
