import { FightResultWindow } from '#battle/results/FightResultWindow';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { SCompleteMagicFieldCopy } from '#protocol/copyresult';
import type { FightResultWindow as Fields } from '#ui/fields/FightResult';
import { GRichTextField } from '#ui/parts/GRichTextField';

const WIDTH = 720;

/** The damage of the fight, beside the best of the day. */
export class MagicBossResultWindow extends FightResultWindow<Fields> {
  private readonly descTxt = new GRichTextField();

  constructor() {
    super(PackNameEnum.FightResult, 'FightResultWindow');
  }
  override initOptUI(): void {
    super.initOptUI();
    // the height follows the text, the width stays
    Object.assign(this.descTxt, { autoSize: 'height', fontSize: 28, color: '#ffffff', align: 'center', width: WIDTH });
    // there are no rewards, so the text takes their place
    const { list_item } = this.view;
    const { x, y } = list_item.localToGlobal(list_item.width / 2 - WIDTH / 2, 0);
    const place = this.view.globalToLocal(x, y);
    this.descTxt.setXY(place.x, place.y);
    this.view.addChild(this.descTxt);
  }
  override updateSpecial({ totalHurt, highHurt }: SCompleteMagicFieldCopy): void {
    this.view.img_prop.visible = false;
    const more = highHurt ? Math.ceil(((totalHurt - highHurt) * 100) / highHurt) : 100;
    this.descTxt.text =
      totalHurt > highHurt
        ? `${Lang.get('当前挑战对比今日历史的最高伤害提升了')}${more}%`
        : `${Lang.get('未能超过 ')}${highHurt}${Lang.get('历史伤害上限')}`;
  }
}
