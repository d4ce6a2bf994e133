/*
 * Registers the page's module when the controller's screen import loads it.
 */
import { contribute } from '#ui/contribute';
import { HeroIllustrationModule } from './HeroIllustrationModule';

contribute({ modules: { HeroIllustration: HeroIllustrationModule } });
