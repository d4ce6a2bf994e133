/*
 * Registers the brain tab, its windows and its list items as a side effect of being imported; the
 * feature imports it on demand, when the screen is needed.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { contribute } from '#ui/contribute';
import {
  ZhiNaoAdvanceTipItem,
  ZhiNaoAdvanceTipWindow,
  ZhiNaoJianJieWindow,
  ZhiNaoSelectedItem,
  ZhiNaoSelectedWindow,
} from './views/brainWindows';
import { ZhiNaoModule } from './views/ZhiNaoModule';

contribute({
  tabs: { ZhiNao: ['Main', ZhiNaoModule, PackNameEnum.ZhiNao] },
  views: { ZhiNaoAdvanceTipWindow, ZhiNaoJianJieWindow, ZhiNaoSelectedWindow },
  components: { ZhiNao: [ZhiNaoAdvanceTipItem, ZhiNaoSelectedItem] },
});
