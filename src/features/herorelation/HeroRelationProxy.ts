import { RPC_HeroRelation_Proxy } from '#protocol/heromark';

/** Requests about bonds. Active bonds are pushed by the server. */
export class HeroRelationProxy {
  unlock(id: number, done: () => void): void {
    RPC_HeroRelation_Proxy.async_completeRelationStory(this, done, null, id);
  }
  /** The bonds whose heroes are all among these. */
  getHeroRelation(roleIds: number[], done: (ids: number[]) => void): void {
    RPC_HeroRelation_Proxy.async_getHeroRelationGroup(this, done, null, roleIds);
  }
  clickStory(option: number): void {
    RPC_HeroRelation_Proxy.async_clickStory(this, null, null, option);
  }
  isClickStory(option: number, done: (isKnown: boolean) => void): void {
    RPC_HeroRelation_Proxy.async_isClickStory(this, done, null, option);
  }
}
