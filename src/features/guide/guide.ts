/*
 * Connects the tutorial to the rest of the interface by filling the hooks in guide and
 * contributing its controller, while its screen is imported on demand.
 */
import { Cache } from '#core/cache/Cache';
import type { ModuleType } from '#core/screens/ModuleType';
import { contribute } from '#ui/contribute';
import { guide } from '#ui/hooks/guide';
import { GuideController } from './GuideController';
import { GuideManager } from './GuideManager';
import type { Pointing } from './views/GuideView';

declare module '#ui/ViewManager' {
  interface Opens {
    [ModuleType.Guide]: Pointing;
  }
}

guide.viewOpened = (view) => GuideManager.registerGuide(view);
guide.jump = (guideId) => GuideController.jumGuide(guideId);
guide.isPointing = () => !!GuideController.ins?.isShow;
// the tutorial counts as running from the first plot to the last, also between two steps
guide.isRunning = () => guide.isPointing() || !Cache.mission.isCompleteGuide;
// Wider than isRunning: a guide that waits, or a story with an id above 0, counts as well.
guide.isLeading = () => guide.isRunning() || !!GuideController.ins?.isWaiting || Cache.story.storyId > 0;

contribute({
  controllers: { Guide: GuideController },
  screens: { Guide: () => import('./screens') },
});
