/** A line of a dialogue with the possible answers. */
export interface Talk {
  line: string;
  /** Without `next` the answer ends the dialogue. */
  answers: { text: string; next?: Talk }[];
}

/**
 * Reads a talk as the tables write it: nodes joined by "&", each a line and its answers joined by "#". An answer with
 * a "-" ends the talk; the others lead to the following nodes, level by level.
 */
export function readTalk(text: string): Talk {
  const nodes = text.split('&').map((node): Talk & { links: Talk['answers'] } => {
    const [line = '', ...answers] = node.split('#');
    const all = answers.map((answer) => ({ text: answer.split('-')[0]!, isEnd: answer.includes('-') }));
    const read = all.map(({ text: shown }): Talk['answers'][number] => ({ text: shown }));
    return { line, answers: read, links: read.filter((_, i) => !all[i]!.isEnd) };
  });
  let next = 1;
  for (const { links } of nodes) for (const link of links) link.next = nodes[next++];
  return nodes[0]!;
}
