/*
 * Supplies example data for three formation views, with the restraint rows taken from the real
 * bonus table.
 */
import type { HeroCampAttrRow } from '#core/tables/t_hero_camp_attr';
import { CopyType } from '#rules/copies/CopyType';
import type { Samples } from '#ui/samples';

export default {
  FormationTeamView: () => ({ copyType: CopyType.CrossArena }),
  FormationSelectWindow: () => 1,
  FormationRestraintWindow({ ConfigMgr }) {
    const rows = ConfigMgr.getAllConfig('t_hero_camp_attr') as HeroCampAttrRow[];
    return [1, 2, 3, 4, 5].map((phyle) => {
      const attrInfos = rows.flatMap((cfg) => {
        const [{ race, count } = { race: 0, count: 0 }, ...others] = cfg.conditionList;
        // Rows with exactly one condition, for this race, are kept; of these, races 1 and 2 show
        // their bonus for a count of 2 as active.
        return race === phyle && !others.length ? [{ phyle, cfg, count, isActivate: phyle < 3 && count === 2 }] : [];
      });
      return { phyle, attrInfos, battleCounts: new Map(), activateCount: 0, isActivate: phyle < 3 };
    });
  },
} satisfies Samples;
