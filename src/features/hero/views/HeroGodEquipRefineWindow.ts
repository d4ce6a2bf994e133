/*
 * Shows the refined attributes of one piece of god equipment beside the result of the last draw,
 * with the cost of the next one. The window holds a single piece; pack events look it up again by
 * its number and redraw everything from its extra data. Refining, saving and locking are only
 * requests, and the lists change when new data arrives. Rows get plain lines, and just those of
 * the present state can be locked.
 */
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { mechRefineCostTable } from '#core/tables/t_mech_refine_cost';
import { whenAnswered } from '#net/calls';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { AttrUtil } from '#rules/heroes/AttrUtil';
import { HeroGodEquipUtil } from '#rules/heroes/HeroGodEquipUtil';
import {
  FULL,
  isRefined,
  type Kind,
  LOCK_COST,
  lineInfo,
  lineText,
  lockedLines,
  type MechExtra,
} from '#rules/heroes/mechPieces';
import type { ItemData } from '#rules/items/ItemData';
import { MoneyUtil } from '#rules/items/MoneyUtil';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { HeroGodEquipRefineWindow as Fields, HeroGodEquipRefineItem as ItemFields } from '#ui/fields/Hero';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { REST } from '#ui/parts/secondTap';
import { BaseWindow } from '#ui/views/BaseWindow';
import { openHelp } from '#ui/views/help';
import type { GodSlot } from './HeroGodEquipReplaceWindow';

/** A refined attribute, as it is or as it would become; without a kind it isn't known yet. */
interface Line {
  star: number;
  line: number;
  kind?: Kind;
  /**
   * Compared with FULL for the maximum mark and divided by 100 for the bar.
   */
  strength: number;
  isLocked?: boolean;
  /**
   * Only set on lines of the present state; its presence also chooses the page with or without the
   * lock.
   */
  lock?: (kind: Kind) => void;
}
/**
 * Strength that separates two bar colours.
 */
const STEP = 2500;

export class HeroGodEquipRefineItem extends ListRenderer<Line, ItemFields> {
  override initOptUI(): void {
    const { btn_lock, progress } = this.view;
    // The bar runs to 100, which matches a strength of 10000.
    progress.max = 100;
    progress.getChild('title')!.visible = false;
    btn_lock.onClick(this, () => {
      const { kind, lock } = this.getData()!;
      whenAnswered(
        () => lock?.({ first: kind!.first, second: btn_lock.selected ? kind!.second : -1 }),
        () => this.showLock(),
      );
    });
  }
  override setData(data: Line): void {
    super.setData(data);
    const { view } = this;
    const { star, line, kind, strength, lock } = data;
    view.c_lock.selectedIndex = lock ? 0 : 1;
    view.progress.visible = !!kind;
    view.loader_icon.url = kind ? URLManager.getCommonRes(`attr_${kind.second}`) : '';
    // Without a kind there is no info, and the row falls back to question marks and an empty
    // value.
    const info = kind && lineInfo(star, line, kind, strength);
    view.txt_name.text = info?.name ?? '???';
    view.txt_percent.text = info ? lineText(info) : '';
    view.txt_max.text = kind && strength >= FULL ? '(max)' : '';
    // Rounded down and capped: 6240 fills 62, and 10500 still fills 100.
    view.progress.value = Math.min(100, Math.floor(strength / 100));
    // Keeps the colour from 1 to 5: 0 gives 1, 2500 gives 2, 6240 gives 3, and 10000 or more gives
    // 5.
    const colour = Math.max(1, Math.min(5, Math.floor(strength / STEP) + 1));
    view.progress.bar.url = URLManager.getPkgResUrl(PackNameEnum.Hero, `bar_${colour}`);
    this.showLock();
  }
  /**
   * Sets the button from the data, so a press that changed nothing there is undone on screen.
   */
  private showLock(): void {
    this.view.btn_lock.selected = !!this.getData()?.isLocked;
  }
}

/** Draws new refined attributes for a piece; the old ones stay until the player saves the result. */
export class HeroGodEquipRefineWindow extends BaseWindow<Fields> {
  private piece!: ItemData;

  constructor() {
    super(PackNameEnum.Hero, 'HeroGodEquipRefineWindow');
  }
  /**
   * Read from the piece at every use, so it follows whichever piece showPiece set last.
   */
  private get extra(): MechExtra {
    return this.piece.getItemExtInfo() as MechExtra;
  }
  private get owner(): number {
    return HeroGodEquipUtil.wearerOf(this.piece.uid);
  }
  override initOptUI(): void {
    const { btn_refine, btn_save, btn_desc } = this.view;
    // a second tap would replace a result that nobody has seen yet
    btn_refine.pause = REST;
    btn_refine.onClick(this, this.refine);
    btn_save.onClick(this, () => GameProxy.player.godEquipRefineSave(this.owner, this.piece.uid));
    btn_desc.onClick(this, () => openHelp(ModuleType.Hero, PanelType.HeroGodEquipRefineWindow));
  }
  override addListenerOnShow(): void {
    // Events may bring a new object for the same piece, so it is looked up by its number. If it
    // isn't found, the window keeps what it shows.
    const updateItemData = (): void => {
      const [found] = HeroGodEquipUtil.getSlotList([this.piece.uid]).values();
      if (found) this.showPiece(found[0]);
    };
    this.addAutoNetEvent(NetEventName.PackItemsUpdate, this, updateItemData);
    this.addAutoNetEvent(NetEventName.PackHeroGodEquipUpdate, this, updateItemData);
  }
  override updateAll({ role, itemData }: GodSlot): void {
    this.role = role;
    if (itemData) this.showPiece(itemData);
  }

  private showPiece(piece: ItemData): void {
    // Must come first, because the extra data, the owner and the costs are all read through this
    // field.
    this.piece = piece;
    const { view, extra } = this;
    // The defaults serve a piece without refined data: empty lists and a count of 0.
    const { stageAttr = {}, lastRefine, attrType, totalRefineCount = 0 } = extra;
    const [main] = AttrUtil.parseByAttributes(piece.attributes);
    view.item.itemData = piece;
    view.txt_name.text = piece.name;
    view.loader_icon.url = main ? URLManager.getCommonRes(`attr_${main.type}`) : '';
    view.txt_attr.text = main ? `${main.name}: ${main.attrValue}` : '';
    view.txt_num.text = Lang.get('该装备已洗练:{0}次', totalRefineCount);
    // Holds the lines as text keys, which is why they are compared with the key and not with its
    // number.
    const locked = lockedLines(extra);
    const star = piece.itemLevel;
    const now = Object.entries(stageAttr).map(
      ([key, { f, s }]): Line => ({
        star,
        line: Number(key),
        kind: f,
        strength: s,
        isLocked: locked.includes(key),
        lock: (kind) => GameProxy.player.godEquipLocked(this.owner, piece.uid, Number(key), kind),
      }),
    );
    // The result of a draw is stored as a change to each line. A strength of 3000 with -500 gives
    // 2500, and with -4000 it stops at 0. A line without a change has no kind, so its row shows
    // question marks.
    const next = now.map(({ line, strength }): Line => {
      const gain = lastRefine?.[line];
      const kind = gain === undefined ? undefined : attrType?.[line];
      // A gain of 0 is a known result, so the kind depends on undefined and not on the value being
      // empty.
      return { star, line, kind, strength: Math.max(0, strength + (gain ?? 0)) };
    });
    view.list_br.data = now;
    view.list_af.data = next;
    // Page 0 is used while a drawn result exists, page 1 otherwise.
    view.c_save.selectedIndex = lastRefine ? 0 : 1;
    if (lastRefine) this.updateFight(now, next);
    else view.txt_fight.text = '???';
    this.updateCost();
  }
  private updateCost(): void {
    const { view, costs } = this;
    const [coins, material] = costs;
    if (coins) view.costItem1.setData(coins);
    if (material) view.costItem2.setData(material);
    // Shows the price of the locks, which grows out of the number of locked lines and not of the
    // piece's level.
    view.txt_cost.text = String(this.diamonds);
  }
  private updateFight(now: Line[], next: Line[]): void {
    // Lines of unknown kind add nothing to the power.
    const powerOf = (lines: Line[]): number =>
      AttrUtil.getFight2(
        lines.flatMap(({ star, line, kind, strength }) => (kind ? lineInfo(star, line, kind, strength) : [])),
      );
    const power = powerOf(next);
    const gain = power - powerOf(now);
    // A negative number brings its own sign, so only the plus is added: 1150 after 1200 reads
    // 1150(-50), and no change reads (+0).
    this.view.txt_fight.text = `${power}(${gain >= 0 ? '+' : ''}${gain})`;
  }
  private get costs(): ItemData[] {
    // The cost depends on the item level of the piece. Coins come first and the material second,
    // and both updateCost and refine rely on that order.
    return RewardUtil.parseConsumeToItemDatas(mechRefineCostTable.get(this.piece.itemLevel)?.cost);
  }
  private get diamonds(): number {
    // A number of locks that the price table doesn't list costs nothing.
    return LOCK_COST[lockedLines(this.extra).length] ?? 0;
  }
  private refine(): void {
    // The checks run in order and the first that fails ends the attempt, so the player gets one
    // notice at most from here. The request goes out only after all have passed.
    const [coins, material] = this.costs;
    // nobody buys diamonds for a piece that takes no more
    if (isRefined(this.extra)) notices.roll(Lang.get('已达最大属性，无需继续洗炼'));
    else if (!MoneyUtil.checkDiamondEnough(this.diamonds)) return;
    else if (!RewardUtil.isEnoughItem(coins)) notices.roll(Lang.get('金币不足'));
    else if (!RewardUtil.isEnoughItem(material)) notices.roll(Lang.get('机械原核不足'));
    else GameProxy.player.godEquipRefine(this.owner, this.piece.uid);
  }
}
