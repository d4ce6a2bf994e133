import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import type { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CMD_ADD_MAIL, CMD_NOTIFY_DEL_MAIL, CMD_NOTIFY_MAILBOX_STATUS, CMD_NOTIFY_NEW_MAIL } from '#protocol/mail';
import { BaseController } from '#ui/controllers/BaseController';

/** Keeps the mailbox in step with the server. */
export class MailController extends BaseController {
  protected override redRegList: BaseController['redRegList'] = {
    [PanelType.MailPanel]: [
      { caller: Cache.mail, judge: Cache.mail.getNotReadNum },
      [LocalEventName.MailNotReadNumUpdate, NetEventName.MailState],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_NOTIFY_MAILBOX_STATUS, ({ hasAttach, notRead }) => {
      Cache.mail.updateState(hasAttach, notRead);
      // asked for after every login: mails that came while there was no connection aren't pushed
      if (!Cache.mail.isFirst) GameProxy.mail.getMailList();
    });
    this.addMsg(CMD_NOTIFY_NEW_MAIL, ({ list }) => Cache.mail.updateMailList(list));
    this.addMsg(CMD_NOTIFY_DEL_MAIL, ({ id }) => Cache.mail.delMail(id));
    // the text of a mail is loaded when it is opened
    this.addMsg(CMD_ADD_MAIL, () => {});
  }
  override onHomeInitComplete(): void {
    if (Cache.mail.isFirst) GameProxy.mail.getMailList();
  }
}
