import { environment } from '#core/run/environment';

interface NamedEvent {
  type?: string;
  initEvent(name: string, bubbles: boolean, cancelable: boolean): void;
}
type Listener = (event: NamedEvent) => void;

/** The native shell's document has no events. Scripts that talk through them get simple ones, by name. */
export class NxDocumentEvent {
  static init(): void {
    if (!environment.isNative) return;
    const listeners = new Map<string, Set<Listener>>();
    const ofName = (name: string): Set<Listener> => {
      if (!listeners.has(name)) listeners.set(name, new Set());
      return listeners.get(name)!;
    };
    Object.assign(document, {
      createEvent(kind: string): NamedEvent | undefined {
        if (kind !== 'HTMLEvents') {
          alert(`还没有注册的事件：${kind}`);
          return undefined;
        }
        return {
          initEvent(name) {
            this.type = name;
          },
        };
      },
      addEventListener: (name: string, listener: Listener) => void ofName(name).add(listener),
      removeEventListener: (name: string, listener: Listener) => void ofName(name).delete(listener),
      dispatchEvent(event?: NamedEvent) {
        if (event?.type) for (const listener of [...ofName(event.type)]) listener(event);
      },
    });
  }
}
