import { AudioManager } from '#core/device/AudioManager';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import type { CheckpointBossRow } from '#core/tables/t_checkpoint_boss';
import { root } from '#engine/interface/GRoot';
import type { CopyBossTipView } from '#ui/fields/Copy';
import { BaseWindow } from '#ui/views/BaseWindow';

declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.CopyBossTipsView]: CheckpointBossRow;
  }
}

/** From its top to the bottom of the screen: right above the buttons it leaves the boss himself in sight. */
const ABOVE_BUTTONS = 890;

/** Introduces a boss, with advice on how to beat it. */
export class CopyBossTipsView extends BaseWindow<CopyBossTipView> {
  constructor() {
    super(PackNameEnum.Copy, 'CopyBossTipView');
    this.modal = false;
    this.isPopup = false;
    this.isAnimateShow = false;
  }
  override center(): void {
    super.center();
    this.y = root.height - ABOVE_BUTTONS;
  }
  override updateAll({ picture, namePicture, desc, tip }: CheckpointBossRow): void {
    const { loader_bg, loader_boss, loader_bossName, txt_desc, txt_tip, show } = this.view;
    const url = (name: string): string => URLManager.getImgUrl(`boss/${name}.png`, PackNameEnum.Copy);
    loader_bg.url = url('bg');
    loader_boss.url = url(`icon/${picture}`);
    loader_bossName.url = url(`name/${namePicture}`);
    txt_desc.text = desc;
    txt_tip.text = tip;
    AudioManager.playVoice('rage');
    show.play(() => this.close());
  }
}
