/*
 * Shows the two sides of a cup fight as cards with a name, a portrait and a list of heroes. Left
 * and right share a base class and differ in background and in the page of the card's c_vs
 * controller. A side is either cleared or given a rival's data, and the result is set separately
 * through its status.
 */
import { Lang } from '#core/config/Lang';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { record } from '#net/records';
import { TPlayerRole } from '#protocol/playerrows';
import type { SRivalPlayerInfo } from '#protocol/pvp';
import { DressType } from '#rules/player/DressType';
import type { ChampionVSLeftItem as Fields, ChampionPlayerItem as PlayerFields } from '#ui/fields/Champion';
import { BaseComponent } from '#ui/parts/BaseComponent';

/** A player of the cup, with their heroes. */
export class ChampionPlayerItem extends BaseComponent<PlayerFields> {
  show({ publicPlayer, heros }: SRivalPlayerInfo): void {
    const { view } = this;
    view.txt_name.text = Lang.get('战力:') + publicPlayer.combat;
    view.txt_level.text = publicPlayer.level + Lang.get('级');
    view.playerAvatarItem2.headOrHeroId = publicPlayer.dressShows[DressType.Avatar] ?? 0;
    // Each hero is turned into a role record holding just these four values, the row type given to
    // the list.
    view.list_hero.data = heros.map(({ heroId, level, star, combat }) =>
      record(TPlayerRole, { heroId, level, star, combat }),
    );
  }
}
class ChampionVSItem extends BaseComponent<Fields> {
  protected readonly ground: string = 'bg0.png';

  protected get player(): ChampionPlayerItem {
    return this.view.playerItem;
  }
  override initOptUI(): void {
    this.loadBg(this.ground, 'loader_bg', PackNameEnum.Champion);
  }
  /** Shows an empty place. */
  updateAll(): void {
    this.view.txt_name.text = '';
    this.player.visible = false;
  }
  set playerInfo(info: SRivalPlayerInfo) {
    const { name } = info.publicPlayer;
    this.view.txt_name.text = name;
    // A rival without a name counts as an empty place: the card is hidden and isn't filled.
    this.player.visible = !!name;
    if (name) this.player.show(info);
  }
  /** 1 for the winner, 2 for the loser, 0 while the fight isn't decided. */
  set status(status: number) {
    this.player.view.c_result.selectedIndex = status;
  }
}
export class ChampionVSLeftItem extends ChampionVSItem {}
export class ChampionVSRightItem extends ChampionVSItem {
  protected override readonly ground = 'bg1.png';

  override initOptUI(): void {
    // The base class loads the background, so its step has to stay in this override.
    super.initOptUI();
    this.player.view.c_vs.selectedPage = 'right';
  }
}
/** Marks the winner and the loser of a fight. */
export function markWinner(left: unknown, right: unknown, winner: number): void {
  // The arguments are cast without a check, so both must be sides of a fight as defined above.
  (left as ChampionVSItem).status = winner;
  // The sides get opposite results: winner 1 gives 1 and 2, winner 2 gives 2 and 1. Zero is
  // handled apart, because 3 - 0 would give the right side a status of 3.
  (right as ChampionVSItem).status = winner ? 3 - winner : 0;
}
