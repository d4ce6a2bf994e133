import { Cache } from '#core/cache/Cache';
import type { ModuleType } from '#core/screens/ModuleType';
import type { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import type { SFightAction } from '#protocol/fight';
import type { ShowData } from '#ui/views/BaseGUIView';

/** Where a replay leads back to: the module, its panel, what they are opened with, such as the tab, and what runs first. */
export type WayBack = readonly [
  module?: ModuleType | null,
  panel?: PanelType | null,
  data?: ShowData | null,
  before?: () => void,
];

/** Plays a recorded fight, and leads back to where it was started. `told` is called once the record has come. */
export function watch(videoId: number, copyType: number, back: WayBack = [], told?: () => void): void {
  GameProxy.video.getVideoData(videoId, copyType, (_video, { fightInfo, actionRecords }) => {
    Cache.video.startVideo(fightInfo, actionRecords as SFightAction[], ...back);
    told?.();
  });
}
