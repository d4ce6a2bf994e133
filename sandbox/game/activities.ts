import { activeTemplateTable } from '#core/tables/t_active_template';
import { CMD_ACTIVE_TEMPLATE_LIST, SActiveTemplateInfo, SActiveTemplateList } from '#protocol/activity';
import { DAY, dayOf } from './calendar';
import { type Family, tell } from './family';
import type { Session } from './Session';

const FOREVER = 9999;

/** What runs for a player: some activities follow the role's first day, the others the server's. */
export function running(session: Session): SActiveTemplateInfo[] {
  const { world, player, now } = session;
  return activeTemplateTable.all().flatMap((row) => {
    const from = row.roleDay ? player.created : world.server(player.server).opened;
    const openDt = dayOf(from) + (Math.max(1, row.roleDay || row.serverDay) - 1) * DAY;
    const endDt = row.days >= FOREVER ? 0 : openDt + row.days * DAY;
    if (now < openDt || (endDt && now >= endDt)) return [];
    return [
      Object.assign(new SActiveTemplateInfo(), { server_id: player.server, config_id: row.activeId, openDt, endDt }),
    ];
  });
}
export const runOf = (session: Session, activeId: number): SActiveTemplateInfo | undefined =>
  running(session).find(({ config_id }) => config_id === activeId);

const list = (session: Session): SActiveTemplateList =>
  Object.assign(new SActiveTemplateList(), { activeList: running(session) });

export const activities: Family<object> = {
  name: 'activities',
  start: () => ({}),
  data: [tell(CMD_ACTIVE_TEMPLATE_LIST, list)],
  day: (session) => session.push(CMD_ACTIVE_TEMPLATE_LIST, list(session)),
};
