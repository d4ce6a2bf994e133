/*
 * Makes two pictures for each tab of the limited activities: a ground cut out of an existing
 * picture, and an emblem on its own. `TABS` holds the drawing, the source and the part to cut for
 * each tab, and the loop at the end turns them into list entries. The one scene staged here is the
 * banner of two climbers, which also serves as the source for the first tab.
 */
import type { Layer } from '../../recipes/Recipe';
import { banner, copy, signs } from '../kinds';
import type { Pictures } from '../Picture';

type Area = NonNullable<Layer['crop']>;
/**
 * A crop is left, top, width and height as fractions of the source: this one takes the middle 60%
 * of the width and 33% of the height, starting 30% down. The tabs that use it all cut from
 * pictures under 'screen/'.
 */
const TALL: Area = [0.2, 0.3, 0.6, 0.33];

/** Emblem of each tab, and the picture of which its ground is a part. */
const TABS: Record<string, [emblem: string, ground: string, crop: Area]> = {
  LimitRiseLevelGiftView: ['gold/upgrade', 'module/LimitActivitie/banner_riseLevel.jpg', [0.42, 0.06, 0.22, 0.9]],
  LimitexChangeView: ['ember/ticket', 'screen/home.webp', TALL],
  LimitMidasTouchView: ['gold/coins', 'module/CopyHall/itemBanner202.png', [0.5, 0.06, 0.2, 0.9]],
  LimitTotalRechargeView: ['blue/gems', 'screen/bannerHold.webp', [0.5, 0.06, 0.5, 0.9]],
  LimitSeriesRechargeGiftView: ['gold/lantern-flame', 'module/CopyHall/itemBanner204.png', [0.7, 0.06, 0.26, 0.9]],
  LimitDailyRechargeView: ['ember/sunrise', 'module/WorldMap/bg_pic/1.png', [0.5, 0.06, 0.36, 0.92]],
  'LimitTargetView-1': ['gold/coins-pile', 'module/CopyHall/itemBanner205.png', [0.6, 0.06, 0.24, 0.9]],
  'LimitTargetView-2': ['blue/scout-ship', 'module/FunctionPreview/itemBg6.png', [0.72, 0.06, 0.26, 0.9]],
  'LimitTargetView-3': ['green/steampunk-goggles', 'screen/deckSide.webp', TALL],
  'LimitTargetView-4': ['red/crossed-swords', 'screen/arena.webp', TALL],
  LimitFireProtectView: ['ember/fire-shield', 'screen/forgeSide.webp', TALL],
  LimitDiscountGiftView: ['red/shopping-bag', 'module/NewServerRank/intr_consume.png', [0.5, 0.06, 0.24, 0.9]],
  LimitHeroGatherView: ['violet/star-flag', 'module/NewServerRank/intr_heroStar.png', [0.5, 0.06, 0.24, 0.9]],
  LimitSpiritGodTempleView: ['icon/winged-sword', 'screen/shrine.webp', TALL],
  LimitSkinShopView: ['pink/cape', 'screen/shrineSide.webp', TALL],
  LimitBlackWeekCard: ['gold/seven-pointed-star', 'module/Thunder/skill_select_bg2.png', [0, 0, 1, 0.6]],
  SuperFund128View: ['gold/piggy-bank', 'screen/gardenSide.webp', TALL],
  SuperFund328View: ['gold/open-treasure-chest', 'module/CopyHall/itemBanner201.png', [0.5, 0.06, 0.2, 0.9]],
  NewServerExclusiveGrowUpView: ['gold/tower-flag', 'module/Rank/bgtype39.jpg', [0.1, 0, 0.5, 0.8]],
};

/**
 * The first tab cuts x 0.42 to 0.64 out of this banner, so moving the climbers or the masts
 * changes that tab's ground too. '阿布' is placed higher and nearer to the lamp than '小七'.
 */
const list: Pictures = {
  // up the rigging, towards the lamp
  'LimitActivitie/banner_riseLevel.jpg': banner([682, 190], {
    mood: 'dusk',
    paint: (p) =>
      p
        .sky([
          [0, '#232a78'],
          [0.6, '#a86ab0'],
          [1, '#ffb88a'],
        ])
        .clouds('#ffd0c0', 9, 60, 180, 240),
    actors: [
      { who: 'masts', at: [2.2, -1.4, -0.4] },
      {
        who: '阿布',
        at: [1.55, 0.62, 0],
        turn: 120,
        bare: true,
        pose: { handR: [-0.1, 0.85, 0.4], handL: [0.2, 0.4, 0.6], footL: [0, 0.3, 0.2] },
      },
      {
        who: '小七',
        at: [0.7, -0.15, 0],
        turn: 110,
        bare: true,
        pose: { handL: [0.1, 0.9, 0.4], handR: [-0.2, 0.4, 0.6], footR: [0, 0.3, 0.2] },
      },
    ],
    lamps: [{ at: [1.6, 1.7, 0.8], reach: 2.8, strength: 1.2 }],
    finish: { halo: [0.8, 0.16] },
  }),
};
// The key of the tab goes into both names as it is, so 'LimitTargetView-1' gives
// type_LimitTargetView-1.png and item_LimitTargetView-1.png.
for (const [tab, [emblem, ground, crop]] of Object.entries(TABS)) {
  // For 'LimitTargetView-2' the source is 682 by 208, so its crop runs from about x 491 to 668,
  // near the right edge.
  list[`LimitActivitie/type_${tab}.png`] = copy([110, 108], ground, { crop, dim: 0.66 });
  // The area 0, 0, 1, 1 lets the emblem fill the whole square.
  list[`LimitActivitie/item_${tab}.png`] = signs([66, 66], [emblem, [0, 0, 1, 1]]);
}
export default list;
