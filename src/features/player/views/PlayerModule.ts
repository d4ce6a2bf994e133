import { Cache } from '#core/cache/Cache';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import { NetEventName } from '#net/NetEventName';
import { CopyType } from '#rules/copies/CopyType';
import type { Main } from '#ui/fields/Player';
import { ViewManager } from '#ui/ViewManager';
import { BaseTabModule, type TabData } from '#ui/views/BaseTabModule';
import { RedTipUtil } from '#widgets/reddots/RedTipUtil';
import { PlayerHeroPanel } from './PlayerHeroPanel';
import { PlayerIllustrationPanel } from './PlayerIllustrationPanel';

/** The tabs for the player's heroes and for the book of all heroes. */
export class PlayerModule extends BaseTabModule<Main> {
  protected override className = {
    [PanelType.PlayerHero]: ['PlayerHeroPanel', PlayerHeroPanel],
    [PanelType.PlayerIllustration]: ['PlayerIllustrationPanel', PlayerIllustrationPanel],
  } as BaseTabModule['className'];

  constructor() {
    super(ModuleType.Player, PackNameEnum.Player);
  }
  override initOptUI(): void {
    super.initOptUI();
    this.view.btn_formation.onClick(this, () => ViewManager.showView(ModuleType.Formation));
  }
  override getOpenKey(type: PanelType): string {
    return type === PanelType.PlayerHeroRelation ? 'HeroRelation' : super.getOpenKey(type);
  }
  /** What a link says is for its own tab: the question that belongs to the heroes would empty the book. */
  protected override get tabData(): null {
    return null;
  }
  override openTab(data: TabData | null): void {
    super.openTab({ ...data, tabType: data?.tabType ?? PanelType.PlayerHero });
  }
  override addListenerOnShow(): void {
    super.addListenerOnShow();
    this.addAutoNetEvent(NetEventName.FormationUpdate, this, this.markFormation);
    this.addAutoLocalEvent(LocalEventName.PlayerHerosUpdated, this, this.markFormation);
  }
  override updateAll(data?: unknown): void {
    super.updateAll(data);
    this.markFormation();
  }
  /** Shows a red dot if another hero could join the campaign's line-up. */
  private markFormation(): void {
    const standing = Cache.formation.getRoles(CopyType.MainLine).length;
    const waits = standing < Math.min(Cache.formation.teamMaxNum, Cache.player.roles.length);
    RedTipUtil.setCompRedTip(this.view.btn_formation, waits);
  }
}
