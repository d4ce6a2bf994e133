const END = '-';

/**
 * A line of a dialogue with the possible answers. The tables write it as nodes joined by "&", each a line and its
 * answers joined by "#". An answer with a "-" ends the dialogue; the others lead to the following nodes, level by level.
 */
export class AssistantChatData {
  readonly child: AssistantChatData[] = [];

  constructor(readonly chat: string) {}

  /** How many of the following nodes belong to this one: one for each of its parts with a "-". */
  get childNum(): number {
    return this.chat.split('#').filter((part) => part.includes(END)).length;
  }
  get line(): string {
    return this.chat.split('#')[0]!;
  }
  private get answers(): string[] {
    return this.chat.split('#').slice(1);
  }

  static parseChat(text: string): AssistantChatData {
    const [root, ...unread] = text.split('&').map((chat) => new AssistantChatData(chat));
    for (let level = [root!]; level.length; level = level.flatMap(({ child }) => child))
      for (const node of level) node.child.push(...unread.splice(0, node.childNum));
    return root!;
  }
  getChats(): string[] {
    return this.answers.map((answer) => answer.split(END)[0]!);
  }
  /** The node to which an answer leads, or the number of one that ends the dialogue. */
  selectIndex(index: number): AssistantChatData | number | undefined {
    const { answers } = this;
    const [, end] = answers[index]!.split(END);
    if (end !== undefined) return Number(end);
    return this.child[answers.slice(0, index).filter((answer) => !answer.includes(END)).length];
  }
}
