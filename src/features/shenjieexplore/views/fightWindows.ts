/*
 * Prepares a hero's fight against a guard and the use of potions on heroes or guards. Both windows
 * draw from the cached run and redraw on each base info update, because a fight in the background
 * can change who is alive while they are open. The challenge window keeps its choice in the duel
 * and hands it to the copy that is entered. The potion window keeps the chosen hero or guard as
 * row data, checks it, sends the request and then announces which kind of potion was used.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { CopyShenjieExploreRow } from '#core/tables/t_copy_shenjie_explore';
import { copyShenjieExploreEventTable } from '#core/tables/t_copy_shenjie_explore_event';
import { whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { GATE, isBeaten, mostUses, outerGuards, ShenJieEvent, ShenJieItem } from '#rules/copies/shenjie';
import type { HeroItemData } from '#rules/heroes/HeroItemData';
import type {
  ShenJieExploreChallengeWindow as ChallengeFields,
  ShenJieExplorePotionWindow as PotionFields,
} from '#ui/fields/ShenJieExplore';
import type { GList } from '#ui/parts/GList';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { Duel } from '../shenjieexplore';
import type { ShenJieExploreBossItem, ShenJieExploreHeroItem } from './fighterItems';

/**
 * Marks the row of one hero and clears the mark on the others. Callers pass 0 when nobody is
 * chosen.
 */
const markHero = (list: GList, roleId: number): void => {
  for (const row of list.children as ShenJieExploreHeroItem[]) row.isChosen = row.roleId === roleId;
};
/** Name and effect of one of the run's items. */
export function textsOf(item: ShenJieItem): { name: string; effect: string } {
  // The texts of all the run's items sit in the potion event's row. Items count from 1 and the
  // list from 0, so item 2 reads entry 1; a missing row or entry gives empty texts.
  return copyShenjieExploreEventTable.get(ShenJieEvent.Potion)?.textsList[item - 1] ?? { name: '', effect: '' };
}

/** The fight of one hero against a guard, before it begins. */
export class ShenJieExploreChallengeWindow extends BaseWindow<ChallengeFields> {
  /**
   * Position of the guard and the chosen hero's roleId, which is 0 while nobody is chosen. Set by
   * updateAll, which has to run before the guard is looked up.
   */
  private duel!: Duel;

  constructor() {
    super(PackNameEnum.ShenJieExplore, 'ShenJieExploreChallengeWindow');
  }
  override initOptUI(): void {
    const { list_heroesLifeBars: heroes, cb_continuousFight: box, btn_fight } = this.view;
    heroes.on('clickItem', this, (row: ShenJieExploreHeroItem) => row.isFallen || this.choose(row.roleId));
    // After the answer the box is set from the cache, so it shows the stored flag and not merely
    // the last click.
    box.onClick(this, () =>
      whenAnswered(
        () => GameProxy.shenJieExplore.setContinuousFightFlag(box.selected),
        () => this.showFlag(),
      ),
    );
    // the outcome of a fight in the background decides who can fight whom
    btn_fight.onClick(this, () =>
      whenAnswered(
        () => GameProxy.shenJieExplore.settleFight(),
        () => this.isShow && this.fight(),
      ),
    );
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ShenJieExploreBaseInfoUpdate, this, () => {
      // The duel passed back in holds the hero chosen last, so the choice survives the redraw
      // unless that hero has died meanwhile.
      if (isBeaten(Cache.shenjieExplore.shenjieInfo!, this.duel.pos)) this.close();
      else this.updateAll(this.duel);
    });
  }
  private get guard(): CopyShenjieExploreRow | undefined {
    return Cache.shenjieExplore.getBossDataByPos(this.duel.pos);
  }
  override updateAll(duel: Duel): void {
    this.duel = duel;
    const { list_heroesLifeBars, bossItem } = this.view;
    // The list has to be filled before choose runs, since choose looks the hero up in the list's
    // data and marks its rows.
    list_heroesLifeBars.data = Cache.shenjieExplore.team;
    this.showFlag();
    if (this.guard) bossItem.setData(this.guard);
    this.choose(duel.roleId);
  }
  private showFlag(): void {
    this.view.cb_continuousFight.selected = Cache.shenjieExplore.isContinuousFight;
  }
  private choose(roleId: number): void {
    const { list_heroesLifeBars, chosenHeroItem, txt_chosenHeroCombat } = this.view;
    // A hero without life left is treated as not found, even if the duel names them. The choice
    // then falls back to 0 and the hero's panel is hidden.
    const hero = (list_heroesLifeBars.data as HeroItemData[]).find((each) => each.roleId === roleId && each.value > 0);
    // A new object is made, so the duel the caller passed in stays unchanged.
    this.duel = { ...this.duel, roleId: hero?.roleId ?? 0 };
    markHero(list_heroesLifeBars, this.duel.roleId);
    chosenHeroItem.visible = !!hero;
    if (hero) chosenHeroItem.setData(hero, 0, 0, { isShowBar: true });
    txt_chosenHeroCombat.text = hero ? String(hero.role?.combat ?? 0) : '';
  }
  /**
   * Runs once the settling of an earlier fight is answered and if the window is still shown.
   * Without a hero it gives a notice; without a copy or a map for the guard it does nothing, and
   * the window stays open.
   */
  private fight(): void {
    const { duel, guard } = this;
    if (!duel.roleId) {
      notices.roll(Lang.get('未选择英雄'));
      return;
    }
    const copy = CopyConfig.getCfgByCopyType(CopyType.ShenJie);
    const mapId = guard && CopyConfig.getMapId(guard.copyMonsterId);
    if (!copy || !mapId) return;
    Cache.copy.enterCopy(copy.id, mapId, duel, {
      showFormat: false,
      backgrond: Cache.shenjieExplore.isContinuousFight,
    });
    this.close();
    Dispatcher.raise(LocalEventName.ShenJieExploreSelectedHeroItem, duel.roleId);
  }
}

/** Uses a potion on one hero or on a guard. */
export class ShenJieExplorePotionWindow extends BaseWindow<PotionFields> {
  private potion: ShenJieItem.Life | ShenJieItem.Soul = ShenJieItem.Life;
  private hero?: HeroItemData;
  private guard?: CopyShenjieExploreRow;

  constructor() {
    super(PackNameEnum.ShenJieExplore, 'ShenJieExplorePotionWindow');
  }
  override initOptUI(): void {
    const { list_heroesLifeBars: heroes, list_guards: guards, btn_ok } = this.view;
    heroes.on('clickItem', this, (row: ShenJieExploreHeroItem) => {
      if (row.isFallen) {
        notices.roll(Lang.get('阵亡英雄无法使用'));
        return;
      }
      this.chooseHero(row);
    });
    guards.on('clickItem', this, this.chooseGuard);
    btn_ok.onClick(this, () => (this.potion === ShenJieItem.Life ? this.heal() : this.curse()));
  }
  /** A fight in the background may end while somebody chooses. Who can still be chosen stays so. */
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.ShenJieExploreBaseInfoUpdate, this, () => {
      // The choice is read before updateAll, which clears it. Afterwards the rows are searched by
      // roleId and cell rather than by object, and choosing again stores the row's fresh data, so
      // heal compares current life. A hero who fell in the meantime is not chosen again.
      const { hero, guard, view } = this;
      this.updateAll(this.potion);
      const heroes = view.list_heroesLifeBars.children as ShenJieExploreHeroItem[];
      const guards = view.list_guards.children as ShenJieExploreBossItem[];
      const drinker = heroes.find((row) => row.roleId === hero?.roleId && !row.isFallen);
      const target = guards.find((row) => row.getData()?.cell === guard?.cell);
      if (drinker) this.chooseHero(drinker);
      if (target) this.chooseGuard(target);
    });
  }
  private chooseHero(row: ShenJieExploreHeroItem): void {
    this.hero = row.getData();
    markHero(this.view.list_heroesLifeBars, row.roleId);
  }
  private chooseGuard(row: ShenJieExploreBossItem): void {
    this.guard = row.getData();
    // Compares rows by identity, so exactly the clicked row ends up marked.
    for (const each of this.view.list_guards.children as ShenJieExploreBossItem[]) each.select = each === row;
  }
  /** The guards that can be fought now; the one at the gate comes last. */
  private get targets(): CopyShenjieExploreRow[] {
    const { shenjieExplore } = Cache;
    const info = shenjieExplore.shenjieInfo!;
    const outer = outerGuards(info);
    // The gate's guard becomes a target only when no outer guard is left. If two outer guards
    // remain, just those two are offered; once they are beaten the list is [GATE], and after the
    // gate falls it is empty.
    const left = outer.length ? outer : isBeaten(info, GATE) ? [] : [GATE];
    return left.map((cell) => shenjieExplore.getBossDataByPos(cell)).filter((row) => !!row);
  }
  override updateAll(potion: ShenJieItem.Life | ShenJieItem.Soul): void {
    const { view } = this;
    const { shenjieInfo: info } = Cache.shenjieExplore;
    // Has to come before the targets are read, as they rely on the run's info being there.
    if (!info) return;
    // Each call starts without a choice, so a hero or guard from an earlier visit can't receive
    // the potion.
    Object.assign(this, { potion, hero: undefined, guard: undefined });
    const isLife = potion === ShenJieItem.Life;
    const guards = isLife ? [] : this.targets;
    const { name, effect } = textsOf(potion);
    view.c_state.selectedPage = isLife ? 'hero' : 'guard';
    if (isLife) view.list_heroesLifeBars.data = Cache.shenjieExplore.team;
    else view.list_guards.data = guards;
    // rows keep the mark of the last visit
    markHero(view.list_heroesLifeBars, 0);
    view.txt_target.text = Lang.get(isLife ? '选择目标英雄' : '选择目标守卫');
    // The description takes the place of the target prompt in one case: a potion for guards when
    // no guard can be fought.
    view.txt_desc.visible = !isLife && !guards.length;
    view.txt_target.visible = !view.txt_desc.visible;
    view.txt_potionName.text = name;
    view.txt_effect.text = effect;
    view.txt_potionsHeld.text = `${name}${Lang.get('剩余：')}${info.itemNums[potion] ?? 0}`;
    // With a limit of 3 and 1 use so far it shows 2; an item without an entry counts as not used
    // yet.
    view.txt_uses.text = `${Lang.get('本轮剩余使用次数：')}${mostUses(potion) - (info.itemUseTimes[potion] ?? 0)}`;
  }
  /** Whether a potion can't be used; if so, says why. */
  private isMissing(hasTarget: boolean, words: string): boolean {
    // A missing target is reported before a missing potion, so one press gives one notice at most.
    if (!hasTarget) notices.roll(Lang.get(words));
    else if (!Cache.shenjieExplore.shenjieInfo?.itemNums[this.potion])
      notices.roll(`${textsOf(this.potion).name}${Lang.get('不足')}`);
    else return false;
    return true;
  }
  private heal(): void {
    const { hero } = this;
    if (this.isMissing(!!hero, '未选择英雄')) return;
    // A hero at full life is turned down here, before any request, so no potion is spent on them.
    if (hero!.value >= hero!.max) notices.roll(Lang.get('英雄满血不可用'));
    else GameProxy.shenJieExplore.useLifeElixir(hero!.roleId, () => this.done());
  }
  private curse(): void {
    const { guard } = this;
    if (!this.isMissing(!!guard, '未选择敌人')) GameProxy.shenJieExplore.useSoulsElixir(guard!.cell, () => this.done());
  }
  private done(): void {
    notices.roll(Lang.get('【{0}】使用成功', textsOf(this.potion).name));
    this.close();
    const { ShenJieExploreUseLifeElixir, ShenJieExploreUseSoulElixir } = LocalEventName;
    // The event depends on the kind of potion, so listeners can tell a healed hero from a weakened
    // guard.
    Dispatcher.event(this.potion === ShenJieItem.Life ? ShenJieExploreUseLifeElixir : ShenJieExploreUseSoulElixir);
  }
}
