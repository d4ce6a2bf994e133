/*
 * Switches between the form and the list, and starts the chosen one afresh. Opening calls
 * `showTab` itself, because selecting tab 0 changes nothing if it was selected already, and the
 * form would keep its old text.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { SettingKefuWindow as Fields } from '#ui/fields/Setting';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Customer service: a form for new questions, and the list of earlier ones. */
export class SettingKefuWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Setting, 'SettingKefuWindow');
  }
  override initOptUI(): void {
    this.view.c_tab.on('changed', this, this.showTab);
  }
  override updateAll(): void {
    this.view.c_tab.selectedIndex = 0;
    this.showTab();
  }
  private showTab(): void {
    const { c_tab, feedbackForm, myFeedback } = this.view;
    if (c_tab.selectedIndex === 0) feedbackForm.reset();
    else myFeedback.load();
  }
}
