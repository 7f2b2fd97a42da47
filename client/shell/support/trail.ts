/*
 * Collects redacted page visits and runtime errors in two short module-wide lists and copies them
 * into a snapshot on request. Errors enter both lists, visits only the breadcrumbs. Text is
 * redacted before it is stored.
 */
import { APP_ENV } from "../../core/backend/environments";

/*
 * What happened before somebody reported a problem: the last pages and errors, without anything secret in them. It
 * stays in this page's memory and leaves the browser only inside a ticket.
 */

const MAX_BREADCRUMBS = 25;
const MAX_RECENT_ERRORS = 12;

export type Breadcrumb = { at: string; kind: "route" | "error"; summary: string };
const breadcrumbs: Breadcrumb[] = [];
const recentErrors: string[] = [];

/**
 * Null and undefined become an empty text, which the recorders then skip. The parameter names and
 * path prefixes stay, so "?track=AB12&lang=hi" still shows that an order was tracked.
 */
export function redactDiagnosticText(value: unknown): string {
  return String(value ?? "")
    .replace(/bearer\s+[\w.-]+/gi, "Bearer [REDACTED]")
    .replace(
      /((?:apikey|api_key|access_token|refresh_token|password|secret)=)[^&\s]*/gi,
      "$1[REDACTED]",
    )
    .replace(/\/t\/[\w-]{8,}/g, "/t/[QR_TOKEN]")
    .replace(/\/(v|valet)\/[\w-]{8,}/g, "/$1/[VALET_TOKEN]")
    .replace(/([?&]track=)[^&\s]*/gi, "$1[ORDER_CODE]")
    .slice(0, 280);
}

export function recordBreadcrumb(kind: Breadcrumb["kind"], text: unknown) {
  const summary = redactDiagnosticText(text).trim();
  const newest = breadcrumbs.at(-1);
  // Only the newest entry is compared: the pages A, A, B, A leave A, B, A.
  if (!summary || (newest?.kind === kind && newest.summary === summary)) return;
  breadcrumbs.push({ at: new Date().toISOString(), kind, summary });
  // One entry is added per call, so removing one is enough to keep the limit.
  if (breadcrumbs.length > MAX_BREADCRUMBS) breadcrumbs.shift();
}

export function recordRuntimeError(text: unknown) {
  const summary = redactDiagnosticText(text).trim();
  if (!summary) return;
  // Characters 11 to 19 of the ISO text are the time in UTC, such as "09:41:07". The same error
  // one second later is thus a new line here, while recordBreadcrumb compares without the time and
  // skips it.
  const line = `[${new Date().toISOString().slice(11, 19)}] ${summary}`;
  if (recentErrors.at(-1) !== line) recentErrors.push(line);
  if (recentErrors.length > MAX_RECENT_ERRORS) recentErrors.shift();
  recordBreadcrumb("error", summary);
}

/**
 * Shared by the whole page: however often the function below runs, the listeners are added once.
 * They aren't removed again.
 */
let isListening = false;
export function installErrorCapture() {
  if (isListening || typeof window === "undefined") return;
  isListening = true;
  window.addEventListener("error", ({ error, message }) =>
    recordRuntimeError(error?.message || message || "Runtime script error"),
  );
  window.addEventListener("unhandledrejection", ({ reason }) =>
    recordRuntimeError(
      (typeof reason === "string" ? reason : reason?.message) || "Unhandled promise rejection",
    ),
  );
}

export type SupportDiagnostics = ReturnType<typeof buildSupportDiagnostics>;

/**
 * Builds the trace of a ticket. Browser values have fallbacks, so it also runs without a window.
 */
export function buildSupportDiagnostics(about: {
  route?: string;
  workspace?: string;
  role?: string | null;
  appMode?: string;
  timeZone?: string;
}) {
  const hasWindow = typeof window !== "undefined";
  // Both lists are copied, so later events don't change a trace already built. The pixel ratio
  // keeps two decimals: 1.3333 becomes 1.33.
  return {
    route: redactDiagnosticText(about.route),
    workspace: about.workspace || "all",
    role: about.role ?? null,
    app_mode: about.appMode || "live",
    app_env: APP_ENV,
    online: globalThis.navigator?.onLine ?? true,
    viewport: hasWindow ? `${window.innerWidth}×${window.innerHeight}` : "unknown",
    dpr: Math.round((globalThis.devicePixelRatio || 1) * 100) / 100,
    touch: (globalThis.navigator?.maxTouchPoints ?? 0) > 0,
    timezone: about.timeZone || Intl.DateTimeFormat().resolvedOptions().timeZone || "UTC",
    user_agent: (globalThis.navigator?.userAgent ?? "").slice(0, 180),
    captured_at: new Date().toISOString(),
    breadcrumbs: breadcrumbs.slice(),
    recent_errors: recentErrors.slice(),
  };
}
