/*
 * Holds a picture as a height field and turns it into lit pixels. Drawing code calls `paint`,
 * which lends it one point at a time to change through `tint`, `shade` or direct writes. Positions
 * are given in picture units of 480 by 360, while the arrays hold twice as many points each way.
 * `develop` comes at the end: it derives slopes, shadows and hollows from the heights, lights the
 * colours in linear values, averages four points into one pixel and passes the result to `finish`.
 * It leaves the arrays unchanged.
 */
import { blend, ramp } from "./chance";

export const WIDTH = 480;
export const HEIGHT = 360;
/** What lies here is in the middle of the picture. */
export const MIDDLE = { x: 240, y: 180 };
/** Worked out at twice the size and averaged, which smooths the edges. */
const FINE = 2;

export type Colour = readonly [red: number, green: number, blue: number];

/** Light adds up in linear values; screens and people write colours in others. */
export function colour(hex: string): Colour {
  const part = (from: number) => (Number.parseInt(hex.slice(from, from + 2), 16) / 255) ** 2.2;
  return [part(1), part(3), part(5)];
}

/** What lies at one point: its height over the table, colour, and how wet or metallic it is. */
export type Spot = {
  height: number;
  red: number;
  green: number;
  blue: number;
  gloss: number;
  metal: number;
};

/**
 * Works on the spot in place, so the order of tints and shades matters. Left out, `share` is 1,
 * the full weight of the new colour.
 */
export function tint(spot: Spot, [red, green, blue]: Colour, share = 1) {
  spot.red = blend(spot.red, red, share);
  spot.green = blend(spot.green, green, share);
  spot.blue = blend(spot.blue, blue, share);
}

export function shade(spot: Spot, factor: number) {
  spot.red *= factor;
  spot.green *= factor;
  spot.blue *= factor;
}

/** A table seen from above: heights and colours, lit at the end by one window at the upper left. */
export class Surface {
  /**
   * These two must stay above the arrays, as field initialisers run from top to bottom and the
   * arrays take their length from them. The arrays start at zero, which is a flat black table.
   */
  readonly width = WIDTH * FINE;
  readonly height = HEIGHT * FINE;
  private readonly heights = new Float32Array(this.width * this.height);
  private readonly colours = new Float32Array(this.width * this.height * 3);
  private readonly gloss = new Float32Array(this.width * this.height);
  private readonly metal = new Float32Array(this.width * this.height);

  /**
   * Points outside the picture take the height of the nearest edge: x = 500 is read from column
   * 959, the last one.
   */
  heightAt(x: number, y: number) {
    const column = Math.min(this.width - 1, Math.max(0, Math.round(x * FINE)));
    const row = Math.min(this.height - 1, Math.max(0, Math.round(y * FINE)));
    return this.heights[row * this.width + column] as number;
  }

  /**
   * Goes through the points around (x, y) with their place in turned coordinates. `change` gets what lies
   * there, and answers whether it changed it.
   */
  paint(
    x: number,
    y: number,
    reach: number,
    angle: number,
    change: (u: number, v: number, spot: Spot) => boolean,
  ) {
    const cos = Math.cos(angle);
    const sin = Math.sin(angle);
    // One object serves all points, which spares an allocation for each. `change` must therefore
    // not keep it beyond the call.
    const spot: Spot = { height: 0, red: 0, green: 0, blue: 0, gloss: 0, metal: 0 };
    const { heights, colours, gloss, metal } = this;
    // The visited area is a square cut off at the picture's edge; a shape entirely outside leaves
    // the loops empty. The outline is up to `change`, which gets the corners of the square too.
    const firstRow = Math.max(0, Math.floor((y - reach) * FINE));
    const lastRow = Math.min(this.height - 1, Math.ceil((y + reach) * FINE));
    const firstColumn = Math.max(0, Math.floor((x - reach) * FINE));
    const lastColumn = Math.min(this.width - 1, Math.ceil((x + reach) * FINE));
    for (let row = firstRow; row <= lastRow; row++) {
      for (let column = firstColumn; column <= lastColumn; column++) {
        const right = column / FINE - x;
        const down = row / FINE - y;
        const at = row * this.width + column;
        spot.height = heights[at] as number;
        spot.red = colours[at * 3] as number;
        spot.green = colours[at * 3 + 1] as number;
        spot.blue = colours[at * 3 + 2] as number;
        spot.gloss = gloss[at] as number;
        spot.metal = metal[at] as number;
        // The offset is turned against `angle`, so u runs along the shape and v across it. With a
        // quarter turn, a point 10 to the right arrives as u = 0, v = -10. On `false`, changes
        // already made to the spot are dropped.
        if (!change(right * cos + down * sin, down * cos - right * sin, spot)) continue;
        heights[at] = spot.height;
        colours[at * 3] = spot.red;
        colours[at * 3 + 1] = spot.green;
        colours[at * 3 + 2] = spot.blue;
        gloss[at] = spot.gloss;
        metal[at] = spot.metal;
      }
    }
  }

  /** The finished picture, as red, green, blue and alpha bytes. */
  develop(): Uint8ClampedArray<ArrayBuffer> {
    const { width, height, heights, colours } = this;
    // Averages over a small and a large neighbourhood show later how deep a point lies below its
    // surroundings.
    const near = blur(heights, width, height, 5 * FINE);
    const far = blur(heights, width, height, 20 * FINE);
    const light = unit(-0.5, -0.62, 0.78);
    const window = unit(-0.34, -0.42, 0.84);
    const flat = Math.hypot(light[0], light[1]);
    const half = unit(light[0], light[1], light[2] + 1);
    const picture = new Float32Array(WIDTH * HEIGHT * 3);

    for (let row = 0; row < height; row++) {
      for (let column = 0; column < width; column++) {
        const at = row * width + column;
        const here = heights[at] as number;
        const left = heights[column > 0 ? at - 1 : at] as number;
        const right = heights[column < width - 1 ? at + 1 : at] as number;
        const above = heights[row > 0 ? at - width : at] as number;
        const below = heights[row < height - 1 ? at + width : at] as number;
        // Two neighbours are two fine points apart, which is one picture unit, so the factor turns
        // the difference into a slope per unit. At an edge the point stands in for its missing
        // neighbour.
        const slopeX = ((right - left) * FINE) / 2;
        const slopeY = ((below - above) * FINE) / 2;
        const [nx, ny, nz] = unit(-slopeX, -slopeY, 1);

        let hidden = 0;
        // Walks towards the light in 15 growing steps and checks whether anything rises above the
        // ray, which climbs about 0.98 per unit. Something 40 high thus casts a shadow some 41
        // long on level ground. The divisor grows with distance, which softens the far end of a
        // shadow.
        for (let away = 1.5; away < 95; away *= 1.32) {
          const x = Math.round(column + (light[0] / flat) * away * FINE);
          const y = Math.round(row + (light[1] / flat) * away * FINE);
          if (x < 0 || y < 0 || x >= width || y >= height) break;
          const over = (heights[y * width + x] as number) - here - (away * light[2]) / flat;
          hidden = Math.max(hidden, over / (1.2 + away * 0.2));
        }
        // Even full shadow keeps 8 percent of the direct light.
        const lit = 1 - Math.min(1, hidden) * 0.92;

        // Hollows alone count; a point above the average gives 0. A `dent` of 1 lets 0.4 of the
        // sky light through.
        const dent =
          Math.max(0, (near[at] as number) - here) / 7 +
          Math.max(0, (far[at] as number) - here) / 30;
        const open = 1 / (1 + dent * 1.5);
        const facing = Math.max(0, (nx * light[0] + ny * light[1] + nz * light[2] + 0.18) / 1.18);
        const key = facing * lit * 1.85;
        const sky = open * (0.3 + 0.16 * nz);

        const wet = this.gloss[at] as number;
        const metal = this.metal[at] as number;
        // The view from straight above, mirrored at the surface and compared with the window's
        // direction. Level ground gives about 0.84, below the 0.9 where the ramp starts, so the
        // reflection belongs to surfaces tilted towards the window.
        const mirrored = 2 * nz * (nx * window[0] + ny * window[1]) + (2 * nz * nz - 1) * window[2];
        const spark = Math.max(0, nx * half[0] + ny * half[1] + nz * half[2]) ** (24 + wet * 240);
        const shine =
          (spark * 1.1 + ramp(0.9, 0.985, mirrored) * 0.34) * wet * lit +
          (1 - nz) ** 3 * wet * open * 0.35;

        // The shift halves row and column, so four fine points add to the same pixel, each with a
        // quarter of its value. It fits a `FINE` of 2 and has to change with it.
        const target = ((row >> 1) * WIDTH + (column >> 1)) * 3;
        const vignette =
          1.04 - 0.34 * ((column / width - 0.5) ** 2 + (row / height - 0.5) ** 2) * 2;
        for (let channel = 0; channel < 3; channel++) {
          const own = colours[at * 3 + channel] as number;
          const warm = [1.06, 1, 0.9][channel] as number;
          const sunlit = [1.05, 1, 0.93][channel] as number;
          // Metal loses up to 35 percent of its plain colour, and its highlights take on that
          // colour instead of staying white.
          const value =
            own * (key * warm + sky * sunlit) * (1 - metal * 0.35) +
            shine * blend(1, own * 3.2, metal) * warm;
          picture[target + channel] =
            (picture[target + channel] as number) + (value * vignette) / (FINE * FINE);
        }
      }
    }
    return finish(picture);
  }
}

/** Film-like highlights, a little more colour, and the screen's own brightness curve. */
function finish(picture: Float32Array) {
  const bytes = new Uint8ClampedArray(WIDTH * HEIGHT * 4);
  for (let at = 0; at < WIDTH * HEIGHT; at++) {
    const channels = [0, 1, 2].map((channel) => {
      // Bends bright values gently towards a limit instead of cutting them off: 0 stays 0, and 1
      // comes out at about 0.68.
      const value = (picture[at * 3 + channel] as number) * 0.62;
      return (value * (2.51 * value + 0.03)) / (value * (2.43 * value + 0.59) + 0.14);
    });
    const [red = 0, green = 0, blue = 0] = channels;
    const grey = red * 0.3 + green * 0.6 + blue * 0.1;
    channels.forEach((value, channel) => {
      // The lower limit of 0 keeps the root from giving NaN; the byte array itself rounds and caps
      // at 255.
      bytes[at * 4 + channel] = 255 * Math.max(0, blend(grey, value, 0.97)) ** (1 / 2.2);
    });
    bytes[at * 4 + 3] = 255;
  }
  return bytes;
}

function unit(x: number, y: number, z: number): readonly [number, number, number] {
  const length = Math.sqrt(x * x + y * y + z * z);
  return [x / length, y / length, z / length];
}

/** The mean height around each point: rows first, then columns. */
function blur(source: Float32Array, width: number, height: number, radius: number) {
  const along = (from: Float32Array, length: number, lines: number, step: number, line: number) => {
    const to = new Float32Array(from.length);
    for (let index = 0; index < lines; index++) {
      const start = index * line;
      const read = (place: number) =>
        from[start + Math.min(length - 1, Math.max(0, place)) * step] as number;
      // `sum` always covers the window around `place`. Moving on adds the value that enters and
      // takes off the one that leaves, so a radius of 40 costs hardly more than one of 10.
      let sum = 0;
      for (let place = -radius; place <= radius; place++) sum += read(place);
      for (let place = 0; place < length; place++) {
        to[start + place * step] = sum / (radius * 2 + 1);
        sum += read(place + radius + 1) - read(place - radius);
      }
    }
    return to;
  };
  return along(along(source, width, height, 1, width), height, width, width, 1);
}
