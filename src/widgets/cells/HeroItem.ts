/*
 * Cells that show heroes in lists, slots and on cards. `HeroItem` draws the face, and the other
 * classes hold one in their view and pass data on to it. Inside the face, data flows from `role`
 * to `hero` to the setters for race, level and stars, and each step may overwrite what an earlier
 * one drew, so their order matters. Lists reuse cells, which is why filling one also has to undo
 * traces of its former content.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { HeroRow } from '#core/tables/t_hero';
import type { TitleType } from '#engine/interface/GProgressBar';
import { TPlayerRole } from '#protocol/playerrows';
import { HeroConfig } from '#rules/heroes/HeroConfig';
import { HeroItemData, type HeroItemLabel } from '#rules/heroes/HeroItemData';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { ItemData } from '#rules/items/ItemData';
import type {
  HeroContainertem as ContainerFields,
  HeroItem as Fields,
  HeroItem1 as Fields1,
  HeroItem2 as Fields2,
} from '#ui/fields/Common';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { type UIMovieClip, UIMovieManager } from '#ui/parts/UIMovieClip';
import { lookOf } from './lookOf';

/**
 * A bare number is looked up as an id in `HeroConfig`.
 */
type Shown = TPlayerRole | HeroRow | number;
interface AddOption {
  isShowAdd?: boolean;
}

/** A hero's face: race, level, stars. */
export class HeroItem extends ListRenderer<Shown | null, Fields> {
  /**
   * Set while the face shows a player's own hero; the `hero` setter then takes the skin from it
   * and leaves level and stars alone.
   */
  private held?: TPlayerRole;
  private row?: HeroRow;

  override setData(data: Shown | null, _index?: number, _length?: number, options?: AddOption): void {
    super.setData(data);
    this.isShowAdd = !data && !!options?.isShowAdd;
    if (!data) this.clear();
    else if (data instanceof TPlayerRole) this.role = data;
    else {
      // Must go before `hero` is set, or the new hero would get the skin of the former role and
      // miss its own level and stars.
      this.held = undefined;
      this.hero = typeof data === 'object' ? data : HeroConfig.getById(Number(data));
    }
  }

  private clear(): void {
    const { loader_icon, loader_bg } = this.view;
    this.held = undefined;
    this.row = undefined;
    loader_icon.url = '';
    this.phyle = 0;
    this.level = 0;
    this.star = 0;
    // Comes after `star`, whose setter has just chosen a background for 0 stars.
    loader_bg.url = '';
  }
  get role(): TPlayerRole | undefined {
    return this.held;
  }
  /**
   * Undefined only forgets the role and leaves the drawn face as it is; `setData(null)` empties
   * it.
   */
  set role(role: TPlayerRole | undefined) {
    this.held = role;
    if (!role) return;
    // `held` is already set here, so the `hero` setter finds the skin and doesn't put in the
    // table's values. Level and stars of the role follow.
    this.hero = HeroConfig.getById(role.heroId);
    this.level = role.level;
    this.star = role.star;
  }
  get hero(): HeroRow | undefined {
    return this.row;
  }
  set hero(hero: HeroRow | undefined) {
    this.row = hero;
    if (!hero) return;
    this.view.loader_icon.url = HeroUtil.getIconUrlByHeroId(hero.id, this.held?.skinId);
    this.phyle = hero.phyle;
    // A hero from the table belongs to nobody, so it shows its first stars and level 1.
    if (!this.held) {
      this.star = hero.star;
      this.level = 1;
    }
    // Lifts the grey of a former hero. Whoever wants a grey face has to set it after the hero.
    this.setGrayedIcon(false);
    this.setGrayedStarList(false);
  }
  /** Shows a foe with a face of its own. */
  set monster(id: number) {
    this.view.loader_icon.url = lookOf(id).icon;
    this.phyle = 0;
  }
  /**
   * Also picks the background, which depends on the stars.
   */
  set star(star: number) {
    this.view.starList.star = star;
    this.view.loader_bg.url = HeroUtil.getBgUrl(star);
  }
  set level(level: number) {
    this.view.txt_level.text = level > 0 ? String(level) : '';
  }
  set phyle(phyle: number) {
    this.view.loader_phyle.url = phyle > 0 ? HeroUtil.getPhyleIconUrl(phyle, true) : '';
  }
  set label(label: HeroItemLabel) {
    this.view.c_label.selectedIndex = label;
  }
  set heroItemData(data: HeroItemData) {
    this.role = data.role;
    this.label = data.label;
    // Has to follow `role`, since setting a hero takes the grey away. A progress of 0 makes the
    // icon grey.
    if (data.isGrayOnZero) this.setGrayedIcon(!data.progress);
  }
  set isShowPhyle(shown: boolean) {
    this.view.loader_phyle.visible = shown;
  }
  set isShowLevel(shown: boolean) {
    this.view.txt_level.visible = shown;
  }
  set isShowAdd(shown: boolean) {
    this.view.c_add.selectedIndex = shown ? 1 : 0;
  }
  setGrayedIcon(grey: boolean): void {
    this.view.loader_icon.grayed = grey;
  }
  setGrayedStarList(grey: boolean): void {
    this.view.c_starGray.selectedIndex = grey ? 1 : 0;
  }
}

const SPARKLE = 164;
interface CardOptions {
  isShowBar?: boolean;
  /** What the bar says of itself; nothing unless told. */
  titleType?: TitleType;
  /**
   * Asked at each fill; its answer decides whether the card is marked as selected.
   */
  selectHandler?: (data?: HeroItemData) => boolean;
}

/** A hero's card with name and life bar. */
export class HeroItem2 extends ListRenderer<TPlayerRole | HeroItemData, Fields2> {
  heroItemData?: HeroItemData;
  private sparkle?: UIMovieClip;

  private get face(): HeroItem {
    return this.view.heroItem;
  }
  override initOptUI(): void {
    this.view.progressBar.titleType = 'none';
  }
  override setData(
    data: TPlayerRole | HeroItemData,
    _index?: number,
    _length?: number,
    options: CardOptions = {},
  ): void {
    super.setData(data);
    const { progressBar, txt_name, c_bar, c_select, c_support } = this.view;
    // A plain role is wrapped, so that the rest handles one kind of data.
    const item = data instanceof HeroItemData ? data : new HeroItemData(data);
    this.heroItemData = item;
    this.face.heroItemData = item;
    txt_name.text = item.hero?.name ?? '';
    if (options.titleType) progressBar.titleType = options.titleType;
    progressBar.max = item.max;
    progressBar.value = item.value;
    c_support.selectedIndex = item.isSupport ? 1 : 0;
    this.shine(item.isSupport);
    // Without the option the page stays as it was, also in a reused card.
    if (options.isShowBar !== undefined) c_bar.selectedIndex = options.isShowBar ? 1 : 0;
    if (options.selectHandler) c_select.selectedIndex = options.selectHandler(item) ? 1 : 0;
  }
  get roleId(): number {
    return this.heroItemData?.roleId ?? 0;
  }
  /** The light behind a hero who is lent by the story. */
  private shine(isLent: boolean): void {
    // The presence of `sparkle` is the state: a refill with the same answer leaves the running
    // clip untouched.
    if (isLent === !!this.sparkle) return;
    this.sparkle?.stop(true);
    this.sparkle = isLent ? UIMovieManager.get(PackNameEnum.MCItem, null, null, 1, 1, 'MCItem5_1') : undefined;
    if (!this.sparkle) return;
    const { face } = this;
    // Centres the clip of 164 on the face: at x 10 and width 100 it goes to 10 + (100 - 164) / 2 =
    // -22, so it juts out on both sides.
    this.sparkle.setXY(face.x + (face.width - SPARKLE) / 2, face.y + (face.height - SPARKLE) / 2);
    // Taking the face's own index moves the face one up, so the light lies behind it.
    this.addChildAt(this.sparkle, this.getChildIndex(face));
  }
}

/** A hero or an item with its name, in a list from which the player picks. */
export class HeroItem1 extends ListRenderer<Shown | ItemData | null, Fields1> {
  private get face(): HeroItem {
    return this.view.heroItem;
  }
  override setData(data: Shown | ItemData | null, index?: number, length?: number, options?: AddOption): void {
    super.setData(data);
    const { baseItem, c_type, txt_name } = this.view;
    const item = data instanceof ItemData ? data : null;
    // For an item the face gets null and is cleared, so `role` and `hero` are undefined and `uid`
    // can't name a former hero.
    this.face.setData(item ? null : (data as Shown | null), index, length, options);
    txt_name.text = item ? item.getName(false, true) : Lang.get(this.face.hero?.name);
    this.showName();
    this.isShowAdd = !data && !!options?.isShowAdd;
    // Each fill sets the mark back to the cell's own `selected`, so a mark from elsewhere has to
    // be set after the fill.
    this.select = this.selected;
    // this look has no place for items
    if (!c_type) return;
    c_type.selectedIndex = item ? 1 : 0;
    // a press picks it
    baseItem.enableToolTip = false;
    baseItem.itemData = item;
  }

  get role(): TPlayerRole | undefined {
    return this.face.role;
  }
  get hero(): HeroRow | undefined {
    return this.face.hero;
  }
  get itemData(): ItemData | undefined {
    const data = this.getData();
    return data instanceof ItemData ? data : undefined;
  }
  /**
   * Takes the first that exists of item uid, role id and hero id; an empty cell has 0. The ids
   * come from different sets, so compare them only among cells of one kind.
   */
  get uid(): number {
    return this.itemData?.uid ?? this.role?.roleId ?? this.hero?.id ?? 0;
  }
  get select(): boolean {
    return this.view.c_select.selectedIndex === 1;
  }
  set select(selected: boolean) {
    this.view.c_select.selectedIndex = selected ? 1 : 0;
  }
  get lock(): boolean {
    return this.view.c_lock.selectedIndex === 1;
  }
  set lock(locked: boolean) {
    this.view.c_lock.selectedIndex = locked ? 1 : 0;
  }
  get isShowAdd(): boolean {
    return this.view.c_add.selectedIndex === 1;
  }
  set isShowAdd(shown: boolean) {
    this.view.c_add.selectedIndex = shown ? 1 : 0;
    // The face has an add sign of its own, which must agree with this one.
    this.face.isShowAdd = shown;
  }
  set level(level: number) {
    this.face.level = level;
  }
  set star(star: number) {
    this.face.star = star;
  }
  set nameColor(color: string) {
    this.view.txt_name.color = color;
  }
  showName(shown = true): void {
    this.view.txt_name.visible = shown;
  }
  setGrayedIcon(grey: boolean): void {
    this.face.setGrayedIcon(grey);
  }
  setGrayedStarList(grey: boolean): void {
    this.face.setGrayedStarList(grey);
  }
}
/** The same on a card. */
export class HeroItem3 extends HeroItem1 {}

/** A slot that may hold a hero. */
export class HeroContainertem extends ListRenderer<TPlayerRole | null, ContainerFields> {
  override initOptUI(): void {
    // A slot counts as open until its owner says otherwise.
    this.isOpen = true;
  }
  override setData(role: TPlayerRole | null): void {
    super.setData(role);
    // An empty slot keeps the former face in its view; only the page of `c_role` changes.
    if (role) this.view.heroItem.setData(role, 0);
    this.view.c_role.selectedIndex = role ? 1 : 0;
  }
  set isOpen(open: boolean) {
    this.view.c_open.selectedIndex = open ? 1 : 0;
  }
}
