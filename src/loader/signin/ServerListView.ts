/*
 * Fills the left list from `ServerListCache.dataLeft` once, then loads the servers of a group each
 * time one is clicked. A click on the right stores that server in `LoginCache.selectData` and
 * hides the panel. Both lists go through `fill`, which hangs each entry on its item so that the
 * click handlers can read it back.
 */
import type { GButton } from '#engine/interface/GButton';
import type { GList } from '#engine/interface/GList';
import type { GObject } from '#engine/interface/GObject';
import { openPanel } from '#loader/page/panels';
import type { CellR, ServerList as Fields } from '#ui/fields/Login';
import { LoginCache } from './LoginCache';
import { type ServerEntry, type ServerGroup, ServerList, ServerListCache, statusOf } from './ServerList';

/** The server chooser: groups on the left, the servers of one group on the right. */
export class ServerListView {
  readonly view = openPanel<Fields>('ServerList');
  /**
   * Read before `showGroup` first overwrites the text; needs `view` to be set above it.
   */
  private readonly none = this.view.txt_none.text;
  /**
   * The `type` of the group asked for last; an answer for another one is dropped.
   */
  private shown = '';

  constructor() {
    const { serverListL, serverListR, closeBtn } = this.view;
    const groups = ServerListCache.dataLeft;
    fill(serverListL, groups, (item, group) => {
      item.title = group.content;
    });
    serverListL.on('clickItem', this, (item: GObject) => this.showGroup(item.data as ServerGroup));
    serverListR.on('clickItem', this, (item: GObject) => {
      LoginCache.selectData = item.data as ServerEntry;
      this.view.visible = false;
    });
    closeBtn.on('click', this, () => {
      this.view.visible = false;
    });
    void this.showGroup(groups[0]!);
  }

  private async showGroup({ type }: ServerGroup): Promise<void> {
    const { serverListR, txt_none } = this.view;
    this.shown = type;
    // Emptied before the wait, so no server of the previous group can be clicked meanwhile.
    fill(serverListR, [], () => {});
    txt_none.text = '正在请求开服列表';
    txt_none.visible = true;
    const answer = await ServerList.fetchGroup(type);
    // the player may have chosen another group meanwhile
    if (this.view.isDisposed || this.shown !== type) return;
    // A missing answer counts as no servers, so the failure text below becomes visible.
    const servers = answer?.data ?? [];
    const nothing = type === 'current' ? this.none : '当前没有开服列表';
    txt_none.text = answer ? nothing : '列表加载失败，请稍后再试';
    txt_none.visible = !servers.length;
    const show = (item: GButton, server: ServerEntry): void => {
      const { serverName, status } = item as GButton & CellR;
      serverName.text = server.name;
      status.selectedIndex = statusOf(server);
    };
    // Gives -1 when the selected server isn't in this group, which replaces the default index 0 of
    // `fill`.
    const chosen = servers.findIndex(({ id }) => id === LoginCache.selectData?.id);
    fill(serverListR, servers, show, chosen);
  }
}

function fill<T>(list: GList, data: T[], show: (item: GButton, entry: T) => void, chosen = 0): void {
  // Items are reused, so `show` has to set everything that differs between entries.
  list.removeChildrenToPool();
  for (const entry of data) {
    const item = list.addItemFromPool() as GButton;
    item.data = entry;
    show(item, entry);
  }
  list.setSelectedIndex(chosen);
}
