/*
 * Collects a question with optional contact details, checks it and sends it. `reset` fills in
 * server, role name and device, and `send` reads them back from the view together with what the
 * player typed. The number in the server's answer then leads to the window with the new question.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Paramas } from '#core/run/Paramas';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { SettingFeedbackPanel as Fields } from '#ui/fields/Setting';
import { BaseComponent } from '#ui/parts/BaseComponent';
import { ViewManager } from '#ui/ViewManager';
import { Alert, AlertType } from '#ui/views/Alert';
import { checkQuestion } from '../feedback';

/** The form for a new question to customer service. */
export class SettingFeedbackPanel extends BaseComponent<Fields> {
  override initOptUI(): void {
    this.view.btn_send.onClick(this, this.send);
  }
  /**
   * Called by the customer service window whenever the tab of the form is shown, so a half-written
   * question doesn't outlast a change of tab.
   */
  reset(): void {
    const { view } = this;
    for (const input of [view.input_problemDesc, view.input_phone, view.input_email]) input.text = '';
    view.c_type.selectedIndex = 0;
    view.txt_server.text = `S${Cache.role.entityId?.server}`;
    view.txt_roleName.text = Cache.role.playerInfo?.name ?? '';
    view.txt_deviceModel.text = Paramas.text('iphoneType');
  }

  private send(): void {
    const { view } = this;
    const [content, phone, email] = [view.input_problemDesc.text, view.input_phone.text, view.input_email.text];
    const problem = checkQuestion(content, phone, email);
    // A valid form gives an empty string, so a truthy value is the text of the notice.
    if (problem) {
      notices.roll(Lang.get(problem));
      return;
    }
    const about = {
      feedbackType: view.c_type.selectedIndex,
      phoneNum: phone,
      emailAddress: email,
      serverInfo: view.txt_server.text,
      roleName: view.txt_roleName.text,
      deviceInfo: view.txt_deviceModel.text,
    };
    // Number 0 goes with a new question; a follow-up in the detail window passes the number of its
    // question instead.
    GameProxy.setting.feedback(0, content, about, (num) => this.sent(num));
  }
  private sent(num: number): void {
    notices.roll(Lang.get('您的建议我们已经收到，感谢您对游戏的支持！'));
    Alert.show(Lang.get('您的问题已提交成功'), {
      btnTypes: [AlertType.YES],
      btnLabels: [Lang.get('前往查看')],
      // No more than the number is known here, so the window opens empty and loads the question
      // itself.
      callBack: () => ViewManager.showView(ModuleType.Setting, PanelType.SettingBugDetailWindow, { num }),
    });
  }
}
