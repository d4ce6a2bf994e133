/** Another process works there. Each would overwrite what the other has written. */
export class FolderTakenError extends Error {}

/** Takes a folder for this process. Answers how to leave it. */
export function enterFolder(folder: string): () => void;
/** The same after everybody who came before has left, or was ended. */
export function waitForFolder(folder: string): Promise<() => void>;
