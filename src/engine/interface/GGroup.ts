import { GComponent } from './GComponent';

/** Hides and moves its members together; they keep their names on the component around it. */
export class GGroup extends GComponent {
  protected override get lendsMembers(): boolean {
    return true;
  }
}
