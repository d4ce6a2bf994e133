export interface Answer<T> {
  /** 0 if the request succeeded. */
  errno: number;
  data?: T;
}

/** Calls the developers' web server on the page's own address. For players there is none: then every call fails. */
export const HttpUtil = {
  async send<T>(url: string, data: object = {}): Promise<Answer<T>> {
    const request = { method: 'POST', headers: { 'Content-Type': 'application/json' }, body: JSON.stringify(data) };
    console.log('httpSend', url, request);
    try {
      const answer = await fetch(`admin/client4Map/${url}`, request);
      return answer.ok ? ((await answer.json()) as Answer<T>) : { errno: answer.status };
    } catch {
      return { errno: -1 };
    }
  },
};
