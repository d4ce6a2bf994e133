import { watch } from '#battle/replays/watch';
import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { NetEventName } from '#net/NetEventName';
import { record } from '#net/records';
import { SPublicPlayer } from '#protocol/cards';
import { type SMyRace, SRivalHeroInfo, SRivalPlayerInfo } from '#protocol/pvp';
import { ownLook } from '#rules/player/ownLook';
import type { ChampionMyPanel as Fields } from '#ui/fields/Champion';
import { BaseTabView } from '#ui/views/BaseTabView';
import { CLOSED, StageStatus } from '../ChampionCache';
import { type ChampionVSLeftItem, markWinner } from './cards';

/** Teams stand as they are as long as the fights go on. */
export function arrange(): void {
  if (Cache.champion.isOpening && Cache.champion.stageStatus === StageStatus.Fight)
    notices.roll(Lang.get('当前阶段不能布阵'));
  else Dispatcher.event(LocalEventName.ChampionOpenFormation);
}

/** The player's own race, or why there is none. */
export class ChampionMyPanel extends BaseTabView<Fields> {
  private race?: SMyRace;

  constructor() {
    super(PackNameEnum.Champion);
  }
  override initOptUI(): void {
    const { view } = this;
    this.loadBg('my_bg.jpg');
    for (const card of [view.vsLeftItem, view.vsRightItem]) (card as unknown as ChampionVSLeftItem).updateAll();
    view.btn_ok.onClick(this, arrange);
    view.btn_view.onClick(this, () => {
      const { race } = this;
      if (race) watch(race.videoId, Cache.champion.copyCfg.type, [ModuleType.Champion, PanelType.ChampionMyPanel]);
    });
  }
  override addListenerOnShow(): void {
    const ask = (): void => GameProxy.champion.getMyRace((race) => this.showRace(race));
    this.addAutoNetEvent(NetEventName.ChampionMyRaceUpdate, this, (race: SMyRace) => this.showRace(race));
    this.addAutoNetEvent(NetEventName.ChampionPrepareUpdate, this, ask);
    this.addAutoNetEvent(NetEventName.ChampionFightUpdate, this, ask);
    this.addAutoNetEvent(NetEventName.ChampionOver, this, ask);
  }
  override updateAll(): void {
    this.view.txt_failureTip.text = '';
    this.view.btn_view.visible = false;
    GameProxy.champion.getMyRace((race) => this.showRace(race));
  }
  private showRace(race: SMyRace): void {
    const { view } = this;
    const { champion } = Cache;
    this.race = race;
    if (champion.status === CLOSED) {
      view.c_status.selectedPage = 'closed';
      view.timerText.start(Math.max(0, champion.lefttime));
      return;
    }
    view.c_status.selectedPage = champion.isCanMatch ? 'race' : 'absent';
    view.btn_view.visible = race.status !== 0 && race.videoId !== 0;
    if (!champion.isCanMatch) return;
    const name = Lang.get(champion.roundNames[race.round + 1] ?? '');
    view.txt_failureTip.text = champion.isFail ? Lang.get('晋级{0}失败', name) : '';
    const [own, rival] = [view.vsLeftItem, view.vsRightItem] as unknown as ChampionVSLeftItem[];
    own!.playerInfo = this.ownInfo();
    rival!.playerInfo = race.info;
    // nobody is told the end before he has watched
    const isOpen = !race.status || (!champion.isFail && champion.stageStatus === StageStatus.Fight);
    markWinner(own, rival, isOpen ? 0 : race.status === race.force ? 1 : 2);
  }
  private ownInfo(): SRivalPlayerInfo {
    const { playerInfo, level, entityId } = Cache.role;
    const { name = '', combat = 0 } = playerInfo ?? {};
    const heros = Cache.formation
      .getRoles(Cache.champion.copyCfg.type)
      .toSorted((a, b) => b.star - a.star || b.level - a.level)
      .map(({ heroId, level, star, combat }) => record(SRivalHeroInfo, { heroId, level, star, combat }));
    const publicPlayer = record(SPublicPlayer, { entityId, name, combat, level, dressShows: ownLook() });
    return record(SRivalPlayerInfo, { publicPlayer, heros });
  }
}
