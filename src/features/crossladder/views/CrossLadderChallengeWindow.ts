/*
 * Presents the rival who holds a ladder position and lets the player fight or adjust the
 * formation. The rank and rival passed to updateAll are kept in fields, because the tap handlers
 * set up in initOptUI need them later. Neither button acts here directly: one goes through the
 * copy cache, the other raises an event that CrossLadderModule answers.
 */
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { record } from '#net/records';
import { TPlayerRole } from '#protocol/playerrows';
import type { SRivalPlayerInfo } from '#protocol/pvp';
import { CopyConfig } from '#rules/copies/CopyConfig';
import { CopyType } from '#rules/copies/CopyType';
import { guildText } from '#rules/guild/guildText';
import type { CrossLadderChallengeWindow as Fields } from '#ui/fields/CrossLadder';
import { BaseWindow } from '#ui/views/BaseWindow';
import type { HeroItem } from '#widgets/cells/HeroItem';
import { opensCard } from '#widgets/cells/opensCard';
import { viewHero } from '#widgets/cells/viewHero';

/** Shows the holder of a position, with a button to fight. */
export class CrossLadderChallengeWindow extends BaseWindow<Fields> {
  private rank = 0;
  /**
   * Unset until updateAll runs. The handlers read it at the moment of the tap, so they follow the
   * latest rival.
   */
  private rival!: SRivalPlayerInfo;

  constructor() {
    super(PackNameEnum.CrossLadder, 'CrossLadderChallengeWindow');
  }
  override initOptUI(): void {
    const { view } = this;
    view.btn_challenge.onClick(this, this.challenge);
    view.btn_defend.onClick(this, () => {
      Dispatcher.raise(LocalEventName.CrossLadderFormation);
      this.close();
    });
    opensCard(view.herohead, () => this.rival.publicPlayer.entityId);
    view.heroList.on('clickItem', this, (item: HeroItem) =>
      viewHero(this.rival.publicPlayer.entityId, item.role?.roleId ?? 0),
    );
  }
  override updateAll({ rank, data }: { rank: number; data: SRivalPlayerInfo }): void {
    this.rank = rank;
    this.rival = data;
    const { view } = this;
    const { publicPlayer, heros } = data;
    // The tag of the hero's key becomes roleId, which the clickItem handler later passes to
    // viewHero.
    view.heroList.data = heros.map(({ entityKey, heroId, star, level }) =>
      record(TPlayerRole, { roleId: entityKey.tag, heroId, star, level }),
    );
    // Total over the rival's heroes: 1200 and 800 show as 2000, an empty list as 0.
    view.txt_combat.text = String(heros.reduce((sum, { combat }) => sum + combat, 0));
    view.txt_vip.text = String(publicPlayer.vipLevel);
    view.txt_name.text = publicPlayer.name;
    view.txt_guild.text = guildText(publicPlayer.guildName);
    view.txt_rank.text = Lang.get('排名：第{0}名', rank);
    view.herohead.miniPlayer = publicPlayer;
  }
  private challenge(): void {
    const copy = CopyConfig.getCfgByCopyType(CopyType.SkyLadder);
    // The rank travels as an extra argument to the entry registered for SkyLadder, which sends the
    // challenge.
    if (copy) Cache.copy.enterCopy(copy.id, copy.mapId, this.rank, { showFormat: false });
    this.close();
  }
}
