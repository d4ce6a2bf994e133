/*
 * Registers the module, the detail window and the list cell of the mail feature when it is loaded.
 */
import { contribute } from '#ui/contribute';
import { MailDetailView } from './views/MailDetailView';
import { MailModule } from './views/MailModule';
import { MailCell } from './views/MailPanel';

contribute({
  modules: { Mail: MailModule },
  views: { MailDetail: MailDetailView },
  components: { Mail: [MailCell] },
});
