/*
 * Lists the players who have applied to the guild and lets the viewer accept or turn down each
 * one. The view stores no applicants itself: `updateAll` and the update event ask the server for
 * the list, and the reply event fills it and toggles the text for an empty one. A cell's buttons
 * send an answer and leave the row standing until a later list replaces it.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SGuildJoin } from '#protocol/guild';
import type { GuildApplyCell as CellFields, GuildApplyViewUI as Fields } from '#ui/fields/Guild';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { viewChanges } from '#ui/parts/secondTap';
import { BaseWindow } from '#ui/views/BaseWindow';
import { opensCard } from '#widgets/cells/opensCard';
import { agoText } from './agoText';

export class GuildApplyCell extends ListRenderer<SGuildJoin, CellFields> {
  override initOptUI(): void {
    const { avatar, agreeBtn, closeBtn } = this.view;
    opensCard(avatar, () => this.getData()?.playerId);
    // The id is read at the tap, not when the handler is set, because the cell may have been given
    // another applicant since. `false` turns the player down.
    closeBtn.onClick(this, () => GameProxy.guild.joinGuildAgree(this.getData()!.playerId.id, false));
    agreeBtn.onClick(this, () => {
      // With no guild info both counts are 0, and 0 >= 0 ends in the notice, so no request goes
      // out. At 29 of 30 members the acceptance is sent, at 30 of 30 it isn't.
      const { curMemberNum = 0, maxMemberNum = 0 } = Cache.guild.myGuildInfo ?? {};
      if (curMemberNum >= maxMemberNum) notices.roll(Lang.get('您的联盟已满人'));
      else GameProxy.guild.joinGuildAgree(this.getData()!.playerId.id, true);
    });
  }
  override setData(who: SGuildJoin): void {
    super.setData(who);
    if (!who) return;
    const { view } = this;
    view.roleNameTxt.text = who.name;
    view.lvTxt.setVar('level', who.level);
    view.combatTxt.setVar('combat', who.combat);
    view.applyTimeText.text = agoText(who.joinDt);
    view.avatar.look = who.dressShows;
  }
}

/** Players who have applied to the guild. */
export class GuildApplyView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Guild, 'GuildApplyViewUI');
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.GuildApplyListSucc, this, (list) => {
      this.view.list_applications.data = list;
      // another officer has answered: a tap that is on its way means whoever stood there before
      viewChanges(this.view.list_applications);
      this.view.noApplyText.visible = !list.length;
    });
    this.addAutoNetEvent(NetEventName.GuildApplyUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    if (Cache.guild.myGuildInfo) GameProxy.guild.getJoinList();
  }
}
