/*
 * Plays the daily news as a typed-out story that the player clicks through. It starts with an
 * opening that has no news, then takes item after item from Cache.todayNotice until none is left
 * and the window closes. For each one, tell splits the script into pages of lines, showPage sets
 * what is seen beside the narrator, and a timer types the current line. The fields page, line and
 * signs hold the position, which onClickNext moves on.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { type DayNewsRow, dayNewsTable } from '#core/tables/t_day_news';
import { ClockManager } from '#core/time/ClockManager';
import { Milliseconds } from '#core/time/units';
import { timer } from '#engine/stage/Timer';
import { SUMMON_NEWS } from '#rules/summon/draws';
import type { Main } from '#ui/fields/TodayNotice';
import { HtmlUtil } from '#ui/parts/HtmlUtil';
import { plain } from '#ui/parts/richMarkup';
import { BaseWindow } from '#ui/views/BaseWindow';
import { LayerManager } from '#ui/views/LayerManager';
import { heroOfFace } from '#widgets/cells/showRank';
import { fillLine, readScript } from '../script';
import type { News } from '../todaynotice';

const OPENING = 0;
const SIGN_TIME = 50;

/** A figure tells the server's news of yesterday. */
export class TodayNoticeWindow extends BaseWindow<Main> {
  private row?: DayNewsRow;
  private news?: News;
  private script: string[][] = [];
  private page = 0;
  private line = 0;
  /**
   * Signs of the current line typed so far: finite while typing, infinite once the line is whole.
   * onClickNext decides by this.
   */
  private signs = 0;

  constructor() {
    super(PackNameEnum.TodayNotice, 'Main', ModuleType.TodayNotice, LayerManager.UI_Special);
    this.isPopup = false;
  }
  override initOptUI(): void {
    this.fillPage();
    this.loadBg('bg.png', 'bgImg');
    this.loadBg('hero.png', 'heroImg');
    this.loadBg('front.png', 'frontImg');
    this.view.clickContent.on('click', this, this.onClickNext);
  }
  override updateAll(): void {
    // Going back a day in milliseconds also crosses months: on 1 March it gives the last day of
    // February.
    const date = ClockManager.newDateInServer(ClockManager.inst.nowMillisecond - Milliseconds.day);
    const [year, month, day] = [date.getFullYear(), date.getMonth() + 1, date.getDate()];
    this.view.timeTxt.setVar('day', Lang.get('{0}年{1}月{2}日', year, month, day));
    this.tell(OPENING);
  }

  private tell(type: number, news?: News): void {
    const row = dayNewsTable.get(type);
    // This is also the way out: an empty queue asks for type -1, and a type without a row closes
    // the window.
    if (!row) {
      this.close();
      return;
    }
    // Set before showPage and startLine, which read these fields; for the opening, news becomes
    // undefined again.
    Object.assign(this, { row, news, script: readScript(row.script), page: 0, line: 0 });
    this.view.chatName.text = row.narrator;
    this.showPage();
    this.startLine();
  }
  /** Shows the headline, then the player it is about. */
  private showPage(): void {
    const { view, news, page } = this;
    if (!news) {
      view.c_state.selectedPage = 'opening';
      view.dayNumTxt.text = String(ClockManager.inst.serverOpenDateNum);
    } else if (!page) {
      view.c_state.selectedPage = 'title';
      this.loadBg(`title${news.type}.png`, 'titleImg');
    } else if (page === 1) this.showDetail(news);
  }
  private showDetail({ type, info }: News): void {
    const { view } = this;
    const { title, detail } = this.row!;
    const { player, extend } = info;
    // The first entry of extend is the number for the text; for summon news the rest fills
    // heroList.
    const text = detail.replace('{0}', String(extend[0] ?? 0));
    view.detailTitleTxt.text = title;
    view.playerName.text = player.name;
    view.heroModel.heroId = heroOfFace(player.dressShows);
    view.c_state.selectedPage = type === SUMMON_NEWS ? 'summon' : 'common';
    if (type === SUMMON_NEWS) {
      view.reveiveNumTxt.text = text;
      view.heroList.data = extend.slice(1);
      return;
    }
    // With detail 'a{0}#b' and the number 12 the fields get 'a12' and 'b'; without a '#' the
    // second stays empty.
    const [first = '', second = ''] = text.split('#');
    view.passNameTxt.text = first;
    view.passFloorTxt.text = second;
    view.fightTxt.text = String(player.combat);
  }

  // ---- the narrator

  private get spoken(): string {
    const { player, extend } = this.news?.info ?? {};
    return fillLine(this.script[this.page]?.[this.line] ?? '', HtmlUtil.toHtml(player?.name ?? ''), extend?.[0] ?? 0);
  }
  private startLine(): void {
    this.signs = 0;
    timer.loop(SIGN_TIME, this, this.typeSign);
  }
  private typeSign(): void {
    this.write(++this.signs);
    // Length is taken without markup, so the tags from fillLine add no ticks. An empty line ends
    // at the first tick.
    if (this.signs >= plain(this.spoken).length) this.endLine();
  }
  /** Long lines scroll along. */
  private write(signs: number): void {
    const { scrollChatTxtCom } = this.view;
    scrollChatTxtCom.chatTxt.text = this.spoken;
    scrollChatTxtCom.chatTxt.write(signs);
    scrollChatTxtCom.scrollPane?.scrollBottom();
  }
  private endLine(): void {
    timer.clear(this, this.typeSign);
    this.signs = Number.POSITIVE_INFINITY;
  }
  private onClickNext(): void {
    // A click on a line still being typed completes it; the next one moves on. The script 'a#b&c'
    // gives a, then b, then c on the second page, then the next news.
    if (Number.isFinite(this.signs)) {
      this.write(Number.POSITIVE_INFINITY);
      this.endLine();
    } else if (this.script[this.page]?.[this.line + 1]) {
      this.line++;
      this.startLine();
    } else if (this.script[this.page + 1]) {
      this.page++;
      this.line = 0;
      this.showPage();
      this.startLine();
    } else {
      const next = Cache.todayNotice.nextType();
      this.tell(next?.type ?? -1, next);
    }
  }
  override onHide(): void {
    // The loop would otherwise go on typing after the window is hidden.
    timer.clear(this, this.typeSign);
    super.onHide();
  }
}
