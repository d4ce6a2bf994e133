import type { Samples } from '#ui/samples';

export default {
  FightTestHeroInfo: () => ({ heroId: 10505, index: 2 }),
  FightTestSkillView: () => 2,
  FightTestZhanJianView: () => ({ up: true }),
  FightTestAttackInfo: () =>
    Array.from(
      { length: 30 },
      (_, i) =>
        `00:00:0${i % 10}：陆远->使用技能 普通攻击(普攻)(id:1050501)攻击了->小灯(英雄id:30101、英雄entityId:2_1_1_1_4)`,
    ),
} satisfies Samples;
