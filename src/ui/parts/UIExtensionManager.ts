import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { type ObjectClass, UIObjectFactory } from '#engine/interface/UIObjectFactory';
import { UIPackage } from '#engine/interface/UIPackage';
import { stage } from '#engine/stage/Stage';
import { GButton } from './GButton';
import { GComponent } from './GComponent';
import { GList } from './GList';
import { GLoader } from './GLoader';
import { GRichTextField } from './GRichTextField';
import { tapped } from './secondTap';

type PackageName = keyof typeof PackNameEnum;

/**
 * Makes packages build the client's classes: its own versions of the library's, and those of single components. Taps
 * follow the game's rules from then on.
 */
export class UIExtensionManager {
  private static readonly byPackage = new Map<PackNameEnum, Set<ObjectClass>>();

  static offer(classes: Partial<Record<PackageName, ObjectClass[]>>): void {
    for (const [name, list] of Object.entries(classes)) {
      const pkg = PackNameEnum[name as PackageName];
      UIExtensionManager.byPackage.set(pkg, new Set([...(UIExtensionManager.byPackage.get(pkg) ?? []), ...list]));
      UIExtensionManager.register(pkg);
    }
  }
  static init(): void {
    Object.assign(UIObjectFactory.classes, {
      comp: GComponent,
      button: GButton,
      list: GList,
      loader: GLoader,
      rich: GRichTextField,
    });
    stage.within = tapped;
    Dispatcher.on(LocalEventName.PackageExtensionReg, UIExtensionManager, UIExtensionManager.register);
  }
  static register(pkg: PackNameEnum): void {
    for (const cls of UIExtensionManager.byPackage.get(pkg) ?? []) UIExtensionManager.reg(pkg, cls.name, cls);
  }
  /** Lets a component be of this class. Packages that aren't there yet are looked at when they come. */
  static reg(pkg: PackNameEnum, resource: string, cls: ObjectClass): void {
    const name = PackNameEnum[pkg];
    UIObjectFactory.setPackageItemExtension(URLManager.getPkgResUrl(pkg, resource), cls);
    if (UIPackage.getByName(name) && !UIPackage.getItemURL(name, resource))
      Framework.logError(`${Lang.get('注册自定义组件失败：')}${name}-${resource}`);
  }
}
