/*
 * Gives one star row every star count in the hero star table and checks that no two counts are
 * drawn alike.
 */
import { expect, test } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { heroStarTable } from '#core/tables/t_hero_star';
import type { GImageRow } from '#engine/interface/GImageRow';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { openWidgets } from '../../../test/openWidgets';
import type { StarList } from './starRows';

test('every star that a hero can reach is shown', async () => {
  await openWidgets();
  const row = FuiUtil.createComponent(PackNameEnum.Common, 'StarList') as StarList;
  const stars = new Set(heroStarTable.all().map(({ star }) => star));
  const looks = [...stars].map((star) => {
    row.star = star;
    const shown = row.view.group_stars.children.at(-1) as GImageRow;
    // Repeats and picture count together, so equal numbers of different stars are still two looks.
    return `${shown.times} of ${shown.url}`;
  });
  // Two counts drawn alike would merge into one entry and make this set smaller.
  expect(new Set(looks).size).toBe(stars.size);
});
