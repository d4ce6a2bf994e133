/*
 * Shows the six leading players of one season and lets the player page through the seasons.
 * Opening starts at the current season; the arrows move through stepSeason, and each change asks
 * the server for that season's ranking. The season field says what is wanted now, so a late answer
 * for another season is ignored.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import type { GTextField } from '#engine/interface/GTextField';
import { GameProxy } from '#net/GameProxy';
import type { SGradeMatchShow } from '#protocol/gradematch';
import { DressType } from '#rules/player/DressType';
import type { GameChuanqiWindow as Fields } from '#ui/fields/TranscendencyGame';
import type { GLoader } from '#ui/parts/GLoader';
import { BaseWindow } from '#ui/views/BaseWindow';
import { LayerManager } from '#ui/views/LayerManager';
import type { HeroModel } from '#widgets/cells/HeroModel';
import { heroOfFace } from '#widgets/cells/showRank';
import { seasonText, stepSeason } from './stepSeason';

/**
 * Places count from 1, as do the names of the view's children and the keys of the answer.
 */
const PLACES = [1, 2, 3, 4, 5, 6];

/** The six best players of each season. */
export class GameChuanqiWindow extends BaseWindow<Fields> {
  private season = 1;

  constructor() {
    super(PackNameEnum.TranscendencyGame, 'GameChuanqiWindow', null, LayerManager.UI_Main);
  }
  override initOptUI(): void {
    this.fillPage();
    this.loadBg('gameChuanqiBg.jpg');
    this.view.btn_left.onClick(this, () => this.go(-1));
    this.view.btn_right.onClick(this, () => this.go(1));
  }
  override updateAll(): void {
    this.season = Cache.transcendencyGame.season;
    this.ask();
  }
  private go(step: number): void {
    const next = stepSeason(this.season, step);
    // An unchanged season means the step led nowhere, so no request is sent.
    if (next === this.season) return;
    this.season = next;
    this.ask();
  }
  private ask(): void {
    // The season is copied before the request. Going quickly from 4 to 3 leaves two requests open;
    // the answer for 4 then meets a season of 3 and is dropped. The title changes together with
    // the seats, so it doesn't run ahead of them.
    const { season } = this;
    GameProxy.transcendencyGame.getLegendRankInfo(season, (legends) => {
      if (season !== this.season) return;
      this.view.txt_seasonTitle.text = seasonText(season);
      for (const place of PLACES) this.showSeat(place, legends[place]);
    });
  }
  /**
   * Fills one seat, or empties it when the season has nobody in that place: no hero, no title, no
   * combat figure and a text saying the seat is vacant. Each part has to be reset, because the
   * seat may still show a player of the season before.
   */
  private showSeat(place: number, legend?: SGradeMatchShow): void {
    const title = this.getGObject<GLoader>(`loader_rank${place}`)!;
    // The titles are an array from 0, so place 1 takes entry 0 and place 6 takes entry 5.
    const titleId = Cache.transcendencyGame.gameChuanqiTitle[place - 1];
    this.getGObject<HeroModel>(`heroModel${place}`)!.heroId = legend ? heroOfFace(legend.dressShow) : 0;
    title.visible = !!legend;
    title.url = titleId ? URLManager.getDressIconUrl(DressType.Title, `${titleId}.png`) : '';
    this.getGObject<GTextField>(`txt_fight${place}`)!.text = legend ? String(legend.combat[0] ?? '') : '';
    this.getGObject<GTextField>(`txt_name${place}`)!.text = legend
      ? Lang.get('[第{0}区]{1}', legend.entity.server, legend.name)
      : Lang.get('虚位以待');
  }
}
