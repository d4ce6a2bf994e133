import { notices } from '#core/device/notices';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import type { GList } from '#ui/parts/GList';
import type { HeroItem1 } from './HeroItem';
import type { PhyleIconList } from './listCells';

interface Choice {
  heroes(): readonly TPlayerRole[];
  most: number;
  /** Why a hero can't be picked: it shows a lock, and says so when it is pressed. */
  refuses?(role: TPlayerRole): string | undefined;
  /** Hears of each change. */
  changed?(picked: readonly TPlayerRole[]): void;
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
  /** After heroes came or went. */
  refresh(): void {
    const race = this.races?.selectedValue ?? 0;
    const heroes = this.choice.heroes();
    this.picked = this.picked.flatMap(({ roleId }) => heroes.find((each) => each.roleId === roleId) ?? []);
    this.list.data = heroes.filter(({ heroId }) => !race || HeroConfig.getById(heroId)?.phyle === race);
    this.mark();
  }
  toggle(role: TPlayerRole): void {
    const why = this.choice.refuses?.(role);
    if (this.picked.includes(role)) this.pick(this.picked.filter((each) => each !== role));
    else if (why) notices.roll(why);
    else if (this.picked.length < this.choice.most) this.pick([...this.picked, role]);
  }
  /** Fills what is free, in the order of `heroes`. */
  fill(): void {
    const { choice, picked } = this;
    const free = choice.heroes().filter((role) => !picked.includes(role) && !choice.refuses?.(role));
    this.pick([...picked, ...free.slice(0, choice.most - picked.length)]);
  }
  private pick(picked: TPlayerRole[]): void {
    this.picked = picked;
    this.mark();
    this.choice.changed?.(picked);
  }
  private mark(): void {
    for (const item of this.list.children as HeroItem1[]) {
      item.select = this.picked.includes(item.role!);
      item.lock = !!this.choice.refuses?.(item.role!);
    }
  }
}
