/*
 * Draws the small cells of the realm screen: the boss's skills, the guild's rewards, the three
 * leading players and the chests for the boss's life. The first two show just what they are given.
 * The other two get a place or a stage and look up the rest in the secureArea cache, so they show
 * new state only when their data are set again. The chest also handles its own press.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { URLManager } from '#core/screens/URLManager';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { SkillInfo } from '#rules/heroes/SkillConfig';
import type { ItemData } from '#rules/items/ItemData';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  SecureAreaGuildRewardCell as GuildFields,
  SecureAreaRankCell as RankFields,
  SecureAreaBossSkillCell as SkillFields,
  BossBloodRewardCell as StageFields,
} from '#ui/fields/SecureAreaCopy';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { type UIMovieClip, UIMovieManager } from '#ui/parts/UIMovieClip';
import { ViewManager } from '#ui/ViewManager';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import type { Stage } from '../SecureAreaCopyCache';

export class SecureAreaBossSkillCell extends ListRenderer<number, SkillFields> {
  override setData(skill: number): void {
    super.setData(skill);
    this.view.skillItem.skillInfo = new SkillInfo(skill);
  }
}

/** An item for the guild's warehouse; some are marked as possible only. */
export class SecureAreaGuildRewardCell extends ListRenderer<{ item: ItemData; isRandom: boolean }, GuildFields> {
  override setData(data: { item: ItemData; isRandom: boolean }): void {
    super.setData(data);
    this.view.baseItem.itemData = data.item;
    this.view.rateTip.visible = data.isRandom;
  }
}

/** One of the three players with the most damage. */
export class SecureAreaRankCell extends ListRenderer<number, RankFields> {
  override setData(place: number): void {
    super.setData(place);
    const { loader_place, txt_name, txt_damage } = this.view;
    // Places begin at 1 and the ranking at index 0. With fewer than three players the row is
    // undefined; the cell then shows a placeholder name and no damage.
    const row = Cache.secureArea.guildRealmCopyLayerInfo?.rank[place - 1];
    loader_place.url = URLManager.getCommonRes(`第${place}`);
    txt_name.text = row?.playerInfo.name ?? Lang.get('虚位以待');
    txt_damage.text = row ? StringUtil.formatNumber(row.hurt) : '';
  }
}

/** The chest for a share of the boss's life: a press claims it, or shows its contents. */
export class BossBloodRewardCell extends ListRenderer<Stage, StageFields> {
  /**
   * Made the first time the chest is due and then kept, since the cell may be given other stages;
   * afterwards it is only shown or hidden.
   */
  private shine?: UIMovieClip;

  private type = 0;

  override initOptUI(): void {
    this.onClick(this, this.open);
  }
  override setData(stage: Stage, index?: number, length?: number, type?: unknown): void {
    super.setData(stage, index, length, type);
    // The realm, which SecureAreaCopyView puts in the list's extData. It is kept because open
    // needs it later.
    this.type = Number(type);
    const { secureArea } = Cache;
    const isDue = secureArea.isCanGetRateReward(this.type, stage);
    this.view.img_got.visible = secureArea.isClaimed(stage, this.type);
    if (isDue && !this.shine) {
      this.shine = UIMovieManager.get(PackNameEnum.MCGift, -79, -95);
      this.view.effect.addChild(this.shine);
    }
    // Runs also when the chest is not due, so that a cell used before for a due stage loses its
    // glow.
    if (this.shine) this.shine.visible = isDue;
    RedTipUtil.setCompRedTip(this, isDue, { x: 70, y: 20 });
  }
  private open(): void {
    const stage = this.getData();
    if (!stage) return;
    // Asked again at the press, because the state may have changed since the cell was drawn. If
    // nothing can be claimed, the contents open in a window placed by the cell's index: the third
    // chest, index 2, gives x = 20 + 80 * 2 = 180.
    if (Cache.secureArea.isCanGetRateReward(this.type, stage)) GameProxy.secureArea.getGuildRealmStageReward(stage.id);
    else
      ViewManager.showView(ModuleType.Arena, PanelType.ArenaCountRewardView, {
        x: 20 + 80 * this.itemIndex,
        y: 580,
        rewards: RewardUtil.parseConsumeToItemDatas(stage.rewards),
      });
  }
}
