import { PackNameEnum } from '#core/screens/PackNameEnum';
import { Toplist } from '#rules/ranks/Toplist';
import { ListAnimation } from '#ui/parts/GList';
import { FloorRankItem, FloorRankWindow, FloorRewardItem } from '#widgets/ranks/FloorRankWindow';

export class ElementTempleRankRoleItem extends FloorRankItem {
  protected override readonly showsLevel = false;
}
export class ElementTempleRankRewardItem extends FloorRewardItem {}

/** The ranking by passed floors, all temples together. */
export class ElementTempleRankWindow extends FloorRankWindow {
  protected override readonly entrance = ListAnimation.FlyUp;

  constructor() {
    super(PackNameEnum.ElementTemple, 'ElementTempleRankWindow', Toplist.RaceTemple);
  }
}
