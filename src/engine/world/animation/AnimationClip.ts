import { Byte } from '#engine/world/Byte';
import { Resource } from '#engine/world/Resource';
import { AnimationClipParser04 } from './AnimationClipParser04';
import type { KeyframeNode, KeyframeValue } from './KeyframeNode';

/** A moment of a clip at which something happens, such as a blow that lands. */
export interface AnimationEvent {
  time: number;
  eventName: string;
}

/** A movement that animators play. */
export class AnimationClip extends Resource {
  name = '';
  _duration = 0;
  _frameRate = 30;
  islooping = false;
  readonly _nodes: KeyframeNode[] = [];
  readonly _animationEvents: AnimationEvent[] = [];

  static _parse(data: ArrayBuffer): AnimationClip {
    return AnimationClip.read(new AnimationClip(), data);
  }

  protected static read<T extends AnimationClip>(clip: T, data: ArrayBuffer): T {
    const reader = new Byte(data);
    reader.readString(); // the version
    AnimationClipParser04.parse(clip, reader);
    return clip;
  }

  /** Fills `out` with the value of each node at a moment; `keys` remembers where each search ended. */
  _evaluate(seconds: number, keys: Int16Array, out: KeyframeValue[], nodes?: readonly number[]): void {
    const count = nodes ? nodes.length : this._nodes.length;
    for (let i = 0; i < count; i++) {
      const index = nodes ? nodes[i]! : i;
      const node = this._nodes[index]!;
      const found = node.evaluate(seconds, (out[index] ??= node.createValue()), keys[index]);
      out[index] = found.value;
      keys[index] = found.key;
    }
  }

  protected override disposeResource(): void {}
}
