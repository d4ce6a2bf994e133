/** The five races and four careers as players read them. */
export const PhyleName: Record<number, string> = { 1: '人族', 2: '异能', 3: '机械', 4: '神族', 5: '魔族' };
/** Careers are bits. */
export const CareerName: Record<number, string> = { 1: '近战', 2: '远程', 4: '坦克', 8: '治疗' };
