import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { StarList as Fields, StarItem1 as ItemFields, StarListSmall as SmallFields } from '#ui/fields/Common';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ListRenderer } from '#ui/parts/ListRenderer';

const MOST = 15;
const ROW = 5;
/** From one star to the next. */
const STEP = 36;
/** From eleven stars on the row has a look of its own. */
const HIGH = 11;

/** All stars one beside the other. */
export class StarList extends BaseComponent<Fields> {
  private withGround = false;

  set star(count: number) {
    this.view.c_star.selectedIndex = Math.min(MOST, Math.max(0, count));
    if (count >= HIGH) this.view.c_bg.selectedIndex = 0;
    else if (this.withGround) this.view.c_bg.selectedIndex = 1;
    const shown = this.view.c_bg.selectedIndex || !count ? ROW : ((Math.min(MOST, count) - 1) % ROW) + 1;
    this.view.group_stars.x = ((ROW - shown) * STEP) / 2;
  }
  set isShowBg(shown: boolean) {
    this.withGround = shown;
    this.view.c_bg.selectedIndex = shown ? 1 : 0;
  }
}

/** At most five stars. From the sixth and the eleventh star on the row starts anew in another look. */
export class StarListSmall extends BaseComponent<SmallFields> {
  set star(count: number) {
    const look = Math.min(3, Math.max(1, Math.ceil(count / ROW)));
    const shown = count > 0 ? ((count - 1) % ROW) + 1 : 0;
    const icon = URLManager.getCommonRes(`StarLook${look}`);
    this.view.list_star.data = Array.from({ length: shown }, () => ({ icon }));
  }
}
export class StarItem extends ListRenderer<{ icon?: string }> {
  override setData(look: { icon?: string }): void {
    super.setData(look);
    if (look.icon) this.icon = look.icon;
  }
}
export class StarItem1 extends ListRenderer<number, ItemFields> {
  override setData(place: number, _index?: number, _length?: number, reached?: { num?: number; url?: string }): void {
    if (!place) return;
    super.setData(place);
    if (reached) this.view.img_star.url = reached.url || URLManager.getImgUrl('img_star.png', PackNameEnum.Robot);
    this.view.c_gray.selectedIndex = (reached?.num ?? 0) >= place ? 0 : 1;
  }
}
