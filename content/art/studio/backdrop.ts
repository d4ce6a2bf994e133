/** What is painted behind the heroes of each race. */
export type Race = 'human' | 'psionic' | 'machine' | 'god' | 'demon';

interface Tone {
  deep: string;
  mid: string;
  light: string;
  line: string;
}
export const TONE: Record<Race, Tone> = {
  human: { deep: '#0c1a3a', mid: '#1f4f93', light: '#7cc4f4', line: '#a8dcff' },
  psionic: { deep: '#1c0d3c', mid: '#5a2f9c', light: '#cf94f6', line: '#e8c4ff' },
  machine: { deep: '#0b2428', mid: '#1c6a6c', light: '#7ce8cc', line: '#b0ffe8' },
  god: { deep: '#3c2410', mid: '#b07a26', light: '#ffe8a4', line: '#fff4d0' },
  demon: { deep: '#26080e', mid: '#8c1c26', light: '#ff9a5c', line: '#ffc090' },
};

/** Small repeatable random numbers, so that a picture is the same in every build. */
function dice(seed: number): () => number {
  return () => {
    seed = (seed + 0x6d2b79f5) | 0;
    let t = Math.imul(seed ^ (seed >>> 15), 1 | seed);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
}

/**
 * Covers the whole canvas in three layers: a glow around the centre, the pattern of the race, then
 * darkened corners. It has to run before the figure is drawn, or it would paint over it.
 */
export function backdrop(c: CanvasRenderingContext2D, race: Race, frame: string): void {
  const { width: w, height: h } = c.canvas;
  // The seed depends on the race alone: 'human' gives 5 * 97 + 104 = 589. Since all patterns draw
  // from one sequence, an extra call to rnd changes everything painted after it.
  const t = TONE[race],
    rnd = dice(race.length * 97 + race.charCodeAt(0));
  const cx = w / 2,
    cy = frame === 'avatar' ? h * 0.46 : h * 0.36,
    R = Math.max(w, h);
  const g = c.createRadialGradient(cx, cy, 0, cx, cy, R * 0.72);
  g.addColorStop(0, t.light);
  g.addColorStop(0.34, t.mid);
  g.addColorStop(1, t.deep);
  c.fillStyle = g;
  c.fillRect(0, 0, w, h);
  // The patterns change alpha, line width and colours; the matching restore undoes this, so the
  // dark corners are laid on at full strength.
  c.save();
  c.strokeStyle = t.line;
  c.fillStyle = t.line;
  // One hundredth of the shorter side, so patterns scale with the picture: at 160 by 160 it is
  // 1.6, and a radius of 42 becomes 67.2 pixels.
  const u = Math.min(w, h) / 100;
  if (race === 'human') {
    // light shafts and a targeting ring
    for (let i = 0; i < 7; i++) {
      c.globalAlpha = 0.05 + rnd() * 0.08;
      // Shafts start up to a fifth of the width outside either side, because each runs 0.35 of the
      // height to the left on its way down.
      const x = rnd() * w * 1.4 - w * 0.2,
        b = (4 + rnd() * 14) * u;
      c.beginPath();
      c.moveTo(x, 0);
      c.lineTo(x + b, 0);
      c.lineTo(x + b - h * 0.35, h);
      c.lineTo(x - h * 0.35, h);
      c.fill();
    }
    c.globalAlpha = 0.3;
    // Radius, number of arcs and length of each in radians. Three arcs of 1.3 start 2.09 apart,
    // which leaves gaps of about 0.8.
    for (const [r, n, l] of [
      [42, 3, 1.3],
      [47, 24, 0.12],
    ] as const)
      for (let i = 0; i < n; i++) {
        c.lineWidth = (n === 3 ? 0.9 : 2.2) * u;
        c.beginPath();
        c.arc(cx, cy, r * u, (i / n) * 6.283 + 0.3, (i / n) * 6.283 + 0.3 + l);
        c.stroke();
      }
  } else if (race === 'psionic') {
    for (let i = 0; i < 5; i++) {
      c.globalAlpha = 0.32 - i * 0.045;
      c.lineWidth = (0.5 + (i % 2)) * u;
      c.beginPath();
      // The sweep stops at 5.2 of 6.283, so each ring stays open, and the turn of 0.7 per ring
      // moves the gap around. Odd rings are round, even ones slightly flattened.
      c.ellipse(cx, cy, (30 + i * 9) * u, (30 + i * 9) * u * (0.92 + 0.08 * (i % 2)), i * 0.7, 0, 5.2);
      c.stroke();
    }
    for (let i = 0; i < 26; i++) {
      const a = rnd() * 6.283,
        r = (26 + rnd() * 60) * u,
        s = (0.7 + rnd() * 3) * u;
      c.globalAlpha = 0.2 + rnd() * 0.5;
      c.save();
      c.translate(cx + Math.cos(a) * r, cy + Math.sin(a) * r);
      c.rotate(a);
      c.beginPath();
      // After the rotation x points away from the centre, so the longer tip of each shard faces
      // outwards.
      c.moveTo(s * 1.8, 0);
      c.lineTo(0, s * 0.55);
      c.lineTo(-s, 0);
      c.lineTo(0, -s * 0.55);
      c.fill();
      c.restore();
    }
  } else if (race === 'machine') {
    const s = 9 * u;
    c.lineWidth = 0.5 * u;
    // Rows lie 1.5 sides apart and columns √3 sides, with odd rows shifted by half a cell.
    // Starting at -1 fills the cells cut by the upper and left edges.
    for (let y = -1; y < h / (s * 1.5) + 1; y++)
      for (let x = -1; x < w / (s * 1.732) + 1; x++) {
        const px = (x + (y & 1) * 0.5) * s * 1.732,
          py = y * s * 1.5,
          d = Math.hypot(px - cx, py - cy) / R;
        // Fades with distance: at d = 0.2 it is 0.23, times 0.8 or 1.6. Beyond about 0.62 the
        // first factor would turn negative, and a canvas ignores a negative alpha and keeps the
        // previous one, hence the limit at 0.
        c.globalAlpha = Math.max(0, 0.34 - d * 0.55) * (rnd() < 0.2 ? 1.6 : 0.8);
        c.beginPath();
        for (let k = 0; k < 6; k++)
          c.lineTo(px + Math.sin(k * 1.0472) * s * 0.92, py + Math.cos(k * 1.0472) * s * 0.92);
        c.closePath();
        if (rnd() < 0.12) c.fill();
        c.stroke();
      }
  } else if (race === 'god') {
    for (let i = 0; i < 28; i++) {
      const a = (i / 28) * 6.283,
        b = 0.05 + (i % 3) * 0.03;
      c.globalAlpha = 0.09 + (i % 2) * 0.08;
      c.beginPath();
      c.moveTo(cx, cy);
      // R is the longer side, which from this centre reaches beyond the corners, so the outer ends
      // of the rays stay out of sight.
      c.lineTo(cx + Math.cos(a - b) * R, cy + Math.sin(a - b) * R);
      c.lineTo(cx + Math.cos(a + b) * R, cy + Math.sin(a + b) * R);
      c.fill();
    }
    c.globalAlpha = 0.45;
    for (const r of [38, 41]) {
      c.lineWidth = (r === 38 ? 1.2 : 0.4) * u;
      c.beginPath();
      c.arc(cx, cy, r * u, 0, 6.283);
      c.stroke();
    }
  } else {
    // flames along the rim and flying embers
    for (let i = 0; i < 15; i++) {
      // Dividing by 14 for 15 flames puts the first on the left edge and the last on the right.
      const x = (i / 14) * w,
        l = (16 + rnd() * 30) * u,
        b = (7 + rnd() * 7) * u;
      c.globalAlpha = 0.1 + rnd() * 0.12;
      c.beginPath();
      c.moveTo(x - b, h);
      c.quadraticCurveTo(x - b * 0.4, h - l * 0.5, x + b * 0.5, h - l * 1.25);
      c.quadraticCurveTo(x + b * 0.3, h - l * 0.5, x + b, h);
      c.fill();
    }
    for (let i = 0; i < 46; i++) {
      c.globalAlpha = 0.25 + rnd() * 0.6;
      c.beginPath();
      c.arc(rnd() * w, rnd() * h, (0.25 + rnd() * 0.9) * u, 0, 6.283);
      c.fill();
    }
    // a ring of thorns
    c.globalAlpha = 0.2;
    // Every third thorn is 11 long and the others 5. The tip sits at +0.1 rather than in the
    // middle of the base, which makes them all hook the same way round.
    for (let i = 0; i < 18; i++) {
      const a = (i / 18) * 6.283,
        l = i % 3 ? 5 : 11;
      c.beginPath();
      c.moveTo(cx + Math.cos(a - 0.13) * 40 * u, cy + Math.sin(a - 0.13) * 40 * u);
      c.lineTo(cx + Math.cos(a + 0.1) * (40 + l) * u, cy + Math.sin(a + 0.1) * (40 + l) * u);
      c.lineTo(cx + Math.cos(a + 0.13) * 40 * u, cy + Math.sin(a + 0.13) * 40 * u);
      c.fill();
    }
    c.lineWidth = 1.1 * u;
    c.beginPath();
    c.arc(cx, cy, 40 * u, 0, 6.283);
    c.stroke();
  }
  c.restore();
  // Clear within 0.3 of the longer side, then darker towards the corners.
  const v = c.createRadialGradient(cx, cy, R * 0.3, cx, cy, R * 0.78);
  v.addColorStop(0, 'rgba(0,0,0,0)');
  v.addColorStop(1, 'rgba(4,2,12,.62)');
  c.fillStyle = v;
  c.fillRect(0, 0, w, h);
}
