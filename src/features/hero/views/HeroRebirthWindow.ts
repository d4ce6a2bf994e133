/*
 * Previews the rebirth of a hero and sends the request for it. The hero is shown at level 1 beside
 * the items that come back, counted from its own level and stage. That level is the oldLevel kept
 * in its stele slot, or else its level capped at OWN_LEVELS.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { rebirthsADay, rebirthsLeft } from '#rules/heroes/rebirths';
import { spentOn } from '#rules/heroes/spentOn';
import { OWN_LEVELS } from '#rules/heroes/stele';
import { ItemData } from '#rules/items/ItemData';
import type { HeroRebirthWindow as Fields } from '#ui/fields/Hero';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { BaseWindow } from '#ui/views/BaseWindow';

/** The hero's own level, without what the stele adds. */
export const ownLevel = ({ roleId, level }: TPlayerRole): number =>
  Cache.stele.getSlotByRoleId(roleId)?.oldLevel ?? Math.min(level, OWN_LEVELS);

/** Resets a hero to level 1 and gives back everything that the levels cost. */
export class HeroRebirthWindow extends BaseWindow<Fields> {
  declare protected role: TPlayerRole;

  constructor() {
    super(PackNameEnum.Hero, 'HeroRebirthWindow');
  }
  override initOptUI(): void {
    this.view.hero.touchable = false;
    this.view.rebirthBtn.onClick(this, () => {
      // The window closes without waiting for the answer; the screens below learn of the result
      // through their own events.
      GameProxy.hero.heroRebirth(this.role.roleId);
      this.close();
    });
  }
  override updateAll(role: TPlayerRole): void {
    this.role = role;
    const { view } = this;
    const green = (text: string | number): string => HtmlUtil.color(text, Color.Color_2);
    const name = HtmlUtil.addColor(HeroConfig.getById(role.heroId)?.name, Color.Orange);
    view.intrTxt.text = name + Lang.get('重生为') + green(Lang.get('1级'));
    view.rewardTxt.text = green('100%') + Lang.get('返还') + green(Lang.get('升级、进阶耗材，装备，方体'));
    view.surplusTxt.text = Lang.get('今日剩余{0}/{1}次', green(rebirthsLeft()), rebirthsADay());
    view.hero.setData(role);
    // Set after setData, which would put the real level back. The role itself stays unchanged.
    view.hero.level = 1;
    // Counted with the hero's own level: what the stele adds cost nothing, so nothing is returned
    // for it.
    view.itemList.data = spentOn(ownLevel(role), role.stage).map(({ id, count }) => new ItemData(id, count));
  }
}
