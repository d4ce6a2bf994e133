import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { heroTable } from '#core/tables/t_hero';
import { loader } from '#engine/stage/Loader';
import { WorldLoader } from '#engine/world/WorldLoader';
import { CopyType } from '#rules/copies/CopyType';
import { lookIn } from '#rules/heroes/skins';
import { PackageManager } from '#ui/packages/PackageManager';
import { PreloadBase, PreloadMode } from './PreloadBase';

/** What the march will show: the party, its blows, and the monsters on its way. */
export class HandupPreload extends PreloadBase {
  static readonly ins = new HandupPreload(PreloadMode.Off);

  /** Brings the march while the player still looks at something else. */
  prepare(): void {
    const { mapId, models } = Cache.handup;
    if (!mapId) return;
    // the loading screen and its ship are seen first, for as long as the rest takes
    void PackageManager.load(PackNameEnum.MCLogin);
    void loader.load(URLManager.getImgUrl(`${mapId}.jpg`, PackNameEnum.Loading), 'image');
    void PackageManager.load(PackNameEnum.Fight);
    const figures = [...this.party.map(({ model }) => model), ...models.map(({ name }) => name)];
    for (const url of [URLManager.getSceneUrl(mapId), ...figures.map(URLManager.getHeroUrl)])
      WorldLoader.load(url, { priority: 2 }).catch(() => {});
  }

  /** Asks for the party together with its map: else it would appear a moment after the loading screen has gone. */
  fetchParty(): void {
    for (const { model } of this.party) WorldLoader.load(URLManager.getHeroUrl(model)).catch(() => {});
  }
  private get party(): { model: string; basicSkill: number }[] {
    return [...Cache.formation.getFormation(CopyType.MainLine).values()].flatMap(({ heroId, skinId }) => {
      const hero = heroTable.get(heroId);
      return hero ? { model: lookIn(hero, skinId).model, basicSkill: hero.basicSkill } : [];
    });
  }
  initRes(): void {
    for (const { model, basicSkill } of this.party) {
      this.addRes(URLManager.getHeroUrl(model));
      this.addSkillRes(basicSkill);
    }
    for (const { name } of Cache.handup.models) this.addRes(URLManager.getHeroUrl(name));
    this.startLoad();
  }
}
