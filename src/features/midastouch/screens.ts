/*
 * Registers the exchange window and its cell under the MidasTouch name.
 */
import { contribute } from '#ui/contribute';
import { MidasTouchCell, MidasTouchModule } from './views/MidasTouchModule';

contribute({ modules: { MidasTouch: MidasTouchModule }, components: { MidasTouch: [MidasTouchCell] } });
