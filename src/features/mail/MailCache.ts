import { CacheBase } from '#core/cache/CacheBase';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { NetEventName } from '#net/NetEventName';
import type { SMiniMail } from '#protocol/mail';
import type { TMail } from '#protocol/serverrows';

/** The player's mails, unread ones first. */
export class MailCache extends CacheBase {
  /** Whether the list hasn't been loaded yet. */
  isFirst = true;
  private mails: SMiniMail[] = [];
  private opened?: TMail;
  private notRead?: boolean;
  private hasAttach?: boolean;
  private notReadNum = 0;

  getMailList(): readonly SMiniMail[] {
    return this.mails;
  }
  getNotReadNum(): number {
    return this.notReadNum;
  }

  /** The mail that was opened last. */
  get tMail(): TMail | undefined {
    return this.opened;
  }
  set tMail(mail: TMail | undefined) {
    this.opened = mail;
    Dispatcher.event(NetEventName.MailContent);
    const held = mail && this.mails.find(({ id }) => id === mail.id);
    if (!held) return;
    if (mail.isRead > 0) held.isRead = true;
    if (mail.isFetched > 0) held.hasAttach = false;
    this.changed();
  }

  /** Stores the counts that the server sends for the whole mailbox. */
  updateState(hasAttach: boolean, notRead: boolean): void {
    this.hasAttach = hasAttach;
    this.notRead = notRead;
    Dispatcher.event(NetEventName.MailState);
  }
  /** Stores the whole list. */
  setMailList(mails: SMiniMail[]): void {
    this.isFirst = false;
    this.mails = mails;
    this.changed();
  }
  /** Adds new mails. While the list hasn't been loaded they are only counted, since it will hold them. */
  updateMailList(arrived: readonly SMiniMail[]): void {
    if (this.isFirst) this.changeMailState(arrived);
    else {
      const isNew = ({ id }: SMiniMail): boolean => !arrived.some((each) => each.id === id);
      this.mails = [...arrived, ...this.mails.filter(isNew)];
      this.changeMailState();
    }
    Dispatcher.event(NetEventName.MailList);
  }
  delMail(...ids: number[]): void {
    this.mails = this.mails.filter(({ id }) => !ids.includes(id));
    this.changed();
  }
  updateFetchs(ids: readonly number[]): void {
    for (const mail of this.mails) if (ids.includes(mail.id)) Object.assign(mail, { isRead: true, hasAttach: false });
    this.changed();
  }

  private changed(): void {
    this.changeMailState();
    Dispatcher.event(NetEventName.MailList);
  }
  private changeMailState(mails: readonly SMiniMail[] = this.mails): void {
    const notReadNum = mails.filter(({ isRead }) => !isRead).length;
    const hasAttach = mails.some((mail) => mail.hasAttach);
    this.mails.sort(byNeed);
    if (notReadNum === this.notReadNum && hasAttach === this.hasAttach && notReadNum > 0 === this.notRead) return;
    Object.assign(this, { notReadNum, hasAttach, notRead: notReadNum > 0 });
    Dispatcher.event(NetEventName.MailState);
    Dispatcher.event(LocalEventName.MailNotReadNumUpdate);
  }
}

/** Unread mails first, then the newest. */
const byNeed = (a: SMiniMail, b: SMiniMail): number => Number(a.isRead) - Number(b.isRead) || b.mailDt - a.mailDt;
