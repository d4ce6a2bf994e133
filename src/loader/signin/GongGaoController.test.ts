/*
 * Feeds announcements to the real Login window and reads back what its rich text shows: text and
 * colour after the markup has been interpreted.
 */
import { readFileSync } from 'node:fs';
import { expect, test, vi } from 'vitest';
import '#engine/interface/library';
import { UIObjectFactory } from '#engine/interface/UIObjectFactory';
import { UIPackage } from '#engine/interface/UIPackage';
import { DeviceUtil } from '#loader/page/DeviceUtil';
import { GRichText } from '#loader/page/GRichText';
import type { GongGaoItem } from '#ui/fields/Login';
import { readMarkup } from '#ui/parts/richMarkup';
import { UIExtensionManager } from '#ui/parts/UIExtensionManager';
import { GongGaoController } from './GongGaoController';

// Covers markup written as entities, angle brackets kept by backslashes, and a link, which gets
// blue without asking for it.
test.each([
  ["&lt;span style='color:#ff0000'&gt;赤&lt;/span&gt;", '赤', '#ff0000'],
  ['战力\\<9000\\>', '战力<9000>', undefined],
  ['<LINK="https://star.example">官网</LINK>', '官网', '#0000ff'],
])('an announcement %s reads %s', (content, text, color) => {
  // The classes are registered before the window is built from its package.
  UIExtensionManager.init();
  UIObjectFactory.classes.rich = GRichText;
  vi.spyOn(DeviceUtil, 'screenOffsetY', 'get').mockReturnValue(0);
  for (const name of ['Common', 'Login']) UIPackage.addPackage(readFileSync(`build/assets/fui/ui/${name}.bin`, 'utf8'));
  // The two carets part the title from the content.
  GongGaoController.showNoticeImp(`公告^^${content}`);
  // Brackets reach the private field, which TypeScript forbids with a dot.
  const { list } = GongGaoController['view']!;
  expect(readMarkup((list.children[0] as unknown as GongGaoItem).content['shownText'])).toMatchObject([
    { text, color },
  ]);
});
