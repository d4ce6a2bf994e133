/*
 * Displays a boss bar over a Valhalla battle. Each opening takes the portrait and the full life
 * from the cache's current floor, which must therefore be set before the battle begins; a timer
 * then copies the guardian's hp into the bar until the view hides.
 */
import { FightLogic } from '#battle/FightLogic';
import { CopyBaseView } from '#battle/views/CopyBaseView';
import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { timer } from '#engine/stage/Timer';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import type { SpiritGodTempleCopyView as Fields } from '#ui/fields/SpiritGodTemple';
import { guardianOf } from '../SpiritGodTempleCache';

const OFTEN = 100;

/** Shows the guardian's life during the battle. */
export class SpiritGodTempleCopyView extends CopyBaseView<Fields> {
  constructor() {
    super(PackNameEnum.SpiritGodTemple, 'SpiritGodTempleCopyView');
  }
  override initOptUI(): void {
    // lets presses through to the battle's own buttons
    this.touchable = false;
  }
  override updateAll(): void {
    const { current } = Cache.spiritGodTemple;
    if (!current) return;
    this.view.loader_bossHead.url = HeroUtil.getIconUrlByHeroId(guardianOf(current));
    this.view.bar_bossHp.max = current.bossHp;
    // Read once immediately, so the bar doesn't wait for the first tick.
    this.followLife();
    timer.loop(OFTEN, this, this.followLife);
  }
  private followLife(): void {
    const [guardian] = FightLogic.ins.membersOf(false);
    // Without a guardian in the fight the bar keeps its last value.
    if (guardian) this.view.bar_bossHp.value = guardian.hp;
  }
  override onHide(): void {
    timer.clear(this, this.followLife);
    super.onHide();
  }
}
