/*
 * Shows a hurt number as a pooled text field that tweens itself upwards and then goes back to the
 * pool. `showFightText` resets the field, enters it in `flying` and picks one of three movements
 * by kind; each movement ends in `disposeTxt`. `clear` ends all that are still in flight by the
 * same way.
 */
import { Lang } from '#core/config/Lang';
import { ObjectPool } from '#core/pool/ObjectPool';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { FontType } from '#core/values/FontType';
import { GTextField } from '#engine/interface/GTextField';
import { Tween } from '#engine/stage/Tween';
import { sceneLayers } from '#scene/sceneLayers';
import { PackageManager } from '#ui/packages/PackageManager';

export const CRITICAL = 2;
export const HEALED = 102;
/** What stands before a number, by kind of hurt, as the server numbers them. */
export const HURT_WORDS: Readonly<Record<number, string>> = {
  [CRITICAL]: '暴击',
  4: '真实伤害',
  5: '反弹',
  6: '反噬',
  9: '吸血',
  101: '闪避',
  [HEALED]: '+',
  103: '无敌',
  105: '反弹',
  107: '格挡',
};
/**
 * Kinds that aren't listed use the normal font.
 */
const FONTS: Record<number, FontType> = { [CRITICAL]: FontType.FightCrit, [HEALED]: FontType.FightCure };

const RISE_TIME = 1000;
const ASIDE = 50;
const GROW_TIME = 100;

/** Numbers over the march. Finished ones are used again. */
export const FightTextManager = {
  flying: new Set<GTextField>(),

  showFightText(hurtType: number, text: string, start: { x: number; y: number }): void {
    // Without the package the number is dropped, not shown later.
    if (!PackageManager.isPackageLoaded(PackNameEnum.FightNum)) return;
    const shown = ObjectPool.getItem(GTextField);
    shown.font = FONTS[hurtType] ?? FontType.FightNormal;
    shown.text = Lang.get(HURT_WORDS[hurtType] ?? '') + text;
    shown.setPivot(0.5, 0.5, true);
    shown.setXY(start.x, start.y);
    shown.setScale(0, 0);
    // A reused field may have ended its last flight at half opacity.
    shown.alpha = 1;
    sceneLayers.flyTextLayer.addChild(shown.display);
    FightTextManager.flying.add(shown);
    if (hurtType === CRITICAL) FightTextManager.showCrit(shown);
    else if (hurtType === HEALED) FightTextManager.showCure(shown);
    else FightTextManager.showNormal(shown);
  },
  showNormal(text: GTextField): void {
    // The rise lasts longer than the growth beside it, so this tween is the one that gives the
    // field back.
    Tween.to(text, { y: text.y - 80 }, RISE_TIME, 'expoOut', () => FightTextManager.disposeTxt(text));
    Tween.to(text, { scaleX: 1.5, scaleY: 1.5 }, 300, 'expoOut');
  },
  showCrit(text: GTextField): void {
    text.x -= ASIDE;
    FightTextManager.growAndFade(text, 'expoOut');
  },
  showCure(text: GTextField): void {
    text.x += ASIDE;
    FightTextManager.growAndFade(text, 'linear');
  },
  growAndFade(text: GTextField, ease: 'expoOut' | 'linear'): void {
    const done = (): void => FightTextManager.disposeTxt(text);
    const fade = (): void => {
      // The height is read when the growth has ended; the last argument then holds the number at
      // full size for another 100 ms before it fades.
      Tween.to(text, { y: text.y - 30, alpha: 0.5, scaleX: 0.5, scaleY: 0.5 }, RISE_TIME, ease, done, GROW_TIME);
    };
    Tween.to(text, { scaleX: 1, scaleY: 1 }, GROW_TIME, 'linear', fade);
  },
  disposeTxt(text: GTextField): void {
    // Only a field still in flight is recovered, so a second call can't put it into the pool
    // twice.
    if (!FightTextManager.flying.delete(text)) return;
    // A tween left running would move the field during its next use.
    Tween.clearAll(text);
    text.display.removeFromParent();
    ObjectPool.recoverItem(text);
  },
  clear(): void {
    for (const text of [...FightTextManager.flying]) FightTextManager.disposeTxt(text);
  },
};
