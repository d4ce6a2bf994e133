/*
 * Registers the video module, its three windows and the components of the Video package. Importing
 * it has that effect, so it must be loaded before they open.
 */
import { contribute } from '#ui/contribute';
import { VedioFormationGrid } from './views/FormationGrid';
import { VideoModule } from './views/VideoModule';
import { VideoExtraRecordItem, VideoRecordItem } from './views/VideoRecordItem';
import { VideoDetailWindow, VideoMyFavoriteWindow, VideoMyRecordWindow } from './views/videoWindows';

contribute({
  modules: { Video: VideoModule },
  views: { VideoMyRecordWindow, VideoMyFavoriteWindow, VideoDetailWindow },
  components: { Video: [VideoRecordItem, VideoExtraRecordItem, VedioFormationGrid] },
});
