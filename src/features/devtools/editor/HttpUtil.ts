export interface Answer<T> {
  /** 0 if the request succeeded. */
  errno: number;
  data?: T;
}

/** Calls the developers' web server on the page's own address. For players there is none: then nothing answers. */
export const HttpUtil = {
  async send<T>(url: string, data: object = {}): Promise<Answer<T> | undefined> {
    const request = { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(data) };
    console.log('httpSend', url, request);
    try {
      const answer = await fetch(`admin/client4Map/${url}`, request);
      if (answer.ok) return (await answer.json()) as Answer<T>;
    } catch (error) {
      console.log('httpSend', url, error);
    }
    return undefined;
  },
};
