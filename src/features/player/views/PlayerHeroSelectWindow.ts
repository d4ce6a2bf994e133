/*
 * Offers a filtered list of the player's heroes and hands the chosen ones to the caller's handler.
 * updateAll stores the caller's wishes and gives HeroPicker a set of callbacks; the picker reports
 * changes through them, and the OK button passes on what was reported last.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import type { PlayerHeroSelectWindow as Fields } from '#ui/fields/Player';
import { BaseWindow } from '#ui/views/BaseWindow';
import { HeroPicker } from '#widgets/cells/HeroPicker';

/** Which heroes another feature lets the player choose from. */
export interface PlayerHeroSelectInfo {
  /**
   * How many may be picked; 1 if left out.
   */
  count?: number;
  /** The race that is shown at first; 0 for all. */
  phyle?: number;
  /** Only heroes of this star. */
  star?: number;
  /** Only heroes who can reach this star. */
  starLimit?: number;
  /**
   * Unless this is set, heroes for whom isInArrange holds are left out.
   */
  isIncludeBattle?: boolean;
  selectedRoles?: readonly TPlayerRole[];
  excludeRoleIds?: readonly number[];
  handler?(picked: readonly TPlayerRole[]): void;
}

/** Lets the player choose some of their heroes. */
export class PlayerHeroSelectWindow extends BaseWindow<Fields> {
  private info!: PlayerHeroSelectInfo;
  /** Whoever was picked stays so, even if the list leaves him out. */
  private picked: readonly TPlayerRole[] = [];

  constructor() {
    super(PackNameEnum.Player, 'PlayerHeroSelectWindow');
  }
  override initOptUI(): void {
    this.view.btn_ok.onClick(this, () => {
      const { handler } = this.info;
      // Looks each hero up again by roleId, so the handler gets the rows the cache holds now, and
      // heroes it no longer has drop out. The result may be empty.
      if (handler) handler(this.picked.flatMap(({ roleId }) => Cache.player.getRole(roleId) ?? []));
      else notices.roll(Lang.get('未传入PlayerHeroSelectInfo参数或未设置回调函数'));
      this.close();
    });
  }
  override updateAll(info: PlayerHeroSelectInfo): void {
    this.info = info;
    const { count = 1, phyle = 0, selectedRoles = [] } = info;
    const { phyleIconList, list_role, txt_tip } = this.view;
    phyleIconList.selectedIndex = phyle;
    const choice = {
      heroes: () => this.heroes,
      most: count,
      // With a count of 3, a fourth hero is refused with this text. With a count of 1 nothing is
      // refused here.
      objects: (_: TPlayerRole, { length }: readonly TPlayerRole[]) =>
        count > 1 && length >= count ? Lang.get('已达到最大数量') : undefined,
      changed: (picked: readonly TPlayerRole[]) => {
        this.picked = picked;
        txt_tip.text = Lang.get('已选择：{0}/{1}', picked.length, count);
      },
    };
    new HeroPicker(list_role, choice, phyleIconList).pick(selectedRoles);
  }
  /**
   * Strongest first: 5 stars at level 1 come before 4 stars at level 100. filter makes a new
   * array, so sorting leaves the order of Cache.player.roles alone.
   */
  private get heroes(): TPlayerRole[] {
    const { isIncludeBattle, excludeRoleIds = [], starLimit = 0, star } = this.info;
    return Cache.player.roles
      .filter(
        ({ roleId, heroId, star: own }) =>
          (isIncludeBattle || !Cache.formation.isInArrange(roleId)) &&
          !excludeRoleIds.includes(roleId) &&
          HeroConfig.getById(heroId) &&
          HeroConfig.getMaxStar(heroId) >= starLimit &&
          (!star || own === star),
      )
      .sort((a, b) => b.star - a.star || b.level - a.level);
  }
}
