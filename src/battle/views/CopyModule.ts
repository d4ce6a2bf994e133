import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { copyTable } from '#core/tables/t_copy';
import { timer } from '#engine/stage/Timer';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import type { HeadObject } from '#scene/fighters/HeadObject';
import type { CopyHeroItem as ItemFields, Main } from '#ui/fields/Copy';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseModule } from '#ui/views/BaseModule';
import { FightLogic } from '../FightLogic';

const SPEEDS = [1, 2, 3];
const REFRESH = 100;
/** From this moment on a battle may be skipped. */
const SKIP_AFTER = 3000;

/** One of the player's fighters: face and life. */
export class CopyHeroItem extends ListRenderer<HeadObject, ItemFields> {
  override setData(fighter: HeadObject): void {
    super.setData(fighter);
    this.view.heroIcon.url = fighter.thero ? HeroUtil.getIconUrlByHeroId(fighter.thero.id) : '';
    this.view.skillBar.visible = false;
    this.showLife();
  }
  showLife(): void {
    const fighter = this.getData();
    if (!fighter) return;
    this.view.hpBar.scaleX = Math.max(0, fighter.hp / fighter.maxHp);
    this.view.heroIcon.grayed = fighter.isDead;
  }
}

/** Over the battle: both sides' life, the time, the player's fighters. */
export class CopyModule extends BaseModule<Main> {
  constructor() {
    super(ModuleType.Copy, PackNameEnum.Copy);
  }
  override initOptUI(): void {
    const { view } = this;
    view.heroList.setItemRender(CopyHeroItem);
    view.fast_btn.onClick(this, this.nextSpeed);
    view.jump_btn.onClick(this, () => FightLogic.ins.skipCurFight());
    const later = [view.myZhanJian, view.enemyZhanJian, view.buffBtn, view.btn_stop_video];
    for (const part of [...later, view.formationBuffButtonL, view.formationBuffButtonR]) part.visible = false;
  }
  override addListenerOnShow(): void {
    this.addAutoLocalEvent(LocalEventName.EnterCopy, this, this.updateAll);
  }
  override updateAll(): void {
    const { view } = this;
    const { ins } = FightLogic;
    view.playerNameL.text = ins.names.own;
    view.playerNameR.text = ins.names.foe;
    view.copyNameCtr.selectedIndex = 1;
    view.copyName.text = copyTable.get(ins.fight?.copyId ?? 0)?.name ?? '';
    view.c_hurt.selectedIndex = 0;
    view.c_skill.selectedIndex = 0;
    view.c_video.selectedIndex = 0;
    view.heroList.data = ins.membersOf(true);
    this.showSpeed();
    Dispatcher.event(LocalEventName.NarBarTopVisible, false);
    timer.loop(REFRESH, this, this.tick);
    this.tick();
  }
  private tick(): void {
    const { view } = this;
    const { ins } = FightLogic;
    const left = (copyTable.get(ins.fight?.copyId ?? 0)?.timeLimit ?? 240) - Math.floor(ins.clock / 1000);
    view.time.text = `${String(Math.floor(left / 60)).padStart(2, '0')}:${String(left % 60).padStart(2, '0')}`;
    const share = (isOwn: boolean): number => {
      const members = ins.membersOf(isOwn);
      const sum = (of: (each: HeadObject) => number): number => members.reduce((total, each) => total + of(each), 0);
      return (
        sum(({ hp }) => hp) /
        Math.max(
          1,
          sum(({ maxHp }) => maxHp),
        )
      );
    };
    view.tbarl.scaleX = share(true);
    view.tbarr.scaleX = share(false);
    view.jump_btn.visible = ins.clock > SKIP_AFTER;
    for (const item of view.heroList.children) (item as CopyHeroItem).showLife();
  }
  private nextSpeed(): void {
    const { ins } = FightLogic;
    ins.timeSpeed = SPEEDS[(SPEEDS.indexOf(ins.speed) + 1) % SPEEDS.length]!;
    this.showSpeed();
  }
  private showSpeed(): void {
    this.view.fast_btn.title = `${FightLogic.ins.speed}倍速`;
  }
  override onHide(): void {
    timer.clear(this, this.tick);
    Dispatcher.event(LocalEventName.NarBarTopVisible, true);
    super.onHide();
  }
}
