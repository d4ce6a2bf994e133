/*
 * Sets up the shared floor ranking for the trail: its package, its top list and its two row
 * classes. The player's own floor comes from historyMaxFloor in the cache.
 */
import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Toplist } from '#rules/ranks/Toplist';
import { FloorRankItem, FloorRankWindow, FloorRewardItem } from '#widgets/ranks/FloorRankWindow';

export class TrailRankRoleItem extends FloorRankItem {}
export class TrailRankRewardItem extends FloorRewardItem {}

export class TrailRankWindow extends FloorRankWindow {
  constructor() {
    super(PackNameEnum.Trail, 'TrailRankWindow', Toplist.Trail);
  }
  protected override get ownFloor(): number {
    return Cache.trail.historyMaxFloor;
  }
}
