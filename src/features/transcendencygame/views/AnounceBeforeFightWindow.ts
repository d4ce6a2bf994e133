/*
 * Lets the player pick emoticons for three moments and stores them on the server. The boxes are
 * filled once from the ids in the cache, and updateAll selects the current choice. Saving sends
 * the three ids, then reads the declaration back before the boxes are refreshed.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import type { AnounceBeforeFightWindow as Fields } from '#ui/fields/TranscendencyGame';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { pictureOf } from '../TranscendencyGameCache';

/** An emoticon to choose from. */
export class ComboBox_item extends ListRenderer {}

/** Chooses three emoticons: for the start of a fight, for a victory and for a defeat. */
export class AnounceBeforeFightWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.TranscendencyGame, 'AnounceBeforeFightWindow');
  }
  override initOptUI(): void {
    const { comboBox1, comboBox2, comboBox3, btn_save, btn_cancel } = this.view;
    const ids = Cache.transcendencyGame.beforeFightAnnounce;
    // Items, values and icons are parallel lists built from the same ids, so one index means the
    // same emoticon in all three.
    for (const box of [comboBox1, comboBox2, comboBox3])
      Object.assign(box, {
        popup: 'ui://TranscendencyGame/EmoticonPopup',
        items: ids.map((id) => Cache.transcendencyGame.getAnounceIconName(id)),
        values: ids,
        icons: ids.map(pictureOf),
      });
    btn_save.onClick(this, this.save);
    btn_cancel.onClick(this, this.close);
  }
  override updateAll(): void {
    const { before, win, failure } = Cache.transcendencyGame.curBeforeFight;
    this.view.comboBox1.value = String(before);
    // The second box holds the defeat and the third the victory; save reads them in the same
    // order, so change both together.
    this.view.comboBox2.value = String(failure);
    this.view.comboBox3.value = String(win);
  }
  private save(): void {
    const { comboBox1, comboBox2, comboBox3 } = this.view;
    const chosen = {
      before: Number(comboBox1.value),
      win: Number(comboBox3.value),
      failure: Number(comboBox2.value),
    };
    // The refresh waits for the second answer, because updateAll reads the cache and not the
    // boxes.
    GameProxy.transcendencyGame.setDeclaration(chosen, () => {
      notices.roll(Lang.get('设置成功'));
      GameProxy.transcendencyGame.getPlayerDeclaration(() => this.updateAll());
    });
  }
}
