/*
 * Shows one boss of the guild with its life and combat value, and decides what a press on it does.
 * The choice depends on the attempts left and on the damage a sweep would deal, both taken from
 * Cache.guildCopy. Every way to a fight or a sweep ends in begin, which first asks the server
 * whether the boss is free.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { copyMonsterTable } from '#core/tables/t_copy_monster';
import type { GuildCopyRow } from '#core/tables/t_guild_copy';
import { Color } from '#core/values/Color';
import { MathUitl } from '#core/values/MathUitl';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import { CopyType } from '#rules/copies/CopyType';
import type { GuildCopyBossItem as Fields } from '#ui/fields/GuildCopy';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { ask } from '#ui/views/ask';
import { lookOf } from '#widgets/cells/lookOf';
import { buyAttempt } from './buyAttempt';

const green = (value: number): string => HtmlUtil.color(String(value), Color.Color_12);

/** One boss; a press begins the fight, or first asks whether to sweep or to buy an attempt. */
export class GuildCopyBossItem extends ListRenderer<GuildCopyRow, Fields> {
  override initOptUI(): void {
    this.onClick(this, this.choose);
    // long numbers would cover the bar
    this.view.bar_hp.titleType = 'none';
  }
  override setData(row: GuildCopyRow): void {
    super.setData(row);
    const boss = Cache.guildCopy.guildCopyInfo?.bossInfo[row.id];
    // Until the boss info has arrived there is nothing to draw, and the visibility is left as it
    // was.
    if (!boss) return;
    this.visible = true;
    const { bar_hp, model3dArea, txt_bossName, txt_combat, c_dead } = this.view;
    bar_hp.max = row.maxBlood;
    bar_hp.value = boss.blood;
    bar_hp.title = [boss.blood, row.maxBlood].map((life) => MathUitl.formatNum(life)).join('/');
    // parseInt reads only the leading number, so a text like "12,34" gives 12. A missing row gives
    // an empty text and thus NaN.
    const { name, picture } = lookOf(Number.parseInt(copyMonsterTable.get(row.groupId)?.monsters ?? '', 10));
    model3dArea.picture = picture;
    txt_bossName.text = name;
    txt_combat.text = StringUtil.formatNumber(boss.combat);
    // This page is also read by choose to tell whether the boss is dead.
    c_dead.selectedPage = boss.blood > 0 ? 'alive' : 'dead';
  }

  /**
   * The order of the checks matters: the settling time and a dead boss rule out everything else,
   * so no attempt is sold for them. After that, no attempt left leads to buying, with a sweep
   * included if one is possible. With an attempt left, the player is asked only if there is a
   * choice between sweeping and fighting.
   */
  private choose(): void {
    const row = this.getData();
    const { guildCopy } = Cache;
    if (!row || Cache.copy.isInCopyByType(CopyType.GuildBoss, true)) return;
    // 0 means that this boss can't be swept, so the value serves both as a condition and as the
    // damage shown in the questions.
    const worth = guildCopy.isCanSweep(row.id);
    const hasEntry = guildCopy.enterCount > 0;
    if (guildCopy.isSettling) notices.roll(Lang.get('奖励结算中，无法挑战'));
    else if (this.view.c_dead.selectedPage === 'dead') notices.roll(Lang.get('该boss死亡冷却中，击杀所有boss可复活'));
    else if (!hasEntry && worth) this.buyAndSweep(row, worth);
    else if (!hasEntry) buyAttempt();
    else if (worth) this.askHow(row, worth);
    else this.begin(row, false);
  }
  private askHow(row: GuildCopyRow, worth: number): void {
    const question = `${Lang.get('是否按照上次挑战的伤害量')}${green(worth)}${Lang.get('扫荡一次吗？')}`;
    ask(question, () => this.begin(row, true), {
      yesLabel: Lang.get('扫荡'),
      noLabel: Lang.get('挑战'),
      // The second button isn't a refusal here: it starts a normal fight.
      no: () => this.begin(row, false),
      isPopup: true,
    });
  }
  /**
   * Asks for the boss's status twice: before the purchase is offered, and again in begin after it,
   * since another member may have started a fight in between.
   */
  private buyAndSweep(row: GuildCopyRow, worth: number): void {
    const how = `${Lang.get('(扫荡根据上次的伤害量')}${green(worth)}${Lang.get('进行结算)')}`;
    const question = (price: string): string =>
      `${Lang.get('挑战次数不足，是否花费{0}购买一次挑战次数并扫荡？', HtmlUtil.color(price, Color.Color_12))}<br>${how}`;
    // an attempt that was just bought is used at once; nobody pays for one while the boss is taken
    this.whenFree(row, () => buyAttempt(question, () => this.begin(row, true)));
  }
  /**
   * Goes on only after the server has answered that nobody is fighting this boss; otherwise it
   * just tells the player.
   */
  private whenFree({ id }: GuildCopyRow, goOn: () => void): void {
    GameProxy.guildCopy.getGuildCopyStatus(id, (isTaken) => {
      if (isTaken) notices.roll(Lang.get('Boss被挑战中，无法进入'));
      else goOn();
    });
  }
  /**
   * A sweep is a plain request, while a fight goes through Cache.copy with the boss's id, in the
   * form that the entry registered in guildcopy.ts takes.
   */
  private begin(row: GuildCopyRow, sweeps: boolean): void {
    const { copy } = Cache.guildCopy;
    const { id } = row;
    this.whenFree(row, () => {
      if (sweeps) GameProxy.guildCopy.sweepGuildCopy(id);
      else Cache.copy.enterCopy(copy.id, copy.mapId, { id }, { isSaveTip: false });
    });
  }
}
