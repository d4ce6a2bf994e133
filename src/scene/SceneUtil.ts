/*
 * Builds the player's side of a battle. createPlayer takes the stored formation, turns each
 * position into a cell of the grid by way of getspos, and fills a Format with a hero for each
 * entry it can use. The models may arrive after the Format has been returned; PlayerLoaded is
 * raised when the last of them is there.
 */
import { Vector3 } from 'three/src/math/Vector3.js';
import { Cache } from '#core/cache/Cache';
import { LogUtil } from '#core/device/LogUtil';
import { Dispatcher } from '#core/events/Dispatcher';
import { LocalEventName } from '#core/events/LocalEventName';
import { URLManager } from '#core/screens/URLManager';
import { heroTable } from '#core/tables/t_hero';
import type { Sprite3D } from '#engine/world/scene/Sprite3D';
import { Identity12 } from '#net/Identity';
import { lookIn } from '#rules/heroes/skins';
import type { GridPoint } from './ai/AIUtils';
import { Format } from './fighters/Format';
import { Hero } from './fighters/Hero';
import { Action } from './models/AnimatorCtr';

/** Three in front, two behind and between them. */
const CELLS: Record<number, GridPoint> = {
  1: { x: 1, y: 1 },
  2: { x: 3, y: 1 },
  3: { x: 0, y: 0 },
  4: { x: 2, y: 0 },
  5: { x: 4, y: 0 },
};

export class SceneUtil {
  /** The device is too slow: only effects of the own side are shown. */
  static isLowStat = false;

  static getspos(position: number): GridPoint | undefined {
    return CELLS[position];
  }

  /** The player's heroes, as they stand in a formation. */
  static createPlayer(copyType: number, parent: Sprite3D, startZ = 0): Format {
    const format = new Format(Cache.role.entityId!, parent, true);
    const cells = [...Cache.formation.getFormation(copyType)].sort(([a], [b]) => a - b);
    // Counts the models still to come. An entry without a hero or a cell is taken off too, or
    // PlayerLoaded would wait for it: of five entries with one unknown hero, the fourth model
    // brings the count to 0.
    let awaited = cells.length;
    for (const [position, { heroId, skinId }] of cells) {
      const row = heroTable.get(heroId);
      const cell = SceneUtil.getspos(position);
      if (!row || !cell) {
        awaited--;
        continue;
      }
      const hero = new Hero();
      hero.entityId = new Identity12(0, 0, 0, 0, position);
      hero.posIndex = position;
      hero.isShowHp = true;
      hero.headHp.phyleVisible = false;
      hero.headHp.heroName = row.name;
      hero.thero = row;
      hero.gridpos = cell;
      // In percent: 120 grows to 1.2, and a missing scale or 0 counts as 100.
      hero.grow((row.scale || 100) / 100);
      format.addMember(hero, startZ);
      const { x, z } = hero.transform.position;
      // Straight ahead along z, from the place the hero has after addMember.
      hero.lookAt(new Vector3(x, 0, z + 100));
      hero.onLoaded = () => {
        if (--awaited) return;
        LogUtil.debug('玩家加载完成');
        Dispatcher.event(LocalEventName.PlayerLoaded);
      };
      hero.load(URLManager.getHeroUrl(lookIn(row, skinId).model));
    }
    format.play(Action.Idle);
    return format;
  }
}
