/*
 * Supplies example opening data for ChatBroadcastView; type 1 is the scrolling kind.
 */
import type { Samples } from '#ui/samples';

export default {
  ChatBroadcastView: () => ({ text: '晨灯在星际召唤中遇见了炎狱统帅，整层甲板都听见了欢呼！', type: 1 }),
} satisfies Samples;
