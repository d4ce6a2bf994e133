import { Cache } from '#core/cache/Cache';
import { timer } from '#engine/stage/Timer';
import type { TPlayerRole } from '#protocol/playerrows';
import { BaseTabView } from '#ui/views/BaseTabView';

/** A page about one hero. A deed changes the hero, the purse and the bag: the page is drawn once for all of them. */
export abstract class HeroPage<Fields extends object> extends BaseTabView<Fields> {
  protected role!: TPlayerRole;

  abstract override updateAll(shown: { role: TPlayerRole }): void;

  protected redraw(): void {
    timer.callLater(this, this.drawAgain);
  }
  /** The server's record may be a new one. */
  private drawAgain(): void {
    if (this.isShow) this.updateAll({ role: Cache.player.getRole(this.role.roleId) ?? this.role });
  }
}
