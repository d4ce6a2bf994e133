import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { constTable } from '#core/tables/t_const';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { spentOn } from '#rules/heroes/spentOn';
import { OWN_LEVELS } from '#rules/heroes/stele';
import { ItemData } from '#rules/items/ItemData';
import type { HeroRebirthWindow as Fields } from '#ui/fields/Hero';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { BaseWindow } from '#ui/views/BaseWindow';

const RULE = 'HeroRebrith';
/** How many rebirths are possible in a day. */
export const rebirthsADay = (): number => constTable.get(RULE)?.value3 ?? 0;
/** The day of the server and the player's level from which on rebirth is possible. */
export const rebirthFrom = (): { day: number; level: number } => ({
  day: ConstConfig.getValue(RULE),
  level: constTable.get(RULE)?.value2 ?? 0,
});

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
      GameProxy.hero.heroRebirth(this.role.roleId);
      this.close();
    });
  }
  override updateAll(role: TPlayerRole): void {
    this.role = role;
    const { view } = this;
    const green = (text: string | number): string => HtmlUtil.color(text, Color.Color_2);
    const name = HtmlUtil.addColor(HeroConfig.getById(role.heroId)?.name, Color.Orange);
    const most = rebirthsADay();
    view.intrTxt.text = name + Lang.get('重生为') + green(Lang.get('1级'));
    view.rewardTxt.text = green('100%') + Lang.get('返还') + green(Lang.get('升级、进阶耗材，装备，方体'));
    view.surplusTxt.text = Lang.get('今日剩余{0}/{1}次', green(most - Cache.hero.todayRebirthNum), most);
    view.hero.setData(role);
    view.hero.level = 1;
    view.itemList.data = spentOn(ownLevel(role), role.stage).map(({ id, count }) => new ItemData(id, count));
  }
}
