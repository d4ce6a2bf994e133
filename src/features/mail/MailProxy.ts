/*
 * Sends the requests of the mailbox and writes the answers into Cache.mail, which then informs the
 * views by events. The cache is changed in the answer callbacks and not when a request is sent, so
 * the lists keep their state until the server has replied.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { NetEventName } from '#net/NetEventName';
import { NetProxy } from '#protocol/NetProxy';

export class MailProxy {
  getMailList(): void {
    NetProxy.mail.async_getMailList(this, (mails) => Cache.mail.setMailList(mails), null);
  }
  getMail(mailId: number): void {
    const opened = (mail: typeof Cache.mail.tMail): void => {
      Cache.mail.tMail = mail;
    };
    NetProxy.mail.async_getMail(this, opened, null, mailId);
  }
  fetchMailAttachment(mailIds: number[]): void {
    const taken = (): void => {
      // The cache comes first, so that listeners of the event already find these mails read and
      // without attachments.
      Cache.mail.updateFetchs(mailIds);
      Dispatcher.event(NetEventName.MailSuccessGetAward);
    };
    NetProxy.mail.async_fetchMailAttachment(this, taken, null, mailIds);
  }
  deleteMail(mailIds: number[]): void {
    const deleted = (): void => {
      Cache.mail.delMail(...mailIds);
      notices.roll(Lang.get('删除成功'));
    };
    NetProxy.mail.async_deleteMail(this, deleted, null, mailIds);
  }
}
