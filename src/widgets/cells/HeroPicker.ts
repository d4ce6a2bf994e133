import { notices } from '#core/device/notices';
import type { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import type { ItemData } from '#rules/items/ItemData';
import type { GList } from '#ui/parts/GList';
import type { HeroItem1 } from './HeroItem';
import type { PhyleIconList } from './listCells';

interface Choice {
  heroes(): readonly TPlayerRole[];
  /** Props that stand in for heroes, each an entry of its own; they come first. */
  props?: readonly ItemData[];
  most: number;
  /** A press on a picked hero changes nothing: only another one can take its place. */
  keeps?: boolean;
  /** Told when more are picked than allowed. Without it, a single pick is replaced. */
  full?: string;
  /** Why a hero can't be picked: shown as a lock, and told when it is pressed. */
  refuses?(role: TPlayerRole): string | undefined;
  /** Offers to free a hero that can't be picked, and calls `again` afterwards. Without it the reason is told. */
  free?(role: TPlayerRole, again: () => void): void;
  /** Why a hero can't be picked together with the present ones. */
  objects?(role: TPlayerRole, picked: readonly TPlayerRole[]): string | undefined;
  /** Adds a last cell that leads to more heroes. */
  more?(): void;
  /** Hears of each change. */
  changed?(picked: readonly TPlayerRole[]): void;
  /** Another race is shown now. */
  turned?(): void;
  /** A press has taken this one out again. */
  dropped?(role: TPlayerRole): void;
}

/** Lets the player pick some heroes in a list of `HeroItem1`, by race. */
export class HeroPicker {
  pickedProps: readonly ItemData[] = [];
  /** Ids and not records, since the server may replace a hero's record at any time. */
  private ids: readonly number[] = [];

  constructor(
    private readonly list: GList,
    private readonly choice: Choice,
    private readonly races?: PhyleIconList,
  ) {
    races?.setChangeHandler(this, () => {
      this.refresh();
      choice.turned?.();
    });
    // when the window opens again, it creates a new picker
    list.offAll('clickItem');
    list.on('clickItem', this, ({ role, itemData }: HeroItem1) => {
      if (role) this.toggle(role);
      else if (itemData) this.toggleProp(itemData);
      else choice.more?.();
    });
    list.onFill = (item) => this.markItem(item as HeroItem1);
    this.refresh();
    list.scrollToView(0);
  }
  get picked(): TPlayerRole[] {
    const heroes = this.choice.heroes();
    return this.ids.flatMap((id) => heroes.find(({ roleId }) => roleId === id) ?? []);
  }
  get count(): number {
    return this.ids.length + this.pickedProps.length;
  }
  /** Whether the hero is of the chosen race. */
  private isShown({ heroId }: TPlayerRole): boolean {
    const race = this.races?.selectedValue ?? 0;
    return !race || HeroConfig.getById(heroId)?.phyle === race;
  }
  /** Updates the list after heroes were added or removed. */
  refresh(): void {
    const { props = [], more } = this.choice;
    const heroes = this.choice.heroes();
    this.ids = this.picked.map(({ roleId }) => roleId);
    const shown = [...props, ...heroes.filter((role) => this.isShown(role))];
    this.list.extData = { isShowAdd: !!more };
    // players keep hundreds of heroes
    this.list.setVirtualData(more ? [...shown, null] : shown);
  }
  /** Why a hero couldn't be picked beside the present ones, even if nothing held him. */
  private objection(role: TPlayerRole): string | undefined {
    const { choice, picked } = this;
    return choice.objects?.(role, picked) ?? (this.count >= choice.most ? choice.full : undefined);
  }
  toggle(role: TPlayerRole): void {
    const { choice, picked } = this;
    const why = choice.refuses?.(role);
    const objection = this.objection(role);
    if (this.ids.includes(role.roleId)) {
      if (choice.keeps) return;
      this.pick(picked.filter(({ roleId }) => roleId !== role.roleId));
      choice.dropped?.(role);
    } else if (why && !choice.free) notices.roll(why);
    // nobody leaves his place for a choice that has no room for him
    else if (why && (role.isLock || !objection)) choice.free!(role, () => this.toggle(role));
    else if (objection) notices.roll(objection);
    else this.join([role], []);
  }
  private toggleProp(prop: ItemData): void {
    const rest = this.pickedProps.filter((each) => each !== prop);
    if (rest.length < this.pickedProps.length) this.pick(this.picked, rest);
    else this.join([], [prop]);
  }
  private join(roles: readonly TPlayerRole[], props: readonly ItemData[]): void {
    const { most, full } = this.choice;
    if (this.count < most) this.pick([...this.picked, ...roles], [...this.pickedProps, ...props]);
    else if (full) notices.roll(full);
    else if (most === 1) this.pick(roles, props);
  }
  /** Fills the free slots: first with props, then with heroes in the order of `heroes`. Returns how many heroes fit. */
  fill(fits: (role: TPlayerRole) => boolean = () => true): number {
    const { choice, picked, pickedProps } = this;
    const props = (choice.props ?? []).filter((prop) => !pickedProps.includes(prop));
    const taken = [...pickedProps, ...props.slice(0, choice.most - this.count)];
    // heroes whom the list doesn't show aren't taken behind the player's back
    const shown = choice.heroes().filter((role) => this.isShown(role));
    const fitting = shown.filter((role) => fits(role) && !choice.refuses?.(role));
    const free = fitting.filter((role) => !picked.includes(role));
    this.pick([...picked, ...free.slice(0, Math.max(0, choice.most - taken.length - picked.length))], taken);
    return fitting.length;
  }
  /** Those who stay picked while the list shows another race. */
  get unseen(): TPlayerRole[] {
    return this.picked.filter((role) => !this.isShown(role));
  }
  /** Lets go of those whom the list shows. */
  clear(): void {
    this.pick(this.unseen);
  }
  pick(picked: readonly TPlayerRole[], props = this.pickedProps): void {
    this.ids = picked.map(({ roleId }) => roleId);
    this.pickedProps = props;
    this.mark();
    this.choice.changed?.(picked);
  }
  /** Updates the marks after line-ups have changed. */
  mark(): void {
    for (const item of this.list.children as HeroItem1[]) this.markItem(item);
  }
  private markItem(item: HeroItem1): void {
    const { role, itemData } = item;
    item.select = role ? this.ids.includes(role.roleId) : !!itemData && this.pickedProps.includes(itemData);
    item.lock = !!role && !!this.choice.refuses?.(role);
  }
}
