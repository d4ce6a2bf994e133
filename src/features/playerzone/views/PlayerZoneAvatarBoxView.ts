/*
 * Shows one row of the dress table as a large frame, with its validity and the condition for
 * getting it.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { DressShowRow } from '#core/tables/t_dress_show';
import type { PlayerZoneAvatarBoxView as Fields } from '#ui/fields/PlayerZone';
import { BaseToolTipView } from '#widgets/tooltips/BaseToolTipView';

const FIRST_PLACE = [220, 350] as const;
const HOURS = 24;

/** Shows a frame large, with how long it lasts and how to get it. */
export class PlayerZoneAvatarBoxView extends BaseToolTipView<Fields> {
  constructor() {
    super(PackNameEnum.PlayerZone, 'PlayerZoneAvatarBoxView');
  }
  override updateAll(row: DressShowRow): void {
    const { framePreview, txt_validity, txt_condition } = this.view;
    framePreview.isProcessGray = false;
    framePreview.setData(row);
    // Hours become days, so 168 reads as 7 days. Zero or missing hours mean that the frame is
    // permanent.
    txt_validity.text = Lang.get('使用期限') + (row.hours ? row.hours / HOURS + Lang.get('天') : Lang.get('永久'));
    txt_condition.text = Lang.get('激活条件：') + row.condition;
    // Only a view still at 0, 0 is placed; any other position is kept.
    if (!this.x && !this.y) this.setXY(...FIRST_PLACE);
  }
}
