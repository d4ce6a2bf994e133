/*
 * Registers the book and its cover component when it is imported.
 */
import { contribute } from '#ui/contribute';
import { HeroStoryModule, HeroStoryTurnComp } from './HeroStoryModule';

contribute({ modules: { HeroStory: HeroStoryModule }, components: { HeroStory: [HeroStoryTurnComp] } });
