/*
 * Shows the player's heroes that meet the caller's conditions and returns the picked ones through
 * the caller's handler. An update stores the conditions and builds a new picker, which gets the
 * heroes through a function that filters the cache. Nothing is reported until the OK button is
 * pressed.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import type { VoyageHeroSelectWindow as Fields } from '#ui/fields/Voyage';
import { BaseWindow } from '#ui/views/BaseWindow';
import { HeroPicker } from '#widgets/cells/HeroPicker';

/** Which heroes can be chosen, and who gets the choice. */
export interface HeroChoice {
  /**
   * How many can be picked; 1 if it is left out.
   */
  count?: number;
  /** The race that is shown first. */
  phyle?: number;
  /** Only heroes with exactly so many stars. */
  star?: number;
  /** Only heroes who can reach so many stars. */
  starLimit?: number;
  /** Whether heroes in line-ups can be chosen, too. */
  isIncludeBattle?: boolean;
  excludeRoleIds?: ReadonlySet<number>;
  selectedRoles?: readonly TPlayerRole[];
  handler?: (roles: readonly TPlayerRole[]) => void;
}

/** Lets the player choose some heroes, the strongest first. */
export class VoyageHeroSelectWindow extends BaseWindow<Fields> {
  private info: HeroChoice = {};
  private picker!: HeroPicker;

  constructor() {
    super(PackNameEnum.Voyage, 'VoyageHeroSelectWindow');
  }
  override initOptUI(): void {
    // The window closes with or without a handler; the picked heroes may be none at all.
    this.view.btn_ok.onClick(this, () => {
      if (this.info.handler) this.info.handler(this.picker.picked);
      else notices.roll(Lang.get('未传入PlayerHeroSelectInfo参数或未设置回调函数'));
      this.close();
    });
  }
  override updateAll(info: HeroChoice): void {
    this.info = info;
    const { count = 1, phyle = 0, selectedRoles = [] } = info;
    const { phyleList, list_heroes, txt_chosen } = this.view;
    // The race is selected before the picker is built on the same list of races.
    phyleList.selectedIndex = phyle;
    const choice = {
      heroes: () => this.heroes,
      most: count,
      full: count > 1 ? Lang.get('已达到最大数量') : undefined,
      // With two of three heroes picked, the text ends in 2/3.
      changed: ({ length }: readonly TPlayerRole[]) => {
        txt_chosen.text = `${Lang.get('已选择：')}${length}/${count}`;
      },
    };
    this.picker = new HeroPicker(list_heroes, choice, phyleList);
    // Comes after the text callback is in place and marks the heroes the caller had already
    // chosen.
    this.picker.pick(selectedRoles);
  }
  /**
   * A condition that is left out excludes nobody, except that heroes in line-ups are hidden unless
   * `isIncludeBattle` is set. Heroes without a config row are dropped before their highest star
   * level is looked up.
   */
  private get heroes(): TPlayerRole[] {
    const { excludeRoleIds, isIncludeBattle, star, starLimit = 0 } = this.info;
    return Cache.player.roles
      .filter(
        ({ roleId, heroId, star: own }) =>
          !excludeRoleIds?.has(roleId) &&
          (isIncludeBattle || !Cache.formation.isInArrange(roleId)) &&
          HeroConfig.getById(heroId) &&
          HeroConfig.getMaxStar(heroId) >= starLimit &&
          (!star || own === star),
      )
      .sort((a, b) => b.star - a.star || b.level - a.level);
  }
}
