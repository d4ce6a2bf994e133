import { Material } from '#engine/world/materials/Material';

/** A material whose render states belong to its passes: the mode that files carry changes nothing. */
export abstract class FixedMaterial extends Material {
  constructor(shader: string) {
    super();
    this.setShaderName(shader);
  }

  set renderMode(_value: number) {}
}
