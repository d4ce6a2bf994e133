import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { monsterTable } from '#core/tables/t_monster';
import { Color } from '#core/values/Color';
import { NetEventName } from '#net/NetEventName';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { TOP_FLOOR } from '#rules/copies/temples';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { SkillConfig } from '#rules/heroes/SkillConfig';
import type { ElementTempleWindow as Fields } from '#ui/fields/ElementTemple';
import { ListAnimation } from '#ui/parts/GList';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { forToday } from '#widgets/buyEntry';
import { buyChallenge } from './buyChallenge';

/** The hero whose picture stands for each race. */
const HEROES = [0, 10505, 20508, 30510, 40508, 50504];

/** The ten floors of a temple. */
export class ElementTempleWindow extends BaseModule<Fields> {
  constructor() {
    super(null, PackNameEnum.ElementTemple, 'ElementTempleWindow');
  }
  override initOptUI(): void {
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.Common);
    this.loadBg('bg2.jpg', 'bgImg');
    this.view.itemList.animateType = ListAnimation.FlyUp;
    this.view.addBtn.onClick(this, this.onClickAddBtn);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ElementPalaceInfo, this, () => this.refresh());
  }
  override updateAll(): void {
    if (this.refresh()) this.view.itemList.doAnimateShow();
  }
  /** Draws the floors; false when the temple has closed. */
  private refresh(): boolean {
    const { curType, curPalaceInfo, floors, challenge, challBuy, maxFreeChallengeNum } = Cache.elementTemple;
    if (!curPalaceInfo) {
      notices.roll(Lang.get('该圣殿已关闭！'));
      this.goBack();
      return false;
    }
    const { view } = this;
    const floor = floors[Math.min(curPalaceInfo.passLayer + 1, TOP_FLOOR) - 1];
    view.heroModel.heroId = HEROES[curType]!;
    view.titleImg.url = URLManager.getImgUrl(`type${curType}.png`, PackNameEnum.ElementTemple);
    view.itemList.setVirtualData(floors);
    view.intrText.text = floor?.desc ?? '';
    const boss = Number.parseInt(CopyConfig.getMonsterCfg(floor?.copyMonsterId ?? 0)?.monsters ?? '', 10);
    const hero = HeroConfig.getById(monsterTable.get(boss)?.heroId ?? 0);
    view.skillList.data = SkillConfig.getSkillInfos(hero?.skills);
    view.numText.text = `${challenge}/${maxFreeChallengeNum}`;
    const left = `<font color='${Color.Color_12}'>${challBuy}</font>`;
    view.surplusText.text = `${Lang.get('（剩余购买次数：')}${left}${Lang.get('）')}`;
    return true;
  }
  private onClickAddBtn(): void {
    const { challenge, maxFreeChallengeNum, price } = Cache.elementTemple;
    const bought = (): void => notices.roll(Lang.get('购买成功'));
    if (challenge >= maxFreeChallengeNum) notices.roll(Lang.get('您的挑战次数已满！'));
    else if (price === undefined) notices.roll(Lang.get('没有可购买次数！'));
    else buyChallenge(forToday(Lang.get('是否花费{0}钻石购买1次挑战次数？', price)), price, bought);
  }
  protected override goBack(): void {
    super.goBack();
    if (!ViewManager.isShow(ModuleType.ElementTemple)) ViewManager.showView(ModuleType.ElementTemple);
  }
}
