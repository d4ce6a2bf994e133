/*
 * Connects two events to the shared tool-tip manager: one hides the tip, the other looks up a row
 * by id and shows it as a medal.
 */
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { dressShowTable } from '#core/tables/t_dress_show';
import { ToolTipTypeEnum } from '#rules/items/ItemUtil';
import { BaseController } from '#ui/controllers/BaseController';
import { ToolTipManager } from './tooltips/ToolTipManager';

/** Opens tool-tips for code that can only raise events. */
export class TooltipController extends BaseController {
  override addListenerOnInit(): void {
    Dispatcher.on(LocalEventName.TooltipHide, ToolTipManager, ToolTipManager.hide);
    Dispatcher.on(LocalEventName.ToolTipShowMedal, this, (id?: number, extData?: unknown) => {
      // A missing id is looked up as 0; without a row, nothing opens.
      const data = dressShowTable.get(id ?? 0);
      if (data) ToolTipManager.show({ type: ToolTipTypeEnum.Medal, data, extData });
    });
  }
}
