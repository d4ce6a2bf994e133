/*
 * Registers the two windows and the card renderer when imported, which seriallottery.ts does on
 * demand.
 */
import { contribute } from '#ui/contribute';
import { LimitSerialLotteryGetItemsWindow } from './LimitSerialLotteryGetItemsWindow';
import { LimitPlayerHeroItem, LimitSerialLotteryView } from './LimitSerialLotteryView';

contribute({
  views: { LimitSerialLottery: LimitSerialLotteryView, LimitSerialLotteryGetItemsWindow },
  components: { LimitActivitie: [LimitPlayerHeroItem] },
});
