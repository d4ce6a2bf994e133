/*
 * Builds two pictures for each page in one table: a 44 by 44 gold sign, and a 108 by 80 background
 * copied from one shared picture.
 */
import { copy, sign } from '../kinds';
import type { Pictures } from '../Picture';

const SIGNS = {
  SpriteShopPanel: 'clover',
  PropertyShopPanel: 'wooden-crate',
  HeroShopPanel: 'mecha-head',
  IntegrationShopPanel: 'medal',
  SkillShopPanel: 'skills',
  HeroSkinShopPanel: 'cape',
};

export default Object.fromEntries(
  Object.entries(SIGNS).flatMap(([page, drawing]) => [
    [`ShopMarket/${page}_icon.png`, sign([44, 44], `gold/${drawing}`)],
    [`ShopMarket/${page}_bg.png`, copy([108, 80], 'module/Common/itemColor/color_0.png')],
  ]),
) satisfies Pictures;
