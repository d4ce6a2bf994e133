/*
 * Lists the companions and lets the player wear one. updateAll sorts and fills the list, a click
 * shows the chosen hero, and the wear button sends changeDressShow through the proxy. When the
 * success event comes back, the items are drawn again, and each asks isWorn anew for its mark.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { heroTable } from '#core/tables/t_hero';
import { type HeroHelperRow, heroHelperTable } from '#core/tables/t_hero_helper';
import { GameProxy } from '#net/GameProxy';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { DressType } from '#rules/player/DressType';
import type { PlayerZoneAssistantWindow as Fields, PlayerZoneSkinItem as ItemFields } from '#ui/fields/PlayerZone';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

/**
 * A row without a dressId is looked up as 0.
 */
const isWorn = ({ dressId }: HeroHelperRow): boolean => Cache.playerZone.isDressed(dressId || 0, true);

/** A companion that can be chosen. */
export class PlayerZoneSkinItem extends ListRenderer<HeroHelperRow, ItemFields> {
  override setData(row: HeroHelperRow): void {
    super.setData(row);
    this.title = heroTable.get(row.heroId)?.name ?? '';
    this.view.loader_heroIcon.url = HeroUtil.getIconUrlByHeroId(row.heroId);
    this.view.c_use.selectedIndex = isWorn(row) ? 1 : 0;
    this.view.c_active.selectedIndex = 1;
  }
}

/** Chooses the companion on the home screen. */
export class PlayerZoneAssistantWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.PlayerZone, 'PlayerZoneAssistantWindow');
  }
  override initOptUI(): void {
    const { list_assistants: list, btn_wearSelectedAssistant, txt_text, heroModel } = this.view;
    this.loadBg('assistant_bg.jpg');
    list.on('clickItem', this, () => {
      // The list must have a selection here, as the row is read without a check.
      heroModel.heroId = (list.selectedData as HeroHelperRow).heroId;
      txt_text.text = Lang.get('已解锁');
    });
    btn_wearSelectedAssistant.onClick(this, () => {
      const row = list.selectedData as HeroHelperRow;
      // Wearing the same companion again only gives a notice, and no request is sent.
      if (isWorn(row)) notices.roll(Lang.get('当前正在使用中'));
      else GameProxy.playerZone.changeDressShow(DressType.Companion, row.dressId);
    });
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.PlayerZoneChangeDressShowSuccess, this, () => {
      notices.roll(Lang.get('更换成功'));
      // Only the marks change. The data isn't sorted again, so the companion just chosen keeps its
      // place until the next updateAll.
      this.view.list_assistants.redraw();
    });
  }
  override updateAll(): void {
    const { list_assistants: list } = this.view;
    // The copy keeps the sort, which works in place, away from the array that the table returns.
    // The worn companion comes first and the others follow by dressId: with 7 worn among 3, 5 and
    // 7, the order is 7, 3, 5.
    list.data = [...heroHelperTable.all()].sort(
      (a, b) => Number(isWorn(b)) - Number(isWorn(a)) || a.dressId - b.dressId,
    );
    list.selectedIndex = 0;
    list.scrollToView(0);
  }
}
