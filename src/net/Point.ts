/**
 * Mutable coordinates in two and three dimensions; `setTo` overwrites the object in place, so
 * every holder sees the change.
 */
export class Point {
  constructor(
    public x = 0,
    public y = 0,
  ) {}

  setTo(x: number, y: number): void {
    this.x = x;
    this.y = y;
  }
}

export class Point3 {
  constructor(
    public x = 0,
    public y = 0,
    public z = 0,
  ) {}

  setTo(x: number, y: number, z: number): void {
    this.x = x;
    this.y = y;
    this.z = z;
  }
}
