/*
 * Gathers account, language, theme, tools, support and sign-out in one dialog, which the bar's
 * "Tools" button opens. Entries come partly from SHELL_TOOLS, under the same offer rule as in the
 * bar, and partly from conditions on the session, the restaurant and the shared terminal. Other
 * dialogs are opened through openTool, while links and account actions close this one by onClose.
 * In the public demo a box for changing roles and resetting the sandbox is added, which signs in
 * as another persona without leaving the app.
 */
import type { ReactNode } from "react";
import { Link, useNavigate } from "react-router";
import { setAppMode } from "../../core/backend/app-mode";
import { deployment } from "../../core/backend/deployment";
import { DEMO_PERSONAS, demoLandingPath } from "../../core/demo/personas";
import { leaveFor } from "../../core/forms/discard-guard";
import { LanguageSelector } from "../../core/language/LanguageSelector";
import { useApp } from "../../core/session/app-context";
import { staffRoleLabel } from "../../core/session/roles";
import { findWorkspace } from "../../core/session/workspaces";
import { showToast } from "../../core/toast";
import { REPORT_ISSUE } from "../../core/tools";
import { Icon } from "../../core/ui/Icon";
import { Modal } from "../../core/ui/Modal";
import { useShell } from "../shell-context";
import { useShellPlace } from "../shell-place";
import { useLockScreen } from "../terminal/use-lock-screen";
import { SHELL_TOOLS, type ToolProps } from "../tools";
import { ConnectionStatusPill } from "./ConnectionStatusPill";
import { DemoModeChip } from "./DemoModeChip";
import { VenueClock } from "./VenueClock";

/** Every tool and account action in one place; on narrow screens the only way to them. */
export function ToolsAccountMenu({ open, onClose }: ToolProps) {
  const app = useApp();
  const { restaurant, session, profile, theme } = app;
  const { isSharedTerminal } = useShellPlace();
  const { openTool } = useShell();
  // Gives back a function that locks the screen or, for someone without a PIN, opens the dialog to
  // set one.
  const lockScreen = useLockScreen();
  const navigate = useNavigate();
  const nextTheme = theme === "dark" ? "light" : "dark";
  // The || steps past empty strings as well as missing values: with no full name and no username,
  // the part of the mail address before the @ is used, and without that "Staff". The name is thus
  // never empty, and its first letter can fill the round badge.
  const name =
    profile?.full_name || profile?.username || session?.user.email?.split("@")[0] || "Staff";
  const role = app.role ? staffRoleLabel(app.role) : "Guest";

  // Handed to leaveFor by the footer button, so neither the closing nor the sign-out happens until
  // leaveFor calls it.
  async function signOut() {
    onClose();
    // Noted before the sign-out, so that the step after it goes by the mode the person was working
    // in.
    const wasPublicDemo = app.appMode === "public-demo";
    try {
      await app.signOut();
    } finally {
      // Standing in finally, this leads a demo visitor back to the demo page even if signing out
      // failed; the error still passes on to the caller. Replacing the entry keeps the page just
      // left from being the next one back. In other modes nothing is navigated here.
      if (wasPublicDemo) navigate("/demo", { replace: true });
    }
  }

  // Locking and switching by PIN are offered on a shared terminal with somebody signed in, not on
  // a personal device. The issue tool has no menu text, so the filter leaves it out of the grid;
  // it has its own section below, where "Capture & Report" opens the same tool with withCapture in
  // its details.
  return (
    <Modal
      open={open}
      onClose={onClose}
      title="Tools & account"
      footer={
        <div className="flex flex-wrap justify-between gap-2">
          {restaurant && (
            <Link to="/myself" className="btn" onClick={onClose}>
              <Icon name="person" size={18} /> My Profile
            </Link>
          )}
          {session ? (
            <button type="button" className="btn" onClick={() => leaveFor(signOut)}>
              <Icon name="logout" size={18} /> Sign out
            </button>
          ) : (
            <Link to="/login" className="btn btn-primary" onClick={onClose}>
              Sign in
            </Link>
          )}
        </div>
      }
    >
      <div className="grid gap-4">
        <section className="flex flex-wrap items-center gap-x-3 gap-y-1">
          <span className="tone-primary grid size-11 shrink-0 place-items-center rounded-full font-bold text-lg">
            {name[0]?.toUpperCase()}
          </span>
          <div className="min-w-44 flex-1 leading-snug">
            <strong className="block truncate">{name}</strong>
            <span className="block truncate text-muted text-sm first-letter:uppercase">
              {role}
              {restaurant && ` · ${restaurant.name}`}
            </span>
          </div>
          <DemoModeChip />
          <ConnectionStatusPill />
        </section>
        {app.appMode === "public-demo" && <DemoBox onClose={onClose} />}
        {restaurant && (
          <div className="flex items-center justify-between">
            <span className="text-muted">Venue time</span>
            <VenueClock tz={restaurant.timezone} />
          </div>
        )}
        <div className="flex items-center justify-between">
          <span className="text-muted">Language</span>
          <LanguageSelector />
        </div>
        <div className="grid grid-cols-2 gap-2 sm:grid-cols-3">
          {app.availableWorkspaces.length > 1 && (
            <MenuButton icon="layout" onClick={() => openTool("workspace")}>
              View: {findWorkspace(app.workspace)?.shortLabel ?? "All"}
            </MenuButton>
          )}
          {session && (
            <MenuButton icon="grip" onClick={() => openTool("customize-nav")}>
              Customize nav
            </MenuButton>
          )}
          {isSharedTerminal && session && (
            <>
              <MenuButton
                icon="lock"
                onClick={() => {
                  // The menu goes first, because lockScreen may wait for the question whether a
                  // PIN exists and may then open the "own-pin" dialog instead of locking.
                  onClose();
                  lockScreen();
                }}
              >
                Lock screen
              </MenuButton>
              <MenuButton icon="team" onClick={() => openTool("pin-switch")}>
                Switch PIN
              </MenuButton>
            </>
          )}
          {SHELL_TOOLS.filter(({ menu, isOffered }) => menu && (isOffered?.(app) ?? true)).map(
            ({ id, icon, menu }) => (
              <MenuButton key={id} icon={icon} onClick={() => openTool(id)}>
                {menu}
              </MenuButton>
            ),
          )}
          <MenuButton
            icon={theme === "dark" ? "sun" : "moon"}
            onClick={() => app.setTheme(nextTheme)}
          >
            {theme === "dark" ? "Light mode" : "Dark mode"}
          </MenuButton>
          {deployment.hasAndroidApp && (
            <a
              className="btn h-auto min-h-16 flex-col gap-1 px-2 text-sm"
              href="/downloads/Dizodad.apk"
              download="Dizodad.apk"
              onClick={onClose}
            >
              <Icon name="phone" /> Android App (APK)
            </a>
          )}
        </div>
        {session && (
          <section className="card grid gap-2 p-3">
            <div className="flex items-center justify-between gap-2">
              <h3 className="font-bold">Support &amp; Issue Reporting</h3>
              <Link
                to="/support"
                className="btn btn-ghost btn-sm text-brand-text"
                onClick={onClose}
              >
                My Tickets →
              </Link>
            </div>
            <div className="flex flex-wrap gap-2">
              <button type="button" className="btn flex-1" onClick={() => openTool(REPORT_ISSUE)}>
                <Icon name="support" size={18} /> Create Ticket
              </button>
              <button
                type="button"
                className="btn flex-1"
                onClick={() => openTool(REPORT_ISSUE, { withCapture: true })}
              >
                <Icon name="camera" size={18} /> Capture &amp; Report
              </button>
            </div>
          </section>
        )}
      </div>
    </Modal>
  );
}

type ButtonProps = { icon: string; onClick: () => void; children: ReactNode };

/**
 * Sets the icon above its caption. It doesn't close the menu; where that is wanted, the caller's
 * onClick does it.
 */
function MenuButton({ icon, onClick, children }: ButtonProps) {
  return (
    <button type="button" className="btn min-h-16 flex-col gap-1 px-2 text-sm" onClick={onClick}>
      <Icon name={icon} />
      <span>{children}</span>
    </button>
  );
}

/**
 * The keys double as persona ids, which switchTo looks up in DEMO_PERSONAS, so a renamed key
 * breaks its option silently. Their order here is the order in the select.
 */
const ROLE_NAMES: Record<string, string> = {
  owner: "Owner",
  manager: "Shift Manager",
  cashier: "Cashier (POS)",
  waiter: "Waiter (Floor)",
  kitchen: "Kitchen (KDS)",
  franchisor: "Franchise HQ",
  franchisee: "Franchisee Outlet",
  seller: "Wholesale Seller",
  guest: "Table Guest (QR)",
};

/**
 * Shown in the public demo. Changing roles closes the menu at once, whereas a reset closes it
 * after it has worked.
 */
function DemoBox({ onClose }: { onClose: () => void }) {
  const { profile, resetDemo } = useApp();
  const navigate = useNavigate();
  // The persona is recognised by the username of the profile. If none matches, the select shows
  // "owner", whoever is signed in.
  const current = DEMO_PERSONAS.find(({ username }) => username === profile?.username);

  async function switchTo(id: string) {
    const persona = DEMO_PERSONAS.find((one) => one.id === id);
    // An id without a persona ends here, with the menu still open and no message.
    if (!persona) return;
    // Closed before the slow part, so a failure further down has to be told by a toast.
    onClose();
    try {
      // Loaded when a role is picked, so opening the menu doesn't ask for the sandbox module. A
      // failed load lands in the same catch as a failed start.
      const { startDemoPersona } = await import("../../core/demo/sandbox");
      const { error, defaultGuestQrToken } = await startDemoPersona(persona.username);
      // startDemoPersona hands its failure back as a value; throwing it lets one catch report both
      // kinds.
      if (error) throw new Error(error);
      // Waits for the persona to be started, since the landing page depends on who is signed in.
      // The token that the start returned goes along for the path.
      navigate(demoLandingPath(persona, null, defaultGuestQrToken));
    } catch (failure) {
      // An error with an empty message would give a blank toast, hence the || and the fixed
      // sentence.
      showToast((failure as Error).message || "This role could not be opened.", "err");
    }
  }

  async function reset() {
    try {
      // The optional call suits the type, but without resetDemo the button isn't rendered, so the
      // success message isn't reached for nothing.
      await resetDemo?.();
      // Comes after the await, so a failed reset leaves the menu open for another try.
      onClose();
      showToast("Local browser sandbox reset to clean baseline");
    } catch (failure) {
      showToast((failure as Error).message || "The sandbox could not be reset.", "err");
    }
  }

  return (
    <section className="tone-loyalty grid gap-2 rounded-2xl p-3">
      <h3 className="font-bold">Instant Demo (Local Browser Sandbox)</h3>
      <select
        className="input"
        aria-label="Switch Instant Demo role"
        value={current?.id ?? "owner"}
        onChange={(event) => switchTo(event.target.value)}
      >
        {Object.entries(ROLE_NAMES).map(([id, name]) => (
          <option key={id} value={id}>
            {name}
          </option>
        ))}
      </select>
      <div className="grid grid-cols-2 gap-2">
        {resetDemo && (
          <button type="button" className="btn btn-sm px-2" onClick={reset}>
            Reset Sandbox
          </button>
        )}
        <Link
          to="/login"
          className="btn btn-sm px-2"
          onClick={() => {
            // The link runs this handler before it navigates, so the menu is closed and setAppMode
            // has been called by the time the login page is opened.
            onClose();
            setAppMode();
          }}
        >
          Live Sign In
        </Link>
      </div>
    </section>
  );
}
