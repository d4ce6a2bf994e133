import { Cache } from '#core/cache/Cache';
import { URLManager } from '#core/screens/URLManager';
import { heroTable } from '#core/tables/t_hero';
import { CopyType } from '#rules/copies/CopyType';
import { PreloadBase, PreloadMode } from './PreloadBase';

/** What the march will show: the party, its blows, and the monsters on its way. */
export class HandupPreload extends PreloadBase {
  static readonly ins = new HandupPreload(PreloadMode.Off);

  initRes(): void {
    for (const { heroId } of Cache.formation.getFormation(CopyType.MainLine).values()) {
      const hero = heroTable.get(heroId);
      if (!hero) continue;
      this.addRes(URLManager.getHeroUrl(hero.model));
      this.addSkillRes(hero.basicSkill);
    }
    for (const { name } of Cache.handup.models) this.addRes(URLManager.getHeroUrl(name));
    this.startLoad();
  }
}
