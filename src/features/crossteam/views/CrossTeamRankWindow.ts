import { PackNameEnum } from '#core/screens/PackNameEnum';
import { GameProxy } from '#net/GameProxy';
import { record } from '#net/records';
import { TToplist } from '#protocol/toplist';
import { rowOfCard } from '#rules/ranks/rowOfCard';
import { FloorRankItem, FloorRankWindow, FloorRewardItem } from '#widgets/ranks/FloorRankWindow';

const RANKING = 17;

export class CrossTeamRankRoleItem extends FloorRankItem {}
export class CrossTeamRankRewardItem extends FloorRewardItem {}

/** Who of all servers has climbed highest. */
export class CrossTeamRankWindow extends FloorRankWindow {
  constructor() {
    super(PackNameEnum.CrossTeam, 'CrossTeamRankWindow', RANKING);
  }
  protected override ask(told: (rows: TToplist[]) => void): void {
    GameProxy.crossTeam.getToplist((ranking) =>
      told(
        ranking.map(({ rank, maxLayer: value, mimiPlayer }) =>
          record(TToplist, { rank, value, value2: mimiPlayer.combat, ...rowOfCard(mimiPlayer) }),
        ),
      ),
    );
  }
  protected override showRanking(rows: TToplist[]): void {
    super.showRanking(rows);
    this.getGObject('txt_tip')!.visible = !rows.length;
  }
}
