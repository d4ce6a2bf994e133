/*
 * Takes two skill messages from the server into the skill cache and raises an event after the
 * second kind.
 */
import { Cache } from '#core/cache/Cache';
import { Dispatcher } from '#core/events/Dispatcher';
import { NetEventName } from '#net/NetEventName';
import {
  CMD_PLAYER_SKILL_INFO,
  CMD_PLAYER_SKILL_UPDATE,
  type SPlayerSkillInfo,
  type SUpdateSkill,
} from '#protocol/role';
import { BaseController } from '#ui/controllers/BaseController';

/** The skills that heroes have learned, as the server pushes them. */
export class SkillController extends BaseController {
  override initServer(): void {
    // Neither handler uses this, so both can be handed over unbound.
    this.addQueryMsg(CMD_PLAYER_SKILL_INFO, this.onSkillInfo);
    this.addQueryMsg(CMD_PLAYER_SKILL_UPDATE, this.onSkillUpdate);
  }
  private onSkillInfo(info: SPlayerSkillInfo | null): void {
    if (info) Cache.skill.skillInfo = info;
  }
  private onSkillUpdate(update: SUpdateSkill | null): void {
    if (update) Cache.skill.updateSkill = update;
    // Raised after the cache was written, but also when the update was null, so listeners can't
    // count on new data.
    Dispatcher.event(NetEventName.SkillUpdate);
  }
}
