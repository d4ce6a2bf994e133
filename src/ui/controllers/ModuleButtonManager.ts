/*
 * Keeps a table of live buttons, keyed by module and panel, and makes each look open or closed as
 * the configuration row of its feature demands. Registration draws a button at once, and `init`
 * has all of them drawn again when the player's level, the world level, the date or the handup
 * info changes. A click does not ask the configuration again: it reads the state last drawn on the
 * button, then either tells how the feature opens or shows its view.
 */
import { ClosedStyle, OpenConfig } from '#core/config/OpenConfig';
import { notices } from '#core/device/notices';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { ModuleType } from '#core/screens/ModuleType';
import { PanelType } from '#core/screens/PanelType';
import { FontType } from '#core/values/FontType';
import { GTextField } from '#engine/interface/GTextField';
import { NetEventName } from '#net/NetEventName';
import type { GButton } from '#ui/parts/GButton';
import { ViewManager } from '#ui/ViewManager';
import { ModuleUtil } from '#ui/views/ModuleUtil';

interface Entry {
  button: GButton;
  module: ModuleType;
  panel: PanelType | null;
  x: number;
  y: number;
}
const LABEL = 'txt_open';

/** The buttons that lead into features: each shows whether its feature is open yet, and what opens it. */
export class ModuleButtonManager {
  private static readonly entries = new Map<string, Entry>();

  static init(): void {
    const { refreshBtns } = ModuleButtonManager;
    Dispatcher.on(NetEventName.PlayerLevelUpdate, ModuleButtonManager, refreshBtns);
    Dispatcher.on(NetEventName.HandupInfoUpdate, ModuleButtonManager, refreshBtns);
    Dispatcher.on(NetEventName.WorldLevelUpdate, ModuleButtonManager, refreshBtns);
    Dispatcher.on(LocalEventName.DateUpdate, ModuleButtonManager, refreshBtns);
  }

  /** Panels may have a label of their own; for others, -1 puts it in the middle. */
  static reg(button: GButton, module: ModuleType, panel: PanelType | null = null, opens = true, x = -1, y = -1): void {
    const { entries } = ModuleButtonManager;
    // a screen that is built anew brings new buttons
    for (const [old, { button }] of entries) if (button.isDisposed) entries.delete(old);
    const key = `${module}#${panel ?? 0}`;
    // The first live button of a module and panel keeps the place. A second one with the same key
    // is neither drawn nor given a click handler until the first is disposed and swept out above.
    if (!button || entries.has(key)) return;
    const entry = { button, module, panel, x, y };
    entries.set(key, entry);
    ModuleButtonManager.processModuleButton(entry);
    if (!opens) return;
    button.onClick(ModuleButtonManager, () => {
      // Only the grey and labelled styles can get here closed, since the hidden style leaves
      // nothing to press.
      if (button.grayed || button.getChild(LABEL)?.visible) {
        notices.roll(ModuleUtil.getModuleOpenDesc(module, panel));
        button.selected = false;
      } else if (![module, panel ?? module].some(ViewManager.isShow)) ViewManager.showView(module, panel);
    });
  }
  static refreshBtns(): void {
    for (const entry of ModuleButtonManager.entries.values())
      if (!entry.button.isDisposed) ModuleButtonManager.processModuleButton(entry);
  }

  private static processModuleButton({ button, module, panel, x, y }: Entry): void {
    // Rows are found by the enum's name, not its number, and the panel's name goes before the
    // module's. Without a row no branch below applies, and the button stays as it was.
    const row = OpenConfig.getByOpenKey(panel ? PanelType[panel] : ModuleType[module]);
    const isOpen = ModuleUtil.isModuleOpen(module, panel, false);
    if (row?.closedStyle === ClosedStyle.Hidden) button.visible = isOpen;
    else if (row?.closedStyle === ClosedStyle.Grey) button.grayed = !isOpen;
    else if (row?.closedStyle === ClosedStyle.Labelled) {
      // An open feature gets no new label, but a label that exists is still updated, so that it
      // disappears once the feature opens.
      const label = button.getChild<GTextField>(LABEL) ?? (isOpen ? null : makeLabel(button, x, y));
      // some panels have words of their own
      if (label) Object.assign(label, { text: label.text || row.closedText, visible: !isOpen });
      // the label lies across it, and could hardly be read on its bright colours
      const sign = button.getChild('icon');
      if (sign) sign.alpha = isOpen ? 1 : 0.3;
    }
  }
}

function makeLabel(button: GButton, x: number, y: number): GTextField {
  const label = new GTextField();
  label.name = LABEL;
  label.setup({ font: FontType.Ruizi, size: 22, color: '#ffffff', stroke: 2, strokeColor: '#cd272b' });
  label.setPivot(0.5, 0.5, true);
  // Each axis falls back on its own: with x = -1 and y = 10, a button 120 wide has its label
  // centred at 60, 10.
  label.setXY(x === -1 ? button.width / 2 : x, y === -1 ? button.height / 2 : y);
  return button.addChild(label);
}
