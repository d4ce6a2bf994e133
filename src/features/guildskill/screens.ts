/*
 * Registers the skill page, the reset window and the list cells; the call runs on import, so
 * loading the module is enough.
 */
import { contribute } from '#ui/contribute';
import { GuildSkillAttrItem, GuildSkillButton, GuildSkillItem, GuildSkillTypeItem } from './views/cells';
import { GuildSkillModule } from './views/GuildSkillModule';
import { ResetSkillWindow } from './views/ResetSkillWindow';

contribute({
  modules: { GuildSkill: GuildSkillModule },
  views: { ResetSkillWindow },
  components: { GuildSkill: [GuildSkillAttrItem, GuildSkillButton, GuildSkillItem, GuildSkillTypeItem] },
});
