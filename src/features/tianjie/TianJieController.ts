/*
 * Takes in the TianJie messages and leads from a finished battle to its result and back. The
 * progress record goes into Cache.tianJie together with the event TIANJIE_DATA, while a completed
 * fight becomes a FightResultInfo for the result screen.
 */
import { CopyControllerBase } from '#battle/copies/CopyControllerBase';
import { FightResultInfo } from '#battle/results/FightResultInfo';
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { CMD_COMPLETE_TIANJIECOPY, type SCompleteTianJieCopy } from '#protocol/copyresult';
import { CMD_GET_TIAN_JIE_COPY_DATA } from '#protocol/tianjie';
import { CopyType } from '#rules/copies/CopyType';
import { getSection } from '#rules/copies/tianjie';
import { RewardUtil } from '#rules/items/RewardUtil';
import { ViewManager } from '#ui/ViewManager';
import { TIANJIE_DATA } from './TianJieCache';

/** Leads into the battles and back to the section. */
export class TianJieController extends CopyControllerBase {
  readonly copyType = CopyType.TianJie;

  override initServer(): void {
    this.addQueryMsg(CMD_GET_TIAN_JIE_COPY_DATA, (data) => Cache.tianJie.hear('tianJieData', data, TIANJIE_DATA));
    this.addCopyCompleteMsg(CMD_COMPLETE_TIANJIECOPY, this.onCompleteCopy);
  }
  /** The record only names the section, so its rewards are read from the table. */
  private onCompleteCopy(record: SCompleteTianJieCopy): void {
    const section = getSection(record.chapter, record.section);
    const result = new FightResultInfo().initBySCompleteCopy(record);
    // The table row goes along after a defeat, too; only the rewards depend on the fight having
    // been won.
    result.extData = section;
    if (!record.failed) result.rewards = RewardUtil.parseConsumeToItemDatas(section?.rewards);
    ViewManager.showView(ModuleType.FightResult, null, { result });
  }
  /**
   * With isBack the module opens the page of a section instead of the list of chapters.
   */
  protected override leadBack(): void {
    ViewManager.showView(ModuleType.TianJie, null, { isBack: true });
  }
}
