/*
 * Shows match statistics for one season or for all of them. Opened without data it shows the
 * player's own, with tabs, arrows and sharing; opened from a chat link it shows another player's
 * and hides those controls. Requests go through ask, which numbers them so that a late answer
 * can't replace a newer one. The strongest opponent is kept in a field, because the card opened
 * from its picture needs the identity.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { gradematchGradeTable } from '#core/tables/t_gradematch_grade';
import { heroTable } from '#core/tables/t_hero';
import { StringUtil } from '#core/values/StringUtil';
import { GameProxy } from '#net/GameProxy';
import type { Identity } from '#net/Identity';
import type { SGradeMatchDetailInfo, SGradeMatchShow } from '#protocol/gradematch';
import { ChatUtils } from '#rules/chat/ChatUtils';
import type { PersonalFightWindow as Fields } from '#ui/fields/TranscendencyGame';
import { BaseWindow } from '#ui/views/BaseWindow';
import { opensCard } from '#widgets/cells/opensCard';
import { seasonText, stepSeason } from './stepSeason';

const TABS = ['总战绩', '赛季战绩'];
/**
 * Season 0 asks for the total of all seasons; real seasons start above it.
 */
const ALL = 0;

/**
 * Rounds down, so 2 won of 3 gives 66%, and no fights give 0% instead of a division by zero.
 */
const rate = (won: number, fought: number): string => `${fought ? Math.floor((won * 100) / fought) : 0}%`;
const gradeName = (id: number): string => gradematchGradeTable.get(id)?.name ?? Lang.get('暂无');
/**
 * A combat value of 0 is treated like an absent one and shown as none.
 */
const power = (combat?: number): string => (combat ? StringUtil.formatNumber(combat) : Lang.get('暂无'));

/** Statistics of one season or of all: the player's own, or those from a link in the chat. */
export class PersonalFightWindow extends BaseWindow<Fields> {
  private season = 1;
  private opponent?: Identity;
  /** Counts what was asked for: only the last answer shows. */
  private asked = 0;

  constructor() {
    super(PackNameEnum.TranscendencyGame, 'PersonalFightWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    view.list_tab.data = TABS.map((text) => ({ text: Lang.get(text) }));
    view.list_tab.on('clickItem', this, this.showTab);
    view.btn_left.onClick(this, () => this.go(-1));
    view.btn_right.onClick(this, () => this.go(1));
    // The identity is passed as a function, since the opponent changes with every answer.
    opensCard(view.hishero, () => this.opponent);
    view.btn_share.onClick(this, () => view.chatSharePanel.show());
    // A negative channel means none was chosen, so nothing is sent.
    view.chatSharePanel.selectedHandler = (channel) => channel >= 0 && this.share(channel);
  }
  override updateAll(shared?: { entityId: Identity; type: number } | null): void {
    const { view } = this;
    // This decides between the two uses of the window, and the controls are set each time because
    // it can be opened for either.
    const isOwn = !shared?.entityId;
    view.btn_share.visible = isOwn;
    view.group_tab.visible = isOwn;
    view.btn_left.visible = isOwn;
    view.btn_right.visible = isOwn;
    view.list_tab.setSelectedIndex(0);
    // A shared season of 0 falls back to the current season here, for the field and the first
    // title; the request below still gets the 0 and so asks for all seasons.
    this.season = shared?.type || Cache.transcendencyGame.season;
    if (isOwn) this.showTab();
    else this.begin(shared.entityId, shared.type);
  }
  private showTab(): void {
    // The first tab asks for all seasons and the second for the season in the field, which the
    // arrows may have moved. Switching tabs keeps that season.
    this.begin(Cache.role.entityId!, this.view.list_tab.selectedIndex ? this.season : ALL);
  }
  private go(step: number): void {
    const next = stepSeason(this.season, step);
    if (next === this.season) return;
    this.season = next;
    // The arrows are hidden for a shared player, so the identity here is the player's own.
    this.ask(Cache.role.entityId!, next);
  }
  /**
   * Starts a view from nothing: the figures are hidden until the answer arrives, so the former
   * player's or tab's numbers aren't seen under the new heading.
   */
  private begin(who: Identity, season: number): void {
    this.view.c_season.selectedPage = season ? 'oneSeason' : 'allSeasons';
    this.view.txt_seasonTitle.text = seasonText(this.season);
    this.view.figures.visible = false;
    this.ask(who, season);
  }
  /** A season stays in sight until the next one is told. */
  private ask(who: Identity, season: number): void {
    // A number is compared rather than the season, because two requests can have the same season
    // and different players. After requests 4 and 5, the answer to 4 finds 5 in the field and is
    // dropped.
    const asked = ++this.asked;
    GameProxy.transcendencyGame.getPlayerGradeMatchInfo(who, season, (info) => {
      if (asked !== this.asked) return;
      this.view.txt_seasonTitle.text = seasonText(season);
      this.showFigures(info);
    });
  }

  private showFigures(info: SGradeMatchDetailInfo): void {
    const { view } = this;
    view.figures.visible = true;
    // A rank of 0 or less means that the player isn't ranked.
    view.txt_rank.text = info.rank > 0 ? String(info.rank) : Lang.get('未上榜');
    view.txt_division.text = Lang.get('暂未划分赛区');
    view.txt_gradeNow.text = gradeName(info.grade);
    view.txt_pointsNow.text = String(info.integral);
    view.txt_bestGrade.text = gradeName(info.highest_grade);
    view.txt_bestPoints.text = String(info.highest_integral);
    view.txt_regularWins.text = String(info.regularMatch_win);
    view.txt_regularWinRate.text = rate(info.regularMatch_win, info.regularMatch_number);
    view.txt_kingWins.text = String(info.kingMatch_win);
    view.txt_kingWinRate.text = rate(info.kingMatch_win, info.kingMatch_number);
    view.txt_highestDamage.text = String(info.highest_hurt);
    view.txt_longestWinningStreak.text = String(info.continuous_win);
    this.showOpponent(info.strongest_opponent);
    // An id without a table row gives no hero: the cell is cleared, the name emptied and the text
    // for no best hero shown.
    const hero = heroTable.get(info.MVP_hero);
    view.myhero.setData(hero ?? null);
    view.myhero.isShowLevel = false;
    view.txt_mvp.text = hero?.name ?? '';
    view.txt_noMvp.visible = !hero;
  }
  private showOpponent({ entity, name, combat, dressShow }: SGradeMatchShow): void {
    const { view } = this;
    // An entity id of 0 stands for no opponent. The field is cleared as well, or the card would
    // still open for the opponent shown before.
    this.opponent = entity.id ? entity : undefined;
    view.strongest.visible = entity.id > 0;
    view.txt_noStrongest.visible = !entity.id;
    if (!entity.id) return;
    view.hishero.look = dressShow;
    view.txt_opponent.text = Lang.get('[{0}区]{1}', entity.server, name);
    // Two line-ups are told separately; one without a value reads as none.
    view.txt_strongestOpponentTeam.text = power(combat[0]);
    view.txt_strongestOpponentTeam2.text = power(combat[1]);
  }

  private share(channel: number): void {
    // The link carries what the tab shows: the chosen season, or 0 for the total.
    const season = this.view.list_tab.selectedIndex ? this.season : ALL;
    const str = `${Cache.transcendencyGame.matchType} `;
    // The link's value joins the player's sign and the season with a comma, so a share of season 3
    // ends in ",3" and one of all seasons in ",0".
    const value = `${Cache.role.entityId!.sign},${season}`;
    ChatUtils.sendMsg(channel, str, JSON.stringify([{ str, type: 'TRANSCENDENCY', value }]));
  }
}
