/*
 * Checks on a real avatar component that setting a new look clears the pictures of the last one,
 * and that a card's number for the sex picks the page of the matching name.
 */
import { beforeAll, expect, test } from 'vitest';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { DressType, USUAL_FRAME } from '#rules/player/DressType';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { openWidgets } from '../../../test/openWidgets';
import type { PlayerAvatarItem } from './playerCells';

beforeAll(openWidgets);
const makeAvatar = (): PlayerAvatarItem =>
  FuiUtil.createComponent(PackNameEnum.Common, 'PlayerAvatarItem') as unknown as PlayerAvatarItem;

test('a row that goes on to the next player keeps no face of the last one', () => {
  const avatar = makeAvatar();
  const { loader_avatar: face, loader_box: frame } = avatar.view;
  avatar.look = { [DressType.Avatar]: 110505, [DressType.Frame]: USUAL_FRAME };
  expect([face.url, frame.url]).not.toContain('');
  // With no dress worn both ids fall back to 0, for which no dress is found, so each loader gets
  // an empty url.
  avatar.look = {};
  expect([face.url, frame.url]).toEqual(['', '']);
});

test('a card marks its player as a man or a woman', () => {
  const avatar = makeAvatar();
  const pages = [0, 1, 2].map((sex) => {
    // The setter uses the number as a page index, so the expected names also pin the order of the
    // pages in c_sex.
    avatar.miniPlayer = record(SMiniPlayer, { sex });
    return avatar.view.c_sex.selectedPage;
  });
  expect(pages).toEqual(['unknown', 'man', 'woman']);
});
