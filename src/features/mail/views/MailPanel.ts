/*
 * Draws the list of mails and claims or deletes many of them at once. The panel takes its rows
 * from Cache.mail and draws them again on each MailList event. Its buttons therefore only send
 * requests; the rows change when the answer has reached the cache and the cache fires that event.
 * A tap on a cell opens the detail window with the id of its mail.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SMiniMail } from '#protocol/mail';
import type { MailCell as CellFields, MailPanelUI } from '#ui/fields/Mail';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabView } from '#ui/views/BaseTabView';

/** Descriptions of a mail's age, the greatest first. */
const AGES: [from: number, label: string][] = [
  [7 * 24 * Milliseconds.hour, '7天前'],
  [24 * Milliseconds.hour, '1天前'],
  [2 * Milliseconds.hour, '2小时前'],
  [Milliseconds.hour, '1小时前'],
];

export class MailCell extends ListRenderer<SMiniMail, CellFields> {
  override initOptUI(): void {
    // The id is read at the tap, so a reused cell opens the mail it shows now.
    this.onClick(this, () => ViewManager.showView(ModuleType.Mail, PanelType.MailDetail, this.getData()!.id));
  }
  override setData(mail: SMiniMail): void {
    super.setData(mail);
    const { view } = this;
    view.mailStatusCtrl.selectedPage = mail.isRead ? 'mailOpened' : 'mailNotOpen';
    view.mailTypeCtrl.selectedPage = mail.hasAttach ? 'giftMail' : 'txtMail';
    view.grayed = mail.isRead;
    view.titleTxt.text = mail.title;
    view.statusTxt.text = mail.isRead ? '' : Lang.get('未读取');
    const age = ClockManager.inst.nowMillisecond - mail.mailDt;
    // Takes the first limit that the age reaches, so AGES has to stay in falling order: 30 hours
    // miss the entry for 7 days and fit the one for 1 day. Below one hour none fits and the last
    // label is used, also for a mail dated ahead of the clock.
    view.timeTxt.text = Lang.get(AGES.find(([from]) => age >= from)?.[1] ?? '最新');
  }
}

/** The list of mails, with buttons to claim or delete many at once. */
export class MailPanel extends BaseTabView<MailPanelUI> {
  override initOptUI(): void {
    this.view.delReadBtn.onClick(this, this.deleteRead);
    this.view.oneKeyGetBtn.onClick(this, this.takeAll);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.MailList, this, this.refreshData);
  }
  override updateAll(): void {
    if (Cache.mail.isFirst) GameProxy.mail.getMailList();
    // Draws what is cached now, which may be nothing; a list still on its way is drawn by the
    // event.
    this.refreshData();
  }
  private refreshData(): void {
    this.view.mailList.data = Cache.mail.getMailList();
  }

  private deleteRead(): void {
    // Read mails that still have attachments are left out, so unclaimed gifts aren't deleted along
    // with them.
    const ids = idsOf((mail) => mail.isRead && !mail.hasAttach);
    if (ids.length) GameProxy.mail.deleteMail(ids);
    else notices.roll(Lang.get('无已读邮件可删除'));
  }
  private takeAll(): void {
    // Unread mails are included; updateFetchs marks them as read after the claim.
    const ids = idsOf((mail) => mail.hasAttach);
    if (ids.length) GameProxy.mail.fetchMailAttachment(ids);
    else notices.roll(Lang.get('无附件可提取'));
  }
}

const idsOf = (fits: (mail: SMiniMail) => boolean): number[] =>
  Cache.mail
    .getMailList()
    .filter(fits)
    .map(({ id }) => id);
