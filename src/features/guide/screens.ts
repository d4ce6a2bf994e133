/*
 * Contributes the guide's view once guide.ts imports this module on demand.
 */
import { contribute } from '#ui/contribute';
import { GuideView } from './views/GuideView';

contribute({ modules: { Guide: GuideView } });
