import { Cache } from '#core/cache/Cache';
import { Lang } from '#core/config/Lang';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { PanelType } from '#core/screens/PanelType';
import type { GComponent } from '#engine/interface/GComponent';
import { CopyType } from '#rules/copies/CopyType';
import { ModuleButtonManager } from '#ui/controllers/ModuleButtonManager';
import type {
  HomeExploreEntranceModule as ExploreFields,
  HomeTempleEntranceModule as TempleFields,
} from '#ui/fields/Home';
import { redDots } from '#ui/hooks/redDots';
import type { GButton } from '#ui/parts/GButton';
import { ViewManager } from '#ui/ViewManager';
import { BaseModule } from '#ui/views/BaseModule';
import { ModuleUtil } from '#ui/views/ModuleUtil';
import { FlyUtil } from '#widgets/FlyUtil';
import { RedTip } from '#widgets/reddots/RedTip';

const DROP = 40;

/** A screen with several entrances, which drop in one after another. */
abstract class EntranceModule<Fields extends object> extends BaseModule<Fields> {
  protected abstract get gates(): GButton[];

  constructor(component: string) {
    super(null, PackNameEnum.Home, component);
  }
  override updateAll(): void {
    for (const gate of this.gates) {
      const sign = gate.getChild('tweenSp');
      if (sign) FlyUtil.arrive(sign, ({ y }) => ({ y: y - DROP, alpha: 0.2 }), 800, 'quadOut');
    }
  }
  /** Gives an entrance its red dot, and its own action if it doesn't simply open a module. */
  protected wire(gate: GButton, dot: number, module: ModuleType, panel: PanelType | null = null, opens = false): void {
    redDots.attach(dot, gate as GComponent);
    ModuleButtonManager.reg(gate, module, panel, opens, 150, 90);
    if (opens) return;
    gate.onClick(this, () => {
      if (ModuleUtil.isModuleOpen(module)) this.enter(module);
    });
  }
  protected enter(module: ModuleType): void {
    ViewManager.showView(module);
  }
}

export class HomeExploreEntranceModule extends EntranceModule<ExploreFields> {
  constructor() {
    super('HomeExploreEntranceModule');
  }
  protected get gates(): GButton[] {
    const { btn_shenjie, btn_magicBoss, btn_elementPalace, btn_tianjie, btn_crossTeam } = this.view;
    return [btn_shenjie, btn_magicBoss, btn_elementPalace, btn_tianjie, btn_crossTeam];
  }
  override initOptUI(): void {
    this.loadBg('exploreBg.jpg');
    const { view } = this;
    this.wire(view.btn_shenjie, RedTip.ShenJieRed, ModuleType.ShenJieExplore);
    this.wire(view.btn_magicBoss, ModuleType.MagicBoss, ModuleType.MagicBoss);
    this.wire(view.btn_elementPalace, ModuleType.ElementTemple, ModuleType.ElementTemple);
    this.wire(view.btn_tianjie, ModuleType.TianJie, ModuleType.TianJie, null, true);
    this.wire(view.btn_crossTeam, ModuleType.CrossTeam, ModuleType.CrossTeam);
  }
  protected override enter(module: ModuleType): void {
    if (module === ModuleType.MagicBoss && !Cache.magic.isOpen) notices.roll(Lang.get('每天12:00至23:30开启'));
    else if (module === ModuleType.CrossTeam) Dispatcher.event(LocalEventName.CrossTeamOpen);
    // a battle in a temple that still runs is shown again
    else if (module !== ModuleType.ElementTemple || !Cache.copy.isInCopyByType(CopyType.RaceTemple, true))
      super.enter(module);
  }
}

export class HomeTempleEntranceModule extends EntranceModule<TempleFields> {
  constructor() {
    super('HomeTempleEntranceModule');
  }
  protected get gates(): GButton[] {
    const { btn_stele, btn_palace, btn_heroTemple } = this.view;
    return [btn_stele, btn_palace, btn_heroTemple];
  }
  override initOptUI(): void {
    this.loadBg('temple_bg.jpg');
    const { view } = this;
    this.wire(view.btn_stele, ModuleType.Stele, ModuleType.Stele, null, true);
    this.wire(view.btn_palace, ModuleType.ProphetPalaceModuleView, ModuleType.ProphetPalaceModuleView);
    const { HeroPalaceModuleView } = ModuleType;
    this.wire(view.btn_heroTemple, HeroPalaceModuleView, HeroPalaceModuleView, PanelType.HeroFsionPanel, true);
  }
}
