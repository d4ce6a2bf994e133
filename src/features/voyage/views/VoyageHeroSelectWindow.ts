import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import type { VoyageHeroSelectWindow as Fields } from '#ui/fields/Voyage';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { HeroItem3 } from '#widgets/cells/HeroItem';

/** Which heroes can be chosen, and who gets the choice. */
export interface HeroChoice {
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
  handler?: (roles: TPlayerRole[]) => void;
}

/** Lets the player choose some heroes, the strongest first. */
export class VoyageHeroSelectWindow extends BaseWindow<Fields> {
  private info: HeroChoice = {};
  private roles: TPlayerRole[] = [];

  constructor() {
    super(PackNameEnum.Voyage, 'VoyageHeroSelectWindow');
  }
  private get count(): number {
    return this.info.count ?? 1;
  }
  override initOptUI(): void {
    const { phyleList, list_heroes, btn_ok } = this.view;
    phyleList.setChangeHandler(this, this.updateRoles);
    list_heroes.on('clickItem', this, (item: HeroItem3) => item.role && this.toggle(item.role));
    btn_ok.onClick(this, () => {
      if (this.info.handler) this.info.handler(this.roles);
      else notices.roll(Lang.get('未传入PlayerHeroSelectInfo参数或未设置回调函数'));
      this.close();
    });
  }
  override updateAll(info: HeroChoice): void {
    this.info = info;
    this.roles = [...(info.selectedRoles ?? [])];
    this.view.phyleList.selectedIndex = info.phyle ?? 0;
    this.updateRoles();
  }
  private fits({ roleId, heroId, star }: TPlayerRole): boolean {
    const { info } = this;
    const race = this.view.phyleList.selectedValue;
    const hero = HeroConfig.getById(heroId);
    if (!hero || info.excludeRoleIds?.has(roleId) || (race && hero.phyle !== race)) return false;
    if (!info.isIncludeBattle && Cache.formation.isInArrange(roleId)) return false;
    return (!info.star || star === info.star) && (!info.starLimit || HeroConfig.getMaxStar(heroId) >= info.starLimit);
  }
  private updateRoles(): void {
    this.view.list_heroes.data = Cache.player.roles
      .filter((role) => this.fits(role))
      .sort((a, b) => b.star - a.star || b.level - a.level);
    this.mark();
  }
  private toggle(role: TPlayerRole): void {
    if (this.roles.includes(role)) this.roles = this.roles.filter((each) => each !== role);
    else if (this.count === 1) this.roles = [role];
    else if (this.roles.length >= this.count) {
      notices.roll(Lang.get('已达到最大数量'));
      return;
    } else this.roles = [...this.roles, role];
    this.mark();
  }
  private mark(): void {
    for (const item of this.view.list_heroes.children as HeroItem3[]) item.select = this.roles.includes(item.role!);
    this.view.txt_chosen.text = `${Lang.get('已选择：')}${this.roles.length}/${this.count}`;
  }
}
