/*
 * Tells the fights of the war as coloured sentences, in one tab for victories and one for the
 * player's own fights. updateAll only asks for the member list; its event calls load, which
 * fetches the log and marks whose side the attacker was on. The lines are kept, so changing the
 * tab filters them again without a new request.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { DateUtil } from '#core/time/DateUtil';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import type { SGuildMember } from '#protocol/guild';
import type { SGuildBattleLog } from '#protocol/guildbattle';
import type { GuildWarLogWindow as Fields, GuildWarLogItem as ItemFields } from '#ui/fields/GuildWar';
import { ListAnimation } from '#ui/parts/GList';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { ListRenderer } from '#ui/parts/ListRenderer';
import { BaseWindow } from '#ui/views/BaseWindow';

/** Text colours of attackers, places and results. */
const INK = { attacker: '#7fc4ff', place: '#ffb35c', gain: '#8fe388' };
/**
 * Markup for one star, repeated as often as stars were won: two stars give two pictures side by
 * side.
 */
const STAR = "<img src='ui://Common/star1' width='21' height='20'/>";

/**
 * A log entry with the attacker's side worked out at loading, so the row needs no member list.
 */
interface Line {
  log: SGuildBattleLog;
  isOurs: boolean;
}
export class GuildWarLogItem extends ListRenderer<Line, ItemFields> {
  override setData(line: Line): void {
    super.setData(line);
    // The log keeps seconds and the formatter is given milliseconds.
    this.view.txt_date.text = DateUtil.format('yyyy-MM-dd HH:mm:ss', line.log.time * 1000);
    this.view.txt_whatHappened.text = this.tell(line);
  }
  /**
   * Builds the sentence from the common start, attacker and target, and then one of three endings:
   * a failure, a raid on a ruin with the new buff level, or a stronghold with stars, score and the
   * guild's total.
   */
  private tell({ log, isOurs }: Line): string {
    const side = Lang.get(isOurs ? '己方联盟' : '敌方联盟');
    // The name is converted first and coloured afterwards; the other way round, the colour markup
    // itself would be converted.
    const name = (text: string, color: string): string => HtmlUtil.color(HtmlUtil.toHtml(text), color);
    const { attacker, beAttacker } = log;
    const target = name(`[s${beAttacker.entityId.server}]${beAttacker.name}`, INK.place);
    const deed = `${side}${Lang.get('成员')}${name(attacker.name, INK.attacker)}${Lang.get('挑战')}${target}`;
    const place = deed + Lang.get(log.typeEx ? '废墟' : '据点');
    // Failure is tested before the kind of target, so a lost fight never reports a gain.
    if (log.failed) return place + Lang.get('失败');
    if (log.typeEx)
      return place + Lang.get('成功，将联盟增益提升至') + HtmlUtil.color(log.buffLevel + Lang.get('级'), INK.gain);
    const score = HtmlUtil.color(Lang.get('战绩点{0}点', log.score), INK.gain);
    const gain = `${Lang.get('成功，获得')}[${STAR.repeat(log.star)}]${Lang.get('和')}${score}`;
    const guild = name(`[s${attacker.entityId.server}]${log.guildName}`, INK.gain);
    return `${place}${gain}，${side}${guild}${Lang.get('当前星数为')}${STAR}${HtmlUtil.color(String(log.totalStar), INK.place)}`;
  }
}

/** The log of the war, and that of the player's own fights. */
export class GuildWarLogWindow extends BaseWindow<Fields> {
  private lines: Line[] = [];

  constructor() {
    super(PackNameEnum.GuildWar, 'GuildWarLogWindow');
  }
  override initOptUI(): void {
    const { list_tab, list_log, btn_ok } = this.view;
    list_log.animateType = ListAnimation.FadeIn;
    list_tab.data = [{ text: Lang.get('战场日志') }, { text: Lang.get('我的日志') }];
    list_tab.on('clickItem', this, this.showTab);
    btn_ok.onClick(this, () => this.close());
  }
  override addListenerOnShow(): void {
    // The event may also come from a request made elsewhere; load then simply builds the lines
    // anew.
    this.addAutoNetEvent(NetEventName.GuildMemberListUpdate, this, this.load);
  }
  override updateAll(): void {
    // Emptied at once, so that a click on a tab before the answer does not show the lines of the
    // last opening.
    this.lines = [];
    this.view.list_tab.selectedIndex = 0;
    GameProxy.guild.getGuildMemberList();
  }
  private load(members: readonly SGuildMember[]): void {
    // Compares by `sign`, because a Set of id objects would match only the very same object.
    const own = new Set(members.map(({ playerId }) => playerId.sign));
    // whoever has left since has fought for the guild all the same
    const hasLeft = ({ attacker, guildName }: SGuildBattleLog): boolean =>
      guildName === Cache.guild.myGuildInfo?.guildName && attacker.entityId.server === Cache.role.entityId?.server;
    GameProxy.guildWar.getBattleLog((logs) => {
      this.lines = logs.map((log) => ({ log, isOurs: own.has(log.attacker.entityId.sign) || hasLeft(log) }));
      // The lines are stored in any case, but drawn only if the window is still open when the log
      // arrives.
      if (this.isShow) this.showTab();
    });
  }
  private showTab(): void {
    const { list_tab, list_log } = this.view;
    const isOwn = ({ log }: Line): boolean => EntityUtils.isMySelf(log.attacker.entityId);
    // Tab 0 leaves out failed fights of both guilds; tab 1 keeps the player's own, failed ones
    // included. A lost fight of his therefore appears in the second tab alone.
    list_log.setVirtualData(this.lines.filter((line) => (list_tab.selectedIndex ? isOwn(line) : !line.log.failed)));
    list_log.doAnimateShow();
  }
}
