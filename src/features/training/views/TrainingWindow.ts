import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { TrainRow } from '#core/tables/t_train';
import type { TrainingWindow as Fields } from '#ui/fields/Training';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Explains a lesson with a picture; without a picture it is the text after the last lesson. */
export class TrainingWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Training, 'TrainingWindow');
  }
  override initOptUI(): void {
    this.loadBg('zhiyinBg.png');
  }
  override updateAll(row?: TrainRow | null): void {
    this.view.txt_title.text = row ? row.name + Lang.get('教学') : Lang.get('教学完成');
    this.loadBg(row ? `type${row.lesson}.png` : 'typeOver.png', 'loader_lesson');
  }
}
