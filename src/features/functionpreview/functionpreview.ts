/*
 * Connects the feature preview to the game: it registers the cache, the proxy for claiming, the
 * controller and the lazily loaded screens. The controller puts the server's info into the cache
 * and announces it with FunctionPreviewInfo, the event that also has the red dot judged again.
 */
import { Cache } from '#core/cache/Cache';
import type { ModuleType } from '#core/screens/ModuleType';
import { ViewIndex } from '#core/screens/ViewIndex';
import { NetEventName } from '#net/NetEventName';
import { requestFail } from '#net/requestFail';
import { CMD_PLAYER_FEATURE_PREVIEW_INFO } from '#protocol/daily';
import { NetProxy } from '#protocol/NetProxy';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';
import { RedTip } from '#widgets/reddots/RedTip';
import { FunctionPreviewCache } from './FunctionPreviewCache';

/**
 * These declarations only give the types; the objects come from contribute below, so the keys
 * there have to be the same.
 */
declare module '#core/cache/Cache' {
  interface Caches {
    functionPreview: FunctionPreviewCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    functionPreview: FunctionPreviewProxy;
  }
}

class FunctionPreviewProxy {
  getReward(id: number): void {
    NetProxy.functionPreview.async_getRewards(this, null, requestFail, id);
  }
}

class FunctionPreviewController extends BaseController {
  /**
   * The judge is passed as a bare method and needs its caller as this. Level events are listed too
   * because a row can become claimable through its opening rule, without new info from the server.
   */
  protected override redRegList: BaseController['redRegList'] = {
    [RedTip.FunctionPreview]: [
      { caller: Cache.functionPreview, judge: Cache.functionPreview.isHaveRed },
      [
        NetEventName.FunctionPreviewInfo,
        NetEventName.PlayerLevelUpdate,
        NetEventName.WorldLevelUpdate,
        NetEventName.HandupInfoUpdate,
      ],
    ],
  };

  constructor(moduleType: ModuleType) {
    super(moduleType, ViewIndex.Two);
  }
  override initServer(): void {
    this.addQueryMsg(CMD_PLAYER_FEATURE_PREVIEW_INFO, (info) =>
      Cache.functionPreview.hear('functionPreviewInfo', info, NetEventName.FunctionPreviewInfo),
    );
  }
}

contribute({
  caches: { functionPreview: FunctionPreviewCache },
  proxies: { functionPreview: FunctionPreviewProxy },
  controllers: { FunctionPreview: FunctionPreviewController },
  screens: { FunctionPreview: () => import('./screens') },
});
