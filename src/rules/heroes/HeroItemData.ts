import type { HeroRow } from '#core/tables/t_hero';
import type { Identity, Identity12 } from '#net/Identity';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from './HeroConfig';

/** The mark on a hero's cell. */
export enum HeroItemLabel {
  None,
  Battle,
  /** Lent by a friend or by the copy itself. */
  Employ,
}

/** A hero as lists and formations hand it around. */
export class HeroItemData {
  hero?: HeroRow;
  /** Cell of a formation; 0 for none. */
  index = 0;
  label = HeroItemLabel.None;
  value = 100;
  max = 100;
  isGrayOnZero = false;
  isSupport = false;
  /** Whose hero it is. */
  entiyId?: Identity | Identity12;

  constructor(public role?: TPlayerRole) {
    if (role) this.hero = HeroConfig.getById(role.heroId);
  }
  get star(): number {
    return this.role?.star ?? 0;
  }
  get level(): number {
    return this.role?.level ?? 0;
  }
  get roleId(): number {
    return this.role?.roleId ?? 0;
  }
  get heroId(): number {
    return this.role?.heroId ?? 0;
  }
  get isEmploy(): boolean {
    return this.label === HeroItemLabel.Employ;
  }
  /** 0 when nothing is left of the bar, else 1. */
  get progress(): number {
    return this.value === 0 ? 0 : 1;
  }
}
