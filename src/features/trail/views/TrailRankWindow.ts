import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { FloorRankItem, FloorRankWindow, FloorRewardItem } from '#widgets/ranks/FloorRankWindow';
import { TRAIL_RANKING } from './TrailModule';

export class TrailRankRoleItem extends FloorRankItem {}
export class TrailRankRewardItem extends FloorRewardItem {}

export class TrailRankWindow extends FloorRankWindow {
  constructor() {
    super(PackNameEnum.Trail, 'TrailRankWindow', TRAIL_RANKING);
  }
  protected override get ownFloor(): number {
    return Cache.trail.historyMaxFloor;
  }
}
