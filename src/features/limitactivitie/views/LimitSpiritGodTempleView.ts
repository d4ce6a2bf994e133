/*
 * Draws the activity page of a ranked tower: the time left, the first three places, the player's
 * own rank and his progress in floors. Two sources feed it. Progress comes from
 * Cache.spiritGodTemple and is drawn at once, then again on each SpiritGodTempleInfo event, while
 * the ranking is requested in updateAll and drawn when its callback runs. The buttons lead to the
 * SpiritGodTemple module, where the fights themselves take place.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { constTable } from '#core/tables/t_const';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TToplist } from '#protocol/toplist';
import { ActivityType } from '#rules/activities/ActivityType';
import { RewardUtil } from '#rules/items/RewardUtil';
import { Toplist } from '#rules/ranks/Toplist';
import type {
  LimitSpiritGodTempleRankCell as CellFields,
  LimitSpiritGodTempleView as Fields,
} from '#ui/fields/LimitActivitie';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';
import { showTimeLeft } from '#widgets/cells/timers';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { picture } from './picture';

const PLACES = ['first', 'second', 'third'] as const;

/** One of the first three places, perhaps still free. */
export class LimitSpiritGodTempleRankCell extends ListRenderer<TToplist | null, CellFields> {
  override setData(row: TToplist | null, index = 0): void {
    super.setData(row);
    const { view } = this;
    // These are page names of the c_rank controller, so their spelling and order matter. An index
    // above 2 falls back to 'third'.
    view.c_rank.selectedPage = PLACES[Math.min(index, 2)]!;
    // The controller asks whether data is missing, so a present row selects 'no'.
    view.c_noData.selectedPage = row ? 'no' : 'yes';
    view.playerName.text = row?.property1 ?? '';
    view.floorTxt.setVar('floor', row?.value ?? 0);
  }
}

/** The ranking of Valhalla while its activity runs. */
export class LimitSpiritGodTempleView extends BaseTabView<Fields> {
  override initOptUI(): void {
    const { view } = this;
    view.bgImg.url = picture('spiritGodBg.jpg');
    view.itemlist.data = RewardUtil.parseConsumeToItemDatas(constTable.get('Valhalla')?.map);
    view.goToBtn.onClick(this, () => ViewManager.showView(ModuleType.SpiritGodTemple));
    view.rankBtn.onClick(this, () =>
      ViewManager.showView(ModuleType.SpiritGodTemple, PanelType.SpiritGodTempleRankView),
    );
  }
  override addListenerOnShow(): void {
    // challenges are bought above this page, and come anew at midnight
    this.addAutoNetEvent(NetEventName.SpiritGodTempleInfo, this, this.showProgress);
  }
  override updateAll(): void {
    // Without a run nothing below is drawn or requested; the page keeps what it showed before.
    if (!Cache.activeTemplate.getActivityInfoByType(ActivityType.Valhalla)) {
      notices.roll(Lang.get('未查询到活动数据'));
      return;
    }
    showTimeLeft(this.view.timerText, ActivityType.Valhalla);
    // The reply comes later than the rest of this method, so the progress below doesn't wait for
    // it.
    GameProxy.toplist.getTopList(Toplist.Valhalla, this, ({ records }) => this.updateRankList(records));
    this.showProgress();
  }
  private showProgress(): void {
    const { floorsCleared, fightsLeft } = Cache.spiritGodTemple;
    this.view.floorTxt.text = String(floorsCleared);
    RedTipUtil.setCompRedTip(this.view.goToBtn, fightsLeft);
  }
  private updateRankList(rows: readonly TToplist[]): void {
    const { view } = this;
    // Searched in the whole reply, not just in the three places shown, so a player in place 12
    // still sees his rank as long as the reply contains him.
    const own = rows.find(({ entityId }) => entityId === Cache.role.entityId?.id);
    // Mapping over PLACES gives three entries whatever the reply holds. With a single record the
    // list gets that row, null, null, and the cells draw the nulls as free places.
    view.rankList.data = PLACES.map((_, i) => rows[i] ?? null);
    view.rankTxt.text = own ? String(own.rank) : Lang.get('未上榜');
  }
}
