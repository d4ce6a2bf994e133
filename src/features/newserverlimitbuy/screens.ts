/*
 * Registers the sale's window and its pack cell when it is imported.
 */
import { contribute } from '#ui/contribute';
import { NewServerLimitBuyCell, NewServerLimitBuyModule } from './NewServerLimitBuyModule';

contribute({
  modules: { NewServerLimitBuy: NewServerLimitBuyModule },
  components: { NewServerLimitBuy: [NewServerLimitBuyCell] },
});
