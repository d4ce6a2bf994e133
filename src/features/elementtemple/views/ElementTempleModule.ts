import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { GObject } from '#engine/interface/GObject';
import { NetEventName } from '#net/NetEventName';
import { RACES, weekdaysOf } from '#rules/copies/temples';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { PhyleName } from '#rules/heroes/names';
import type { Main as Fields } from '#ui/fields/ElementTemple';
import type { GButton } from '#ui/parts/GButton';
import type { GLoader } from '#ui/parts/GLoader';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';

const WEEKDAYS = ['', '周一', '周二', '周三', '周四', '周五', '周六', '周日'];

/** The five temples; some of them are open today. */
export class ElementTempleModule extends BaseModule<Fields> {
  constructor() {
    super(ModuleType.ElementTemple, PackNameEnum.ElementTemple);
  }
  private head(race: number): Fields['levelHead1'] {
    return this.getGObject(`levelHead${race}`)!;
  }
  override initOptUI(): void {
    this.loadBg('bg.jpg', 'bgImg');
    for (const race of RACES) {
      const { intrText, headImg } = this.head(race);
      intrText.text = Lang.get(`${PhyleName[race]}圣殿`);
      headImg.url = HeroUtil.getPhyleIconUrl(race);
      this.getGObject<GButton>(`clickType${race}`)!.onClick(this, () => this.openView(race));
    }
    this.view.rankBtn.onClick(this, () =>
      ViewManager.showView(ModuleType.ElementTemple, PanelType.ElementTempleRankWindow),
    );
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ElementPalaceInfo, this, this.updateAll);
  }
  override updateAll(): void {
    const info = Cache.elementTemple.elementPalaceInfo;
    if (!info) {
      notices.roll(Lang.get('没有查询到圣殿相关信息！'));
      return;
    }
    for (const race of RACES) {
      const palace = info.type_palaceInfo[race];
      const { timerText } = this.head(race);
      const picture = URLManager.getImgUrl(`map${race}.png`, PackNameEnum.ElementTemple);
      this.getGObject<GLoader>(`level${race}`)!.url = palace ? picture : '';
      if (palace) timerText.start(palace.closeTime, '', '', true);
      else {
        timerText.stop();
        timerText.title = this.getHeadIntrText(race);
      }
    }
  }
  private getHeadIntrText(race: number): string {
    const days = weekdaysOf(race).map((day) => Lang.get(WEEKDAYS[day]!));
    return `${days.join('、')}${Lang.get('开启')}`;
  }
  private openView(race: number): void {
    const { elementTemple } = Cache;
    if (!elementTemple.elementPalaceInfo?.type_palaceInfo[race]) {
      notices.roll(Lang.get('该圣殿未开启'));
      return;
    }
    elementTemple.curType = race;
    ViewManager.showView(ModuleType.ElementTemple, PanelType.ElementTempleWindow);
  }
  /** The lesson begins at a temple that is open today. */
  override guideTarget(): GObject | undefined {
    const { type_palaceInfo: open = {} } = Cache.elementTemple.elementPalaceInfo ?? {};
    return this.getGObject(`clickType${RACES.find((race) => open[race])}`, false) ?? undefined;
  }
  protected override goBack(): void {
    super.goBack();
    ViewManager.showView(ModuleType.Home, PanelType.HomeExploreEntranceModule);
  }
}
