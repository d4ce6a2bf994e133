import { GComponent } from './GComponent';

/** The base of a package component with behaviour of its own; `Fields` are its named parts, read through `view`. */
export class BaseComponent<Fields extends object = object> extends GComponent {
  get view(): this & Fields {
    return this as this & Fields;
  }
  override constructFromXML(description: unknown): void {
    super.constructFromXML(description);
    this.initOptUI();
  }
  /** Wires the parts, once. */
  initOptUI(): void {}
}
