/*
 * Passes server messages about activities and their templates on to the caches that hold them. The
 * controllers keep no data of their own: each handler hands its message, or the list inside it, to
 * `Cache`. The `contribute` call at the end registers caches and controllers together when the
 * module is loaded.
 */
import { Cache } from '#core/cache/Cache';
import {
  CMD_ACTIVE_ADD,
  CMD_ACTIVE_LIST,
  CMD_ACTIVE_TEMPLATE_LIST,
  CMD_ACTIVE_TEMPLATE_UPDATE,
  CMD_ACTIVE_UPDATE,
  CMD_ACTIVE_UPDATE_LIST,
} from '#protocol/activity';
import { ActiveCache } from '#rules/activities/ActiveCache';
import { ActiveTemplateCache } from '#rules/activities/ActiveTemplateCache';
import { contribute } from '#ui/contribute';
import { BaseController } from '#ui/controllers/BaseController';

/** Hears which activities run; each has its page in a family of its own. */
abstract class ActivityController extends BaseController {
  protected override readonly takesEmpty = false;
}
class ActiveTemplateController extends ActivityController {
  override initServer(): void {
    this.addQueryMsg(CMD_ACTIVE_TEMPLATE_LIST, (list) => Cache.activeTemplate.setActiveTemplateList(list));
    this.addMsg(CMD_ACTIVE_TEMPLATE_UPDATE, (update) => Cache.activeTemplate.onActiveTemplateUpdate(update));
  }
}
class ActiveController extends ActivityController {
  override initServer(): void {
    this.addMsg(CMD_ACTIVE_ADD, (active) => Cache.active.setAddActive(active));
    // Both list messages are unwrapped here, so the cache gets the bare list.
    this.addMsg(CMD_ACTIVE_LIST, ({ activeLst }) => Cache.active.setActiveList(activeLst));
    this.addMsg(CMD_ACTIVE_UPDATE, (update) => Cache.active.updateActiveInfo(update));
    this.addMsg(CMD_ACTIVE_UPDATE_LIST, ({ actives }) => Cache.active.updateActiveList(actives));
  }
}

// The cache keys have to match the names the handlers read from `Cache`, which they look up only
// when a message arrives.
contribute({
  caches: { active: ActiveCache, activeTemplate: ActiveTemplateCache },
  controllers: { Active: ActiveController, ActiveTemplate: ActiveTemplateController },
});
