/*
 * Lists the skins on sale as buttons and displays the selected one with its model, price, rewards
 * and whether it is already owned. Opening the tab turns the skin ids of the cached shop info into
 * table rows, and the selected row is then the single source for display, purchase and trial. A
 * trial leaves the skin's id in the cache, where the next opening picks it up to select the same
 * skin again. News about the shop while the tab is open only refreshes the owned state.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { copyTable } from '#core/tables/t_copy';
import { heroTable } from '#core/tables/t_hero';
import { type SkinShopRow, skinShopTable } from '#core/tables/t_skin_shop';
import { DateUtil } from '#core/time/DateUtil';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { EFightAttribute } from '#rules/heroes/AttrInfo';
import { SKIN_BONUSES, SKIN_TRIAL } from '#rules/heroes/skins';
import { RewardUtil } from '#rules/items/RewardUtil';
import { YUAN } from '#rules/recharge/PayType';
import type {
  LimitSkinShopAttr as AttributeFields,
  LimitSkinShopListBtn as ButtonFields,
  LimitSkinShopView as Fields,
} from '#ui/fields/LimitActivitie';
import { countDown } from '#ui/parts/countDown';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ask } from '#ui/views/ask';
import { BaseTabView } from '#ui/views/BaseTabView';

const TRIAL_MAP = 203;
const picture = (name: string): string => URLManager.getImgUrl(name, PackNameEnum.LimitActivitie);

/** Every second button stands lower, by so much. */
const LOWER = 50;

export class LimitSkinShopListBtn extends ListRenderer<SkinShopRow, ButtonFields> {
  override setData(row: SkinShopRow, index = 0): void {
    super.setData(row);
    if (!row) return;
    this.icon = URLManager.getIconHeroUrl(row.look);
    // The index counts from 0, so buttons 0, 2 and 4 stay at 0 while 1, 3 and 5 move down to 50.
    // Both cases assign y, so a cell that gets another index doesn't keep its old offset.
    this.view.card.y = index % 2 ? LOWER : 0;
  }
}

export class LimitSkinShopAttr extends ListRenderer<readonly [code: number, percent: number], AttributeFields> {
  override setData(bonus: readonly [code: number, percent: number]): void {
    super.setData(bonus);
    const [code, percent] = bonus;
    this.view.loader_attr.url = URLManager.getCommonRes(`attr_${code}`);
    // Indexing the enum with the number gives the member's name, which serves as the language key.
    // A percent of 10 is appended as a coloured "+10%".
    this.view.txt_attributeBonus.text =
      Lang.get(EFightAttribute[code]) + HtmlUtil.color(`+${percent}%`, Color.Color_12);
  }
}

/** Sells skins for heroes while the activity runs. Each can be tried in a battle. */
export class LimitSkinShopView extends BaseTabView<Fields> {
  /**
   * Undefined while no button is selected, so whoever reads it has to check first.
   */
  private get skin(): SkinShopRow | undefined {
    return this.view.tabBtnList.selectedData as SkinShopRow | undefined;
  }
  override initOptUI(): void {
    const { view } = this;
    view.bgImg.url = picture('skinShopBg.jpg');
    view.bg2Img.url = picture('skinBg2.png');
    view.tranImg.url = picture('skin/skinHeroTran1.png');
    view.nameImg.url = picture('skin/SkinHeroName1.png');
    view.attrList.data = SKIN_BONUSES;
    view.tabBtnList.on('clickItem', this, this.showSkin);
    view.buyBtn.onClick(this, this.buy);
    view.reviewBtn.onClick(this, () => {
      // The fallback covers a missing table row as well as a mapId of 0.
      const map = copyTable.get(SKIN_TRIAL)?.mapId || TRIAL_MAP;
      Cache.skinShop.tried = this.skin?.id;
      if (this.skin) Cache.copy.enterCopyByGroup(SKIN_TRIAL, map, { id: this.skin.id }, { showFormat: false });
    });
  }
  /** Asks first whoever lacks the hero: he couldn't see what he has paid for. */
  private buy(): void {
    const { skin } = this;
    if (!skin) return;
    // Keeps the skin chosen at the press: if the selection changes while the question is open,
    // confirming still buys this one.
    const buy = (): void => GameProxy.skinShop.buySkin(skin.id);
    if (Cache.player.getRoleByHeroId(skin.heroId)) buy();
    else ask(Lang.get('你还没有{0}，皮肤会等着它。仍要获得吗？', heroTable.get(skin.heroId)?.name ?? ''), buy);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.SkinShopInfo, this, this.showState);
  }
  override updateAll(): void {
    const { view } = this;
    const info = Cache.skinShop.skinShopInfo;
    if (!info) {
      notices.roll(Lang.get('未查询到活动数据'));
      return;
    }
    // Object keys are strings, hence the conversion. The keys name the skins on offer, owned or
    // not; the values tell which are owned.
    const skins = skinShopTable.pick(Object.keys(info.skinInfo).map(Number));
    view.tabBtnList.data = skins;
    // after a trial the button would sell another skin
    const tried = skins.findIndex(({ id }) => id === Cache.skinShop.tried);
    // findIndex gives -1 if nothing was tried or the tried skin is no longer offered; the first
    // button is selected then.
    view.tabBtnList.selectedIndex = Math.max(0, tried);
    // Forgotten once used, otherwise later openings would keep returning to that skin.
    Cache.skinShop.tried = undefined;
    // A closeDate of 0 means no deadline: the text is hidden and no countdown starts.
    view.timerText.visible = info.closeDate > 0;
    if (info.closeDate)
      countDown(view.timerText, info.closeDate, (left) => {
        view.timerText.title = DateUtil.formatTime7(left);
      });
  }
  private showSkin(): void {
    const { view, skin } = this;
    if (!skin) return;
    view.skinModel.role = { heroId: skin.heroId, skinId: skin.id };
    view.nameTxt.text = skin.name;
    view.buyBtn.title = `¥${skin.price / YUAN}`;
    view.itemList.data = RewardUtil.parseConsumeToItemDatas(skin.rewards);
    this.showState();
  }
  /**
   * Runs for a newly shown skin and on each shop info, so a completed purchase changes the page
   * without reopening the tab.
   */
  private showState(): void {
    const isOwned = !!this.skin && Cache.skinShop.skinShopInfo?.skinInfo[this.skin.id];
    this.view.c_isSellOut.selectedPage = isOwned ? 'bought' : 'onSale';
  }
}
