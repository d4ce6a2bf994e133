export interface Answer<T> {
  /** 0 where all went well. */
  errno: number;
  data?: T;
}

/** Asks the developers' web server, which stands beside the page. Players' pages have none: then everything fails. */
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
