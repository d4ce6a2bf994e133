/*
 * Registers the red packet module, its three windows and its list row classes on import. The views
 * keys are the panel names passed to showView, so two of them differ from their class names.
 */
import { contribute } from '#ui/contribute';
import { AlliancePartyModule, AllianceTypeCell } from './views/AlliancePartyModule';
import { AllianceDetailRedbagItem, AllianceRedbagGetWindow } from './views/AllianceRedbagGetWindow';
import { AllianceRedbagItem } from './views/PacketList';
import { AllianceRedbagGiveWindow, AllianceRedbagOpenWindow } from './views/packetWindows';

contribute({
  modules: { AllianceParty: AlliancePartyModule },
  views: {
    AlliancePartyGiveRedBag: AllianceRedbagGiveWindow,
    AlliancePartyGetRedBag: AllianceRedbagGetWindow,
    AllianceRedbagOpenWindow,
  },
  components: { AllianceParty: [AllianceDetailRedbagItem, AllianceRedbagItem, AllianceTypeCell] },
});
