import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { CommonUtil } from '#core/device/CommonUtil';
import { LocalStorageUtil } from '#core/device/LocalStorageUtil';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { Paramas } from '#core/run/Paramas';
import { signOut } from '#core/run/publisher';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { Setting } from '#rules/player/SettingCache';
import type { Main } from '#ui/fields/Setting';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { HiddenTaps } from '../HiddenTaps';

const SWITCHES = [
  ['checkbox_music', Setting.Music],
  ['checkbox_sound', Setting.Sound],
  ['checkbox_voice', Setting.Voice],
  ['checkbox_highQuality', Setting.HighQuality],
  ['checkbox_chatRedTip', Setting.ChatRedDot],
] as const;
const BUTTONS = ['btn_share', 'btn_exchange', 'btn_code', 'btn_bug', 'btn_exit', 'btn_switch', 'btn_credits'] as const;
const CONTROLS = [...SWITCHES.map(([name]) => name), 'checkbox_fightConfirm', ...BUTTONS] as const;
/**
 * The setting that stores that the player has chosen the graphics quality: from then on the device's speed doesn't
 * change it.
 */
const CHOSEN = '_settingQuality';

/** The others apply as soon as they are saved. */
const HEARD = [Setting.Music, Setting.Sound, Setting.Voice];

/** Settings for sound and graphics, customer service, and signing out. */
export class SettingModule extends BaseWindow<Main> {
  /** The player has pressed the switch for duels: on a slow line the answer about its old state comes later. */
  private hasChosen = false;

  constructor() {
    super(PackNameEnum.Setting, 'Main', ModuleType.Setting);
  }
  override initOptUI(): void {
    const { view } = this;
    for (const [name, setting] of SWITCHES) {
      view[name].on('click', this, () => this.change(setting, view[name].selected));
    }
    const open = (panel: PanelType) => (): void => ViewManager.showView(ModuleType.Setting, panel);
    view.btn_exchange.onClick(this, open(PanelType.SettingExchangeWindow));
    view.btn_bug.onClick(this, open(PanelType.SettingKefuWindow));
    const goToWelfare = (panel?: PanelType) => (): void => {
      if (!ModuleUtil.isModuleOpen(ModuleType.Welfare, panel)) return;
      ViewManager.showView(ModuleType.Welfare, panel);
      this.close();
      ViewManager.hideView(ModuleType.PlayerZone);
    };
    view.btn_share.onClick(this, goToWelfare());
    view.btn_code.onClick(this, goToWelfare(PanelType.ReferralCodeView));
    view.checkbox_fightConfirm.on('click', this, this.changeDuels);
    // the page is loaded again, and the publisher's sign-in asks for the account
    for (const button of [view.btn_switch, view.btn_exit]) button.onClick(this, this.logout);
    view.btn_credits.onClick(this, () => void window.open('credits.html', '_blank', 'noopener'));
    const taps = [
      new HiddenTaps('checkbox_sound', ModuleType.Editor),
      new HiddenTaps('checkbox_voice', ModuleType.Test),
    ];
    for (const name of CONTROLS)
      view[name].on('click', taps, () => {
        for (const each of taps) each.tap(name);
      });
  }
  override updateAll(): void {
    for (const [name, setting] of SWITCHES) this.view[name].selected = Cache.setting.getIsDone(setting);
    this.view.checkbox_fightConfirm.selected = Cache.setting.getIsDone(Setting.FightConfirm);
    this.showDuels();
    this.view.txt_server.text = `S${Cache.role.entityId?.server}`;
  }

  private change(setting: Setting, isOn: boolean): void {
    if (setting === Setting.HighQuality) LocalStorageUtil.setItem(CHOSEN, '1');
    Cache.setting.setIsDone(setting, isOn);
    if (HEARD.includes(setting)) Dispatcher.event(LocalEventName.SettingUpdate);
  }
  private showDuels(): void {
    this.hasChosen = false;
    GameProxy.playerPk.getPkConfirm((isAsked) => {
      if (!this.hasChosen) this.view.checkbox_fightConfirm.selected = !isAsked;
    });
  }
  /**
   * Whether duels begin without the player's agreement. Stored on the server, because other players' requests depend on
   * it.
   */
  private changeDuels(): void {
    const { selected } = this.view.checkbox_fightConfirm;
    this.hasChosen = true;
    GameProxy.playerPk.setSelfPkConfirm(!selected, () => {
      Cache.setting.setIsDone(Setting.FightConfirm, selected);
      notices.roll(Lang.get('设置成功'));
    });
  }
  private logout(): void {
    // saved now, since the page is about to be left
    Cache.setting.delaySave();
    signOut(Paramas.text('accid'), Paramas.text('qn_token'), CommonUtil.reloadJS);
  }
}
