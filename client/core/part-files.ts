/** A newer version is installed, and the host no longer has this file of the page's own. */
export class FileGone extends Error {}

/** The network or the host is away for the moment. */
export class FileAway extends Error {}

/** What the page itself has asked for, and what has arrived since. */
const files = new Map<string, Promise<void>>();

/**
 * Every `import()` of the built page comes through here, with the files that it needs. They are fetched first: many
 * browsers remember a module that failed once, and would refuse it until the page loads anew.
 */
export async function loadPart<Module>(load: () => Promise<Module>, needed: string[] = []) {
  if (files.size === 0) for (const address of namedInPage()) files.set(address, Promise.resolve());
  await Promise.all(needed.map((path) => bring(new URL(path, location.origin).href)));
  return load();
}

function bring(address: string) {
  let file = files.get(address);
  if (!file) {
    file = address.endsWith(".css") ? addStyle(address) : fetchScript(address);
    files.set(address, file);
    file.catch(() => files.delete(address));
  }
  return file;
}

/** Into the browser's cache, from which the module then comes. */
async function fetchScript(address: string) {
  const away = () => {
    throw new FileAway(`${address} could not be loaded`);
  };
  const answer = await fetch(address).catch(away);
  if (answer.status === 404) throw new FileGone(`${address} is gone`);
  if (!answer.ok) away();
  await answer.arrayBuffer().catch(away);
}

function addStyle(address: string) {
  return new Promise<void>((resolve, reject) => {
    const link = document.createElement("link");
    link.rel = "stylesheet";
    link.crossOrigin = "";
    link.href = address;
    link.onload = () => resolve();
    link.onerror = () => {
      link.remove();
      reject(new FileAway(`${address} could not be loaded`));
    };
    document.head.append(link);
  });
}

const namedInPage = () => [
  ...Array.from(document.querySelectorAll<HTMLLinkElement>("link[href]"), ({ href }) => href),
  ...Array.from(document.querySelectorAll<HTMLScriptElement>("script[src]"), ({ src }) => src),
];
