import type { ParticleBatchRenderElement } from './ParticleBatchRenderElement';

/** Lets every system of a batch move on and give birth, then tells the programs what time it is for each. */
export function moveMembers({ geometryList, render }: ParticleBatchRenderElement): void {
  for (const system of geometryList) {
    if (!system) continue;
    system._prepareRender();
    render.curTimesFun(system);
  }
}
