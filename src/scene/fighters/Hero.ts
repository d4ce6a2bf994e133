import { HeadObject } from './HeadObject';

/** A fighter of the player's side. */
export class Hero extends HeadObject {
  constructor() {
    super('Hero', false);
  }
}

/** A fighter of the other side. */
export class Monster extends HeadObject {
  constructor() {
    super('Monster', true);
  }
}
