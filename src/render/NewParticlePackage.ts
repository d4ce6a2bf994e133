import { Paramas } from '#core/run/Paramas';
import { loader } from '#engine/stage/Loader';
import { ClassUtils } from '#engine/world/ClassUtils';
import { device } from '#engine/world/drawing/Device';
import { VertexDeclaration } from '#engine/world/drawing/VertexDeclaration';
import { VertexMesh } from '#engine/world/drawing/VertexMesh';
import { UnlitMaterial } from '#engine/world/materials/UnlitMaterial';
import { Sprite3D } from '#engine/world/scene/Sprite3D';
import { StaticBatchManager } from '#engine/world/scene/StaticBatchManager';
import { WorldLoader } from '#engine/world/WorldLoader';
import { readBatchedScene } from './readBatchedScene';

interface ParticleShaders {
  vertex: string;
  fragment: string;
  meshVertex: string;
}

/** What the animation library adds to the start-up. */
interface Additions {
  startAnimator?(enable: boolean): void;
  startParticles?(shaders: ParticleShaders): void;
}

const ELEMENTS: Readonly<Record<string, [usage: number, count: number]>> = {
  POSITION: [VertexMesh.MESH_POSITION0, 3],
  NORMAL: [VertexMesh.MESH_NORMAL0, 3],
  COLOR: [VertexMesh.MESH_COLOR0, 4],
  UV: [VertexMesh.MESH_TEXTURECOORDINATE0, 2],
  UV1: [VertexMesh.MESH_TEXTURECOORDINATE1, 2],
  TANGENT: [VertexMesh.MESH_TANGENT0, 4],
  HEIGHT: [VertexMesh.MESH_BLENDWEIGHT0, 1],
};

/** Prepares merged scenery, the cached animator and particles. Run parameters can turn each off. */
export class NewParticlePackage {
  /** How many templates and systems of particles are drawn at once. */
  static maxTypeParticle = 1;
  static maxParticleNum = 3;
  private static readonly additions: Additions[] = [];

  static offer(additions: Additions): void {
    NewParticlePackage.additions.push(additions);
  }

  /** Loads shader texts that weren't given from below the address, then calls back. */
  static init(
    libraryUrl?: string | null,
    caller?: unknown,
    callback?: (() => void) | null,
    vertex?: string,
    fragment?: string,
    meshVertex?: string,
  ): void {
    StaticBatchManager._verDec = NewParticlePackage.getStaticVertexDeclaration(
      'POSITION,HEIGHT,NORMAL,COLOR,UV,UV1,TANGENT',
    );
    if (!Paramas.getParam('disableStaticBatch2')) WorldLoader.register('HIERARCHY_BATCHED', readBatchedScene, 'ls');
    for (const addition of NewParticlePackage.additions)
      addition.startAnimator?.(!Paramas.getParam('disableAnimator2'));
    if (Paramas.getParam('disableNxParticle')) {
      // effects keep all else that they are made of
      ClassUtils.regClass('ShuriKenParticle3D', Sprite3D);
      ClassUtils.regClass('ShurikenParticleMaterial', UnlitMaterial);
      callback?.call(caller);
      return;
    }
    // some cards with WebGL 2 have no room for the large arrays
    const isLarge = device.isWebGL2 && device.gl.getParameter(device.gl.MAX_VERTEX_UNIFORM_VECTORS) > 300;
    NewParticlePackage.maxTypeParticle = isLarge ? 3 : 1;
    NewParticlePackage.maxParticleNum = isLarge ? 6 : 3;
    const start = (shaders: ParticleShaders): void => {
      for (const addition of NewParticlePackage.additions) addition.startParticles?.(shaders);
      callback?.call(caller);
    };
    if (vertex && fragment && meshVertex) start({ vertex, fragment, meshVertex });
    else void fetchShaders(libraryUrl ?? '').then(start);
  }

  /** Values of a vertex, named in the order in which they lie. */
  static getStaticVertexDeclaration(vertexFlag: string): VertexDeclaration {
    return new VertexDeclaration(
      vertexFlag.split(',').map((flag) => {
        const element = ELEMENTS[flag];
        if (!element) throw new Error('VertexMesh: unknown vertex flag.');
        return element;
      }),
    );
  }
}

async function fetchShaders(url: string): Promise<ParticleShaders> {
  const names = ['NewParticle.vs', 'NewParticle.fs', 'NewParticleMesh.vs'];
  const texts = names.map((name) => loader.load<string>(`${url}shaderFiles/${name}`, 'text'));
  const [vertex, fragment, meshVertex] = await Promise.all(texts);
  if (!vertex || !fragment || !meshVertex) throw new Error(`the particle shaders below ${url} can't be loaded`);
  return { vertex, fragment, meshVertex };
}
