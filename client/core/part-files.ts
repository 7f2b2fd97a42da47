/** A newer version is installed, and the host no longer has this file of the page's own. */
export class FileGone extends Error {}

/** The network or the host is away for the moment. */
export class FileAway extends Error {}

const fetched = new Map<string, Promise<void>>();
/** What the browser has been told to load as part of the page. */
const linked = new Map<string, Promise<void>>();
let isStarting = false;
let isAhead = false;

/**
 * Every `import()` of the built page comes through here, with the files that it needs. They are fetched first: many
 * browsers remember a module that failed once, and would refuse it until the page loads anew.
 */
export async function loadPart<Module>(load: () => Promise<Module>, needed: string[] = []) {
  if (linked.size === 0) for (const file of namedInPage()) linked.set(file, Promise.resolve());
  const files = needed.map((path) => new URL(path, location.origin).href);
  if (!isStarting)
    await Promise.all(
      files.map((file) => linked.get(file) ?? fetched.get(file) ?? fetchFile(file)),
    );
  // All at once: by itself the browser learns of each only from the one that needs it.
  await Promise.all(files.map((file) => linked.get(file) ?? link(file)));
  return load();
}

/**
 * For what a page begins with. It goes without the care above, which costs a slow tablet half a second: where nothing is
 * shown yet, nothing is lost when the page has to load anew.
 */
export function loadAtStart<Answer>(load: () => Answer) {
  isStarting = true;
  try {
    return load();
  } finally {
    isStarting = false;
  }
}

/** For what may be wanted later. On a slow network it lets pass what somebody waits for, such as his order. */
export function loadAhead(...parts: { load: () => Promise<void> }[]) {
  isAhead = true;
  try {
    // Whoever opens the part then hears what is wrong.
    for (const part of parts) part.load().catch(() => {});
  } finally {
    isAhead = false;
  }
}

/** Into the browser's cache, from which the page then takes it. */
function fetchFile(file: string) {
  const away = () => {
    throw new FileAway(`${file} could not be loaded`);
  };
  const priority = isAhead ? "low" : "auto";
  const arrive = async () => {
    const answer = await fetch(file, { priority }).catch(away);
    if (answer.status === 404) throw new FileGone(`${file} is gone`);
    if (!answer.ok) away();
    await answer.arrayBuffer().catch(away);
  };
  return remember(fetched, file, arrive());
}

/** A style has to be there before the screen is drawn. */
function link(file: string) {
  const isStyle = file.endsWith(".css");
  const element = document.createElement("link");
  const arrival = new Promise<void>((resolve, reject) => {
    if (!isStyle) return resolve();
    element.onload = () => resolve();
    element.onerror = () => {
      element.remove();
      reject(new FileAway(`${file} could not be loaded`));
    };
  });
  const rel = isStyle ? "stylesheet" : "modulepreload";
  document.head.append(Object.assign(element, { rel, href: file, crossOrigin: "" }));
  return remember(linked, file, arrival);
}

function remember(files: typeof fetched, file: string, arrival: Promise<void>) {
  files.set(file, arrival);
  arrival.catch(() => files.delete(file));
  return arrival;
}

const namedInPage = () => [
  ...Array.from(document.querySelectorAll<HTMLLinkElement>("link[href]"), ({ href }) => href),
  ...Array.from(document.querySelectorAll<HTMLScriptElement>("script[src]"), ({ src }) => src),
];
