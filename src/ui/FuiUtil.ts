import { LogUtil } from '#core/device/LogUtil';
import type { GComponent } from '#engine/interface/GComponent';
import { GList as LibraryList } from '#engine/interface/GList';
import type { GMovieClip } from '#engine/interface/GMovieClip';
import type { GObject } from '#engine/interface/GObject';
import type { ObjectClass } from '#engine/interface/UIObjectFactory';
import { UIPackage } from '#engine/interface/UIPackage';
import type { GList } from './GList';
import { PackNameEnum } from './PackNameEnum';

/** Names that the library gives by itself, and those of its own parts. */
const UNBOUND = /^(n\d+|title|icon|button)$/;

/** Lists found while binding; a view tells them when it closes. */
export interface Bound {
  glists?: GList[];
}

/** Makes objects of packages, and puts their named parts where code finds them: `view.btn_close`. */
export class FuiUtil {
  static createObject(pkg: PackNameEnum, name: string, cls?: ObjectClass): GObject | null {
    return UIPackage.createObject(PackNameEnum[pkg], name, cls);
  }
  static createComponent<T extends object = object>(
    pkg: PackNameEnum,
    name: string,
    cls?: ObjectClass,
    binds = true,
  ): (GComponent & T) | null {
    const component = FuiUtil.createObject(pkg, name, cls) as GComponent | null;
    if (!component) LogUtil.error('创建组件失败：', PackNameEnum[pkg], name);
    else if (binds) FuiUtil.assignTarget(component, component, pkg);
    return component as (GComponent & T) | null;
  }
  static createMc(name: string, pkg: PackNameEnum): GMovieClip | null {
    const clip = FuiUtil.createObject(pkg, name) as GMovieClip | null;
    if (clip) clip.touchable = false;
    return clip;
  }

  static isOptChild(name: string): boolean {
    return !!name && !UNBOUND.test(name);
  }

  /** Children, pages and animations become fields; parts named `fc_...` have fields of their own. */
  static assignTarget(target: object, source: GComponent, pkg?: PackNameEnum): void {
    const fields = target as Record<string, unknown> & Bound;
    for (const child of source.members()) {
      if (!FuiUtil.isOptChild(child.name)) continue;
      if (child.name.includes('fc_')) FuiUtil.assignTarget(child, child as GComponent, pkg);
      fields[child.name] = child;
      if (!(child instanceof LibraryList)) continue;
      const list = child as GList;
      list.pkg = pkg;
      fields.glists = [...(fields.glists ?? []), list];
    }
    for (const part of [...source.controllers, ...source.transitions]) {
      if (FuiUtil.isOptChild(part.name)) fields[part.name] = part;
    }
  }

  static getPkgNameByUrl(url: string): string {
    return /^ui:\/\/([^/]+)\//.exec(url)?.[1] ?? '';
  }
}
