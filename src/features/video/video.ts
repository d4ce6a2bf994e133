import type { PanelType } from '#core/screens/PanelType';
import type { SSpecialVideoData } from '#protocol/video';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { VideoController } from './VideoController';

declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.VideoDetailWindow]: { videoId: number; copyType: number };
    [PanelType.FightRecordView]: { copyType: number; tab?: number };
    /** The match; after a replay the window is opened without it, and shows the last one again. */
    [PanelType.FightRecordVideoWindow]: { data: SSpecialVideoData; copyType: number; index?: number } | null;
  }
}

contribute({
  controllers: { Video: VideoController },
  screens: { Video: () => import('./screens') },
});
contribute({
  controllers: { FightRecord: BaseController },
  screens: { FightRecord: () => import('./recordScreens') },
});
