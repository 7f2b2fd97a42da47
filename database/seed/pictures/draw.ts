/*
 * Renders each requested dish to raw pixels, has a browser page encode them as WebP, and writes
 * the results to the demo images folder one after another.
 */
import { mkdir, writeFile } from "node:fs/promises";
import { launchBrowser } from "../../../e2e/browser";
import { DISHES, draw } from "./dishes";
import { HEIGHT, WIDTH } from "./surface";

// Draws the demo's dishes anew: `npx tsx database/seed/pictures/draw.ts`, with names for some of them.

const names = process.argv.length > 2 ? process.argv.slice(2) : Object.keys(DISHES);
const folder = new URL("../../../public/demo-images/", import.meta.url);
await mkdir(folder, { recursive: true });

// Browsers bring the encoder along.
const browser = await launchBrowser();
const page = await browser.newPage();
for (const name of names) {
  // Arguments of evaluate travel serialised, so the pixels go over as base64 text and are unpacked
  // in the page.
  const pixels = Buffer.from(draw(name).buffer).toString("base64");
  const encoded = await page.evaluate(
    ([pixels, width, height]) => {
      const canvas = document.createElement("canvas");
      Object.assign(canvas, { width, height });
      const bytes = Uint8ClampedArray.from(atob(pixels), (letter) => letter.charCodeAt(0));
      // ImageData throws unless the bytes number exactly width × height × 4.
      canvas.getContext("2d")?.putImageData(new ImageData(bytes, width, height), 0, 0);
      return canvas.toDataURL("image/webp", 0.54);
    },
    [pixels, WIDTH, HEIGHT] as const,
  );
  await writeFile(
    new URL(`${name}.webp`, folder),
    Buffer.from(encoded.split(",")[1] ?? "", "base64"),
  );
}
await browser.close();
