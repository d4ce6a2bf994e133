import { PackNameEnum } from '#core/screens/PackNameEnum';
import { FloorRankItem, FloorRankWindow, FloorRewardItem } from '#widgets/ranks/FloorRankWindow';

const RANKING = 40;

export class ElementTempleRankRoleItem extends FloorRankItem {}
export class ElementTempleRankRewardItem extends FloorRewardItem {}

/** The floors of all temples count together. */
export class ElementTempleRankWindow extends FloorRankWindow {
  constructor() {
    super(PackNameEnum.ElementTemple, 'ElementTempleRankWindow', RANKING);
  }
}
