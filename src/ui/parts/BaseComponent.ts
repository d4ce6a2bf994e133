import type { EventType, HandlerOf } from '#core/events/Dispatcher';
import { EventListener } from '#core/events/EventListener';
import type { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { GComponent } from './GComponent';
import type { GLoader } from './GLoader';

/** The base of a package component with behaviour of its own; `Fields` are its named parts, read through `view`. */
export class BaseComponent<Fields extends object = object> extends GComponent {
  private listener?: EventListener;

  get view(): this & Fields {
    return this as this & Fields;
  }
  override constructFromXML(description: unknown): void {
    super.constructFromXML(description);
    this.initOptUI();
  }
  /** Wires the parts, once. */
  initOptUI(): void {}

  loadBg(name: string, loaderName: string, pkg: PackNameEnum): void {
    const loader = this.getChild<GLoader>(loaderName);
    if (loader) loader.url = URLManager.getImgUrl(name, pkg);
  }
  /** Listens as long as the component exists. */
  addNetEvent<E extends EventType>(type: E, caller: unknown, listener: HandlerOf<E>): void {
    this.listener ??= new EventListener();
    this.listener.add(type, caller, listener);
  }
  addLocalEvent<E extends EventType>(type: E, caller: unknown, listener: HandlerOf<E>): void {
    this.addNetEvent(type, caller, listener);
  }
  override dispose(): void {
    this.listener?.clear();
    super.dispose();
  }
}
