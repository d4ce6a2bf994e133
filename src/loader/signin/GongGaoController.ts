/*
 * Fetches the operator's notices for the chosen server and shows them in one reusable panel.
 * `showNotice` builds the request from the page parameters and `LoginCache`, then hands the answer
 * to `showNoticeImp`, which splits it and fills the panel. The panel and the flag `isOver` are
 * static, so the whole page shares them; once `dispose` has run, an answer that is still on its
 * way is dropped.
 */
import { LogUtil } from '#core/device/LogUtil';
import { Paramas } from '#core/run/Paramas';
import type { GButton } from '#engine/interface/GButton';
import { askOffice } from '#loader/page/askOffice';
import { pageAlert } from '#loader/page/pageAlert';
import { openPanel, type Panel } from '#loader/page/panels';
import type { GongGaoView as Fields, GongGaoItem } from '#ui/fields/Login';
import { LoginCache } from './LoginCache';

export interface Notice {
  title: string;
  content: string;
}

/** Room beneath a text. */
const FOOT = 22;

/** Links of either form become those of our rich texts. */
const linked = (text: string): string =>
  text
    .replace(/<LINK="([^"]*)">(.*?)<\/LINK>/gs, "<span style='color:#0000ff' href='$1'>$2</span>")
    .replace(/<a href="([^"]*)"[^>]*>(.*?)<\/a>/gs, "<span style='color:#0000ff' href='$1'>$2</span>");

/** Titles and texts alternate; a title without a text ends the list. */
function readNotices(text: string): { notices: Notice[]; complete: boolean } {
  // "A^^x^^B^^y" gives four parts, hence two notices and `complete` true. "A^^x^^B" gives three:
  // the loop stops before B, and the odd count makes `complete` false.
  const parts = text.split('^^');
  const notices: Notice[] = [];
  for (let i = 0; i + 1 < parts.length; i += 2) {
    notices.push({ title: parts[i]!, content: linked(parts[i + 1]!) });
  }
  return { notices, complete: parts.length % 2 === 0 };
}

/** The operator's announcements for the chosen server. */
export class GongGaoController {
  private static view?: Panel<Fields>;
  /** The player is in the game, where a late answer would cover other things. */
  private static isOver = false;

  static async showNotice(): Promise<void> {
    if (Paramas.isIOSAudit) return;
    const server = LoginCache.selectData;
    // `v` changes with the clock, so no cached answer to an earlier address can be served. Without
    // a chosen server its fields go out empty.
    const values = {
      channel: Paramas.text('qn_game_channel_id'),
      server_id: Paramas.text('server_id'),
      state: server?.state ?? '',
      v: Date.now(),
      name: server?.name ?? '',
      serverTime: server?.serverTime ?? '',
    };
    // Server names are free text: unencoded, a "&" in one would split the query.
    const query = Object.entries(values).map(([key, value]) => `${key}=${encodeURIComponent(String(value))}`);
    const url = `${Paramas.text('noticePHPUrl')}?${query.join('&')}`;
    const text = await askOffice(url, (answer) => answer.text());
    // The wait above may outlast the sign-in, so this has to be asked after it, not before.
    if (GongGaoController.isOver) return;
    if (text === null) pageAlert.show('公告加载失败，请稍后再试');
    GongGaoController.showNoticeImp(text);
  }
  static showNoticeImp(text: string | null): void {
    // A failed request was already reported by `showNotice`; an empty answer shows nothing at all.
    if (!text) return;
    const { notices, complete } = readNotices(text);
    // The pairs that could be read are shown even if the text turns out to be incomplete.
    GongGaoController.showWithData(notices);
    if (complete) return;
    LogUtil.debug(`html格式有误:\n${text}`);
    pageAlert.show('公告html格式有误');
  }

  private static showWithData(notices: Notice[]): void {
    // The buttons only hide the panel, so it is built once and its click handlers are attached
    // once.
    if (!GongGaoController.view) {
      const view = openPanel<Fields>('GongGaoView');
      const hide = (): void => {
        view.visible = false;
      };
      view.closeBtn.on('click', view, hide);
      view.sureBtn.on('click', view, hide);
      GongGaoController.view = view;
    }
    const { view } = GongGaoController;
    view.visible = true;
    // Rows of the previous showing go back to the pool first, or the notices would pile up.
    view.list.removeChildrenToPool();
    for (const { title, content } of notices) {
      const item = view.list.addItemFromPool() as GButton & GongGaoItem;
      item.title = title;
      item.content.text = content;
      // Measured after the text is set. A text at y 40 that is 100 high makes a row of 162.
      item.height = item.content.y + item.content.height + FOOT;
    }
    view.list.setSelectedIndex(0);
  }
  static dispose(): void {
    GongGaoController.isOver = true;
    GongGaoController.view?.dispose();
  }
}
