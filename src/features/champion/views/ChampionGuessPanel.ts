/*
 * Bet page that adds a background, a record button and two player cards to `BetTab`. Its
 * `showPlayers` runs in the middle of the inherited `showGuess`, after the replay button has been
 * set, so it can still hide that button.
 */
import type { SGuess } from '#protocol/pvp';
import type { ChampionGuessPanel as Fields } from '#ui/fields/Champion';
import { StageStatus } from '../CupCache';
import { type Cup, champion } from '../cups';
import { BetTab } from './BetTab';
import { type ChampionVSLeftItem, markWinner } from './cards';

/** The page for bets on the fight of the round. */
export class ChampionGuessPanel extends BetTab<Fields, SGuess> {
  constructor(cup: Cup = champion) {
    super(cup);
  }
  private get cards(): ChampionVSLeftItem[] {
    const { vsLeftItem, vsRightItem } = this.view;
    return [vsLeftItem, vsRightItem];
  }
  override initOptUI(): void {
    super.initOptUI();
    this.loadBg('my_bg.jpg');
    this.view.btn_guess.onClick(this, () => this.cup.open('GuessRecordWindow'));
  }
  override updateAll(): void {
    // The cards are updated before the base method asks for the match whose players are put into
    // them.
    for (const card of this.cards) card.updateAll();
    super.updateAll();
  }
  protected showStatus(): void {
    this.view.c_status.selectedIndex = this.cup.cache.page;
  }
  protected showPlayers({ fInfo, sInfo, stauts }: SGuess): void {
    const { view } = this;
    const [left, right] = this.cards;
    left!.playerInfo = fInfo;
    right!.playerInfo = sInfo;
    view.txt_name0.text = fInfo.publicPlayer.name;
    view.txt_name1.text = sInfo.publicPlayer.name;
    const { isFighting, stageStatus } = this.cup.cache;
    if (stageStatus === StageStatus.Prepare) view.btn_view.visible = false;
    // While the fight is on, 0 is passed in place of `stauts`, so the cards are not told the
    // result early.
    markWinner(left, right, isFighting ? 0 : stauts);
  }
}
