/*
 * Asks for the ranking of teams and shows it in the shared floor ranking window. `ask` turns each
 * entry of the answer into a toplist row, and `showRanking` lets the base class draw the rows
 * before it sets the tip for an empty list.
 */
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { EntityUtils } from '#core/values/EntityUtils';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { TToplist } from '#protocol/toplist';
import { ownCard } from '#rules/player/ownCard';
import { rowOfCard } from '#rules/ranks/rowOfCard';
import { Toplist } from '#rules/ranks/Toplist';
import { FloorRankItem, FloorRankWindow, FloorRewardItem } from '#widgets/ranks/FloorRankWindow';

export class CrossTeamRankRoleItem extends FloorRankItem {}
export class CrossTeamRankRewardItem extends FloorRewardItem {}

/** The teams of all servers that have climbed highest. */
export class CrossTeamRankWindow extends FloorRankWindow {
  constructor() {
    super(PackNameEnum.CrossTeam, 'CrossTeamRankWindow', Toplist.TeamExpedition);
  }
  protected override ask(told: (rows: TToplist[]) => void): void {
    GameProxy.crossTeam.getToplist((ranking) =>
      told(
        ranking.map(({ rank, maxLayer: value, mimiPlayer }) => {
          // the ranking may be old
          const card = EntityUtils.isMySelf(mimiPlayer.entityId) ? ownCard() : mimiPlayer;
          // value2 and the fields from rowOfCard come from the same card, so the player's own row
          // has current figures next to the rank and layer of the answer.
          return record(TToplist, { rank, value, value2: card.combat, ...rowOfCard(card) });
        }),
      ),
    );
  }
  protected override showRanking(rows: TToplist[]): void {
    super.showRanking(rows);
    // An empty ranking shows the tip; a single row is enough to hide it.
    this.getGObject('txt_tip')!.visible = !rows.length;
  }
}
