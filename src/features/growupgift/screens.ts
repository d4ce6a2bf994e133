/*
 * Registers the growth gift's tab view and its list item with the NewServerExclusive package,
 * under the tab name that growupgift.ts maps to that window.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { contribute } from '#ui/contribute';
import { NewServerExclusiveGrowUpItem, NewServerExclusiveGrowUpView } from './NewServerExclusiveGrowUpView';

contribute({
  tabs: {
    NewServerExclusiveGrowUpView: [
      'NewServerExclusiveGrowUpView',
      NewServerExclusiveGrowUpView,
      PackNameEnum.NewServerExclusive,
    ],
  },
  components: { NewServerExclusive: [NewServerExclusiveGrowUpItem] },
});
