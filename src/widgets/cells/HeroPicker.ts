import { notices } from '#core/device/notices';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import type { GList } from '#ui/parts/GList';
import type { HeroItem1 } from './HeroItem';
import type { PhyleIconList } from './listCells';

interface Choice {
  heroes: () => readonly TPlayerRole[];
  most: number;
  /** Why a hero can't be picked. */
  refuses?: (role: TPlayerRole) => string | undefined;
  /** Hears of each change. */
  changed?: (picked: readonly TPlayerRole[]) => void;
}

/** Lets the player pick some heroes in a list of `HeroItem1`, by race. */
export class HeroPicker {
  picked: TPlayerRole[] = [];

  constructor(
    private readonly list: GList,
    private readonly choice: Choice,
    private readonly races?: PhyleIconList,
  ) {
    races?.setChangeHandler(this, this.refresh);
    list.on('clickItem', this, (item: HeroItem1) => item.role && this.toggle(item.role));
    this.refresh();
  }
  refresh(): void {
    const race = this.races?.selectedValue ?? 0;
    const heroes = this.choice.heroes().filter(({ heroId }) => !race || HeroConfig.getById(heroId)?.phyle === race);
    this.list.data = heroes;
    heroes.forEach((role, i) => {
      const item = this.list.getChildAt(i) as HeroItem1;
      item.select = this.picked.includes(role);
      item.lock = !!this.choice.refuses?.(role);
    });
  }
  toggle(role: TPlayerRole): void {
    const { most, refuses, changed } = this.choice;
    const why = refuses?.(role);
    if (this.picked.includes(role)) this.picked = this.picked.filter((each) => each !== role);
    else if (why) notices.roll(why);
    else if (this.picked.length < most) this.picked = [...this.picked, role];
    this.refresh();
    changed?.(this.picked);
  }
  /** Fills what is free, in the order of the list. */
  fill(): void {
    for (const role of this.choice.heroes())
      if (this.picked.length < this.choice.most && !this.picked.includes(role) && !this.choice.refuses?.(role))
        this.toggle(role);
  }
}
