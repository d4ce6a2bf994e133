/*
 * Registers the offer's window as both module and view when loaded.
 */
import { contribute } from '#ui/contribute';
import { FailGiftModule } from './views/FailGiftModule';

contribute({ modules: { FailGift: FailGiftModule }, views: { FailGift: FailGiftModule } });
