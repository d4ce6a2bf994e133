import { Vector3 } from 'three/src/math/Vector3.js';
import { Cache } from '#core/cache/Cache';
import { URLManager } from '#core/screens/URLManager';
import type { SkillModelRow } from '#core/tables/t_skill_model';
import { WorldLoader } from '#engine/world/WorldLoader';
import type { Effect3DBase } from '#scene/effects/Effect3DBase';
import { EffectMgr } from '#scene/effects/EffectMgr';
import { FightTimer } from '#scene/FightTimer';
import type { HeadObject } from '#scene/fighters/HeadObject';
import { G } from '#scene/G';
import { ObjectBase } from '#scene/models/ObjectBase';
import { SceneUtil } from '#scene/SceneUtil';
import type { FightLogic } from './FightLogic';

/** So long the battle is paused. */
const HOLD = 1000;
const TIME = 2300;
/** Where a ship comes from, where it fires and where it goes: to the right, up and ahead, as the camera sees it. */
const WAYS = {
  own: [new Vector3(-9, 1, 2), new Vector3(-1.1, 3.4, 13), new Vector3(4, 9, 60)],
  foe: [new Vector3(6, 12, 60), new Vector3(1.5, 6.6, 22), new Vector3(9, 2, -4)],
} as const;
const [ARRIVES, LEAVES] = [480, 1800];
const SIZE = 2;
/** When the beams fire: the first as the hit lands, the others during the pause. Each is followed by a blast. */
const SHOTS = [560, 1100, 1400];
const [BURNS, LASTS] = [220, 1200];
/** Metres of the beam's own length. */
const BEAM = 10;
const [MUZZLE, BLAST] = [2.6, 1.5];

/** A ship flies over the field and fires while the battle is paused. */
export const WarshipShow = {
  ships: new Set<ObjectBase>(),

  /** Loads a ship that will come: its flight is over within seconds. */
  fetch({ warshipModel }: SkillModelRow, isPlayers: boolean): void {
    if (warshipModel) void WorldLoader.load(urlOf(warshipModel, isPlayers)).catch(() => {});
  },
  get isOn(): boolean {
    return WarshipShow.ships.size > 0;
  },
  playZhanJianEffect(look: SkillModelRow, caster: HeadObject, target: HeadObject | undefined, logic: FightLogic): void {
    if (!look.warshipModel) return;
    const isOwn = caster.self;
    const isPlayers = isOwn && logic.field.isPlayers;
    const { gameScene: scene } = G.sceneManager;
    const { timerBack } = FightTimer;
    const ship = new ObjectBase('warship');
    const { transform } = ship;
    WarshipShow.ships.add(ship);
    scene.poses.resetCameraPos();
    scene.spacecraft.addChild(ship);
    const [start, post, end] = WAYS[isOwn ? 'own' : 'foe'];
    transform.localPosition = scene.poses.seenAt(post);
    if (target) ship.lookAt(target.transform.position);
    const begun = timerBack.now;
    const fly = (): void => {
      const time = timerBack.now - begun;
      const coming = Math.max(0, 1 - time / ARRIVES) ** 2;
      const going = Math.max(0, (time - LEAVES) / (TIME - LEAVES)) ** 2;
      const place = coming ? post.clone().lerp(start, coming) : post.clone().lerp(end, going);
      // the lens may move meanwhile
      transform.localPosition = scene.poses.seenAt(place);
      transform.localScale = new Vector3(SIZE, SIZE, SIZE).multiplyScalar(scene.poses.zoom);
    };
    fly();
    ship.load(urlOf(look.warshipModel, isPlayers));
    timerBack.frameLoop(1, ship, fly);
    timerBack.once(HOLD, ship, () => logic.pause());
    timerBack.once(TIME, ship, () => {
      WarshipShow.remove(ship);
      logic.resume();
    });
    // ships that help their own side don't fire at it
    if (target && target.self !== isOwn && !SceneUtil.isLowStat) fire(ship, look, logic.membersOf(!isOwn));
  },
  remove(ship: ObjectBase): void {
    FightTimer.timerBack.clearAll(ship);
    WarshipShow.ships.delete(ship);
    ship.dispose();
  },
  clearZhanJians(): void {
    for (const ship of [...WarshipShow.ships]) WarshipShow.remove(ship);
  },
};
type V = Vector3;
const urlOf = (model: string, isPlayers: boolean): string =>
  URLManager.getZhanJian3dUrl((isPlayers && Cache.zhanjian?.skinModel) || model);

/** Moves the beam from one target to the next. */
function fire(ship: ObjectBase, { targetEffectsList: blasts }: SkillModelRow, foes: readonly HeadObject[]): void {
  const { timerBack } = FightTimer;
  const targets = foes.filter(({ isStanding }) => isStanding);
  if (!targets.length) return;
  for (const [i, time] of SHOTS.entries()) {
    const at = targets[i % targets.length]!.transform.localPosition.clone();
    timerBack.once(time, ship, () => {
      const { position } = ship.transform;
      show('muzzle_human', position, MUZZLE);
      show('beam', position, position.distanceTo(at) / BEAM).transform.lookAt(at);
    });
    timerBack.once(time + BURNS, ship, () => {
      for (const name of blasts) show(name, at, BLAST);
      G.sceneManager.gameScene.poses.punch();
    });
  }
}
function show(name: string, { x, y, z }: V, size: number): Effect3DBase {
  const effect = EffectMgr.createEffect3DBase(name, x, y, z, undefined, FightTimer.timerBack);
  effect.transform.localScale = new Vector3(size, size, size);
  effect.time = LASTS;
  effect.play();
  return effect;
}
