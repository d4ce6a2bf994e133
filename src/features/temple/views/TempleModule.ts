/*
 * Shows the god seats with their holders and titles, and the arena rank that each group of seats
 * requires. The fixed parts, which are platforms and conditions, are set once; the holders are
 * drawn from the cache on each update and again when the server's answer raises TempleInfoUpdate.
 * Clicking a seat opens its window with the seat's data. The address of a title's picture is built
 * here for that window too.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { dressShowTable } from '#core/tables/t_dress_show';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import type { SStarWarPos } from '#protocol/copyresult';
import { getGroupByGroup, SEATS } from '#rules/starwar';
import type { TempleOccupantItem as ItemFields, Main } from '#ui/fields/Temple';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';

/** The platform of each seat: highest, middle and lower ones. */
const PLATFORMS = [1, 2, 2, 3, 3, 3];

/** The title that is worn on a seat. */
export const titleUrl = ({ pos, advanceCount }: SStarWarPos): string => {
  const dress = Cache.temple.getTitleCfg(pos, advanceCount);
  // An empty address leaves the picture blank when the seat has no title.
  return dress ? URLManager.getDressIconUrl(dress.type, `${dress.icon}.png`) : '';
};

/** A seat with its holder. */
export class TempleOccupantItem extends ListRenderer<SStarWarPos, ItemFields> {
  override initOptUI(): void {
    this.onClick(this, () => {
      // Until the server has answered there is no seat data, and a click does nothing.
      const seat = this.getData();
      if (seat) ViewManager.showView(ModuleType.Temple, PanelType.TempleOccupantWindow, seat);
    });
  }
  setSeat(pos: number): void {
    // Seats count from 1 and the list from 0: seat 1 gets platform_1.png and seat 4
    // platform_3.png. This is separate from setData, which may get undefined and then couldn't
    // tell which seat it draws.
    this.view.loader_platform.url = URLManager.getImgUrl(`platform_${PLATFORMS[pos - 1]}.png`, PackNameEnum.Temple);
  }
  override setData(seat: SStarWarPos | undefined): void {
    super.setData(seat);
    const { view } = this;
    const isTaken = Cache.temple.isOccupy(seat);
    // The owner's icon is a key of the dress table, which leads to the hero. Setting 0 for an
    // empty seat clears the model of a former holder.
    view.heroModel.heroId = isTaken ? (dressShowTable.get(seat.ownerIcon)?.heroId ?? 0) : 0;
    // before the answer nobody knows who sits there
    view.txt_occupantName.text = isTaken ? seat.ownerName : seat ? Lang.get('虚位以待') : '';
    // Depends on the seat and not on its holder, so an empty seat shows the title that can be won
    // there.
    view.loader_titleIcon.url = seat ? titleUrl(seat) : '';
  }
}

/** The six god seats, with the place in the arena that each group needs. */
export class TempleModule extends BaseModule<Main> {
  constructor() {
    super(ModuleType.Temple, PackNameEnum.Temple);
  }
  /**
   * The layout must contain a child named item_ plus the number for each seat, and the renderer
   * class must be registered for it, as the result isn't checked.
   */
  private seat(pos: number): TempleOccupantItem {
    return this.getGObject<TempleOccupantItem>(`item_${pos}`)!;
  }
  override initOptUI(): void {
    this.loadBg('bg.jpg');
    for (const pos of SEATS) this.seat(pos).setSeat(pos);
    // Spreading the values makes a new array, so sorting it doesn't change the order of the shared
    // map.
    const lines = [...getGroupByGroup().values()]
      .sort((a, b) => a.group - b.group)
      .map(({ title, rank }) => {
        const place = HtmlUtil.addColor(Lang.get('前{0}名', rank), Color.Green);
        return `${dressShowTable.get(title)?.name ?? ''}${Lang.get(' 竞技场排行')}${place}`;
      });
    this.view.txt_condition.text = lines.join('<br>');
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.TempleInfoUpdate, this, this.showSeats);
  }
  /**
   * The cached seats are shown at once, so that a second visit doesn't start empty. The request
   * then brings fresh ones through the event.
   */
  override updateAll(): void {
    this.showSeats();
    GameProxy.temple.getCopyInfo();
  }
  private showSeats(): void {
    for (const pos of SEATS) this.seat(pos).setData(Cache.temple.occupants.get(pos));
  }
  protected override goBack(): void {
    // If the copy hall is still open, the usual way back is enough; otherwise it has to be opened
    // first.
    if (ViewManager.isShow(ModuleType.CopyHall)) super.goBack();
    else ViewManager.showView(ModuleType.CopyHall);
  }
}
