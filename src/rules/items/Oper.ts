/** What happens to a stack or a balance. The numbers travel. */
export enum Oper {
  Add = 1,
  Remove = 2,
  Set = 3,
}
