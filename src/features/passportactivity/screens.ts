/*
 * Registers the pass row and its reward cell as components.
 */
import { contribute } from '#ui/contribute';
import { PassportBaseItem, PassportRewardItem } from './passRows';

contribute({ components: { PassportActivity: [PassportRewardItem, PassportBaseItem] } });
