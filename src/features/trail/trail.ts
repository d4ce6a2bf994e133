/*
 * Hooks the trail into the rest of the program when it is imported: its cache, proxy and
 * controller, its way into a floor, the hired hero in the line-up and the floor count for
 * missions. The module declarations add the matching types to the shared registries and do nothing
 * at run time.
 */
import { enterBy } from '#battle/copies/entries';
import { Cache } from '#core/cache/Cache';
import type { PanelType } from '#core/screens/PanelType';
import { GameProxy } from '#net/GameProxy';
import { CopyType } from '#rules/copies/CopyType';
import { formationManners } from '#rules/formation/manners';
import { HeroItemData, HeroItemLabel } from '#rules/heroes/HeroItemData';
import { Deed } from '#rules/missions/Deed';
import { missionCounts } from '#rules/missions/MissionUtil';
import { contribute } from '#ui/contribute';
import { TrailCache } from './TrailCache';
import { TrailController } from './TrailController';
import { TrailProxy } from './TrailProxy';

declare module '#core/cache/Cache' {
  interface Caches {
    trail: TrailCache;
  }
}
declare module '#net/GameProxy' {
  interface Proxies {
    trail: TrailProxy;
  }
}
declare module '#ui/ViewManager' {
  interface Opens {
    [PanelType.TrailSkillSelectWindow]: { employRolePos: number; isBackground?: boolean };
    /** The tab to open. */
    [PanelType.TrailRankWindow]: number;
  }
}

/**
 * What the controller hands over when it enters a floor; goOn passes zeros when no buff is chosen.
 */
interface Entry {
  skillId: number;
  employRolePos: number;
}
enterBy(CopyType.Trail, (_copy, { skillId, employRolePos }: Entry) => GameProxy.trail.enter(skillId, employRolePos));
// a friend's hero can join the line-up
formationManners.set(CopyType.Trail, {
  // Builds a new item on each call, so the label never sticks to the cached role. Nobody hired
  // gives an empty list.
  lent() {
    const role = Cache.trail.employFriendRole;
    return role ? [Object.assign(new HeroItemData(role), { label: HeroItemLabel.Employ })] : [];
  },
});
// A function, so that missions read the floor at the time they count.
missionCounts.set(Deed.TrailFloor, () => Cache.trail.currentMaxFloor);
// The screens are imported only when their loader is called.
contribute({
  caches: { trail: TrailCache },
  proxies: { trail: TrailProxy },
  controllers: { Trail: TrailController },
  screens: { Trail: () => import('./screens') },
});
