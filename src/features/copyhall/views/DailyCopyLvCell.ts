/*
 * Draws one floor of a daily copy as a list row and turns presses on its two buttons into a
 * request to its page. The row supplies picture and texts, the cached layer the rewards and the
 * combat asked for, and the player's own combat and earlier pass pick the status page. Nothing is
 * entered here: a press raises ClickEnterDailyCopy and the listening page does the rest.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { CopyDailyRow } from '#core/tables/t_copy_daily';
import { StringUtil } from '#core/values/StringUtil';
import { ItemData } from '#rules/items/ItemData';
import type { DailyCopyLvCell as Fields } from '#ui/fields/CopyHall';
import { ListRenderer } from '#ui/parts/ListRenderer';

declare module '#core/events/Dispatcher' {
  interface Events {
    [LocalEventName.ClickEnterDailyCopy]: [floor: number, type: DailyCopyFightType];
  }
}

/** A floor is fought once, then swept. */
export enum DailyCopyFightType {
  Fight,
  Swap,
}

const ENOUGH = '#25703c';
const TOO_LITTLE = '#cd272b';

/** A floor of a daily copy. Its page enters it. */
export class DailyCopyLvCell extends ListRenderer<CopyDailyRow, Fields> {
  override initOptUI(): void {
    this.view.fightBtn.onClick(this, this.fightBtnClick);
    this.view.swapBtn.onClick(this, this.swapBtnClick);
  }
  override setData(row: CopyDailyRow): void {
    super.setData(row);
    const { view } = this;
    view.numImg.url = URLManager.getImgUrl(`${row.numPicture}.png`, PackNameEnum.CopyHall);
    view.txt_name.text = row.name;
    view.txt_diffult.text = row.difficulty;
    view.txt_level.text = row.levelText;
    // A floor without a cached layer counts as asking for 0 combat and giving no rewards, so it
    // shows as reachable.
    const { combat = 0, rewards = {} } = Cache.dailyCopy.getLayer(row) ?? {};
    view.rewardList.data = Object.entries(rewards).map(([id, count]) => new ItemData(Number(id), count));
    const isEnough = (Cache.role.playerInfo?.combat ?? 0) >= combat;
    view.comandCombatTxt.setVar('combat', StringUtil.formatNumber2(combat));
    view.comandCombatTxt.color = isEnough ? ENOUGH : TOO_LITTLE;
    const isPassed = Cache.dailyCopy.getDailyCopyPassCost(row) > 0;
    // Too little combat wins over an earlier pass: with 900 against 1000 asked, even a passed
    // floor shows combatNoReach.
    view.btnStatusCtrl.selectedPage = !isEnough ? 'combatNoReach' : isPassed ? 'hasPass' : 'hasNotPass';
  }
  private fightBtnClick(): void {
    // The event carries no copy group; the page takes that from the kind whose floors are open.
    Dispatcher.raise(LocalEventName.ClickEnterDailyCopy, this.getData()!.floor, DailyCopyFightType.Fight);
  }
  private swapBtnClick(): void {
    const { copyGroup, floor } = this.getData()!;
    if (Cache.dailyCopy.haveCountNum(copyGroup)) {
      Dispatcher.raise(LocalEventName.ClickEnterDailyCopy, floor, DailyCopyFightType.Swap);
      return;
    }
    // With no sweeps left only a hint appears. If vipMaxNum is 10, level 0 is told to become vip,
    // levels 1 to 8 to rise further, and from 9 on that the sweeps are used up.
    const { vipLevel } = Cache.role;
    if (vipLevel < 1) notices.roll(Lang.get('成为vip可免费扫荡'));
    else if (vipLevel < Cache.recharge.vipMaxNum - 1) notices.roll(Lang.get('提升vip等级可获更多扫荡次数'));
    else notices.roll(Lang.get('扫荡次数不足'));
  }
}
