/** The painted distance behind the battle grounds. */
import sharp from 'sharp';
import { dice, type Ground } from './tile';

const W = 2048,
  H = 640;

export async function skyline(kind: Ground): Promise<Buffer> {
  const r = dice(kind === 'deck' ? 5 : 9);
  const out: string[] = [];
  const n = (v: number): string => v.toFixed(1);
  if (kind === 'deck') {
    out.push(`<defs><linearGradient id="s" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#090a20"/><stop offset=".6" stop-color="#1b1f4e"/><stop offset="1" stop-color="#3a3f80"/></linearGradient>
      <radialGradient id="p" cx=".34" cy=".3" r=".8"><stop offset="0" stop-color="#ffd9a8"/><stop offset=".35" stop-color="#e8836a"/><stop offset=".72" stop-color="#6a2f6e"/><stop offset="1" stop-color="#1c1440"/></radialGradient>
      <filter id="b"><feGaussianBlur stdDeviation="42"/></filter><filter id="g"><feGaussianBlur stdDeviation="9"/></filter></defs><rect width="${W}" height="${H}" fill="url(#s)"/>`);
    for (const [x, y, rx, ry, c] of [
      [420, 230, 420, 90, '#3f4fd0'],
      [1250, 150, 480, 110, '#8a3fb8'],
      [1750, 330, 380, 80, '#2f8fc8'],
      [900, 380, 500, 70, '#c8508a'],
    ] as const)
      out.push(`<ellipse cx="${x}" cy="${y}" rx="${rx}" ry="${ry}" fill="${c}" opacity=".42" filter="url(#b)"/>`);
    for (let i = 0; i < 420; i++)
      out.push(
        `<circle cx="${n(r() * W)}" cy="${n(r() * H * 0.85)}" r="${n(0.5 + r() ** 4 * 2.6)}" fill="#fff" opacity="${n(0.3 + r() * 0.7)}"/>`,
      );
    out.push(
      `<circle cx="1330" cy="300" r="232" fill="#ff9a7a" opacity=".25" filter="url(#g)"/><circle cx="1330" cy="300" r="220" fill="url(#p)"/><g fill="none" stroke="#ffe0c0" opacity=".5"><ellipse cx="1330" cy="300" rx="360" ry="56" stroke-width="12" transform="rotate(-16 1330 300)" stroke-dasharray="760 460" stroke-dashoffset="-20"/><ellipse cx="1330" cy="300" rx="400" ry="66" stroke-width="4" transform="rotate(-16 1330 300)" stroke-dasharray="830 520" stroke-dashoffset="-20"/></g>`,
    );
    for (const [c, base, tall, lit] of [
      ['#2c3168', 500, 170, 0.3],
      ['#161a3e', 560, 200, 0.75],
    ] as const) {
      for (let x = -20; x < W; ) {
        const w = 34 + r() * 90,
          h = 30 + r() ** 2 * tall;
        out.push(
          `<path d="M${n(x)} ${H} V${n(base - h)} l${n(w * 0.2)} -${n(r() * 24)} h${n(w * 0.6)} l${n(w * 0.2)} ${n(r() * 18)} V${H} Z" fill="${c}"/>`,
        );
        if (r() < 0.3)
          out.push(
            `<rect x="${n(x + w / 2)}" y="${n(base - h - 70)}" width="4" height="80" fill="${c}"/><circle cx="${n(x + w / 2 + 2)}" cy="${n(base - h - 70)}" r="4" fill="#ff6a5a"/>`,
          );
        for (let k = 0; k < (w * h) / 420; k++)
          if (r() < lit)
            out.push(
              `<rect x="${n(x + 8 + r() * (w - 18))}" y="${n(base - h + 14 + r() * (h + 20))}" width="${n(3 + r() * 9)}" height="3" fill="${r() < 0.7 ? '#7ae0ff' : '#ffc46a'}" opacity="${n(0.5 + r() * 0.5)}"/>`,
            );
        x += w + r() * 16;
      }
    }
  } else {
    out.push(`<defs><linearGradient id="s" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#2a2a66"/><stop offset=".4" stop-color="#8a4f98"/><stop offset=".7" stop-color="#f08a72"/><stop offset="1" stop-color="#ffd49a"/></linearGradient>
      <radialGradient id="m"><stop offset="0" stop-color="#fffbe8"/><stop offset=".8" stop-color="#ffe8b0"/><stop offset="1" stop-color="#ffd890"/></radialGradient><filter id="b"><feGaussianBlur stdDeviation="26"/></filter></defs><rect width="${W}" height="${H}" fill="url(#s)"/>`);
    for (let i = 0; i < 120; i++)
      out.push(
        `<circle cx="${n(r() * W)}" cy="${n(r() * 220)}" r="${n(0.5 + r() * 1.5)}" fill="#fff" opacity="${n(r() * 0.8)}"/>`,
      );
    out.push(
      `<circle cx="980" cy="330" r="190" fill="#ffe0a0" opacity=".5" filter="url(#b)"/><circle cx="980" cy="330" r="118" fill="url(#m)"/>`,
    );
    for (let i = 0; i < 15; i++) {
      const x = r() * W,
        y = 180 + r() * 220,
        w = 80 + r() * 240;
      out.push(
        `<path d="M${n(x)} ${n(y)} q${n(w * 0.25)} -${n(16 + r() * 18)} ${n(w * 0.5)} -4 q${n(w * 0.25)} -${n(r() * 16)} ${n(w * 0.5)} 6 z" fill="#ffd0b0" opacity="${n(0.25 + r() * 0.35)}"/>`,
      );
    }
    const range = (c: string, y: number, amp: number, step: number): void => {
      let d = `M0 ${H} L0 ${y}`;
      for (let x = 0; x <= W + step; x += step)
        d += ` L${n(x)} ${n(y - r() * amp - (Math.floor(x / step) % 2) * amp * 0.5)}`;
      out.push(`<path d="${d} L${W} ${H} Z" fill="${c}"/>`);
    };
    range('#b56a90', 430, 120, 96);
    // islands afloat with shrines on them
    for (const [x, y, s] of [
      [330, 250, 1.2],
      [1560, 220, 1.5],
      [1240, 390, 0.7],
      [700, 380, 0.6],
    ] as const)
      out.push(
        `<g transform="translate(${x} ${y}) scale(${s})" fill="#6a3f78"><path d="M-90 0 H92 L60 34 L30 44 L8 88 L-12 50 L-50 36 Z"/><path d="M-34 0 V-44 H34 V0 Z M-58 -42 Q-30 -52 0 -78 Q30 -52 58 -42 L44 -38 H-44 Z M-40 -72 Q-16 -82 0 -104 Q16 -82 40 -72 Z"/><rect x="-8" y="-28" width="16" height="28" fill="#ffd08a"/></g>`,
      );
    range('#7c4878', 500, 110, 72);
    for (const [x, s] of [
      [180, 0.7],
      [760, 0.5],
      [1800, 0.8],
      [1380, 0.45],
    ] as const)
      out.push(
        `<g transform="translate(${x} 500) scale(${s})" fill="#4c2e5c"><path d="M-96 -120 Q0 -98 96 -120 L92 -100 Q0 -82 -92 -100 Z M-72 -104 h16 V40 h-16 Z M56 -104 h16 V40 h-16 Z M-70 -72 h140 v12 h-140 Z"/></g>`,
      );
    range('#4c2e5c', 570, 60, 44);
  }
  // haze, so that the far end of the floor runs into it
  const haze = kind === 'deck' ? '#2a2f66' : '#d88a86';
  out.push(
    `<defs><linearGradient id="h" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="${haze}" stop-opacity="0"/><stop offset=".7" stop-color="${haze}"/></linearGradient></defs><rect y="${H * 0.62}" width="${W}" height="${H * 0.38}" fill="url(#h)"/>`,
  );
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${W}" height="${H}">${out.join('')}</svg>`;
  return sharp(Buffer.from(svg)).webp({ quality: 82 }).toBuffer();
}
