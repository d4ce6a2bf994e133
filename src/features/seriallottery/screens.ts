import { contribute } from '#ui/contribute';
import { LimitPlayerHeroItem, LimitSerialLotteryView } from './LimitSerialLotteryView';

contribute({
  views: { LimitSerialLottery: LimitSerialLotteryView },
  components: { LimitActivitie: [LimitPlayerHeroItem] },
});
