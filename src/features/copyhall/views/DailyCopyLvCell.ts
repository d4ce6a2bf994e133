import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { CopyRow } from '#core/tables/t_copy';
import type { CopyDailyRow } from '#core/tables/t_copy_daily';
import { StringUtil } from '#core/values/StringUtil';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { ItemData } from '#rules/items/ItemData';
import { MoneyId } from '#rules/player/MoneyId';
import type { DailyCopyLvCell as Fields } from '#ui/fields/CopyHall';
import { ListRenderer } from '#ui/parts/ListRenderer';

const ENOUGH = '#25703c';
const TOO_LITTLE = '#cd272b';

/** A floor of a daily copy: fought once, then swept. */
export class DailyCopyLvCell extends ListRenderer<CopyDailyRow, Fields> {
  override initOptUI(): void {
    this.view.fightBtn.onClick(this, this.fightBtnClick);
    this.view.swapBtn.onClick(this, this.swapBtnClick);
    this.view.swapBtn.icon = new ItemData(MoneyId.diamond).getIconRes();
  }
  override setData(row: CopyDailyRow): void {
    super.setData(row);
    const { view } = this;
    view.numImg.url = URLManager.getImgUrl(`${row.numPicture}.png`, PackNameEnum.CopyHall);
    view.txt_name.text = row.name;
    view.txt_diffult.text = row.difficulty;
    view.txt_level.text = row.levelText;
    const { combat = 0, rewards = {} } = Cache.dailyCopy.getLayer(row) ?? {};
    view.rewardList.data = Object.entries(rewards).map(([id, count]) => new ItemData(Number(id), count));
    const isEnough = (Cache.role.playerInfo?.combat ?? 0) >= combat;
    view.comandCombatTxt.setVar('combat', StringUtil.formatNumber2(combat));
    view.comandCombatTxt.color = isEnough ? ENOUGH : TOO_LITTLE;
    const isPassed = Cache.dailyCopy.getDailyCopyPassCost(row) > 0;
    view.btnStatusCtrl.selectedPage = !isEnough ? 'combatNoReach' : isPassed ? 'hasPass' : 'hasNotPass';
  }
  /** Until the floor below is passed. */
  private get isLocked(): boolean {
    const { floor, copyGroup } = this.getData()!;
    const before = CopyConfig.getCfgByGroupFloor(copyGroup, floor - 1);
    return !!before && !Cache.dailyCopy.getDailyCopyPassCost(before);
  }
  private get copy(): CopyRow {
    return CopyConfig.getCfgByGroup(this.getData()!.copyGroup)!;
  }
  private enterDailyCopy(isSweep: boolean): void {
    if (this.isLocked) {
      notices.roll(Lang.get('请先通关上一层副本'));
      return;
    }
    const { id } = this.copy;
    const { floor, copyMonsterId } = this.getData()!;
    Cache.copy.enterCopy(id, CopyConfig.getMapId(copyMonsterId) ?? 0, floor, {
      showFormat: !isSweep,
      backgrond: isSweep,
      isSaveTip: false,
      saodan: isSweep,
    });
  }
  private fightBtnClick(): void {
    this.enterDailyCopy(false);
  }
  private swapBtnClick(): void {
    if (Cache.dailyCopy.haveCountNum(this.copy.group)) {
      this.enterDailyCopy(true);
      return;
    }
    const { vipLevel } = Cache.role;
    if (vipLevel < 1) notices.roll(Lang.get('成为vip可免费扫荡'));
    else if (vipLevel < Cache.recharge.vipMaxNum - 1) notices.roll(Lang.get('提升vip等级可获更多扫荡次数'));
    else notices.roll(Lang.get('扫荡次数不足'));
  }
}
