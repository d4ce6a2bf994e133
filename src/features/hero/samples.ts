/*
 * Maps the names of hero screens to functions that build what each screen is opened with, mostly
 * from the strongest hero in the cache. The functions run only when called, so the cache must hold
 * at least one hero by then. The non-null assertions exist for the compiler alone and check
 * nothing at run time.
 */
import type { Samples } from '#ui/samples';

/** A hero whose star level opens every tab. */
const role: Samples['Hero'] = ({ Cache }) => ({ role: Cache.player.getMaxFightRole()! });

export default {
  Hero: role,
  // Needs a hero whose stage is below 5; with none in the cache the role is undefined.
  HeroUpgradeWindow: ({ Cache }) => ({ role: Cache.player.roles.find(({ stage }) => stage < 5)! }),
  HeroUpStageSuccessWindow: ({ Cache }) => ({ role: Cache.player.roles[0]! }),
  HeroOpenSkillWindow: ({ Cache }) => ({
    skill: Cache.skill.getRoleShowSkills(Cache.player.getMaxFightRole()!.roleId)[1]!,
  }),
  HeroStarSucceedWindow({ Cache }) {
    const role = Cache.player.getMaxFightRole()!;
    const attributes = Cache.hero.attributesOf(role);
    // Lowers the values in place so that old and new differ on screen: 1234 becomes 1111.
    for (const each of attributes) each.value = Math.round(each.value * 0.9);
    // The copy inherits from the hero, so everything but the star is read from the real one. A
    // hero of 7 stars gives 6 here.
    return { before: Object.create(role, { star: { value: role.star - 1 } }), attributes };
  },
  HeroAttrWindow: ({ Cache }) => ({ role: Cache.player.getMaxFightRole()! }),
  HeroRebirthWindow: ({ Cache }) => Cache.player.getMaxFightRole()!,
  HeroShareView: ({ Cache }) => Cache.player.getMaxFightRole()!,
  HeroCommentWindow: ({ Cache }) => Cache.player.getMaxFightRole()!,
  HeroStrategyWindow: () => 10505,
  HeroTalentStudyWindow: ({ Cache }) => ({ role: Cache.player.getMaxFightRole()!, index: 1 }),
  HeroGodEquipReplaceWindow: ({ Cache }) => ({ role: Cache.player.getMaxFightRole()!, type: 1 }),
  HeroGodEquipRefineWindow: ({ Cache }) => ({
    role: Cache.player.getMaxFightRole()!,
    type: 1,
    itemData: Cache.pack.itemPack.getItemByItemId(612051),
  }),
  HeroGodEquipSlotWindow: ({ Cache }) => ({ role: Cache.player.getMaxFightRole()! }),
  HeroGodEquipAllAttrWindow: ({ Cache }) => ({ role: Cache.player.getMaxFightRole()! }),
  HeroGodEquipChooseWindow({ Cache }) {
    const role = Cache.player.getMaxFightRole()!;
    return { role, data: [1, 2, 3].map((plan) => ({ role, plan })), uids: [] };
  },
  HeroGodEquipSlotTipsWindow: ({ Cache }) => [[], Cache.player.getMaxFightRole()!, 1],
  HeroGodEquipSlotEditWindow: ({ Cache }) => ({ role: Cache.player.getMaxFightRole()!, slot: 1, type: 1 }),
  HeroGodEquipRenameWindow: () => 1,
  HeroEquipReplaceWindow: ({ Cache }) => ({ role: Cache.player.getMaxFightRole()!, equipType: 1 }),
} satisfies Samples;
