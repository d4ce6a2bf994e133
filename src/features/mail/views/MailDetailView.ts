/*
 * Shows one mail and lets the player claim its items or delete it. Opening stores the id, draws
 * what the cache already holds for it and then requests the mail. The answer is put into
 * Cache.mail.tMail, whose MailContent event draws the window again. The cache keeps a single
 * opened mail, so its id is compared with the stored one before anything is shown.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { TMail } from '#protocol/serverrows';
import { ItemData } from '#rules/items/ItemData';
import type { MailDetailViewUI } from '#ui/fields/Mail';
import { ask } from '#ui/views/ask';
import { BaseWindow } from '#ui/views/BaseWindow';
import { checkTagList } from '#widgets/chat/markup';

/** One mail with its attached items. */
export class MailDetailView extends BaseWindow<MailDetailViewUI> {
  private mailId = 0;

  constructor() {
    super(PackNameEnum.Mail, 'MailDetailViewUI');
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('底图图案.png', 'loader_bg', PackNameEnum.Chat);
    view.getBtn.onClick(this, this.take);
    view.delBtn.onClick(this, this.askToDelete);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.MailContent, this, this.refreshData);
  }
  override updateAll(id: number): void {
    this.mailId = id;
    this.refreshData();
    // The window is reused, so without this a mail would begin at the offset where the one before
    // was left.
    this.view.letter.scrollPane!.scrollTop();
    GameProxy.mail.getMail(id);
  }
  override onHide(): void {
    super.onHide();
    // the ages in the list have changed meanwhile
    Dispatcher.event(NetEventName.MailList);
  }

  /** The mail of this window; undefined while its text is still loading. */
  private get mail(): TMail | undefined {
    // An answer that arrives late, for a mail opened earlier, has another id and counts as still
    // loading.
    return Cache.mail.tMail?.id === this.mailId ? Cache.mail.tMail : undefined;
  }
  private refreshData(): void {
    const { view, mail } = this;
    view.titleTxt.text = mail?.title;
    view.fromTxt.setVar('from', mail?.sender ?? '');
    view.letter.content.text = mail ? checkTagList(mail.content) : '';
    view.getBtn.enabled = !!mail && mail.isFetched <= 0;
    view.delBtn.enabled = !!mail;
    view.getBtn.title = Lang.get(mail && mail.isFetched > 0 ? '已领取' : '领取');
    view.mailTypeCtrl.selectedPage = hasGifts(mail) ? 'giftMail' : 'txtMail';
    view.giftList.data = hasGifts(mail) ? giftsOf(mail) : [];
  }

  /**
   * Closes without waiting for the answer; the list follows once the proxy has updated the cache.
   */
  private take(): void {
    GameProxy.mail.fetchMailAttachment([this.mailId]);
    this.close();
  }
  /**
   * The question comes only when gifts would be lost. A mail that was claimed, or whose
   * attachments are empty or '[]', is deleted at once.
   */
  private askToDelete(): void {
    const { mail } = this;
    if (!mail) return;
    if (mail.isFetched > 0 || !hasGifts(mail)) this.delete();
    else ask(Lang.get('附件尚未领取，确定删除？'), () => this.delete());
  }
  private delete(): void {
    this.close();
    GameProxy.mail.deleteMail([this.mailId]);
  }
}

/** Gifts that can't be read can still be claimed. */
const hasGifts = (mail?: TMail): mail is TMail => !!mail?.attachments && mail.attachments !== '[]';

/**
 * The text is a JSON array: an entry with id 5 and num 2 becomes one ItemData with these values.
 * Text that can't be parsed is logged and gives an empty list, so refreshData doesn't throw.
 */
function giftsOf({ attachments }: TMail): ItemData[] {
  try {
    return (JSON.parse(attachments) as { id: number; num: number }[]).map(({ id, num }) => new ItemData(id, num));
  } catch {
    Framework.logError(Lang.get('邮件JSON格式转换失败'));
    return [];
  }
}
