/*
 * Asks the player to confirm leaving the guild, or dissolving it if they are its president. Each
 * drawing locks the confirm button and starts a countdown that unlocks it; hiding the window stops
 * the countdown. Once the request is answered, the guild module gives way to the home screen.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { GameProxy } from '#net/GameProxy';
import { GuildUtil } from '#rules/guild/GuildUtil';
import type { GuildTipWindow as Fields } from '#ui/fields/Guild';
import { countDown, stopCount } from '#ui/parts/countDown';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';

/**
 * In milliseconds, as it is added to nowMillisecond.
 */
const THINKING = 5000;

/** Confirms leaving or dissolving the guild; the button can only be pressed after some seconds. */
export class GuildTipWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Guild, 'GuildTipWindow');
  }
  override initOptUI(): void {
    this.view.btn_cancel.onClick(this, () => this.close());
    this.view.btn_ok.onClick(this, this.leave);
  }
  override updateAll(): void {
    const { txt_tip, txt_tip2, btn_ok } = this.view;
    const { getValue, getValue2, getValue3 } = ConstConfig;
    const oper = Lang.get(GuildUtil.isPresident() ? '解散' : '退出');
    // The comparison is strict: if the first value were 7, a serverOpenDateNum of 7 would still
    // show the second value, and 8 the third.
    const isOld = ClockManager.inst.serverOpenDateNum > getValue('GuildJoinCD');
    this.title = oper + Lang.get('联盟');
    txt_tip.setVar('oper', oper).setVar('guildName', Cache.guild.myGuildInfo?.guildName ?? '');
    txt_tip2.setVar('oper', oper).setVar('time', isOld ? getValue3('GuildJoinCD') : getValue2('GuildJoinCD'));
    btn_ok.enabled = false;
    // The button serves as the key of the countdown, and onHide stops it by the same button. While
    // something is left the title shows it; at zero the button is enabled and gets its plain
    // title.
    countDown(btn_ok, ClockManager.inst.nowMillisecond + THINKING, (left) => {
      btn_ok.enabled = !left;
      btn_ok.title = left ? Lang.get('确定({0})', left) : Lang.get('确 定');
    });
  }
  /** Leaves the guild; its hall closes when the server has answered. */
  private leave(): void {
    const left = (): void => {
      this.close();
      ViewManager.hideView(ModuleType.Guild);
      ViewManager.showView(ModuleType.Home);
    };
    // The role is looked up again at the press, so the request follows the role held now and not
    // the wording drawn earlier.
    if (GuildUtil.isPresident()) GameProxy.guild.dismissGuild(left);
    else GameProxy.guild.exitGuild(left);
  }
  override onHide(): void {
    stopCount(this.view.btn_ok);
    super.onHide();
  }
}
