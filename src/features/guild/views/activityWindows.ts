/*
 * Shows what the player's guild activity level brings: a window with the gift of each level, and a
 * window for choosing a halo. Both compare the levels they list with ownLevel, while the claimed
 * gifts and the worn halo come from Cache.guild. Halos are numbered from 1 and list positions from
 * 0, so the code converts between them in several places; 0 stands for no choice.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type GuildActivityRow, guildActivityTable } from '#core/tables/t_guild_activity';
import { Color } from '#core/values/Color';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { HALO_LEVELS } from '#rules/guild/guildWork';
import { RewardUtil } from '#rules/items/RewardUtil';
import type {
  GuildActivationGiftCell as GiftFields,
  GuildActivationGiftView as GiftsFields,
  GuildHaloCell as HaloFields,
  GuildChoiceHalo as HalosFields,
} from '#ui/fields/Guild';
import { ListAnimation } from '#ui/parts/GList';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { haloPicture } from './GuildActivationView';

/**
 * Without guild info the level counts as 0.
 */
const ownLevel = (): number => Cache.guild.myGuildInfo?.playerActivityLevel ?? 0;

/**
 * Shows the gift of one level and whether it was claimed, can be claimed or is still out of reach.
 * Claimed is tested first, because a claimed level is normally also a reached one.
 */
export class GuildActivationGiftCell extends ListRenderer<GuildActivityRow, GiftFields> {
  override setData(row: GuildActivityRow): void {
    super.setData(row);
    if (!row) return;
    const { txt_title, txt_tip, list_item } = this.view;
    const { level, gift } = row;
    txt_title.text = Lang.get('活跃奖励（第{0}级）', level);
    list_item.data = RewardUtil.parseConsumeToItemDatas(gift);
    if (level <= Cache.guild.activationGiftMaxGetLv) txt_tip.text = Lang.get('已领取');
    else if (level <= ownLevel()) txt_tip.text = HtmlUtil.color(Lang.get('可领取'), Color.Color_12);
    else {
      // The number of levels still to go: for a gift of level 5 and an own level of 3 it says 2.
      const missing = HtmlUtil.color(Lang.get('{0}级', level - ownLevel()), Color.Color_12);
      txt_tip.text = Lang.get('再升') + missing + Lang.get('后领取');
    }
  }
}

/** The rewards of each level of activity. */
export class GuildActivationGiftView extends BaseWindow<GiftsFields> {
  constructor() {
    super(PackNameEnum.Guild, 'GuildActivationGiftView');
  }
  override initOptUI(): void {
    this.view.list_type.data = [{ text: Lang.get('活跃奖励') }];
    this.view.list_reward.animateType = ListAnimation.FadeIn;
    this.view.list_reward.animateAlphaOneByOneShowDelayTime = 90;
  }
  override updateAll(): void {
    const { list_type, list_reward, c_reward } = this.view;
    // Sorts a copy, so the order inside the table stays as it is, and leaves out the row with the
    // lowest level.
    const [, ...rows] = guildActivityTable.all().toSorted((a, b) => a.level - b.level);
    list_type.setSelectedIndex(0);
    c_reward.selectedIndex = 1;
    list_reward.setVirtualData(rows);
    list_reward.scrollToView(0);
    list_reward.doAnimateShow();
  }
}

/** A halo with the level that it needs. */
export class GuildHaloCell extends ListRenderer<number, HaloFields> {
  /**
   * The position in the list decides which halo this is: index 0 is halo 1. A halo that isn't open
   * yet is shown as locked before it is checked whether it is worn.
   */
  override setData(needed: number, index = 0): void {
    super.setData(needed);
    const { loader_halo, txt_state, c_gray } = this.view;
    const isWorn = Cache.guild.myHaloIndex === index + 1;
    const isOpen = ownLevel() >= needed;
    loader_halo.url = haloPicture(index + 1);
    c_gray.selectedPage = !isOpen ? 'all' : isWorn ? 'half' : 'null';
    if (!isOpen) txt_state.text = HtmlUtil.color(Lang.get('{0}级激活', needed), Color.Color_16);
    else if (isWorn) txt_state.text = HtmlUtil.color(Lang.get('幻化中'), Color.Color_12);
    else txt_state.text = HtmlUtil.color(Lang.get('已激活'), Color.Color_15);
  }
  /**
   * Set by the window's light method; it marks the choice, not the halo that is worn.
   */
  set isLit(lit: boolean) {
    this.view.c_highLight.selectedPage = lit ? 'yes' : 'no';
  }
}

/** Chooses the halo that the player wears. */
export class GuildChoiceHalo extends BaseWindow<HalosFields> {
  /**
   * The number of the halo picked in this window, from 1 on; 0 means none. It isn't sent before
   * the change button is pressed.
   */
  private chosen = 0;

  constructor() {
    super(PackNameEnum.Guild, 'GuildChoiceHalo');
  }
  override initOptUI(): void {
    const { itemList, changeBtn, closeBtn } = this.view;
    itemList.animateType = ListAnimation.ScaleIn;
    itemList.data = HALO_LEVELS;
    itemList.on('clickItem', this, () => this.choose(itemList.selectedIndex + 1));
    closeBtn.onClick(this, () => this.close());
    changeBtn.onClick(this, this.change);
  }
  override addListenerOnShow(): void {
    // The redraw renews the state texts after the worn halo has changed, without resetting the
    // choice.
    this.addAutoNetEvent(NetEventName.GuildChoiceHaloUpdate, this, () => this.view.itemList.redraw());
  }
  override updateAll(): void {
    this.view.itemList.redraw();
    // Each opening starts without a choice, so one left from the last time can't be sent by
    // mistake.
    this.light(0);
    this.view.itemList.doAnimateShow();
  }
  private light(halo: number): void {
    this.chosen = halo;
    // Relies on the children standing in the order of HALO_LEVELS, as the position gives the
    // halo's number.
    for (const [i, cell] of (this.view.itemList.children as GuildHaloCell[]).entries()) cell.isLit = i + 1 === halo;
  }
  /**
   * Pressing a locked halo only tells the level it needs; the earlier choice stays lit.
   */
  private choose(halo: number): void {
    const needed = HALO_LEVELS[halo - 1]!;
    if (ownLevel() >= needed) this.light(halo);
    else notices.roll(Lang.get('联盟活跃等级达到{0}级激活', needed));
  }
  /**
   * Sends the choice only if there is one and it differs from the halo already worn.
   */
  private change(): void {
    if (!this.chosen) notices.roll(Lang.get('请先选择光环'));
    else if (this.chosen === Cache.guild.myHaloIndex) notices.roll(Lang.get('不能选择正在幻化中的光环'));
    else GameProxy.guild.setHaloIndex(this.chosen);
  }
}
