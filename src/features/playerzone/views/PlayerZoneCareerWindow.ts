/*
 * Shows the career of one player as a list of dated events and lets players share their own in a
 * chat channel. updateAll remembers whose career is wanted, empties the list and sends the
 * request. The proxy raises PlayerZoneCareerData with the answer and the same id object, and
 * showCareer fills the list only if that object is still the wanted one.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { ClockManager } from '#core/time/ClockManager';
import { DateUtil } from '#core/time/DateUtil';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import type { Identity } from '#net/Identity';
import { NetEventName } from '#net/NetEventName';
import type { SCareerRecord, SPlayerCareerRecordData } from '#protocol/game';
import { ChatUtils } from '#rules/chat/ChatUtils';
import type { PlayerZoneCareerWindow as Fields, PlayerZoneCareerItem as ItemFields } from '#ui/fields/PlayerCareer';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

/**
 * The part of a record that an item draws, which lets showCareer add a line of its own.
 */
type Milestone = Pick<SCareerRecord, 'content' | 'time'>;

/** An event of a player's career. */
export class PlayerZoneCareerItem extends ListRenderer<Milestone, ItemFields> {
  override setData(milestone: Milestone): void {
    super.setData(milestone);
    const { content, time } = milestone;
    this.view.txt_milestone.text = content;
    // A time of 0 leaves the date empty, as for the closing line that showCareer appends.
    this.view.txt_time.text = time ? DateUtil.format('yyyy-MM-dd HH:mm:ss', ClockManager.newDateInServer(time)) : '';
  }
}

/** The career of the player or of another player: the events of their game by date. */
export class PlayerZoneCareerWindow extends BaseWindow<Fields> {
  /**
   * The id from the latest updateAll. Late answers are compared with it, and sharing takes its
   * sign.
   */
  private who?: Identity;
  private playerName = '';

  constructor() {
    super(PackNameEnum.PlayerCareer, 'PlayerZoneCareerWindow');
  }
  override initOptUI(): void {
    const { btn_share, channelDropDown } = this.view;
    this.loadBg('bg.png', 'loader_bg', PackNameEnum.PlayerZone);
    this.loadBg('banner.png', 'loader_banner');
    btn_share.onClick(this, () => channelDropDown.show());
    channelDropDown.selectedHandler = (channel) => {
      // A negative index stands for no channel, so nothing is sent.
      if (channel < 0) return;
      const str = Lang.get('看看我的职业生涯');
      // The id and the name travel as one string with a comma between them, inside the JSON that
      // goes with the message.
      const value = [this.who?.sign, this.playerName].join(',');
      ChatUtils.sendMsg(channel, str, JSON.stringify([{ str, type: 'PLAYERCAREER', value }]));
    };
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.PlayerZoneCareerData, this, this.showCareer);
  }
  override updateAll(data?: { entityId: Identity; name: string } | null): void {
    // Opened without data, the window shows the player's own career.
    const who = data?.entityId ?? Cache.role.entityId;
    if (!who) return;
    const { view } = this;
    this.who = who;
    this.playerName = data?.name ?? Cache.role.playerInfo?.name ?? '';
    view.txt_title.text = `S${who.server}-${this.playerName}`;
    view.btn_share.visible = EntityUtils.isMySelf(who);
    view.channelDropDown.hide();
    // Clears the lines of the player shown before, which would otherwise stay under the new title
    // until the answer arrives.
    view.list_careerRecordsKind.data = [];
    GameProxy.playerZone.getCareerInfo(who);
  }
  private showCareer({ record }: SPlayerCareerRecordData, who: Identity): void {
    // Compares the objects and not their contents. This works because the proxy hands back the
    // very object it was given; a copy of the id would be turned away.
    if (who !== this.who) return;
    const { list_careerRecordsKind: list } = this.view;
    // The record holds its events in groups. Two groups of 2 and 3 events become 5 lines, and the
    // closing line makes 6.
    const lines: Milestone[] = Object.values(record).flatMap(({ recordOfType }) => recordOfType);
    list.data = [...lines, { content: Lang.get('继续你的冒险之旅'), time: 0 }];
    list.scrollToView(0);
  }
}
