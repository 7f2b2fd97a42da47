/*
 * Keeps the page's single toast in module state and tells React about changes. Everything that
 * shows or clears a toast goes through `set`, which replaces the object and then calls the
 * listeners. Back end calls can report through `runWithToast`, and `describeRpcError` turns any
 * thrown or returned error into text.
 */
import { useSyncExternalStore } from "react";
import { deployment } from "./backend/deployment";
import { sentenceOf } from "./backend/refusal";

export type ToastKind = "ok" | "err";
/** What else there is to know, and where it is changed. */
type More = { text: string; to: string };
type Toast = { msg: string; kind: ToastKind; more?: More };

let toast: Toast = { msg: "", kind: "ok" };
const listeners = new Set<() => void>();

function set(next: Toast) {
  // Showing the same toast again calls no listener and keeps the old object.
  if (next.msg === toast.msg && next.kind === toast.kind && next.more?.text === toast.more?.text)
    return;
  toast = next;
  for (const listener of listeners) listener();
}

/** One toast a page: a new message replaces the one on show. */
export const toastStore = {
  get msg() {
    return toast.msg;
  },
  get kind() {
    return toast.kind;
  },
  subscribe(listener: () => void) {
    listeners.add(listener);
    return () => void listeners.delete(listener);
  },
  show: (msg: string, kind: ToastKind = "ok", more?: More) => set({ msg, kind, more }),
  // The kind stays, so a cleared error is still `err` with an empty message, and its `more` is
  // gone.
  clear: () => set({ msg: "", kind: toast.kind }),
};

/**
 * The snapshot has to be the stored object itself: React compares snapshots by identity, and one
 * built here would differ at every look.
 */
export const useToast = () => useSyncExternalStore(toastStore.subscribe, () => toast);

export const showToast = toastStore.show;

export function notify(msg: string, kind = "ok") {
  showToast(msg, kind === "err" || kind === "error" ? "err" : "ok");
}

type Result = { data: unknown; error: { message: string } | null; status?: number };

/** Runs one call of the back end and says how it went; the server's error text is shown unchanged. */
export async function runWithToast<R extends Result>(
  call: () => PromiseLike<R>,
  success?: string,
): Promise<{ ok: true; data: Extract<R, { error: null }>["data"] } | { ok: false; data?: never }> {
  // Only a returned error becomes a toast; a rejected promise goes on to the caller.
  const { data, error } = await call();
  if (error) {
    showToast(sentenceOf(error), "err");
    return { ok: false };
  }
  if (success) showToast(success);
  return { ok: true, data };
}

export function describeRpcError(
  error: unknown,
  fallback = "Something went wrong. Please try again.",
): string {
  if (!error) return fallback;
  if (typeof error === "string") return error;
  const { message, error_description, details } = error as Record<string, unknown>;
  // The first field with text wins, so an empty `message` gives way to `error_description`.
  const text = [message, error_description, details].find(
    (field): field is string => typeof field === "string" && field !== "",
  );
  if (!text) return fallback;
  if (/Could not find the function|PGRST202|schema cache/i.test(text)) {
    return `Online payment is being set up — contact sales: ${deployment.salesContact}`;
  }
  return text;
}
