import { ErrorCodeConfig } from '#core/config/ErrorCodeConfig';
import { EngineDispatcher, EngineEventName } from '#net/EngineDispatcher';
import { BaseController } from '#ui/controllers/BaseController';
import { Tip } from './Tip';

/** Tells players what the session has to say, such as refusals that nobody else handles. */
export class TipController extends BaseController {
  override initServer(): void {
    EngineDispatcher.on(EngineEventName.ShowMsgTip, this, this.showMsg);
    EngineDispatcher.on(EngineEventName.ShowError, this, this.showErrorMsg);
  }
  /** `otherwise` stands in for a code that nobody knows. */
  showErrorMsg(code: number, extra = '', otherwise = ''): void {
    const tip = ErrorCodeConfig.getTip(code, extra) || otherwise;
    if (tip) this.showMsg(tip);
  }
  showMsg(text: string): void {
    Tip.roll(text);
  }
}
