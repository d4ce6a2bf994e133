import type { IncomingMessage, ServerResponse } from 'node:http';
import { openOrder, settlePayment } from './game/goods/purchases';
import type { World } from './game/World';
import type { Tickets } from './tickets';

/** Plays the operator, who signs an order, and the platform that takes the money. No real money moves. */
export class Till {
  constructor(
    private readonly world: World,
    private readonly tickets: Tickets,
  ) {}

  /** Answers what belongs to a payment; false for every other address. */
  serve({ pathname, searchParams: query }: URL, request: IncomingMessage, response: ServerResponse): boolean {
    if (pathname.endsWith('/qn_payinfo.php')) this.sign(response, query);
    else if (pathname === '/sandbox/pay' && request.method === 'POST') this.pay(response, query);
    else return false;
    return true;
  }

  /** The page names no order: the open one of its player is paid. */
  private sign(response: ServerResponse, query: URLSearchParams): void {
    const id = Number(query.get('uid_in_game'));
    const player = this.world.players.get(id);
    const open = player?.account === query.get('user_id') && openOrder(this.world.session(id));
    const answer = (values: object): void =>
      void response.writeHead(200, { 'content-type': 'application/json' }).end(JSON.stringify(values));
    if (!open) answer({ ret: 0 });
    else {
      const order = `${id}.${open.id}`;
      const signature = this.tickets.issue(`order ${order}`, this.world.now);
      answer({ ret: 1, order, extra: { name: open.name, price: open.price }, signature });
    }
  }
  private pay(response: ServerResponse, query: URLSearchParams): void {
    const order = query.get('order') ?? '';
    const [player = 0, id = 0] = order.split('.').map(Number);
    const isSigned = this.tickets.accepts(query.get('signature') ?? '', `order ${order}`, this.world.now) === 'valid';
    const isPaid = isSigned && this.world.act(() => settlePayment(this.world.session(player), id));
    response.writeHead(isPaid ? 200 : 409).end();
  }
}
