import { Lang } from '#core/config/Lang';
import { Framework } from '#core/device/Framework';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import type { GComponent } from '#engine/interface/GComponent';
import { GList as LibraryList } from '#engine/interface/GList';
import type { GMovieClip } from '#engine/interface/GMovieClip';
import type { GObject } from '#engine/interface/GObject';
import { ID_LENGTH, PackageShelf } from '#engine/interface/PackageShelf';
import type { ObjectClass } from '#engine/interface/UIObjectFactory';
import { UIPackage } from '#engine/interface/UIPackage';
import type { GList } from '#ui/parts/GList';

const NOT_FOUND = 'createComponent 出差！找不到资源，请检查resName是不是和包里面的资源名字一样！';

/** Lists found while binding; a view tells them when it closes. */
export interface Bound {
  glists?: GList[];
}

/** Makes objects of packages. */
export class FuiUtil {
  static createObject(pkg: PackNameEnum, name: string, cls?: ObjectClass): GObject | null {
    return UIPackage.createObject(PackNameEnum[pkg], name, cls);
  }
  static createComponent<T extends object = object>(
    pkg: PackNameEnum,
    name: string,
    cls?: ObjectClass,
  ): (GComponent & T) | null {
    const component = FuiUtil.createObject(pkg, name, cls) as GComponent | null;
    if (!component) Framework.logError(Lang.get(NOT_FOUND), pkg, PackNameEnum[pkg], name);
    else FuiUtil.findLists(component, pkg);
    return component as (GComponent & T) | null;
  }
  static createMc(name: string, pkg: PackNameEnum): GMovieClip | null {
    const clip = FuiUtil.createObject(pkg, name) as GMovieClip | null;
    if (clip) clip.touchable = false;
    return clip;
  }

  /** Finds a component's lists, and tells them their package. */
  private static findLists(component: GComponent & Bound, pkg: PackNameEnum): void {
    component.glists = [...component.members()].filter((child) => child instanceof LibraryList) as GList[];
    for (const list of component.glists) list.pkg = pkg;
  }

  /** Addresses name a package, or hold the id of one that is there. */
  static getPkgNameByUrl(url: string): string {
    const [, name, isNamed] = /^ui:\/\/([^/]+)(\/)?/.exec(url) ?? [];
    if (!name || isNamed) return name ?? '';
    // the id of a package alone names nothing in it
    return (name.length > ID_LENGTH && PackageShelf.byId.get(name.slice(0, ID_LENGTH))?.name) || '';
  }
}
