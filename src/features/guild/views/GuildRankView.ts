/*
 * Shows the ranking of guilds in three places: a banner for the best three, the full list, and a
 * row for the player's own guild. `updateAll` requests the ranking and `showList` fills all three
 * from the one reply. The records have general field names: here `property1` is the guild's name,
 * `property2` its leader, `property3` its member count, `value` its level and `value2` its combat
 * strength.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import type { SToplist, TToplist } from '#protocol/toplist';
import { GuildUtil } from '#rules/guild/GuildUtil';
import type {
  GuildRankBannerItem as BannerFields,
  GuildRankCell as CellFields,
  GuildRankViewUI as Fields,
} from '#ui/fields/Guild';
import { ListAnimation } from '#ui/parts/GList';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

const GUILDS = 6;
const BEST = 3;

export class GuildRankBannerItem extends ListRenderer<TToplist, BannerFields> {
  override setData(row: TToplist): void {
    super.setData(row);
    const { guildNameTxt, rankLoader, guildIcon, is1st } = this.view;
    guildNameTxt.text = row.property1;
    rankLoader.url = URLManager.getPkgResUrl(PackNameEnum.Guild, `${row.rank}ST`);
    guildIcon.url = GuildUtil.getGuildLevelImgUrl(row.value);
    is1st.selectedPage = String(row.rank === 1);
  }
}

export class GuildRankCell extends ListRenderer<TToplist, CellFields> {
  override setData(row: TToplist): void {
    super.setData(row);
    if (!row) return;
    const { view } = this;
    this.showPlace(row.rank);
    view.guildTxt.text = row.property1;
    view.guildOwnerTxt.setVar('name', row.property2);
    view.lvTxt.text = String(row.value);
    view.combatTxt.text = StringUtil.formatNumber(row.value2);
    // The capacity isn't in the record, so it is worked out from that guild's level.
    view.memberTxt.text = `${row.property3}/${Cache.guild.getMaxMemberNum(row.value)}`;
  }
  /**
   * Used for ranked rows and for the player's own, where 0 means unranked. Rank 3 gets a picture,
   * rank 4 just its number, and 0 the text for unranked in a smaller font; the picture is cleared
   * otherwise, as the cell may have shown a better place.
   */
  private showPlace(rank: number): void {
    const { isBigThree, rankLoader, rankTxt } = this.view;
    const isBest = rank > 0 && rank <= BEST;
    isBigThree.selectedPage = String(isBest);
    rankLoader.url = isBest ? URLManager.getCommonRes(`第${rank}`) : '';
    rankTxt.text = rank ? String(rank) : Lang.get('未上榜');
    rankTxt.fontSize = rank ? 30 : 19;
  }
  /** Shows the player's guild; `row` is missing if it isn't in the ranking. */
  showOwn(row?: TToplist): void {
    const own = Cache.guild.myGuildInfo;
    if (!own) return;
    const { view } = this;
    this.visible = true;
    // A missing row becomes rank 0, which `showPlace` shows as unranked. The other texts come from
    // the guild info, so the row is complete either way.
    this.showPlace(row?.rank ?? 0);
    view.combatTxt.text = StringUtil.formatNumber(row?.value2 ?? own.totalCombat);
    view.guildTxt.text = own.guildName;
    view.guildOwnerTxt.setVar('name', own.leaderName);
    view.lvTxt.text = String(own.level);
    view.memberTxt.text = `${own.curMemberNum}/${own.maxMemberNum}`;
  }
}

/** The ranking of the server's guilds by level. */
export class GuildRankView extends BaseWindow<Fields> {
  constructor() {
    super(PackNameEnum.Guild, 'GuildRankViewUI');
  }
  override initOptUI(): void {
    this.view.list_guilds.animateType = ListAnimation.FadeIn;
    this.view.list_guilds.animateAlphaOneByOneShowDelayTime = 90;
  }
  override updateAll(): void {
    GameProxy.toplist.getTopList(GUILDS, this, this.showList);
  }
  private showList({ records }: SToplist): void {
    const { list_topThreeBanner, list_guilds, myRow } = this.view;
    // the first stands between the others
    const best = records.filter(({ rank }) => rank <= BEST);
    // Moves rank 2 to the front and leaves the others in order, since sorting is stable: 1, 2, 3
    // becomes 2, 1, 3.
    list_topThreeBanner.data = best.toSorted((a, b) => Number(b.rank === 2) - Number(a.rank === 2));
    // After that sorting index 1 is the first guild, with two records (2, 1) as with three. A
    // single record stands at index 0, so nothing is selected.
    if (best.length > 1) list_topThreeBanner.selectedIndex = 1;
    list_guilds.data = records;
    list_guilds.scrollToView(0);
    list_guilds.doAnimateShow();
    // Records are matched by guild name. Without a match `showOwn` gets undefined and falls back
    // on the cached guild info.
    const own = records.findLast(({ property1 }) => property1 === Cache.guild.myGuildInfo?.guildName);
    myRow.showOwn(own);
  }
}
