/*
 * Frames the mail panel as a tab: className ties the panel type to its component name and view
 * class, and the constructor names the package and component of the frame itself.
 */
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { MailModuleUI } from '#ui/fields/Mail';
import { BaseTabModule } from '#ui/views/BaseTabModule';
import { MailPanel } from './MailPanel';

export class MailModule extends BaseTabModule<MailModuleUI> {
  protected override className: BaseTabModule['className'] = {
    [PanelType.MailPanel]: ['MailPanelUI', MailPanel],
  };

  constructor() {
    super(ModuleType.Mail, PackNameEnum.Mail, 'MailModuleUI');
  }
}
