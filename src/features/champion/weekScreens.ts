/*
 * Registers the screens of the weekly cup, mostly by reusing the classes of the champion cup.
 * Classes that need to know their cup go through of, which binds weekChampion; those that don't
 * are subclassed under a weekly name or listed as they are. A single contribute call, run when the
 * module is loaded, hands over the module, the views and the components.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { SRivalPlayerInfo } from '#protocol/pvp';
import { ShopCode } from '#rules/shops/ShopConfig';
import { contribute } from '#ui/contribute';
import { GoodsCell } from '#widgets/shops/GoodsCell';
import { ShopWindow } from '#widgets/shops/ShopWindow';
import { weekChampion } from './cups';
import { Champion4Panel, Champion32Panel, ChampionPlayerNameItem } from './views/brackets';
import { ChampionModule, ChampionRoundItem } from './views/ChampionModule';
import { ChampionPlayerItem, ChampionVSLeftItem, ChampionVSRightItem } from './views/cards';
import { ChampionTopPlayerItem, WeekChampionEntranceModule } from './views/entrances';
import { forCup } from './views/forCup';
import { ChampionGuessRecordItem, ChampionGuessRecordWindow, ChampionGuessWindow } from './views/guessWindows';
import { ChampionRankRoleItem, ChampionRankWindow } from './views/ranks';
import {
  ChampionRewardItem,
  ChampionRewardWindow,
  ChampionSendDanMuWindow,
  ChampionTipWindow,
} from './views/sideWindows';

/**
 * An empty subclass changes no behaviour; it gives the shared component a class name of its own
 * for the weekly package.
 */
class WeekChampionPlayerNameItem extends ChampionPlayerNameItem {}
class WeekChampionPlayerItem extends ChampionPlayerItem {
  override show(player: SRivalPlayerInfo): void {
    super.show(player);
    // Runs after the base method, so the plain name replaces whatever text that has put into
    // txt_name.
    this.view.txt_name.text = player.publicPlayer.name;
  }
}
class WeekChampionVSLeftItem extends ChampionVSLeftItem {}
class WeekChampionVSRightItem extends ChampionVSRightItem {}
class WeekChampionRewardItem extends ChampionRewardItem {}
class WeekChampionShopItem extends GoodsCell {}
class WeekChampionShopWindow extends ShopWindow {
  constructor() {
    // Package, component and shop code are fixed here, so the window is registered directly and
    // takes no cup.
    super(PackNameEnum.WeekChampion, 'WeekChampionShopWindow', ShopCode.WeekCup);
  }
}
/**
 * The type accepts classes whose constructor can take the cup as its argument. The optional name
 * is passed on to forCup unchanged.
 */
const of = <T extends object>(cls: new (cup: typeof weekChampion) => T, name?: string) =>
  forCup(weekChampion, cls, name);

// The two bracket panels get explicit names because their numbers differ from those of the
// classes: Champion32Panel is registered for 64 and Champion4Panel for 8. The other calls of of
// leave the name out.
contribute({
  modules: { WeekChampion: of(ChampionModule) },
  views: {
    WeekChampionEntranceModule,
    WeekChampionShopWindow,
    WeekChampionSendDanMuWindow: of(ChampionSendDanMuWindow),
    WeekChampionTipWindow: of(ChampionTipWindow),
    WeekChampionRewardWindow: of(ChampionRewardWindow),
    WeekChampionGuessWindow: of(ChampionGuessWindow),
    WeekChampionRankWindow: of(ChampionRankWindow),
    WeekChampionGuessRecordWindow: of(ChampionGuessRecordWindow),
  },
  components: {
    WeekChampion: [
      WeekChampionShopItem,
      WeekChampionPlayerNameItem,
      WeekChampionPlayerItem,
      WeekChampionVSLeftItem,
      WeekChampionVSRightItem,
      WeekChampionRewardItem,
      of(Champion32Panel, 'WeekChampion64Panel'),
      of(Champion4Panel, 'WeekChampion8Panel'),
      of(ChampionRoundItem),
      of(ChampionTopPlayerItem),
      of(ChampionGuessRecordItem),
      of(ChampionRankRoleItem),
    ],
  },
});
