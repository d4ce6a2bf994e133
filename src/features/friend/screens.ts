/*
 * Registers the friend module, the window for adding friends and the list cells. friend.ts imports
 * it dynamically, so the views needn't be loaded along with the cache and proxy.
 */
import { contribute } from '#ui/contribute';
import { AddFriendView, SuggestFriendCell } from './views/AddFriendView';
import { FriendApplyCell } from './views/FriendApplyPanel';
import { FriendBlackCell } from './views/FriendBlackPanel';
import { FriendGetGiftCell } from './views/FriendGetGiftPanel';
import { FriendModule } from './views/FriendModule';
import { MyFriendCell } from './views/MyFriendPanel';

contribute({
  modules: { Friend: FriendModule },
  views: { AddFriend: AddFriendView },
  components: { Friend: [MyFriendCell, FriendGetGiftCell, FriendApplyCell, FriendBlackCell, SuggestFriendCell] },
});
