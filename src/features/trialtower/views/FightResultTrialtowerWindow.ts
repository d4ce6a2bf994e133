import { FightResultSuccessWindow } from '#battle/results/resultWindows';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import type { CopyTowerRow } from '#core/tables/t_copy_tower';
import type { SCompleteTowerCopy } from '#protocol/copyresult';
import type { FightResultTrialtowerWindow as Fields } from '#ui/fields/FightResult';
import { ViewManager } from '#ui/ViewManager';
import { challenge } from '../challenge';

/** Up to this floor the result leads back to the tower, so that new players get to know it. */
const GUIDED = 20;

/** The result of a won floor, with buttons to the next one and back to the tower. */
export class FightResultTrialtowerWindow extends FightResultSuccessWindow<Fields> {
  private next?: CopyTowerRow;

  constructor() {
    super('FightResultTrialtowerWindow');
  }
  override initOptUI(): void {
    super.initOptUI();
    this.view.btn_challenge.onClick(this, this.onChallenge);
    this.view.btn_sure.onClick(this, this.onSure);
  }
  override updateSpecial({ skip }: SCompleteTowerCopy): void {
    const { btn_get, btn_sure, btn_challenge, tipTxt, c_skip } = this.view;
    const { nextFloor } = Cache.trailTower;
    this.next = nextFloor && nextFloor.floor > GUIDED ? nextFloor : undefined;
    btn_get.visible = false;
    c_skip.selectedIndex = skip ? 1 : 0;
    btn_challenge.title = Lang.get(this.next ? '挑战下一层' : '确 定');
    btn_sure.title = Lang.get(this.next ? '确 定' : '返回玩法');
    tipTxt.visible = !this.next;
  }
  /** The next floor starts in the background unless the tower or the last floor is on the screen. */
  private onChallenge(): void {
    const { copyId } = Cache.copy;
    const isHere = copyId ? copyId === Cache.trailTower.copy.id : ViewManager.isShow(ModuleType.TrialTower);
    if (this.next) challenge(this.next, false, !isHere);
    this.close();
  }
  private onSure(): void {
    if (!this.next) ViewManager.showView(ModuleType.TrialTower);
    this.close();
  }
}
