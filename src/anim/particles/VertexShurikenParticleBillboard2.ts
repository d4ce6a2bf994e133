/*
 * Lays out one vertex of a flat particle. The table ties the program's attribute names to numbers,
 * and the declaration is built from that table, so the order of its keys decides where each value
 * lies. `ShurikenParticleMaterial2.initShader` hands the same table to the flat program, which
 * keeps both in step.
 */
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';

/** Places of the particle programs' attributes. */
export enum VertexShuriKenParticle2 {
  /**
   * These numbers name attributes and say nothing about their order in memory. The flat layout
   * below leaves out 2, 3 and 7.
   */
  PARTICLE_COORDINATE0STREDBILLBOARD = 0,
  PARTICLE_POSITION0 = 1,
  PARTICLE_COLOR0 = 2,
  PARTICLE_TEXTURECOORDINATE0 = 3,
  PARTICLE_SHAPEPOSITIONSTARTLIFETIME = 4,
  PARTICLE_DIRECTIONTIME = 5,
  PARTICLE_STARTCOLOR0 = 6,
  PARTICLE_ENDCOLOR0 = 7,
  PARTICLE_STARTSIZESHAPE = 8,
  PARTICLE_STARTROTATEOPEN3ROTATE = 9,
  PARTICLE_GRAVITYSTARTSPEED = 10,
  PARTICLE_RANDOM0 = 11,
  PARTICLE_RANDOM1 = 12,
  PARTICLE_SIMWORLDPOSTEXUREINDEX = 13,
  PARTICLE_SIMULATIONWORLDROTATION = 14,
  PARTICLE_SPACESMODEMESHTYPEINDEX = 15,
}

/** A corner of a flat particle: what differs between the corners, then how the particle was born. */
export class VertexShurikenParticleBillboard2 {
  /** In the order in which the values lie. */
  static readonly attributes = {
    a_CoordinateStredBillboard: VertexShuriKenParticle2.PARTICLE_COORDINATE0STREDBILLBOARD,
    a_MeshPosition: VertexShuriKenParticle2.PARTICLE_POSITION0,
    a_ShapePositionStartLifeTime: VertexShuriKenParticle2.PARTICLE_SHAPEPOSITIONSTARTLIFETIME,
    a_DirectionTime: VertexShuriKenParticle2.PARTICLE_DIRECTIONTIME,
    a_StartColor: VertexShuriKenParticle2.PARTICLE_STARTCOLOR0,
    a_StartSizeShape: VertexShuriKenParticle2.PARTICLE_STARTSIZESHAPE,
    a_StartrotateOpen3rotate: VertexShuriKenParticle2.PARTICLE_STARTROTATEOPEN3ROTATE,
    a_GravityStartSpeed: VertexShuriKenParticle2.PARTICLE_GRAVITYSTARTSPEED,
    a_Random0: VertexShuriKenParticle2.PARTICLE_RANDOM0,
    a_Random1: VertexShuriKenParticle2.PARTICLE_RANDOM1,
    a_SimWorldPosTexureIndex: VertexShuriKenParticle2.PARTICLE_SIMWORLDPOSTEXUREINDEX,
    a_SimulationWorldRotation: VertexShuriKenParticle2.PARTICLE_SIMULATIONWORLDROTATION,
    a_SpaceSModeMeshTypeIndex: VertexShuriKenParticle2.PARTICLE_SPACESMODEMESHTYPEINDEX,
  };
  /**
   * Twelve attributes of four floats and one of three make 51 floats a corner. The birth time is
   * the last value of `a_DirectionTime`, at 4 + 3 + 4 + 3 = 14. Moving a key in the table shifts
   * the offsets after it.
   */
  static readonly vertexDeclaration = new VertexDeclaration(
    Object.values(VertexShurikenParticleBillboard2.attributes).map((usage) => [
      usage,
      usage === VertexShuriKenParticle2.PARTICLE_POSITION0 ? 3 : 4,
    ]),
  );
}
