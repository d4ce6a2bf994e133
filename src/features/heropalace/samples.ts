/*
 * Supplies example opening data for the feature's windows, built on each call from fixed values or
 * from the cache that is handed in.
 */
import type { Samples } from '#ui/samples';

export default {
  HeroPalaceStarSelectWindow: () => ({ heroId: 0, phyle: 0, star: 4, num: 2, itemIndex: 1 }),
  // A negative start takes the last five roles, or all of them when there are fewer.
  HeroDecomposShowView: ({ Cache }) => ({ roleIds: Cache.player.roles.slice(-5).map(({ roleId }) => roleId) }),
  HeroDecomposOkWindow: ({ Cache }) => ({
    roleIds: Cache.player.roles.slice(-5).map(({ roleId }) => roleId),
    unseen: 2,
  }),
  ExchangeChooseView: ({ Cache }) => ({
    role: Cache.player.roles.find(({ star }) => star === 6 || star === 10)!,
    list: [],
  }),
  ReturnChooseView: () => ({}),
  HeroStarUpWindow: ({ Cache }) => Cache.player.getMaxFightRole()!.roleId,
  HeroStarAttrWindow: ({ Cache }) => ({ role: Cache.player.getMaxFightRole()! }),
} satisfies Samples;
