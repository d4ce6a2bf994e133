/*
 * Shows how a duel ended and offers its damage statistics, its replay and a link to it in the
 * guild or world chat. The outcome and the best hero come from the result passed to updateAll, but
 * the recording's id and the opponent's name come from Cache.playerPk, read at the moment of the
 * click. Starting the replay closes the window, and so does a successful share.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { ChatChannel, ChatUtils } from '#rules/chat/ChatUtils';
import { CopyType } from '#rules/copies/CopyType';
import type { FightResultPkWindow as Fields } from '#ui/fields/FightResult';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { watch } from '../replays/watch';
import type { FightResultInfo, ResultData } from './FightResultInfo';
import { mvpDamage, soundOutcome } from './FightResultWindow';

/** A friendly duel: to be watched again, and to be shown to others. */
export class FightResultPkWindow extends BaseWindow<Fields> {
  /**
   * Set by updateAll. The handlers are bound once and read it when clicked, so they follow the
   * latest result.
   */
  private result!: FightResultInfo;

  constructor() {
    super(PackNameEnum.FightResult, 'FightResultPkWindow', ModuleType.FightResult);
    this.modalAlpha = 0.78;
  }
  override initOptUI(): void {
    this.closeBetweenParts();
    const { btn_hurt, btn_replay, btn_guildShare, btn_worldShare } = this.view;
    btn_hurt.onClick(this, () =>
      ViewManager.showView(ModuleType.FightResult, PanelType.DamageAndCure, this.result.forceStatistics),
    );
    btn_replay.onClick(this, () => {
      // The way back names only the home module, with no panel or data.
      watch(Cache.playerPk.pkVideoId ?? 0, CopyType.Duel, [ModuleType.Home]);
      this.close();
    });
    btn_guildShare.onClick(this, () => this.share(ChatChannel.Guild));
    btn_worldShare.onClick(this, () => this.share(ChatChannel.World));
  }
  override updateAll({ result }: ResultData): void {
    this.result = result;
    const { view } = this;
    const { isSuccess, mvpHeroId, mvpName } = result;
    soundOutcome(isSuccess);
    this.loadBg('playerPk_bg.png');
    view.c_success.selectedIndex = isSuccess ? 1 : 0;
    view.heroModel.wear(mvpHeroId, Cache.player.skinOf(mvpHeroId));
    view.txt_name.text = mvpName;
    // Without a best hero the text stays empty instead of reading 0(0%).
    view.txt_damage.text = mvpName ? mvpDamage(result) : '';
  }

  /**
   * The message text is both names joined by a comma, as in "A,B"; the attached entry repeats it
   * and carries the video id as a string.
   */
  private share(channel: ChatChannel): void {
    const { pkVideoId = 0, pkPlayerName = '' } = Cache.playerPk;
    const str = `${Cache.role.playerInfo?.name ?? ''},${pkPlayerName}`;
    const entry = { str, type: 'PLAYERPK', value: String(pkVideoId) };
    // If the message isn't sent, there is no notice and the window stays open, so the player can
    // try again.
    if (!ChatUtils.sendMsg(channel, str, JSON.stringify([entry]))) return;
    notices.roll(Lang.get('分享成功'));
    this.close();
  }
}
