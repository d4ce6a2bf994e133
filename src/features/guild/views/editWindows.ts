/*
 * Holds the two windows that edit a guild: one for its name, one for its notice. Both trim the
 * input, look for a reason to refuse it and either show that reason or send the request. The
 * reasons come from terms.ts, where an empty text means that nothing is wrong.
 */
import { Cache } from '#core/cache/Cache';
import { ConstConfig } from '#core/config/ConstConfig';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Filter } from '#core/values/Filter';
import { GameProxy } from '#net/GameProxy';
import { ItemData } from '#rules/items/ItemData';
import { MoneyId } from '#rules/player/MoneyId';
import type { GuildEditTextViewUI, GuildEditViewUI } from '#ui/fields/Guild';
import { BaseWindow } from '#ui/views/BaseWindow';
import { filterCountNum } from '#widgets/chat/markup';
import { nameRefusal, textRefusal } from './terms';

/** Renames the guild. */
export class GuildEditView extends BaseWindow<GuildEditViewUI> {
  constructor() {
    super(PackNameEnum.Guild, 'GuildEditViewUI');
  }
  override initOptUI(): void {
    this.view.okBtn.onClick(this, () => {
      const name = this.view.nameInput.text.trim();
      const isSame = name === Cache.guild.myGuildInfo?.guildName;
      // The checks of the name itself come first; only a name that passes them is compared with
      // the current one.
      const reason = nameRefusal(name, '联盟名称') || (isSame ? Lang.get('不能与当前联盟名称相同') : '');
      if (reason) notices.roll(reason);
      else GameProxy.guild.rename(name);
    });
  }
  override updateAll(): void {
    this.view.costItem.setData(new ItemData(MoneyId.diamond, ConstConfig.getValue('GuildRename')));
  }
}

/** Changes the text by which the guild introduces itself. */
export class GuildEditTextView extends BaseWindow<GuildEditTextViewUI> {
  constructor() {
    super(PackNameEnum.Guild, 'GuildEditTextViewUI');
  }
  override initOptUI(): void {
    const { noticeInput, okBtn } = this.view;
    noticeInput.on('input', this, () => {
      // Runs the text through filterCountNum at each input, so what is checked and sent later is
      // already the changed text.
      noticeInput.text = filterCountNum(noticeInput.text);
    });
    okBtn.onClick(this, () => {
      const text = noticeInput.text.trim();
      // An empty notice is caught here, since textRefusal only checks the length and the forbidden
      // words.
      const reason = text ? textRefusal(text, '联盟公告') : Lang.get('联盟公告不能为空');
      // What is sent is the filter's result and not the raw input.
      if (reason) notices.roll(reason);
      else GameProxy.guild.reNotice(Filter.ins.filter(text, '*', false));
    });
  }
  override updateAll(): void {
    // The player starts from an empty field each time the window is drawn, not from the current
    // notice.
    this.view.noticeInput.text = '';
  }
}
