/*
 * Lets the guild set its conditions for joining and publish a call for members. `updateAll` copies
 * the current conditions into the two combo boxes, and the OK button sends both back together and
 * closes the window. The recruit button is independent of them: it checks room, the day's count
 * and the waiting time, then asks before sending.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { readNumbers } from '#core/config/lists';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { GameProxy } from '#net/GameProxy';
import type { GuildRecruitViewUI as Fields } from '#ui/fields/Guild';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { offerTerms } from './terms';

/** The conditions for joining, and an announcement in the chat. */
export class GuildRecruitView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Guild, 'GuildRecruitViewUI');
  }
  override initOptUI(): void {
    const { verifyCombo, lvLimitCombo, okBtn, recruitBtn } = this.view;
    offerTerms(verifyCombo, lvLimitCombo);
    okBtn.onClick(this, () => {
      // a level that is no longer in the list stays as it is
      const level = lvLimitCombo.value || Cache.guild.myGuildInfo?.joinLevel;
      GameProxy.guild.changeSetting(Number(verifyCombo.value), Number(level));
      this.close();
    });
    recruitBtn.onClick(this, this.recruit);
  }
  override updateAll(): void {
    const { joinAgreeType = 0, joinLevel = 0 } = Cache.guild.myGuildInfo ?? {};
    const { verifyCombo, lvLimitCombo } = this.view;
    // Combo values are strings, hence the conversion here and back to numbers on OK.
    verifyCombo.value = String(joinAgreeType);
    lvLimitCombo.value = String(joinLevel);
  }
  private recruit(): void {
    const { recruitCount = 0, recruitTime = 0, curMemberNum = 0, maxMemberNum = 0 } = Cache.guild.myGuildInfo ?? {};
    const costs = readNumbers(ConstConfig.getList('GuildRecruitLimit'));
    // The setting is in seconds and the clock in milliseconds.
    const next = recruitTime + ConstConfig.getValue('GuildRecruitLimit') * 1000;
    // Part seconds are cut off: 59,900 ms left reads as 59, and with less than a second left the
    // call is already allowed.
    const left = Math.trunc((next - ClockManager.inst.nowMillisecond) / 1000);
    // The list holds one price per call, indexed by the calls already made. With prices 0 and 50,
    // the first call is free, the second costs 50, and a third is refused below because the count
    // has reached the list's length.
    const cost = costs[recruitCount] ?? 0;
    // nobody could follow the call
    if (curMemberNum >= maxMemberNum) notices.roll(Lang.get('您的联盟已满人'));
    else if (recruitCount >= costs.length) notices.roll(Lang.get('今日可发布招募次数已达最大'));
    else if (left > 0) notices.roll(Lang.get('还有{0}秒才能发布招募', left));
    else
      ask(
        cost > 0 ? Lang.get('是否消耗{0}钻石发布一次招募公告？\n', cost) : Lang.get('是否免费发布一次招募公告？\n'),
        () => GameProxy.guild.recruit(),
      );
  }
}
