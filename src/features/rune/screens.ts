/*
 * Registers the rune windows by panel name and the row classes under the Rune package; a new row
 * class has to be added to this list as well.
 */
import { contribute } from '#ui/contribute';
import { RuneDressCell, RuneDressView, RuneSkillLinkCell } from './views/RuneDressView';
import { RuneLookupSkillView } from './views/RuneLookupSkillView';
import { RuneRecastView } from './views/RuneRecastView';
import { RuneRecastAttriCell, RuneRecastCell, RuneRecastSkillCell } from './views/recastRows';

contribute({
  views: { RuneDress: RuneDressView, RuneLookupSkill: RuneLookupSkillView, RuneRecast: RuneRecastView },
  components: {
    Rune: [RuneDressCell, RuneSkillLinkCell, RuneRecastAttriCell, RuneRecastCell, RuneRecastSkillCell],
  },
});
