import { notices } from '#core/device/notices';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import type { GList } from '#ui/parts/GList';
import type { HeroItem1 } from './HeroItem';
import type { PhyleIconList } from './listCells';

interface Choice {
  heroes(): readonly TPlayerRole[];
  /** With a single one the next press takes the place of the last. */
  most: number;
  /** Why a hero can't be picked: it shows a lock, and says so when it is pressed. */
  refuses?(role: TPlayerRole): string | undefined;
  /** Offers to free a refused hero, after which `again` picks it; without this the reason is told. */
  free?(role: TPlayerRole, again: () => void): void;
  /** Why a free hero doesn't go with those that are picked. */
  objects?(role: TPlayerRole, picked: readonly TPlayerRole[]): string | undefined;
  /** Ends the list with a cell that leads to more heroes. */
  more?(): void;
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
    // a window that opens again brings a new picker
    list.offAll('clickItem');
    list.on('clickItem', this, (item: HeroItem1) => (item.role ? this.toggle(item.role) : choice.more?.()));
    list.onFill = (item) => this.markItem(item as HeroItem1);
    this.refresh();
  }
  /** After heroes came or went. */
  refresh(): void {
    const race = this.races?.selectedValue ?? 0;
    const heroes = this.choice.heroes();
    this.picked = this.picked.flatMap(({ roleId }) => heroes.find((each) => each.roleId === roleId) ?? []);
    const shown = heroes.filter(({ heroId }) => !race || HeroConfig.getById(heroId)?.phyle === race);
    this.list.extData = { isShowAdd: !!this.choice.more };
    // players keep hundreds of heroes
    this.list.setVirtualData(this.choice.more ? [...shown, null] : shown);
  }
  toggle(role: TPlayerRole): void {
    const { choice, picked } = this;
    const why = choice.refuses?.(role);
    if (picked.includes(role)) this.pick(picked.filter((each) => each !== role));
    else if (why && choice.free) choice.free(role, () => this.toggle(role));
    else if (why) notices.roll(why);
    else {
      const objection = choice.objects?.(role, picked);
      if (objection) notices.roll(objection);
      else if (choice.most === 1) this.pick([role]);
      else if (picked.length < choice.most) this.pick([...picked, role]);
    }
  }
  /** Fills what is free, in the order of `heroes`. */
  fill(fits: (role: TPlayerRole) => boolean = () => true): void {
    const { choice, picked } = this;
    const free = choice.heroes().filter((role) => fits(role) && !picked.includes(role) && !choice.refuses?.(role));
    this.pick([...picked, ...free.slice(0, choice.most - picked.length)]);
  }
  pick(picked: readonly TPlayerRole[]): void {
    this.picked = [...picked];
    this.mark();
    this.choice.changed?.(picked);
  }
  /** After line-ups changed. */
  mark(): void {
    for (const item of this.list.children as HeroItem1[]) this.markItem(item);
  }
  private markItem(item: HeroItem1): void {
    const { role } = item;
    item.select = !!role && this.picked.includes(role);
    item.lock = !!role && !!this.choice.refuses?.(role);
  }
}
