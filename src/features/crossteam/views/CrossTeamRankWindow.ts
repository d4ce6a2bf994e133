import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { SMiniPlayer } from '#protocol/cards';
import { TToplist } from '#protocol/toplist';
import { ownLook } from '#rules/player/ownLook';
import { rowOfCard } from '#rules/ranks/rowOfCard';
import { Toplist } from '#rules/ranks/Toplist';
import { FloorRankItem, FloorRankWindow, FloorRewardItem } from '#widgets/ranks/FloorRankWindow';

export class CrossTeamRankRoleItem extends FloorRankItem {}
export class CrossTeamRankRewardItem extends FloorRewardItem {}

/** Replaces the player's own card by a fresh one: the ranking may be old. */
function upToDate(card: SMiniPlayer): SMiniPlayer {
  const { entityId, level, playerInfo } = Cache.role;
  if (!playerInfo || card.entityId.sign !== entityId?.sign) return card;
  const { name, combat } = playerInfo;
  return record(SMiniPlayer, { ...card, name, level, combat, dressShows: { ...card.dressShows, ...ownLook() } });
}

/** The teams of all servers that have climbed highest. */
export class CrossTeamRankWindow extends FloorRankWindow {
  constructor() {
    super(PackNameEnum.CrossTeam, 'CrossTeamRankWindow', Toplist.TeamExpedition);
  }
  protected override ask(told: (rows: TToplist[]) => void): void {
    GameProxy.crossTeam.getToplist((ranking) =>
      told(
        ranking.map(({ rank, maxLayer: value, mimiPlayer }) => {
          const card = upToDate(mimiPlayer);
          return record(TToplist, { rank, value, value2: card.combat, ...rowOfCard(card) });
        }),
      ),
    );
  }
  protected override showRanking(rows: TToplist[]): void {
    super.showRanking(rows);
    this.getGObject('txt_tip')!.visible = !rows.length;
  }
}
