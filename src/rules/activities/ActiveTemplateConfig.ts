import { type ActiveTemplateRow, activeTemplateTable } from '#core/tables/t_active_template';

/** What limited-time activities there are; whether one runs is told by the server. */
export class ActiveTemplateConfig {
  static getCfgByType(type: number): readonly ActiveTemplateRow[] {
    return activeTemplateTable.where({ type });
  }
  static getCfgById(id: number): ActiveTemplateRow | undefined {
    return activeTemplateTable.get(id);
  }
  static getContent1(type: number): string {
    return activeTemplateTable.where({ type })[0]?.content ?? '';
  }
  static getIdBy(type: number): number {
    return activeTemplateTable.where({ type })[0]?.activeId ?? 0;
  }
}
