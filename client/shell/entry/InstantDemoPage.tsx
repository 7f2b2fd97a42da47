/*
 * Lets a visitor enter the demo by choosing a business type and then a role, or directly through
 * an address that names a role. Both ways end in `open`, which starts the persona's sandbox and
 * then navigates to its landing path. The chosen type is kept in the address as well as in state,
 * and `busy` is shared by opening and resetting, so the buttons for types, roles and reset are
 * disabled while either runs. Failures of both end up in one error notice.
 */
import { type ReactNode, useEffect, useEffectEvent, useRef, useState } from "react";
import { Link, useLocation, useNavigate, useSearchParams } from "react-router";
import { setAppMode } from "../../core/backend/app-mode";
import { deployment } from "../../core/backend/deployment";
import {
  DEMO_PERSONAS,
  type DemoPersona,
  demoLandingPath,
  findDemoPersona,
} from "../../core/demo/personas";
import { resetPublicDemo, startDemoPersona } from "../../core/demo/sandbox";
import { useApp } from "../../core/session/app-context";
import { Icon } from "../../core/ui/Icon";

/**
 * These words are also the accepted values of `type` in the address and the keys of the persona
 * table.
 */
type BusinessType = "restaurant" | "franchise";

/**
 * Filtered once, when the module loads. Guests are listed with the restaurant roles, and a persona
 * of any further group would appear under neither type.
 */
const PERSONAS_BY_TYPE: Record<BusinessType, readonly DemoPersona[]> = {
  restaurant: DEMO_PERSONAS.filter(({ group }) => group === "restaurant" || group === "guest"),
  franchise: DEMO_PERSONAS.filter(({ group }) => group === "franchise"),
};

/**
 * Keyed by persona id. An id without an entry is drawn with the "person" icon, so a new persona
 * works before it has one here.
 */
const DEMO_PERSONA_ICONS: Record<string, string> = {
  owner: "sparkles",
  manager: "today",
  cashier: "payments",
  waiter: "tables",
  kitchen: "kitchen",
  franchisor: "hq",
  franchisee: "market",
  guest: "qr",
  seller: "supplies",
};

/**
 * Feeds both the large cards of the first step and the small toggle of the second, which uses
 * `shortTitle`; the order here is the order in both. `as const` keeps each `id` a literal, so it
 * can be passed to `chooseType` without a cast.
 */
const BUSINESS_TYPES = [
  {
    id: "restaurant",
    icon: "tables",
    tone: "tone-orders",
    chip: "6 Interactive Views",
    title: "Restaurant",
    shortTitle: "Restaurant",
    subtitle: "Single or Multi-Venue · Bistro, Fine Dining, Café or QSR",
    description:
      "Try Owner, Manager, Cashier, Waiter, Kitchen KDS, and Diner Table QR ordering — complete with Valet, Stock, Payroll & Settings.",
    footer: "Explore Restaurant Roles",
  },
  {
    id: "franchise",
    icon: "hq",
    tone: "tone-hq",
    chip: "HQ + Outlet Views",
    title: "Food Franchise Company",
    shortTitle: "Food Franchise",
    subtitle: "Corporate Chain HQ & Connected Franchisee Store",
    description:
      "Explore Network KPIs, Master Menu & BOM Recipes, HQ Policy Controls, Commissary Supply, Academy LMS, Audits & Royalties.",
    footer: "Explore Franchise Roles",
  },
] as const;

/**
 * Shares the `busy` state with persona ids, so it must never equal one of them; otherwise that
 * persona's card would show as opening during a reset.
 */
const RESET = "__reset__";

type Props = {
  /** Loads what a path will show, while its visitor still waits for the demo. */
  loadScreenAhead: (pathname: string) => void;
};

/** The public door: a business, a role, and the visitor stands in that role's workspace. */
export function InstantDemoPage({ loadScreenAhead }: Props) {
  // Both are needed for the resume link: it appears only when the mode is the public demo and a
  // session exists.
  const { appMode, session } = useApp();
  const navigate = useNavigate();
  const { pathname } = useLocation();
  const [query] = useSearchParams();
  const [chosenType, setChosenType] = useState<BusinessType | null>(null);
  // The role that is being opened, or the reset; nothing else may start meanwhile.
  const [busy, setBusy] = useState<string | null>(null);
  // An empty string means no error. It is cleared when a type is chosen, when a role is opened,
  // when a reset starts and when the visitor dismisses it.
  const [error, setError] = useState("");
  const [isReset, setIsReset] = useState(false);
  // A valid type in the address wins over the one in state. `?type=franchise` opens the franchise
  // roles straight away, while an unknown word such as `?type=cafe` falls back to `chosenType`,
  // which is null at first and so leads to the two business cards.
  const asked = query.get("type");
  const type = asked === "restaurant" || asked === "franchise" ? asked : chosenType;

  // State and address must change together. If only the address lost its type, the old
  // `chosenType` would take over as fallback and the visitor could not get back to all business
  // types.
  function chooseType(next: BusinessType | null) {
    setError("");
    setChosenType(next);
    // Replacing the history entry lets the back button leave the demo page instead of stepping
    // through each type that was tried. The new address carries nothing but `type`, so the notice
    // for `session=ended` disappears with this step.
    navigate(next ? `/demo?type=${next}` : "/demo", { replace: true });
  }

  // Prepares the sandbox for one persona and then leaves the page. `busy` is not cleared on
  // success, so the buttons stay disabled until the navigation takes effect; only a failure
  // releases them for another try.
  async function open(persona: DemoPersona) {
    setBusy(persona.id);
    setError("");
    setIsReset(false);
    // Called before the sandbox is started, so that the screen can load during the wait. It uses
    // the default path, since the final one depends on the guest token that the start returns.
    loadScreenAhead(persona.defaultPath);
    try {
      // A start can fail by returning `error` or by throwing. Throwing the returned text again
      // brings both to the same `catch`.
      const { error, defaultGuestQrToken } = await startDemoPersona(persona.username);
      if (error) throw new Error(error);
      // Must come after the start, because the guest token is part of its result. The `next` value
      // from the address is handed over as a wish, and `demoLandingPath` decides on the path.
      const path = demoLandingPath(persona, query.get("next"), defaultGuestQrToken);
      // The demo page is replaced in the history. Going back from the workspace therefore does not
      // return to an address with a role in it, which would start the persona again.
      navigate(path, { replace: true });
    } catch (failure) {
      setBusy(null);
      // A shared demo account would show one visitor the changes of another.
      setError(
        (failure as Error).message ||
          "Instant Demo could not be initialized in this browser. Shared demo accounts are never used as a fallback.",
      );
    }
  }

  // Unlike `open`, this stays on the page, so `finally` releases the buttons after success and
  // failure alike. The success notice is set only once the reset has completed.
  async function reset() {
    setBusy(RESET);
    setError("");
    try {
      await resetPublicDemo();
      setIsReset(true);
    } catch (failure) {
      setError((failure as Error).message || "Unable to reset local sandbox.");
    } finally {
      setBusy(null);
    }
  }

  // A ref keeps its value without causing a render and survives the second effect run that React's
  // strict mode makes in development. Without it, that run would start the same persona twice.
  const hasStarted = useRef(false);
  // As an effect event it reads the current address without becoming a dependency, so the effect
  // below can run on mount alone.
  const startWanted = useEffectEvent(() => {
    // The first word that is not empty wins: `role`, then `autologin`, then the path.
    // "/demo/waiter" splits into "", "demo" and "waiter", so index 2 gives "waiter"; plain "/demo"
    // has no such part and nothing starts.
    const word = query.get("role") || query.get("autologin") || pathname.split("/")[2];
    const persona = word && findDemoPersona(word);
    // A word that matches no persona is ignored, and the visitor sees the normal choice of types
    // and roles.
    if (!persona || hasStarted.current) return;
    hasStarted.current = true;
    // Not awaited, as `open` reports a failed start on the page itself.
    open(persona);
  });
  // The empty list means that later changes of the address, such as choosing a type, do not start
  // a role.
  useEffect(() => startWanted(), []);

  // The presence of `type` decides between the role cards and the business cards. The sign-in link
  // calls `setAppMode()` in its click handler, which runs before the router follows the link, so
  // the mode has changed by the time the login page opens.
  return (
    <main className="login-bg scroll-y h-[calc(100dvh-env(safe-area-inset-top))]">
      <div className="mx-auto grid min-h-full max-w-5xl content-start gap-4 p-4 pb-[max(1rem,env(safe-area-inset-bottom))] sm:p-6">
        <nav className="flex flex-wrap items-center gap-2 text-sm">
          {deployment.marketingSite.url && (
            <a className="btn btn-ghost btn-sm min-h-11" href={deployment.marketingSite.url}>
              <Icon name="arrow-left" size={16} /> {deployment.marketingSite.label}
            </a>
          )}
          <Link className="btn btn-sm min-h-11" to="/login" onClick={() => setAppMode()}>
            Live Sign In
          </Link>
          <span className="flex-1" />
          {appMode === "public-demo" && session && (
            <Link className="btn btn-sm min-h-11" to="/">
              Resume Demo <Icon name="chevron-right" size={16} />
            </Link>
          )}
          <span className="chip tone-loyalty hidden lg:inline-flex">
            <Icon name="sparkles" size={14} /> Instant Local Sandbox
          </span>
        </nav>

        <section className="card grid gap-5 rounded-3xl p-5 sm:p-8">
          <header className="flex items-start gap-4">
            <span className="grid size-12 shrink-0 place-items-center rounded-2xl bg-[var(--kv-yolk)] text-[#021a50]">
              <Icon name="menu" size={26} />
            </span>
            <div className="grid gap-1">
              <h1 className="font-extrabold text-2xl tracking-tight sm:text-3xl">
                Dizodad Instant Demo
              </h1>
              <p className="text-muted">
                {type
                  ? "Pick any role below to open its workspace immediately in your private browser sandbox."
                  : "Explore a private sandbox directly in your browser — no account, no password, and changes affect only your browser."}
              </p>
            </div>
          </header>

          {query.get("session") === "ended" && (
            <Notice tone="tone-info">
              Your Instant Demo session has ended and all temporary sandbox data was cleared. Select
              any role below to start a fresh demo.
            </Notice>
          )}
          {error && (
            <Notice tone="tone-danger" role="alert">
              <span className="flex-1">{error}</span>
              <button type="button" className="btn btn-sm" onClick={() => setError("")}>
                Dismiss
              </button>
            </Notice>
          )}
          {isReset && (
            <Notice tone="tone-success">
              Your browser sandbox has been reset to the clean demonstration baseline.
            </Notice>
          )}

          {type ? (
            <>
              <div className="flex flex-wrap items-center gap-2">
                <button
                  type="button"
                  className="btn btn-ghost btn-sm min-h-11 px-2"
                  disabled={busy !== null}
                  onClick={() => chooseType(null)}
                >
                  <Icon name="arrow-left" size={16} /> All Business Types
                </button>
                <span className="flex-1" />
                <div className="kv-view-toggle">
                  {BUSINESS_TYPES.map(({ id, shortTitle }) => (
                    <button
                      key={id}
                      type="button"
                      className="kv-view-option focus-ring min-h-10 disabled:opacity-60"
                      aria-pressed={id === type}
                      disabled={busy !== null}
                      onClick={() => chooseType(id)}
                    >
                      {shortTitle}
                    </button>
                  ))}
                </div>
              </div>
              <ul className="grid gap-3 sm:grid-cols-2 lg:grid-cols-3">
                {PERSONAS_BY_TYPE[type].map((persona) => (
                  <li key={persona.id} className="grid min-w-0 grid-cols-1">
                    <PersonaCard persona={persona} busy={busy} onOpen={() => open(persona)} />
                  </li>
                ))}
              </ul>
            </>
          ) : (
            <div className="grid gap-4 md:grid-cols-2">
              {BUSINESS_TYPES.map((business) => (
                <button
                  key={business.id}
                  type="button"
                  disabled={busy !== null}
                  className="focus-ring grid content-start gap-2 rounded-2xl border border-line p-5 text-start transition-colors hover:border-[var(--kv-brand-text)] disabled:opacity-60"
                  onClick={() => chooseType(business.id)}
                >
                  <span className="flex items-center justify-between">
                    <span
                      className={`grid size-12 place-items-center rounded-2xl ${business.tone}`}
                    >
                      <Icon name={business.icon} size={26} />
                    </span>
                    <span className="chip">{business.chip}</span>
                  </span>
                  <strong className="mt-1 text-xl">{business.title}</strong>
                  <span className="font-semibold text-muted text-sm">{business.subtitle}</span>
                  <span className="hidden text-muted text-sm lg:block">{business.description}</span>
                  <span className="flex items-center gap-1 font-bold text-brand-text">
                    {business.footer} <Icon name="chevron-right" size={16} />
                  </span>
                </button>
              ))}
            </div>
          )}

          <footer className="flex flex-wrap items-center justify-between gap-3 border-line border-t pt-4 text-muted text-sm">
            <p className="max-w-2xl">
              Demo data is deleted when your session ends (sign-out, 20 min without an open demo
              tab, or after 3 hours). Runs 100% locally in this browser.
              <span className="hidden lg:inline">
                {" "}
                Your test orders and edits stay private to your device.
              </span>
            </p>
            <button
              type="button"
              className="btn btn-ghost btn-sm min-h-11 text-muted"
              disabled={busy !== null}
              onClick={reset}
            >
              <Icon name="refresh" size={16} />
              {busy === RESET ? "Resetting…" : "Reset Local Demo"}
            </button>
          </footer>
        </section>
      </div>
    </main>
  );
}

/**
 * `busy` is the value of the whole page, not just of this card: a persona id, the reset marker or
 * null.
 */
type CardProps = { persona: DemoPersona; busy: string | null; onOpen: () => void };

function PersonaCard({ persona, busy, onOpen }: CardProps) {
  // While `busy` is "waiter", the waiter card reads "Opening…" and the others fade to half
  // strength. During a reset no id matches, so all cards fade; in both cases every card is
  // disabled.
  const isOpening = busy === persona.id;
  return (
    <button
      type="button"
      disabled={busy !== null}
      aria-busy={isOpening}
      className={`focus-ring flex flex-col gap-2 rounded-2xl border border-line p-4 text-start transition-colors hover:border-[var(--kv-brand-text)] ${busy && !isOpening ? "opacity-50" : ""}`}
      onClick={onOpen}
    >
      <span className="flex items-center gap-3">
        <span className="tone-primary grid size-11 shrink-0 place-items-center rounded-xl">
          <Icon name={DEMO_PERSONA_ICONS[persona.id] ?? "person"} size={22} />
        </span>
        <span className="min-w-0 leading-snug">
          <strong className="block text-lg">{persona.title}</strong>
          <span className="block truncate text-muted text-sm">{persona.venue}</span>
        </span>
      </span>
      <span className="hidden flex-1 text-muted text-sm lg:block">{persona.description}</span>
      <span className="flex items-center justify-between gap-2">
        <span className="chip text-xs">{persona.badge}</span>
        <span className="flex items-center gap-1 font-bold text-brand-text text-sm">
          {isOpening ? "Opening…" : "Open Demo"} <Icon name="chevron-right" size={16} />
        </span>
      </span>
    </button>
  );
}

/**
 * `role` is passed only for errors, so that screen readers announce them at once; the other
 * notices are plain text.
 */
type NoticeProps = { tone: string; role?: "alert"; children: ReactNode };

function Notice({ tone, role, children }: NoticeProps) {
  return (
    <div role={role} className={`${tone} flex items-center gap-3 rounded-xl px-4 py-3`}>
      {children}
    </div>
  );
}
