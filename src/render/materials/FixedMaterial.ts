import { Material } from '#engine/world/materials/Material';

/** A material whose render states are fixed in its passes: the mode in files is ignored. */
export abstract class FixedMaterial extends Material {
  constructor(shader: string) {
    super();
    this.setShaderName(shader);
  }

  set renderMode(_value: number) {}
}
