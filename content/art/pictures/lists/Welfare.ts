/*
 * Builds a table of picture recipes keyed by file path. The small tab signs are written once, and
 * the export spreads them and derives a second, larger set from their keys, so a sign added to the
 * table gets its large copy without further work.
 */
import { bust, copy, sign, signs } from '../kinds';
import type { Pictures } from '../Picture';

const SIZE: [number, number] = [46, 46];

const tabs: Pictures = {
  'Welfare/item_DailySignView.png': sign(SIZE, 'gold/calendar'),
  'Welfare/item_WelfareMonthCardView.png': sign(SIZE, 'blue/moon'),
  'Welfare/item_HolyFeatherShop.png': sign(SIZE, 'icon/feather'),
  'Welfare/item_GrowthFundView.png': sign(SIZE, 'green/plant-seed'),
  'Welfare/item_ExclusivePrivilege.png': signs(
    SIZE,
    ['gold/laurels', [0, 0, 1, 1]],
    ['gold/round-star', [0.3, 0.22, 0.4, 0.4]],
  ),
  'Welfare/item_ReferralCodeView.png': signs(SIZE, ['icon/love-letter', [0, 0, 1, 1]]),
  'Welfare/item_WeekLimitBuyView.png': sign(SIZE, 'ember/present'),
};

/**
 * Each derived entry swaps item_ for type_ and copies from module/ plus the old key:
 * Welfare/item_GrowthFundView.png gives Welfare/type_GrowthFundView.png at 84 by 84. A key without
 * item_ would come out unchanged and replace the small sign.
 */
export default {
  ...tabs,
  // the same signs, large, are the tabs' ground
  ...Object.fromEntries(
    Object.keys(tabs).map((item) => [item.replace('item_', 'type_'), copy([84, 84], `module/${item}`)]),
  ),
  'Welfare/sginAdImg.png': sign([92, 92], 'gold/lighthouse'),
  'Welfare/ExclusivePrivilegeHero.png': bust(
    [580, 560],
    {
      who: '晨曦',
      turn: -16,
      pose: {
        handR: [-0.3, 0, 0.5],
        aimR: [-0.1, 1, 0],
        handL: [0.45, -0.15, 0.7],
        head: [2, 4, 4],
        wings: 6,
        wind: 20,
      },
    },
    { camera: { from: [0, 1.0, 6], look: [0.04, 0.87, 0], fov: 20.5 }, finish: { fades: [] } },
  ),
} satisfies Pictures;
