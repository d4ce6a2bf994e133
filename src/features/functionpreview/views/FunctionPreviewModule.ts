/*
 * Shows the preview rows in a list, with a button on each item for claiming its reward. Order and
 * state come from the cache; the items keep no state of their own. A claim goes out through
 * GameProxy, and the list is built again when FunctionPreviewInfo or a new player level is
 * announced.
 */
import { Cache } from '#core/cache/Cache';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { FeaturePreviewRow } from '#core/tables/t_feature_preview';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { RewardUtil } from '#rules/items/RewardUtil';
import type { FunctionPreviewItem as CellFields, Main } from '#ui/fields/FunctionPreview';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseModule } from '#ui/views/BaseModule';

const pictureOf = (name: string): string => URLManager.getImgUrl(`${name}.png`, PackNameEnum.FunctionPreview);

/** A feature with its description and the reward for unlocking it. */
export class FunctionPreviewItem extends ListRenderer<FeaturePreviewRow, CellFields> {
  override initOptUI(): void {
    // The row is read at the press and not when the handler is set, since an item can be given
    // another row by setData.
    this.view.btn_claim.onClick(this, () => GameProxy.functionPreview.getReward(this.getData()!.id));
  }
  override setData(row: FeaturePreviewRow): void {
    super.setData(row);
    const { view } = this;
    // The pictures are found by the row's id: id 3 needs itemBg3.png, heroImg3.png and
    // itemTitle3.png in the package.
    view.loader_bg.url = pictureOf(`itemBg${row.id}`);
    view.loader_hero.url = pictureOf(`heroImg${row.id}`);
    view.loader_itemTitle.url = pictureOf(`itemTitle${row.id}`);
    view.txt_unlock.text = row.unlockText;
    view.txt_desc.text = row.desc;
    view.list_rewardItems.data = RewardUtil.parseConsumeToItemDatas(row.rewards);
    // The state's own name selects the page, so the PreviewState strings and the page names of
    // c_lock must stay the same.
    view.c_lock.selectedPage = Cache.functionPreview.getRewardState(row);
  }
}

/** The features that will open later in the game. */
export class FunctionPreviewModule extends BaseModule<Main> {
  constructor() {
    super(ModuleType.FunctionPreview, PackNameEnum.FunctionPreview);
  }
  override initOptUI(): void {
    this.loadBg('moduleBg.jpg', 'loader_bg', PackNameEnum.Common);
  }
  override addListenerOnShow(): void {
    this.addAutoNetEvent(NetEventName.FunctionPreviewInfo, this, this.updateAll);
    this.addAutoNetEvent(NetEventName.PlayerLevelUpdate, this, this.updateAll);
  }
  override updateAll(): void {
    this.view.list_preview.setVirtualData(Cache.functionPreview.getListData());
  }
}
