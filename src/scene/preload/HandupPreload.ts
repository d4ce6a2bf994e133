import { Cache } from '#core/cache/Cache';
import { PackNameEnum } from '#core/screens/PackNameEnum';
import { URLManager } from '#core/screens/URLManager';
import { type HeroRow, heroTable } from '#core/tables/t_hero';
import { loader } from '#engine/stage/Loader';
import { WorldLoader } from '#engine/world/WorldLoader';
import { CopyType } from '#rules/copies/CopyType';
import { PackageManager } from '#ui/packages/PackageManager';
import { PreloadBase, PreloadMode } from './PreloadBase';

/** What the march will show: the party, its blows, and the monsters on its way. */
export class HandupPreload extends PreloadBase {
  static readonly ins = new HandupPreload(PreloadMode.Off);

  /** Brings the march while the player still looks at something else. */
  prepare(): void {
    const { mapId, models } = Cache.handup;
    if (!mapId) return;
    // seen first, for as long as the rest takes
    void PackageManager.load(PackNameEnum.MCLogin);
    void loader.load(URLManager.getImgUrl(`${mapId}.jpg`, PackNameEnum.Loading), 'image');
    void PackageManager.load(PackNameEnum.Fight);
    const figures = [...this.party.map(({ model }) => model), ...models.map(({ name }) => name)];
    for (const url of [URLManager.getSceneUrl(mapId), ...figures.map(URLManager.getHeroUrl)])
      WorldLoader.load(url, { priority: 2 }).catch(() => {});
  }

  private get party(): HeroRow[] {
    const heroes = [...Cache.formation.getFormation(CopyType.MainLine).values()];
    return heroes.flatMap(({ heroId }) => heroTable.get(heroId) ?? []);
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
