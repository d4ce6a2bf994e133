import { activeTemplateTable } from '#core/tables/t_active_template';
import { CMD_ACTIVE_TEMPLATE_LIST, SActiveTemplateInfo, SActiveTemplateList } from '#protocol/activity';
import { type Family, tell } from './family';
import type { Session } from './Session';
import type { World } from './World';

const DAY = 86_400_000;
const FOREVER = 9999;

/** The activities that run on a server, from the plan of the table. */
export function running(world: World, server: number): SActiveTemplateInfo[] {
  const { opened } = world.server(server);
  return activeTemplateTable.all().flatMap((row) => {
    const openDt = opened + (Math.max(1, row.serverDay) - 1) * DAY;
    const endDt = row.days >= FOREVER ? 0 : openDt + row.days * DAY;
    if (world.now < openDt || (endDt && world.now >= endDt)) return [];
    return [Object.assign(new SActiveTemplateInfo(), { server_id: server, config_id: row.activeId, openDt, endDt })];
  });
}
export const activities: Family<object, { told: number[] }> = {
  name: 'activities',
  start: () => ({}),
  share: () => ({ told: [] }),
  data: [
    tell(CMD_ACTIVE_TEMPLATE_LIST, ({ world, player }: Session) =>
      Object.assign(new SActiveTemplateList(), { activeList: running(world, player.server) }),
    ),
  ],
  hour(world, server) {
    const state = world.shared(activities, server);
    const now = running(world, server);
    const ids = now.map(({ config_id }) => config_id);
    if (ids.join() === state.told.join()) return;
    state.told = ids;
    for (const each of world.everyone(server))
      each.push(CMD_ACTIVE_TEMPLATE_LIST, Object.assign(new SActiveTemplateList(), { activeList: now }));
  },
};
