import { createHash } from "node:crypto";
import { readFile, writeFile } from "node:fs/promises";
import { join } from "node:path";
import { transform } from "lightningcss";
import type { Rolldown } from "vite";
import { GUEST_PAGES } from "./guest-preload";

type Chunk = Rolldown.OutputChunk;

/**
 * Guests' phones load the styles of their own pages, and not those of the staff's screens. Whoever goes on from there to
 * another page gets all of them.
 */
export async function addGuestStyles(dist: string, output: Rolldown.RolldownOutput["output"]) {
  const page = join(dist, "index.html");
  const html = await readFile(page, "utf8");
  const [link, address = ""] = /<link rel="stylesheet"[^>]* href="([^"]+)">/.exec(html) ?? [];
  if (!link) throw new Error("The page has no styles");
  const styles = await readFile(join(dist, address));
  const code = stylesFor(styles, guestCode(output.filter((file) => file.type === "chunk")));
  const hash = createHash("sha256").update(code).digest("base64url").slice(0, 8);
  const own = `/assets/guests-${hash}.css`;
  await writeFile(join(dist, own), code);
  await writeFile(
    page,
    html.replace(link, () => chooseStyles(own, address)),
  );
}

/** Written into the page as it is read, so that nothing is drawn before its styles are there. */
const chooseStyles = (own: string, all: string) => `<script>
      {
        const isGuests = () => /^\\/(${Object.keys(GUEST_PAGES).join("|")})\\//.test(location.pathname);
        const link = (href) => '<link rel="stylesheet" crossorigin href="' + href + '">';
        document.write(link(isGuests() ? "${own}" : "${all}"));
        if (isGuests()) {
          const { pushState, replaceState } = history;
          let hasAll = false;
          const look = () => {
            if (hasAll || isGuests()) return;
            hasAll = true;
            document.head.insertAdjacentHTML("beforeend", link("${all}"));
          };
          history.pushState = (...entry) => (pushState.apply(history, entry), look());
          history.replaceState = (...entry) => (replaceState.apply(history, entry), look());
          addEventListener("popstate", look);
        }
      }
    </script>`;

/** All that a guest's page may ever run: what it begins with, and each part that it loads later. */
function guestCode(chunks: Chunk[]): string {
  const files = new Map(chunks.map((chunk) => [chunk.fileName, chunk]));
  const seen = new Set<Chunk>();
  const add = (chunk: Chunk | undefined, withParts: boolean) => {
    if (!chunk || seen.has(chunk)) return;
    seen.add(chunk);
    const { imports, dynamicImports } = chunk;
    for (const name of imports) add(files.get(name), withParts);
    // The application's start names every screen.
    if (withParts) for (const name of dynamicImports) add(files.get(name), true);
  };
  for (const chunk of chunks) if (chunk.isEntry) add(chunk, false);
  for (const source of Object.values(GUEST_PAGES)) {
    const page = chunks.find(({ facadeModuleId }) => facadeModuleId?.endsWith(source));
    if (!page) throw new Error(`${source} has no file of its own`);
    add(page, true);
  }
  return [...seen].map(({ code }) => code).join("\n");
}

/** Leaves out the rules for classes that stand nowhere in the code. */
export function stylesFor(styles: Uint8Array, code: string): Uint8Array {
  const isUsed = new Map<string, boolean>();
  const uses = (name: string) => {
    const known = isUsed.get(name) ?? code.includes(name);
    isUsed.set(name, known);
    return known;
  };
  const { code: needed } = transform({
    filename: "guests.css",
    code: styles,
    visitor: {
      Rule: {
        style({ value: { selectors } }) {
          const isNeeded = selectors.some((selector) =>
            selector.every((part) => part.type !== "class" || uses(part.name)),
          );
          return isNeeded ? undefined : [];
        },
      },
    },
  });
  // Groups that hold nothing any more go in a second round.
  return transform({ filename: "guests.css", code: needed, minify: true }).code;
}
