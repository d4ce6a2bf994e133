import { Vector3 } from 'three/src/math/Vector3.js';
import { Vector4 } from 'three/src/math/Vector4.js';
import { Shader3D } from '#engine/world/drawing/Shader3D';
import { RenderableSprite3D } from '#engine/world/scene/RenderableSprite3D';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';

const STATE = Shader3D.propertyNameToID('u_FigureState');
const RIM = Shader3D.propertyNameToID('u_FigureRim');
/** Light at the edge of the figure, as amount of red, green and blue. */
const RIMS = { own: [0.1, 0.16, 0.3], foe: [0.75, 0.16, 0.05], boss: [1.1, 0.4, 0.05] } as const;
/** Milliseconds in which a blow is seen, and how far it throws its target back, in metres. */
const BLOW = 240;
const RECOIL = 0.35;
/** After a blow only a heavier one is seen for so long: whoever is struck by many would flash all the time. */
const REST = 700;
/** Large figures are moved and lit less by blows. */
const CALM = 0.35;
/** When a dead fighter begins to dissolve, and how long that takes. */
const CRUMBLES = 450;
const CRUMBLING = 550;
/** Milliseconds in which somebody takes shape who hasn't been there before. */
const FORMING = 400;

/** Effects on the figure itself: a rim in its side's colour, a flash when it is hit, grains when it comes or dies. */
export class Impression {
  private model?: Sprite3D;
  private readonly state = new Vector4();
  private readonly place = new Vector3();
  private rim: Vector3 = new Vector3();
  private blow = 0;
  private force = 0;
  private rest = 0;
  private fallen = -1;
  private forming = 0;
  private calm = 1;

  /** Applies the side's colour; a reused model may have another one. */
  wear(model: Sprite3D, side: keyof typeof RIMS): void {
    this.model = model;
    this.rim = new Vector3(...RIMS[side]);
    this.calm = side === 'boss' ? CALM : 1;
    this.show();
  }
  form(): void {
    this.forming = FORMING;
    this.show();
  }
  /** A blow of a strength from 0 to 1. */
  hit(force: number): void {
    if (this.rest > 0 && force <= this.force) return;
    this.blow = BLOW;
    this.rest = REST;
    this.force = force;
  }
  fall(): void {
    this.fallen = 0;
  }
  rise(): void {
    this.fallen = -1;
    this.show();
  }

  pass(time: number): void {
    this.rest -= time;
    if (this.blow <= 0 && this.fallen < 0 && this.forming <= 0) return;
    this.forming = Math.max(0, this.forming - time);
    this.blow = Math.max(0, this.blow - time);
    if (this.fallen >= 0) this.fallen += time;
    this.show();
  }
  private show(): void {
    const { model, state, rim } = this;
    if (!model) return;
    const share = this.blow / BLOW;
    const gone = Math.min(1, Math.max(this.forming / FORMING, (this.fallen - CRUMBLES) / CRUMBLING));
    state.set(share ** 2 * (0.3 + 0.4 * this.force) * this.calm, gone, 0, share > 0 ? 3 : 0);
    // thrown back at once, returning slowly
    model.transform.localPosition = this.place.set(
      0,
      0,
      -Math.sin(share * Math.PI * 0.5) * RECOIL * this.force * this.calm,
    );
    for (let i = 0; i < model.numChildren; i++) {
      const part = model.getChildAt(i);
      if (!(part instanceof RenderableSprite3D)) continue;
      part._render._shaderValues.set(STATE, state);
      part._render._shaderValues.set(RIM, rim);
    }
  }
}
