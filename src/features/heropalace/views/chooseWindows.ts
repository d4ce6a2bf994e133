/*
 * Picks heroes for an exchange or for a return, with two windows that share one view and differ in
 * its pages. Each updateAll works out the candidates and the rules for picking, and passes them to
 * open, which builds the picker and restores the earlier choice. The choice stays in the picker
 * until confirm raises it as an event for whoever opened the window.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { heroReplaceTable } from '#core/tables/t_hero_replace';
import type { TPlayerRole } from '#protocol/playerrows';
import { canReach } from '#rules/heroes/canReach';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import type { ExchangeChooseView as Fields } from '#ui/fields/HeroPalace';
import { BaseWindow } from '#ui/views/BaseWindow';
import { HeroPicker } from '#widgets/cells/HeroPicker';
import { HeroPalaceUtil } from '../HeroPalaceUtil';

/**
 * Subclasses have to call open from updateAll, because confirm reads the picker that open creates.
 */
abstract class ChooseWindow extends BaseWindow<Fields> {
  protected picker!: HeroPicker;

  constructor() {
    super(PackNameEnum.HeroPalace, 'ExchangeChooseView');
  }
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, this.confirm);
  }
  protected open(choice: ConstructorParameters<typeof HeroPicker>[1], picked: readonly TPlayerRole[]): void {
    const more = (): void => {
      this.close();
      HeroUtil.showHeroGet();
    };
    // Works on the list it is given and not on this.picker, so it doesn't matter whether that
    // field is assigned yet.
    const changed = ({ length }: readonly TPlayerRole[]): void => {
      this.view.txt_num.text = `${length}/${choice.most}`;
    };
    // more and changed come after the spread, so they win over entries of the same name in choice.
    this.picker = new HeroPicker(this.view.list_heroesAdd, { ...choice, more, changed });
    this.picker.pick(picked);
  }
  protected abstract confirm(): void;
}

/** Chooses the heroes that an exchange consumes: all copies of one hero, into whom the other turns. */
export class ExchangeChooseView extends ChooseWindow {
  override initOptUI(): void {
    super.initOptUI();
    this.view.btn_once.onClick(this, this.fillUp);
  }
  override updateAll({ role, list }: { role: TPlayerRole; list: readonly TPlayerRole[] }): void {
    this.role = role;
    this.view.c1_view.selectedPage = 'exchangeLook';
    this.view.c_oneKey.selectedPage = 'oneKey';
    // The first material entry sets both the star the copies must have and how many are needed.
    const { star, count: most } = heroReplaceTable.get(role.star)!.materialsList[0]!;
    const phyle = HeroConfig.getById(role.heroId)!.phyle;
    const heroes = Cache.player
      .getRolesListByPhyleAndStar(phyle, star)
      // a copy of the same hero would be spent for nothing
      .filter((each) => each.heroId !== role.heroId && canReach(each.heroId, role.star))
      .sort(Cache.player.compareFunByLock);
    const choice = {
      heroes: () => heroes,
      most,
      refuses: (role: TPlayerRole) => HeroPalaceUtil.refuses(role, '该英雄在{0}阵容中已出阵，无法置换'),
      // Judges a hero against those already picked. With most at 2 and one picked, 0 + 1 is below
      // 2, so only a different heroId is refused; with two picked, the limit is reported first. An
      // empty choice lets anyone in.
      objects: ({ heroId }: TPlayerRole, [first, ...others]: readonly TPlayerRole[]): string | undefined => {
        if (first && others.length + 1 >= most) return Lang.get('选择数量已达上限');
        return first && first.heroId !== heroId ? Lang.get('必须选择相同英雄') : undefined;
      },
    };
    this.open(choice, list);
    // These two serve fillUp, which needs the same limit and candidates as the picker.
    this.most = most;
    this.heroes = heroes;
  }
  private most = 0;
  private heroes: readonly TPlayerRole[] = [];

  /**
   * Settles on one heroId and lets the picker fill up with its copies. A hero already picked
   * decides it; otherwise the first free one that has a twin.
   */
  private fillUp(): void {
    const { picker, most } = this;
    if (picker.picked.length >= most) {
      notices.roll(Lang.get('选择数量已达上限'));
      return;
    }
    const free = this.heroes.filter((role) => !HeroPalaceUtil.refuses(role));
    // Looks for another copy further down the list. For free heroes A, B, B and most at 2, A is
    // passed over and B is taken. If one hero is enough, no twin is needed.
    const hasTwin = (role: TPlayerRole, i: number): boolean =>
      most === 1 || free.some((each, k) => k > i && each.heroId === role.heroId);
    const heroId = (picker.picked[0] ?? free.find(hasTwin))?.heroId;
    if (heroId) picker.fill((role) => role.heroId === heroId);
    else notices.roll(Lang.get('无符合条件英雄'));
  }
  protected confirm(): void {
    // Raised even with an empty choice, so the listener must cope with no heroes.
    Dispatcher.raise(LocalEventName.HeroExchangeChooseRole, this.picker.picked);
    this.close();
  }
}

/** Chooses the hero to return. */
export class ReturnChooseView extends ChooseWindow {
  override updateAll({ role }: { role?: TPlayerRole }): void {
    this.role = role;
    this.view.c1_view.selectedPage = 'returnLook';
    this.view.c_oneKey.selectedPage = 'withoutOne';
    const { player } = Cache;
    const heroes = HeroPalaceUtil.getCanDegradeHeroList(player.getRolesByPhyle()).sort(player.compareFunByLock);
    this.view.c_show.selectedPage = heroes.length ? 'list' : 'empty';
    const refuses = (role: TPlayerRole): string | undefined =>
      HeroPalaceUtil.refuses(role, '该英雄在{0}阵容中已上阵，无法回退');
    const choice = { heroes: () => heroes, most: 1, refuses };
    // Without a current role the filter matches nobody, and the picker starts empty.
    this.open(
      choice,
      heroes.filter(({ roleId }) => roleId === role?.roleId),
    );
  }
  protected confirm(): void {
    const [role] = this.picker.picked;
    // With nobody picked no event goes out, so the opener keeps the hero it had.
    if (role) Dispatcher.raise(LocalEventName.HeroReturnChooseRole, role);
    this.close();
  }
}
