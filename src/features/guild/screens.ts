/*
 * Registers the guild's module, windows and list cells as a side effect of being imported, and
 * exports nothing. The dynamic import in guild.ts is what brings it in, and with it the code of
 * the views.
 */
import { contribute } from '#ui/contribute';
import {
  GuildActivationGiftCell,
  GuildActivationGiftView,
  GuildChoiceHalo,
  GuildHaloCell,
} from './views/activityWindows';
import { BeforeEnterGuildView, GuildCell } from './views/BeforeEnterGuildView';
import { GuildEditTextView, GuildEditView } from './views/editWindows';
import { GuildActivationCell, GuildActivationView } from './views/GuildActivationView';
import { GuildApplyCell, GuildApplyView } from './views/GuildApplyView';
import { GuildLogCell, GuildLogView } from './views/GuildLogView';
import { GuildManagerView, GuildMemberCell } from './views/GuildManagerView';
import { GuildModule, GuildOpenViewItem } from './views/GuildModule';
import { GuildRankBannerItem, GuildRankCell, GuildRankView } from './views/GuildRankView';
import { GuildRecruitView } from './views/GuildRecruitView';
import { GuildSignCell, GuildSignRewardItem, GuildSignRewardProgressBar, GuildSignView } from './views/GuildSignView';
import { GuildTipWindow } from './views/GuildTipWindow';

// GuildModule stands under both modules and views. GuildChoiceHalo and GuildTipWindow use the
// shorthand form, so renaming either class also changes the key it is registered under. Cells have
// no keys of their own: they are grouped under the package they're built from, and a new cell
// class has to be added to that list as well.
contribute({
  modules: { Guild: GuildModule },
  views: {
    Guild: GuildModule,
    GuildManager: GuildManagerView,
    GuildApplyList: GuildApplyView,
    GuildRecruit: GuildRecruitView,
    GuildEdit: GuildEditView,
    GuildNoticeEdit: GuildEditTextView,
    GuildRank: GuildRankView,
    GuildActivation: GuildActivationView,
    GuildActivationGift: GuildActivationGiftView,
    GuildSign: GuildSignView,
    GuildLog: GuildLogView,
    GuildBeforeEnterGuildView: BeforeEnterGuildView,
    GuildChoiceHalo,
    GuildTipWindow,
  },
  components: {
    Guild: [
      GuildActivationCell,
      GuildActivationGiftCell,
      GuildApplyCell,
      GuildCell,
      GuildHaloCell,
      GuildLogCell,
      GuildMemberCell,
      GuildOpenViewItem,
      GuildRankBannerItem,
      GuildRankCell,
      GuildSignCell,
      GuildSignRewardItem,
      GuildSignRewardProgressBar,
    ],
  },
});
