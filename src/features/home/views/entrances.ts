/*
 * Runs two home screens whose buttons lead into other modules, on a base class that shares the
 * animation, the red dots and the registration of the buttons. A screen names its buttons in gates
 * and wires each of them in initOptUI. A button wired with opens set gets no click handler from
 * this code; the others call the screen's own enter, which decides whether and how the module is
 * shown.
 */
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

/**
 * Measured in the units of y: for a sign that rests at 200 the callback gives 160.
 */
const DROP = 40;
/** Where a closed entrance says what opens it, unless it has words of its own. */
const [LABEL_OF_GATE, LABEL_OF_HALL] = [150, 111];

/** A screen with several entrances, which drop in one after another. */
abstract class EntranceModule<Fields extends object> extends BaseModule<Fields> {
  /**
   * Read again at each updateAll, so a screen takes the buttons from its view then and keeps no
   * list of its own.
   */
  protected abstract get gates(): GButton[];

  constructor(
    component: string,
    private readonly labelX: number,
  ) {
    super(null, PackNameEnum.Home, component);
  }
  override updateAll(): void {
    for (const gate of this.gates) {
      // Only the child moves, not the button itself; a button without such a child is passed over.
      const sign = gate.getChild('tweenSp');
      if (sign) FlyUtil.arrive(sign, ({ y }) => ({ y: y - DROP, alpha: 0.2 }), 800, 'quadOut');
    }
  }
  /** Gives an entrance its red dot, and its own action if it doesn't simply open a module. */
  protected wire(gate: GButton, dot: number, module: ModuleType, panel: PanelType | null = null, opens = false): void {
    redDots.attach(dot, gate as GComponent);
    // The panel goes to the registration alone. The click handler below hands on just the module,
    // so an enter that needs a panel has to name it itself.
    ModuleButtonManager.reg(gate, module, panel, opens, this.labelX, 90);
    // With opens set, a handler here would run enter on top of the opening that was asked of the
    // registration.
    if (!opens) gate.onClick(this, () => this.enter(module));
  }
  /**
   * Nothing is checked before this is called, so each screen has to test for itself whether the
   * module is open.
   */
  protected abstract enter(module: ModuleType): void;
}

export class HomeExploreEntranceModule extends EntranceModule<ExploreFields> {
  constructor() {
    super('HomeExploreEntranceModule', LABEL_OF_GATE);
  }
  protected get gates(): GButton[] {
    const { btn_shenjie, btn_magicBoss, btn_elementPalace, btn_tianjie, btn_crossTeam } = this.view;
    return [btn_shenjie, btn_magicBoss, btn_elementPalace, btn_tianjie, btn_crossTeam];
  }
  override initOptUI(): void {
    this.loadBg('exploreBg.jpg');
    const { view } = this;
    this.wire(view.btn_shenjie, RedTip.ShenJieRed, ModuleType.ShenJieExplore);
    this.wire(view.btn_magicBoss, 0, ModuleType.MagicBoss);
    // The number of the module serves as the number of its red dot too, whereas btn_shenjie has an
    // entry of its own in RedTip.
    this.wire(view.btn_elementPalace, ModuleType.ElementTemple, ModuleType.ElementTemple);
    this.wire(view.btn_tianjie, 0, ModuleType.TianJie, null, true);
    this.wire(view.btn_crossTeam, ModuleType.CrossTeam, ModuleType.CrossTeam);
  }
  protected enter(module: ModuleType): void {
    // The hours of the boss are tested before the module is, so outside them the notice appears
    // whether or not the player has unlocked it. Within them the boss passes the next test like
    // any other module and ends at showView. The last branch asks about a running battle only for
    // ElementTemple, as the first half of its condition already holds for the rest.
    if (module === ModuleType.MagicBoss && !Cache.magic.isOpen) notices.roll(Lang.get('每天12:00至23:30开启'));
    else if (!ModuleUtil.isModuleOpen(module)) return;
    else if (module === ModuleType.CrossTeam) Dispatcher.event(LocalEventName.CrossTeamOpen);
    // a battle in a temple that still runs is shown again
    else if (module !== ModuleType.ElementTemple || !Cache.copy.isInCopyByType(CopyType.RaceTemple, true))
      ViewManager.showView(module);
  }
}

export class HomeTempleEntranceModule extends EntranceModule<TempleFields> {
  constructor() {
    super('HomeTempleEntranceModule', LABEL_OF_HALL);
  }
  protected get gates(): GButton[] {
    const { btn_stele, btn_palace, btn_heroTemple } = this.view;
    return [btn_stele, btn_palace, btn_heroTemple];
  }
  override initOptUI(): void {
    this.loadBg('temple_bg.jpg');
    const { view } = this;
    this.wire(view.btn_stele, ModuleType.Stele, ModuleType.Stele, null, true);
    // without the panel of its neighbour, which opens at another level
    this.wire(view.btn_palace, ModuleType.ProphetPalaceModuleView, ModuleType.ProphetPalaceModuleView);
    const { HeroPalaceModuleView } = ModuleType;
    // Opens without enter, so the panel has to be given here.
    this.wire(view.btn_heroTemple, HeroPalaceModuleView, HeroPalaceModuleView, PanelType.HeroFsionPanel, true);
  }
  /** The closed palace says on its gate what opens it. */
  protected enter(module: ModuleType): void {
    // The panel is named at this point because the button was registered without one.
    if (ModuleUtil.isModuleOpen(module, null, false)) ViewManager.showView(module, PanelType.ProphetPalacePanel);
  }
}
