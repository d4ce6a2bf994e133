/*
 * Shows how a realm ended, in a window that closes itself after a short stay. updateAll spreads
 * the closing message over the view: the won or lost page, the three top players and the two
 * reward lists, with the guild's level and experience taken from the guild cache. The cells here
 * each draw one entry of those lists. The outcome is also kept in a field, because the tip at the
 * bottom is put together separately, in updateTimeTip, which gets just the seconds.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { guildUpgradeTable } from '#core/tables/t_guild_upgrade';
import { Color } from '#core/values/Color';
import { StringUtil } from '#core/values/StringUtil';
import type { SGuildRealmCopyClose, SGuildRealmCopyRankNode } from '#protocol/guildbattle';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { ItemData } from '#rules/items/ItemData';
import { DressType } from '#rules/player/DressType';
import type {
  SecureAreaCopyCompleteView as Fields,
  SecureResultRewardCell as RewardFields,
  SecureAreaRankRoleCell as RoleFields,
} from '#ui/fields/SecureAreaCopy';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';
import { heroOfFace } from '#widgets/cells/showRank';

/**
 * Seconds the window stays open.
 */
const STAYS = 10;
/**
 * The message gives rewards as a map from item id to count. Object keys are strings, so each id is
 * turned back into a number: { 5: 2 } becomes a single ItemData for item 5 with the amount 2.
 */
const itemsOf = (counts: Record<number, number>): ItemData[] =>
  Object.entries(counts).map(([id, count]) => new ItemData(Number(id), count));

export class SecureResultRewardCell extends ListRenderer<ItemData, RewardFields> {
  override setData(item: ItemData): void {
    super.setData(item);
    this.view.baseItem.itemData = item;
  }
}

export class SecureAreaRankRoleCell extends ListRenderer<SGuildRealmCopyRankNode, RoleFields> {
  override setData(row: SGuildRealmCopyRankNode): void {
    super.setData(row);
    const { loader_avatarCard, txt_name, txt_damage, txt_combat } = this.view;
    const { name, combat, dressShows } = row.playerInfo;
    // the avatar may be given as a hero
    loader_avatarCard.url = HeroUtil.getPictureUrl(heroOfFace(dressShows) || (dressShows[DressType.Avatar] ?? 0));
    txt_name.text = name;
    txt_damage.text = StringUtil.formatNumber(row.hurt);
    txt_combat.text = StringUtil.formatNumber(combat);
  }
}

/** The result of a realm: whether its boss died, who dealt the most damage, and what the guild's warehouse got. */
export class SecureAreaCopyCompleteView extends BaseWindow<Fields> {
  private isWon = false;

  constructor() {
    super(PackNameEnum.SecureAreaCopy, 'SecureAreaCopyCompleteView');
  }
  override updateAll({ kill, rank3, fixedReward, randomReward }: SGuildRealmCopyClose): void {
    const { view } = this;
    // Without guild info both fall back to 0, so the window can still be drawn.
    const { level = 0, exp = 0 } = Cache.guild.myGuildInfo ?? {};
    view.c_state.selectedPage = kill ? 'won' : 'lost';
    view.loader_bg.url = kill ? '' : URLManager.getImgUrl('copyFailBg.png', PackNameEnum.SecureAreaCopy);
    view.txt_guildLevel.text = `${Lang.get('联盟等级')} Lv${level}`;
    view.bar_guildExp.max = guildUpgradeTable.get(level)?.exp ?? 0;
    view.bar_guildExp.value = exp;
    view.list_topThree.data = rank3;
    view.list_fixedRewards.data = itemsOf(fixedReward);
    view.list_randomRewards.data = itemsOf(randomReward);
    // updateTimeTip reads this, so it is set before the countdown starts.
    this.isWon = kill;
    this.closeIn(STAYS);
  }
  protected override updateTimeTip(seconds?: number): void {
    const closes = seconds === undefined ? '' : HtmlUtil.color(String(seconds), Color.Color_12) + Lang.get('秒后关闭');
    const gains = this.isWon ? Lang.get('联盟奖励已发放到联盟物流中心') : '';
    // The countdown goes in brackets just when there is something before it. A win with 8 seconds
    // left gives the guild's message and then the countdown in brackets, a loss gives the bare
    // countdown, and a win without seconds gives the bare message.
    this.view.txt_secondsUntilCloses.text = gains && closes ? `${gains}（${closes}）` : gains + closes;
  }
}
