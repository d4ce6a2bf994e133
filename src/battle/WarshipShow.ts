import { Vector3 } from 'three/src/math/Vector3.js';
import { Cache } from '#core/cache/Cache';
import { URLManager } from '#core/screens/URLManager';
import type { SkillModelRow } from '#core/tables/t_skill_model';
import { FightTimer } from '#scene/FightTimer';
import { G } from '#scene/G';
import { ObjectBase } from '#scene/models/ObjectBase';
import type { FightLogic } from './FightLogic';

const HOLD = 1000;
const TIME = 2300;
/** Ways over the field, from where to where, seen from the camera's holder. */
const WAYS = {
  own: [new Vector3(-6, 5, -14), new Vector3(2, 4, 16)],
  foe: [new Vector3(6, 6, 40), new Vector3(-2, 4, 6)],
} as const;

/** A ship flies over the field, and the battle stands still while it fires. */
export const WarshipShow = {
  ships: new Set<ObjectBase>(),

  get isOn(): boolean {
    return WarshipShow.ships.size > 0;
  },
  play({ warshipModel }: SkillModelRow, isOwn: boolean, logic: FightLogic): void {
    if (!warshipModel) return;
    const isPlayers = isOwn && logic.field.ownId?.sign === Cache.role?.entityId?.sign;
    const { gameScene: scene } = G.sceneManager;
    const { timerBack } = FightTimer;
    const ship = new ObjectBase('warship');
    WarshipShow.ships.add(ship);
    scene.resetCameraPos();
    scene.spacecraft.addChild(ship);
    const [from, to] = WAYS[isOwn ? 'own' : 'foe'];
    const begun = timerBack.now;
    const fly = (): void => {
      ship.transform.localPosition = from.clone().lerp(to, (timerBack.now - begun) / TIME);
    };
    fly();
    if (!isOwn) ship.transform.localRotationEulerY = 180;
    ship.load(URLManager.getZhanJian3dUrl((isPlayers && Cache.zhanjian?.skinModel) || warshipModel));
    timerBack.frameLoop(1, ship, fly);
    timerBack.once(HOLD, ship, () => logic.pause());
    timerBack.once(TIME, ship, () => {
      WarshipShow.remove(ship);
      logic.resume();
    });
  },
  remove(ship: ObjectBase): void {
    FightTimer.timerBack.clearAll(ship);
    WarshipShow.ships.delete(ship);
    ship.dispose();
  },
  clear(): void {
    for (const ship of [...WarshipShow.ships]) WarshipShow.remove(ship);
  },
};
