import { gzipSync } from "node:zlib";
import type { Plugin, Rolldown } from "vite";

export type Bundle = Rolldown.OutputBundle;

/** Compressed script and style that a first visit may load, in kilobytes: phones at a table have slow networks. */
const BUDGETS = [
  { page: "Guest page", kilobytes: 200, loads: /\/client\/guest\/[\w/-]+Page\.tsx$/ },
  { page: "Staff frame", kilobytes: 350, loads: /\/client\/app\/staff-app\.tsx$/ },
];

/** Prints what each kind of page weighs and fails a build that exceeds its budget. */
export function pageWeight(): Plugin {
  return {
    name: "page-weight",
    apply: "build",
    writeBundle(_options, bundle) {
      for (const { page, kilobytes, loads } of BUDGETS) {
        const heaviest = Math.max(...pagesOf(bundle, loads).map((files) => weigh(bundle, files)));
        const weight = `${page}: ${heaviest.toFixed(0)} of ${kilobytes} kB`;
        if (heaviest > kilobytes) this.error(`${weight}. Load less at first, or later.`);
        console.log(weight);
      }
    },
  };
}

/** For each page of a kind, all files that stand between the visitor and the page. */
function pagesOf(bundle: Bundle, loads: RegExp): Set<string>[] {
  const chunks = Object.values(bundle).filter((file) => file.type === "chunk");
  const entries = chunks.filter((chunk) => chunk.isEntry);
  const pages = chunks.filter((chunk) => loads.test(chunk.facadeModuleId ?? ""));
  return (pages.length > 0 ? pages : entries).map((page) => {
    const files = new Set<string>();
    for (const chunk of [...entries, page]) addWithImports(bundle, chunk.fileName, files);
    return files;
  });
}

/** Adds a file and all that the browser must load before it can run. */
export function addWithImports(bundle: Bundle, name: string, files: Set<string>) {
  const chunk = bundle[name];
  if (files.has(name) || chunk?.type !== "chunk") return;
  files.add(name);
  for (const style of chunk.viteMetadata?.importedCss ?? []) files.add(style);
  for (const imported of chunk.imports) addWithImports(bundle, imported, files);
}

function weigh(bundle: Bundle, files: Set<string>): number {
  let bytes = 0;
  for (const name of files) {
    const file = bundle[name];
    if (file) bytes += gzipSync(file.type === "chunk" ? file.code : file.source).length;
  }
  return bytes / 1024;
}
