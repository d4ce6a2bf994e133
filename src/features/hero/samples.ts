import type { Samples } from '#ui/samples';

/** A hero for whom every tab is open. */
const role: Samples['Hero'] = ({ Cache }) => ({ role: Cache.player.getRoleByHeroId(10505) ?? Cache.player.roles[0]! });

export default {
  Hero: role,
  HeroUpgradeWindow: ({ Cache }) => ({ role: Cache.player.roles[0]! }),
  HeroAttrWindow: ({ Cache }) => ({ role: Cache.player.getRoleByHeroId(10505)! }),
  HeroRebirthWindow: ({ Cache }) => Cache.player.getRoleByHeroId(10505)!,
  HeroShareView: ({ Cache }) => Cache.player.getRoleByHeroId(10505)!,
  HeroCommentWindow: ({ Cache }) => Cache.player.getRoleByHeroId(10505)!,
  HeroStrategyWindow: () => 10505,
  HeroTalentStudyWindow: ({ Cache }) => ({ role: Cache.player.getRoleByHeroId(10505)!, index: 1 }),
  HeroGodEquipReplaceWindow: ({ Cache }) => ({ role: Cache.player.getRoleByHeroId(10505)!, type: 1 }),
  HeroGodEquipRefineWindow: ({ Cache }) => ({
    role: Cache.player.getRoleByHeroId(10505)!,
    type: 1,
    itemData: Cache.pack.itemPack.getItemByItemId(612051),
  }),
  HeroGodEquipSlotWindow: ({ Cache }) => ({ role: Cache.player.getRoleByHeroId(10505)! }),
  HeroGodEquipAllAttrWindow: ({ Cache }) => ({ role: Cache.player.getRoleByHeroId(10505)! }),
  HeroGodEquipChooseWindow: ({ Cache }) => ({ role: Cache.player.getRoleByHeroId(10505)! }),
  HeroGodEquipSlotTipsWindow: ({ Cache }) => ({ role: Cache.player.getRoleByHeroId(10505)!, plan: 1 }),
  HeroGodEquipSlotEditWindow: ({ Cache }) => ({ role: Cache.player.getRoleByHeroId(10505)!, plan: 1, type: 1 }),
  HeroGodEquipRenameWindow: () => 1,
  HeroEquipReplaceWindow: ({ Cache }) => ({ role: Cache.player.getRoleByHeroId(10505)!, equipType: 1 }),
} satisfies Samples;
