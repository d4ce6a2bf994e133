/*
 * Takes god equipment apart in bulk. The first window keeps two tick lists, stars and grades,
 * gathers from the pack the pieces that match both and works out what they yield. The second
 * receives the uids and the amounts, shows them and sends the request. Neither tick list gives up
 * its last tick, so there is a star and a grade to match by.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { HeroGodEquipUtil } from '#rules/heroes/HeroGodEquipUtil';
import { MECH_MATERIAL, takenApart } from '#rules/heroes/mechPieces';
import { ItemData } from '#rules/items/ItemData';
import { ItemUtil } from '#rules/items/ItemUtil';
import { MoneyId } from '#rules/player/MoneyId';
import type {
  MechComposeWindow as Fields,
  MechComposeItem as ItemFields,
  MechComposeTips as TipsFields,
} from '#ui/fields/Pack';
import { ViewManager } from '#ui/ViewManager';
import { BaseWindow } from '#ui/views/BaseWindow';
import { GRADES } from '#widgets/cells/godCells';
import { TickRow, Ticks } from './ticks';

/**
 * The order matters, not the text: the place in this array becomes the key of the tick.
 */
const STARS = ['一星', '二星', '三星', '四星', '五星', '六星', '七星', '八星', '九星', '十星'];

export class MechComposeItem extends TickRow<string, ItemFields> {
  override setData(name: string, index?: number): void {
    // The index has to be passed on. The keys come from the position, and with TickRow's default
    // of 0 each row would show the tick of the first.
    super.setData(name, index);
    this.view.txt_name.text = Lang.get(name);
  }
}

/** Chooses by stars and grades which god equipment to take apart. */
export class MechComposeWindow extends BaseWindow<Fields> {
  private stars!: Ticks<number>;
  private grades!: Ticks<number>;
  constructor() {
    super(PackNameEnum.Pack, 'MechComposeWindow');
  }
  override initOptUI(): void {
    const { list_star, list_level, btn_compose, btn_cancel } = this.view;
    // Builds the test that Ticks runs when the last tick is about to go: it shows the notice and,
    // by returning false, keeps the tick.
    const refuse = (text: string) => (): boolean => {
      notices.roll(Lang.get(text));
      return false;
    };
    // Keys count from 1, so the row at index 0 stands for an itemLevel of 1.
    const place = (_: unknown, index: number): number => index + 1;
    this.stars = new Ticks(list_star, place, refuse('至少需要选择一种星级'));
    this.grades = new Ticks(list_level, place, refuse('至少需要选择一种品级'));
    // Filled after the Ticks are made, because the rows ask the list's extData whether they are
    // ticked.
    list_star.data = STARS;
    list_level.data = GRADES;
    btn_cancel.onClick(this, () => this.close());
    btn_compose.onClick(this, this.choose);
  }
  override updateAll(): void {
    this.stars.reset(1);
    this.grades.reset(1);
  }
  private choose(): void {
    // Both lists must match. The stage counts from 0 but the grade keys from 1, hence the + 1:
    // stage 2 belongs to the third row, and a piece without a stage counts as the first grade.
    const pieces = Cache.pack.itemPack.getItemsByFun(
      (item) =>
        ItemUtil.isGodEquip(item) &&
        this.stars.chosen.has(item.itemLevel) &&
        this.grades.chosen.has(Number(item.getItemExtInfo().stage ?? 0) + 1),
    );
    if (!pieces.length) {
      notices.roll(Lang.get('当前没有选中可以分解的机甲'));
      return;
    }
    const yields = takenApart(
      pieces.map((piece) => ({ id: piece.id, refines: Number(piece.getItemExtInfo().totalRefineCount ?? 0) })),
    );
    // Gives 0 for anything that the pieces do not yield.
    const countOf = (wanted: number): number => yields.find(({ id }) => id === wanted)?.count ?? 0;
    const uids = pieces.map(({ uid }) => uid);
    ViewManager.showView(ModuleType.Pack, PanelType.MechComposeTips, [
      uids,
      countOf(MECH_MATERIAL),
      countOf(MoneyId.coin),
    ]);
  }
}

/**
 * What the first window hands over, by position, so both sides must keep the same order: the uids,
 * the amount of MECH_MATERIAL and the coins.
 */
export type MechYield = [uids: number[], material: number, coins: number];
export class MechComposeTips extends BaseWindow<TipsFields> {
  private uids: number[] = [];
  constructor() {
    super(PackNameEnum.Pack, 'MechComposeTips');
  }
  override initOptUI(): void {
    this.view.btn_cancel.onClick(this, () => this.close());
    this.view.btn_compose.onClick(this, () => {
      // Nothing waits for the reply: both windows close as soon as the request is sent.
      GameProxy.player.godEquipCompose(this.uids);
      this.close();
      ViewManager.hideView(ModuleType.Pack, PanelType.MechComposeWindow);
    });
  }
  override updateAll([uids, material, coins]: MechYield): void {
    this.uids = uids;
    this.view.txt_desc.text = Lang.get(
      "本次一共分解<font color='#ff8610'>{0}</font>件机甲，可获得以下资源(已包含返还的60%的洗练消耗)，是否确定分解？",
      uids.length,
    );
    // Counts the pieces for which the second element of the result is set; with none the line
    // stays empty.
    const planned = uids.filter((uid) => HeroGodEquipUtil.checkSlotName(uid)[1]).length;
    this.view.txt_plans.text = planned ? Lang.get('其中{0}件在已保存的方案中', planned) : '';
    const yields = [new ItemData(MECH_MATERIAL, material)];
    // Coins are listed only if there are some, while the material has its cell even at 0.
    if (coins) yields.push(new ItemData(MoneyId.coin, coins));
    this.view.list.data = yields;
  }
}
