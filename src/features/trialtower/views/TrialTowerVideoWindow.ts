/*
 * Lists up to three replays of a trial tower floor: the fastest pass, the pass with the lowest
 * combat power and the player's own. The window turns the passes into entries that carry the pass
 * and a shared callback, and each row draws its entry and starts the replay from it. That callback
 * closes the window, so it travels with the entry to the row's button and on to watch.
 */
import { watch } from '#battle/replays/watch';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { DateUtil } from '#core/time/DateUtil';
import { Color } from '#core/values/Color';
import type { SPassCopyLayerInfo } from '#protocol/tower';
import { CopyType } from '#rules/copies/CopyType';
import { DressType } from '#rules/player/DressType';
import { ownLook } from '#rules/player/ownLook';
import type { TrialTowerVideoWindow as Fields, TrialTowerVideoItem as ItemFields } from '#ui/fields/TrialTower';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { Passes } from '../TrialTowerProxy';

interface Entry {
  kind: 'fastest' | 'weakest' | 'own';
  pass: SPassCopyLayerInfo;
  watched: () => void;
}

export class TrialTowerVideoItem extends ListRenderer<Entry, ItemFields> {
  override initOptUI(): void {
    this.view.btn_look.onClick(this, () => {
      const { pass, watched } = this.getData()!;
      watch(pass.vedioId, CopyType.TrialTower, [ModuleType.TrialTower], watched);
    });
  }
  override setData(entry: Entry): void {
    super.setData(entry);
    const { kind, pass } = entry;
    const { avatar, txt_name, txt_combat, btn_look, c_show } = this.view;
    const isOwn = kind === 'own';
    c_show.selectedPage = kind;
    // Other players' looks are built from the icon and skin stored with the pass; the own row
    // takes the player's present look.
    avatar.look = isOwn ? ownLook() : { [DressType.Avatar]: pass.icon, [DressType.Frame]: pass.skin };
    txt_name.text = isOwn ? Lang.get('我的通关录像') : pass.playerName;
    // Milliseconds become whole seconds, rounded up: 61200 gives 62.
    const time = DateUtil.formatTime(Math.ceil(pass.passTime / 1000), false, false);
    // The weakest row shows combat power whatever its time; for the other two a passTime of 0
    // means the floor isn't passed.
    if (kind === 'weakest')
      txt_combat.text = `${Lang.get('最低战力：')}<font color='${Color.Orange}'>${pass.combat}</font>`;
    else if (pass.passTime) txt_combat.text = `${Lang.get('通关时间：')}<font color='${Color.Color_12}'>${time}</font>`;
    else txt_combat.text = Lang.get('暂未通关');
    btn_look.visible = pass.vedioId > 0;
  }
}

/** Replays of a floor. */
export class TrialTowerVideoWindow extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.TrialTower, 'TrialTowerVideoWindow');
  }
  /** The records may still be on their way. */
  override updateAll(passes?: Passes | null): void {
    if (!passes) {
      this.view.playerList.data = [];
      return;
    }
    const watched = (): void => this.close();
    const { fastPass, minCom, self } = passes;
    const entries: Entry[] = [
      { kind: 'fastest', pass: fastPass, watched },
      { kind: 'weakest', pass: minCom, watched },
      { kind: 'own', pass: self, watched },
    ];
    // The own row stays even without a pass, to say so; the other two are dropped while their
    // layer is 0.
    this.view.playerList.data = entries.filter(({ kind, pass }) => kind === 'own' || pass.layer > 0);
  }
}
