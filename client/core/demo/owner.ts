import wasmUrl from "@electric-sql/pglite/pglite.wasm?url";
import { createBackend } from "../../../backend/app";
import { openSession } from "../../../backend/auth/sessions";
import { openImage } from "../../../backend/embedded";
import { ENGINE_FILES, unpackImage } from "../../../backend/image";
import type { Socket } from "../../../backend/realtime";
import type { CatalogRecord } from "../../../backend/rest/catalog";
import { type KeptSession, openJournal } from "./journal";
import type { News, StoredFile } from "./messages";

/** What the demo's database says about itself. */
export type AboutDemo = {
  id: string;
  builtAt: string;
  defaultGuestQrToken: string;
  catalog: CatalogRecord;
};

type Sandbox = Awaited<ReturnType<typeof open>>;

// Private windows may have no storage: the demo then lasts until its last tab closes or reloads.
const journal = openJournal().catch(() => undefined);
let engineParts: ReturnType<typeof loadEngine> | undefined;
let sandbox: Promise<Sandbox> | undefined;
let startedAt: number | undefined;

/** The demo's back end, and below it what the page asks about the session itself. */
export async function answerQuestion(request: Request, tell: (news: News) => void) {
  const { pathname } = new URL(request.url);
  if (pathname !== "/session") {
    const { backend, anonKey } = await current();
    if (startedAt === undefined) {
      return Response.json({ message: "This demo session has ended" }, { status: 401 });
    }
    const isGuest = request.headers.get("authorization") === "Bearer demo";
    if (isGuest) request.headers.set("authorization", `Bearer ${anonKey}`);
    const response = await backend.fetch(request);
    // What was answered must outlast the tab, which may close at any moment.
    if (request.method !== "GET" && request.method !== "HEAD") await save();
    const [, upload] = /^\/storage\/v1\/object\/(.+)/.exec(pathname) ?? [];
    if (upload && response.ok) await showFiles(tell, decodeURIComponent(upload));
    return response;
  }

  switch (request.method) {
    case "GET":
      await current();
      await showFiles(tell);
      setTimeout(warmUp, 300);
      return Response.json({ startedAt });
    case "POST":
      return Response.json(await startSession(await request.text()));
    case "PUT":
      await resetSession();
      return new Response(null, { status: 204 });
    default:
      await endSession();
      tell({ endedBy: await request.text() });
      return new Response(null, { status: 204 });
  }
}

let isWarm = false;

/** First answers take longest. What every screen asks first is asked in vain while the visitor still chooses a role. */
async function warmUp() {
  // Whoever has chosen already asks for themselves, and shouldn't wait behind this.
  if (isWarm || startedAt !== undefined) return;
  isWarm = true;
  const { backend, database } = await current();
  const { rows } = await database.transaction((query) =>
    query("select user_id from memberships where role = 'manager' limit 1"),
  );
  const token = backend.tokens.sign({ role: "authenticated", sub: String(rows[0]?.user_id) }, 60);
  const headers = { authorization: `Bearer ${token}` };
  const records = ["rpc/own_profile", "memberships", "restaurants", "restaurant_role_templates"];
  for (const name of records) {
    await backend.fetch(new Request(`${location.origin}/rest/v1/${name}?select=*`, { headers }));
  }
}

/** Gives the tabs the public pictures of the demo, or the one that has just arrived. */
async function showFiles(tell: (news: News) => void, only?: string) {
  const { engine } = await current();
  const { rows } = await engine.query<StoredFile>(
    `select o.bucket_id || '/' || o.name as file,
      'data:' || (o.metadata ->> 'mimetype') || ';base64,' || translate(encode(f.bytes, 'base64'), e'\\n', '') as address
    from storage.objects o join storage.blobs f using (version) join storage.buckets b on b.id = o.bucket_id
    where b.public and ($1::text is null or o.bucket_id || '/' || o.name = $1)`,
    [only ?? null],
  );
  for (const file of rows) tell(file);
}

const sockets = new Set<Socket>();

/** A tab that wants to hear of changes. */
export async function connectSocket(socket: Socket, address: string) {
  const { backend } = await current();
  sockets.add(socket);
  backend.connectRealtime(
    {
      ...socket,
      onClose: (handler) =>
        socket.onClose(() => {
          sockets.delete(socket);
          handler();
        }),
    },
    address,
  );
}

/** The tabs connect again, to whatever database there is then. */
async function close({ database }: Sandbox) {
  for (const socket of sockets) socket.close();
  await database.close();
}

/** Whoever asks first finds the database open, or nearly so; they hear of a failure then. */
export function openAhead() {
  current().catch(() => undefined);
}

function current() {
  sandbox ??= open();
  sandbox.catch(() => {
    // The next to ask tries anew, with a new download.
    sandbox = undefined;
    engineParts = undefined;
  });
  return sandbox;
}

async function startSession(username: string) {
  const { backend, database, about } = await current();
  const isGuest = username === "guest.qr";
  const session = await database.transaction(async (query) => {
    const { rows } = await query("select id from auth.users where split_part(email, '@', 1) = $1", [
      username,
    ]);
    return rows[0] && openSession(query, backend.tokens, String(rows[0].id));
  });
  if (!session && !isGuest) return { error: "This demo role is not available." };

  if (startedAt === undefined) {
    startedAt = Date.now();
    await keep();
  }
  return { startedAt, session, defaultGuestQrToken: about.defaultGuestQrToken };
}

/** Everybody stays signed in: the people of the demo and their sessions outlast its data. */
async function resetSession() {
  const old = await current();
  const { rows } = await old.engine.query<{ all: string }>(
    "select coalesce(jsonb_agg(s), '[]')::text as all from auth.sessions s",
  );
  await (await journal)?.clear();
  // Whoever asks from now on waits for the fresh database.
  sandbox = close(old).then(async () => {
    const fresh = await open(old.jwtSecret);
    await fresh.engine.query(
      "insert into auth.sessions select * from jsonb_populate_recordset(null::auth.sessions, $1::jsonb)",
      [rows[0]?.all],
    );
    return fresh;
  });
  await keep();
}

async function endSession() {
  startedAt = undefined;
  await (await journal)?.clear();
  const ended = await sandbox?.catch(() => undefined);
  sandbox = undefined;
  if (ended) await close(ended);
}

async function open(jwtSecret: string = crypto.getRandomValues(new Uint32Array(8)).join("-")) {
  engineParts ??= loadEngine();
  const content = loadContent();
  const files = content.then((loaded) => loaded.files);
  const database = await openImage(files, await engineParts);
  const { about, session } = await content;
  if (session) startedAt = session.startedAt;
  else
    await database.transaction((query) => query("select shift_demo_instants($1)", [about.builtAt]));

  const secret = session?.jwtSecret ?? jwtSecret;
  const backend = createBackend({
    database,
    jwtSecret: secret,
    issuer: "public-demo",
    catalog: about.catalog,
  });
  const anonKey = backend.tokens.sign({ role: "anon" }, 24 * 3600);
  return {
    database,
    get engine() {
      return database.engine;
    },
    backend,
    anonKey,
    about,
    jwtSecret: secret,
  };
}

async function keep() {
  if (startedAt === undefined) return;
  const { engine, about, jwtSecret } = await current();
  const session: Omit<KeptSession, "control" | "segmentSize"> = {
    imageId: about.id,
    jwtSecret,
    startedAt,
  };
  await (await journal)?.start(engine, session);
  await save();
}

let saving = Promise.resolve();

/** One after the other; who waited for another's save mostly finds nothing left to do. */
function save() {
  saving = saving
    .then(async () => {
      const { engine } = await current();
      if (startedAt !== undefined) await (await journal)?.save(engine);
    })
    // A full disk ends the demo at its next reload, but not now.
    .catch((error) => console.error("The demo could not be kept:", error));
  return saving;
}

/** The database as it was delivered, with what this browser's session has changed since. */
async function loadContent() {
  const [{ about, files }, kept] = await Promise.all([
    loadImage<AboutDemo>("image"),
    (await journal)?.read(),
  ]);
  // After an update of the page the image is another one, and the kept changes no longer fit it.
  const session = kept?.imageId === about.id ? kept : undefined;
  if (session) await (await journal)?.restore(session, files);
  return { about, files, session };
}

async function loadImage<About>(name: string) {
  const response = await fetch(`/demo-database/${name}.data`);
  if (!response.ok) throw new Error("The demo's data could not be loaded");
  // The browser gathers a blob by itself; otherwise this thread would put the file together from thousands of pieces.
  const file = await response.blob();
  return unpackImage<About>(new Uint8Array(await file.arrayBuffer()));
}

async function loadEngine() {
  const [pgliteWasmModule, { files }] = await Promise.all([
    WebAssembly.compileStreaming(fetch(wasmUrl)),
    loadImage("engine"),
  ]);
  // The program that creates new databases is never needed here; an empty module saves its download.
  const header = new Uint8Array([0, 97, 115, 109, 1, 0, 0, 0]);
  // A real blob would go through the browser's own process and back.
  const fsBundle = { arrayBuffer: async () => files.get(ENGINE_FILES)?.buffer } as Blob;
  return { pgliteWasmModule, fsBundle, initdbWasmModule: new WebAssembly.Module(header) };
}
