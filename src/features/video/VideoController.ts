import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { NetEventName } from '#net/NetEventName';
import { CMD_PLAYER_VIDEO } from '#protocol/video';
import { BaseController } from '#ui/controllers/BaseController';

/** The replays of the server; their red dot goes out when the player has opened them. */
export class VideoController extends BaseController {
  protected override redRegList: BaseController['redRegList'] = {
    [ModuleType.Video]: [
      { caller: Cache.video, judge: Cache.video.checkRedTip },
      [NetEventName.VideoOptInfoUpdate, NetEventName.PlayerLevelUpdate],
    ],
  };

  override initServer(): void {
    this.addQueryMsg(CMD_PLAYER_VIDEO, (info) => {
      Cache.video.optInfo = info;
    });
  }
}
