/*
 * Registers the boss screen, its ranking window and the classes of their list items; guildcopy.ts
 * imports it on demand, which keeps the views out of the feature's first registration.
 */
import { contribute } from '#ui/contribute';
import { GuildCopyBossItem } from './views/GuildCopyBossItem';
import { GuildCopyHurtRankItem, GuildCopyKillRankItem, GuildCopyRewardItem } from './views/GuildCopyRankItems';
import { GuildCopyRewardWindow } from './views/GuildCopyRewardWindow';
import { GuildCopyView } from './views/GuildCopyView';

contribute({
  modules: { GuildCopy: GuildCopyView },
  views: { GuildCopyRankRewardWindow: GuildCopyRewardWindow },
  components: { GuildCopy: [GuildCopyBossItem, GuildCopyHurtRankItem, GuildCopyKillRankItem, GuildCopyRewardItem] },
});
