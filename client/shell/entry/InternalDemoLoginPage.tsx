/*
 * Renders the sign-in page that is tied to the demo environment. On mount it switches the app
 * mode, and the form then hands its submit event to the shared password hook, which reads the two
 * named fields, signs in against "demo" and gives back isRunning and error for display. A build
 * without a demo back end still shows the whole form, but with an alert and a submit button that
 * stays disabled.
 */
import { useEffect } from "react";
import { Link } from "react-router";
import { setAppMode } from "../../core/backend/app-mode";
import { isEnvConfigured, storeAppEnv } from "../../core/backend/environments";
import { Field } from "../../core/forms/Field";
import { Icon } from "../../core/ui/Icon";
import { EntryCard } from "./EntryCard";
import { usePasswordSignIn } from "./use-password-sign-in";

/** For testers: the shared demo back end, with accounts of its own. */
export function InternalDemoLoginPage() {
  // The empty dependency list runs this once per mount, after the first render. The arrow also
  // returns the result of setAppMode to React, so a function coming back from it would run as the
  // clean-up on leaving the page.
  useEffect(() => setAppMode("internal-demo"), []);
  // Asks about "demo" by name, not about the environment in use. It has to name the same
  // environment as chooseEnvironment below, or the button would be enabled for a back end that the
  // form does not sign in to.
  const isReady = isEnvConfigured("demo");
  // No onSignedIn is passed, unlike on the login page. A successful sign-in here therefore marks
  // "demo" as the signed-in environment and opens its start page, but the hook does not call
  // storeAppEnv.
  const { signIn, isRunning, error } = usePasswordSignIn({
    // A constant answer, so an environment stored earlier in this browser, such as "live", has no
    // influence on where these credentials go.
    chooseEnvironment: () => "demo",
    wrongPassword: "Invalid internal demo username or password.",
  });

  // The link to /login stores "live" first because LoginPage redirects here while the sign-in
  // environment is "demo"; React Router calls onClick before it navigates. Disabling the submit
  // button also stops Enter in a field from submitting, since browsers skip implicit submission
  // when the default button is disabled.
  return (
    <EntryCard className="border-2 border-[var(--warning-solid)]">
      <meta name="robots" content="noindex, nofollow" />
      <div className="flex flex-wrap items-center justify-between gap-2">
        <span className="chip tone-warning">
          <Icon name="shield" size={14} /> INTERNAL QA DEMO DB
        </span>
        <Link
          className="inline-flex min-h-11 items-center font-semibold text-brand-text text-sm"
          to="/login"
          onClick={() => storeAppEnv("live")}
        >
          Live Login →
        </Link>
      </div>
      <div className="grid gap-1">
        <h1 className="font-bold text-2xl">Internal Demo Sign-In</h1>
        <p className="text-muted text-sm">
          Authenticated internal QA &amp; staging verification against the shared demo Supabase
          database. Public visitors should use the{" "}
          <Link className="font-semibold text-brand-text underline" to="/demo">
            Instant Browser Demo
          </Link>
          .
        </p>
      </div>
      {!isReady && (
        <p role="alert" className="tone-danger rounded-xl px-4 py-3">
          Internal demo Supabase endpoint is not configured in this build.
        </p>
      )}
      <form className="grid gap-4" onSubmit={signIn}>
        <Field
          label="Internal Demo Username or Email"
          name="username"
          autoComplete="username"
          autoCapitalize="none"
          spellCheck={false}
          placeholder="e.g. demo.owner"
          required
        />
        <Field
          label="Password"
          name="password"
          type="password"
          autoComplete="current-password"
          placeholder="••••••••"
          required
        />
        {error && (
          <p role="alert" className="tone-danger rounded-xl px-4 py-3 font-semibold">
            {error}
          </p>
        )}
        <button type="submit" className="btn btn-primary btn-op" disabled={isRunning || !isReady}>
          {isRunning ? "Authenticating…" : "Sign In to Internal Demo DB"}
        </button>
      </form>
    </EntryCard>
  );
}
