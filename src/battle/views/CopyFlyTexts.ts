import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { FontType } from '#core/values/FontType';
import type { GComponent } from '#engine/interface/GComponent';
import type { Transition } from '#engine/interface/Transition';
import { HEALED, HURT_WORDS } from '#scene/effects/FightTextManager';
import { sceneLayers } from '#scene/sceneLayers';
import type { CopyFlyText } from '#ui/fields/FightNum';
import { FuiUtil } from '#ui/packages/FuiUtil';
import { PackageManager } from '#ui/packages/PackageManager';

interface Look {
  /** Unless it is the same as over the march. */
  word?: string;
  font?: FontType;
  way?: 'normal' | 'cure' | 'crit' | 'absorb' | 'continued';
  /** Size compared to the numbers of usual blows. */
  size?: number;
  /** Only the word is shown, without a number. */
  isAlone?: boolean;
}
/** By kind of hurt, as the server numbers them. */
const LOOKS: Record<number, Look> = {
  2: { font: FontType.FightCrit, way: 'crit', size: 0.85 },
  4: { font: FontType.FightChixu, size: 0.5 },
  5: { size: 0.55 },
  6: { size: 0.6 },
  7: { word: '-', font: FontType.FightChixu, way: 'continued', size: 0.6 },
  8: { word: '克制', font: FontType.FightKeZhi },
  9: { way: 'absorb' },
  101: { isAlone: true },
  [HEALED]: { font: FontType.FightCure, way: 'cure' },
};
export type FlyingText = GComponent & CopyFlyText;

/** Numbers that rise from fighters of a battle. Finished ones are used again. */
export const CopyFlyTexts = {
  idle: [] as FlyingText[],
  /** The shown texts, each with its movement. */
  flying: new Map<FlyingText, Transition>(),

  show(amount: string, { x, y }: { x: number; y: number }, hurtType = 1, speed = 1, scale = 1): FlyingText | undefined {
    if (!PackageManager.isPackageLoaded(PackNameEnum.FightNum)) return undefined;
    const text = CopyFlyTexts.idle.pop() ?? FuiUtil.createComponent<CopyFlyText>(PackNameEnum.FightNum, 'CopyFlyText');
    if (!text) return undefined;
    const {
      word = HURT_WORDS[hurtType],
      isAlone,
      font = FontType.FightNormal,
      way = 'normal',
      size = 0.78,
    } = LOOKS[hurtType] ?? {};
    text.setPivot(0.5, 0.5, true);
    text.setScale(size * scale, size * scale);
    text.setXY(x, y);
    text.txt.font = font;
    // another movement may have left it further up
    text.txt.setXY(0, 0);
    text.txt.text = Lang.get(word ?? '') + (isAlone ? '' : amount);
    sceneLayers.flyTextLayer.addChild(text.display);
    CopyFlyTexts.flying.set(text, text[way]);
    text[way].timeScale = speed;
    text[way].play(() => CopyFlyTexts.disposeTxt(text));
    return text;
  },
  disposeTxt(text: FlyingText): void {
    if (!CopyFlyTexts.flying.delete(text)) return;
    text.display.removeFromParent();
    CopyFlyTexts.idle.push(text);
  },
  clear(): void {
    for (const [text, way] of [...CopyFlyTexts.flying]) {
      way.stop();
      CopyFlyTexts.disposeTxt(text);
    }
  },
};
