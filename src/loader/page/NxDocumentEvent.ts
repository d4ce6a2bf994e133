import { environment } from '#core/run/environment';

interface NamedEvent {
  type?: string;
  initEvent(name: string, bubbles: boolean, cancelable: boolean): void;
}
type Listener = (event: NamedEvent) => void;

/**
 * The native shell's document can't make events. Scripts that talk through them get simple ones, by name. What the shell
 * itself tells, such as that the player has left, still comes.
 */
export class NxDocumentEvent {
  static init(): void {
    if (!environment.isNative) return;
    const listeners = new Map<string, Set<Listener>>();
    const own = document.addEventListener?.bind(document);
    const ofName = (name: string): Set<Listener> => {
      let heard = listeners.get(name);
      if (!heard) {
        heard = new Set();
        listeners.set(name, heard);
        own?.(name, (event) => tell(name, event));
      }
      return heard;
    };
    const tell = (name: string, event: NamedEvent): void => {
      for (const listener of [...ofName(name)]) listener(event);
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
        if (event?.type) tell(event.type, event);
      },
    });
  }
}
