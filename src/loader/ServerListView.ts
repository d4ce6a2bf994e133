/*
 * Shows the groups once on the left and asks for a group's servers each time one is clicked. Each
 * row keeps its entry in `data`, which the click handlers read back. Choosing a server stores that
 * entry in `ChosenServer.selectData` and only hides the panel.
 */
import type { GButton } from '#engine/interface/GButton';
import type { GList } from '#engine/interface/GList';
import type { GObject } from '#engine/interface/GObject';
import type { CellR, ServerList as Fields } from '#ui/fields/Login';
import { ChosenServer } from './ChosenServer';
import { openPanel } from './panels';
import { type ServerEntry, type ServerGroup, ServerList, statusOf } from './ServerList';

/** The server chooser: groups on the left, the servers of one group on the right. */
export class ServerListView {
  readonly view = openPanel<Fields>('ServerList');

  constructor() {
    const { serverListL, serverListR, closeBtn } = this.view;
    fill(serverListL, ServerList.groupsOf(ChosenServer.list), (item, group) => {
      item.title = group.content;
    });
    serverListL.on('clickItem', this, (item: GObject) => this.showGroup(item.data as ServerGroup));
    serverListR.on('clickItem', this, (item: GObject) => {
      ChosenServer.selectData = item.data as ServerEntry;
      this.view.visible = false;
    });
    closeBtn.on('click', this, () => {
      this.view.visible = false;
    });
    // Fills the right list before any click. `showGroup` reads nothing but the type, so the
    // content may stay empty.
    void this.showGroup({ content: '', type: 'current' });
  }

  private async showGroup({ type }: ServerGroup): Promise<void> {
    const answer = await ServerList.fetchGroup(type);
    // The panel may have been disposed while the request ran, and its list must not be filled
    // then.
    if (!answer || this.view.isDisposed) return;
    fill(this.view.serverListR, answer.data ?? [], (item, server) => {
      const { serverName, status } = item as GButton & CellR;
      serverName.text = server.name;
      status.selectedIndex = statusOf(server);
    });
  }
}

/**
 * Rows come from a pool and may have shown another entry, so `show` has to set whatever differs
 * between entries.
 */
function fill<T>(list: GList, data: T[], show: (item: GButton, entry: T) => void): void {
  list.removeChildrenToPool();
  for (const entry of data) {
    const item = list.addItemFromPool() as GButton;
    item.data = entry;
    show(item, entry);
  }
  list.setSelectedIndex(0);
}
