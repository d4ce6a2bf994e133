/*
 * Shows one rival and starts the fight against them. Both buttons lead to the same method, which
 * works out from the cache whether an entry is still free, so it doesn't matter which of them was
 * pressed. The chosen rival is left in Cache.arena for ArenaController to announce.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { dressShowTable } from '#core/tables/t_dress_show';
import { MathUitl } from '#core/values/MathUitl';
import type { SArenaFightInfo } from '#protocol/arena';
import { CopyType } from '#rules/copies/CopyType';
import { HeroUtil } from '#rules/heroes/HeroUtil';
import { ItemUtil } from '#rules/items/ItemUtil';
import { showSources } from '#rules/items/showSources';
import type { ArenaPlayerItem as Fields } from '#ui/fields/Arena';
import { ListRenderer } from '#ui/parts/ListRenderer';

/** A rival with more than this multiple of the player's own power is marked as stronger. */
const STRONGER = 1.2;

/** A rival who can be challenged. */
export class ArenaPlayerItem extends ListRenderer<SArenaFightInfo, Fields> {
  override initOptUI(): void {
    this.view.btn_free.onClick(this, this.challenge);
    this.view.btn_cost.onClick(this, this.challenge);
  }
  override setData(rival: SArenaFightInfo): void {
    super.setData(rival);
    if (!rival) return;
    const { view } = this;
    const { arena, role } = Cache;
    view.txt_name.text = `${rival.name} Lv.${rival.level}`;
    view.txt_score.text = String(rival.integral);
    view.txt_fight.text = MathUitl.formatNum(rival.combat);
    // The icon may be the id of a dress, whose hero then supplies the card; without such a row, or
    // with a heroId of 0, it is used as the hero's id itself.
    view.loader_icon.url = HeroUtil.getCardUrl(dressShowTable.get(rival.icon)?.heroId || rival.icon);
    view.btn_cost.icon = arena.costItemData.getIconRes();
    view.c_cost.selectedPage = arena.isHasFreeTimes ? 'free' : 'ticket';
    // With an own power of 1000 the mark begins at exactly 1200, and 1199 is still normal. While
    // playerInfo is not loaded the limit is 0.
    const isStronger = rival.combat >= (role.playerInfo?.combat ?? 0) * STRONGER;
    view.c_above.selectedPage = isStronger ? 'stronger' : 'normal';
  }
  private challenge(): void {
    const rival = this.getData();
    const { arena, copy } = Cache;
    const ticket = arena.costItemData;
    // a fight that is still on is shown as what it is
    if (!rival || copy.isInCopyByType(CopyType.Arena, true)) return;
    // Asked before the tickets, so nobody is sent to find tickets for a season that is being
    // settled.
    if (arena.isSettling) notices.roll(Lang.get('赛季结算中'));
    else if (!arena.isHasFreeTimes && !ItemUtil.getItemCount(ticket.id)) showSources(ticket.id);
    else {
      // Must be set before entering, since ArenaController.onEnter reads it and clears it.
      arena.enemyFightInfo = rival;
      copy.enterCopy(arena.copyCfg.id, arena.mapId, rival.entityId, { showFormat: false });
    }
  }
}
