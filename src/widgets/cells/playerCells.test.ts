import { expect, test } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { DressType, USUAL_FRAME } from '#rules/player/DressType';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { openWidgets } from '../../../test/openWidgets';
import type { PlayerAvatarItem } from './playerCells';

test('a row that goes on to the next player keeps no face of the last one', async () => {
  await openWidgets();
  const avatar = FuiUtil.createComponent(PackNameEnum.Common, 'PlayerAvatarItem') as unknown as PlayerAvatarItem;
  const { loader_avatar: face, loader_box: frame } = avatar.view;
  avatar.look = { [DressType.Avatar]: 110505, [DressType.Frame]: USUAL_FRAME };
  expect([face.url, frame.url]).not.toContain('');
  avatar.look = {};
  expect([face.url, frame.url]).toEqual(['', '']);
});
