/*
 * Keeps the stage of each corps by group, raises it by one step for a price, and feeds the
 * resulting attributes to the heroes through `common`. After an upgrade the page gets the whole
 * record anew, and `heroesChanged` is told last, when the new stage is already stored.
 */
import { record } from '#net/records';
import { CMD_ARMY_GROUP_DATA, SArmyGroupData } from '#protocol/robot';
import { type Corps, corpsAttributes, getCorpsCfgByType } from '#rules/army/corps';
import { type Family, Refusal, tell } from '../family';
import { pay } from '../goods/bag';
import { heroesChanged } from '../people/heroes';
import type { Session } from '../Session';

const infoOf = (session: Session): SArmyGroupData => record(SArmyGroupData, { corps: session.of(machinestory).corps });

/** Legions: corps that are called together one by one and strengthen all heroes. */
export const machinestory: Family<{ corps: Corps }> = {
  name: 'corps',
  start: () => ({ corps: {} }),
  data: [tell(CMD_ARMY_GROUP_DATA, infoOf)],
  common: (session) => corpsAttributes(session.of(machinestory).corps),
  calls: {
    'RPC_ArmyGroup_Proxy.async_upgradeCorps': (session, group, corps) => {
      const { corps: all } = session.of(machinestory);
      const { next } = getCorpsCfgByType(all, group, corps);
      // Refuses both when there is no next step and when that step belongs to another group.
      if (next?.group !== group) throw new Refusal('BadParameter');
      pay(session, next.cost);
      all[group] = { ...all[group], [corps]: next.stage };
      session.push(CMD_ARMY_GROUP_DATA, infoOf(session));
      heroesChanged(session);
    },
  },
};
