/*
 * Decides what a visitor to the login address sees. The checks that need no request come first: a
 * missing configuration shows a notice, and the demo environment redirects unless a reset link is
 * involved. After that a claimed reset link is opened through a query, and its result picks
 * between choosing a new password and the ordinary sign-in form. The state of the link lives in
 * passwordReset, outside React state, and is read by all three steps, so the order in which they
 * mount matters.
 */
import { useQuery } from "@tanstack/react-query";
import { useState } from "react";
import { Link, Navigate } from "react-router";
import { deployment } from "../../core/backend/deployment";
import {
  APP_ENV,
  getSignInEnvironment,
  isConfigured,
  storeAppEnv,
} from "../../core/backend/environments";
import { Field } from "../../core/forms/Field";
import { LanguageSelector } from "../../core/language/LanguageSelector";
import { openMailedLink, passwordReset } from "../../core/session/mailed-link";
import { LoadingPage } from "../../core/ui/LoadingPage";
import { EntryCard, WordMark } from "./EntryCard";
import { NewPasswordForm } from "./NewPasswordForm";
import { PasswordResetPanel } from "./PasswordResetPanel";
import { usePasswordSignIn } from "./use-password-sign-in";

/**
 * The early returns are possible because this component calls no hooks. Entry holds them instead,
 * as hooks must not follow a conditional return.
 */
export function LoginPage() {
  // Has to come first: Entry may contact the back end as soon as it mounts.
  if (!isConfigured) return <BackendNotConfiguredNotice />;
  // Whoever switched this browser to the demo would wonder why their own password is wrong here.
  const isForReset = passwordReset.isClaimed || passwordReset.refusal !== null;
  // A reset link wins over the redirect, because the internal demo page can neither open one nor
  // explain a refusal. With "demo" and a refused link, isForReset is true and Entry is shown; with
  // "demo" and no link, the visitor is sent on.
  if (getSignInEnvironment() === "demo" && !isForReset) {
    // Replacing the history entry keeps Back from returning to this address and being redirected
    // again.
    return <Navigate to="/internal-demo" replace />;
  }
  return <Entry />;
}

function Entry() {
  // Part of the query key too, so a link opened against one environment is not answered from the
  // cache of another.
  const environment = getSignInEnvironment();
  // Without a claimed link the query is disabled, and the page relies on isLoading being false
  // then, or ordinary visitors would never get past the loading page. The infinite stale time
  // keeps an opened link from being opened again when the window regains focus or the component
  // remounts.
  const { data: mailed, isLoading } = useQuery({
    queryKey: ["password_reset", environment],
    queryFn: () => openMailedLink(environment),
    enabled: passwordReset.isClaimed,
    staleTime: Number.POSITIVE_INFINITY,
  });
  // Waiting here is needed because SignInForm reads passwordReset when it mounts. Mounted during
  // the request, it would already call a good link invalid.
  if (isLoading) return <LoadingPage />;
  // If the link could not be opened, the query leaves mailed undefined, and the sign-in form takes
  // over and reports it.
  return (
    <EntryCard>
      <WordMark>Operating System for Modern Restaurants</WordMark>
      <LanguageSelector className="-my-2 justify-center" />
      {mailed ? <NewPasswordForm account={mailed} /> : <SignInForm />}
    </EntryCard>
  );
}

/**
 * The username is controlled so that toggleReset can reuse it; the password stays in the DOM until
 * the hook reads it from the submitted form.
 */
function SignInForm() {
  const [username, setUsername] = useState("");
  // Evaluated for the first render only. A link that is still claimed at this point is one that
  // Entry failed to open, since otherwise NewPasswordForm would stand here. With no link at all
  // the value is null.
  const [refusal, setRefusal] = useState(
    passwordReset.isClaimed ? "Email link is invalid or has expired" : passwordReset.refusal,
  );
  // A refused link opens the reset panel at once, because the panel is where the refusal is
  // displayed.
  const [isResetOpen, setResetOpen] = useState(refusal !== null);
  // Kept here and not in the panel, so the typed address survives closing and reopening it.
  const [resetAddress, setResetAddress] = useState("");
  // storeAppEnv runs after a successful sign-in and before the start page opens, so a failed
  // attempt leaves the stored environment as it was.
  const { signIn, isRunning, error } = usePasswordSignIn({
    chooseEnvironment: getSignInEnvironment,
    wrongPassword: "Wrong username or password.",
    onSignedIn: storeAppEnv,
  });

  function toggleReset() {
    // The panel is unmounted when closed and builds its first message from the refusal. Without
    // this reset, the old complaint about the link would return at the next opening.
    setRefusal(null);
    setResetOpen(!isResetOpen);
    if (!resetAddress && username.includes("@")) setResetAddress(username.trim());
  }

  // The password label uses htmlFor and does not wrap the field: a wrapping label would take the
  // "Forgot password?" button, its first labelable descendant, as its target. That button needs
  // type="button", as it would otherwise submit the form around it.
  return (
    <>
      <form className="grid gap-4" onSubmit={signIn}>
        <Field
          label="Username or Email"
          name="username"
          autoComplete="username"
          autoCapitalize="none"
          spellCheck={false}
          placeholder="you@restaurant.com or staff id"
          required
          value={username}
          onChange={(event) => setUsername(event.target.value)}
        />
        <div className="label">
          <div className="flex items-end justify-between">
            <label htmlFor="login-password">Password</label>
            <button
              type="button"
              className="focus-ring -my-2 min-h-11 rounded px-1 font-semibold text-brand-text text-sm"
              aria-expanded={isResetOpen}
              onClick={toggleReset}
            >
              {isResetOpen ? "Back to sign in" : "Forgot password?"}
            </button>
          </div>
          <input
            id="login-password"
            className="input"
            name="password"
            type="password"
            autoComplete="current-password"
            placeholder="••••••••"
            required
          />
        </div>
        {isResetOpen && (
          <PasswordResetPanel
            address={resetAddress}
            onAddressChange={setResetAddress}
            refusal={refusal}
          />
        )}
        {error && (
          <p role="alert" className="tone-danger rounded-xl px-4 py-3 font-semibold">
            {error}
          </p>
        )}
        <button type="submit" className="btn btn-primary btn-op" disabled={isRunning}>
          {isRunning ? "Signing in…" : "Sign In"}
        </button>
      </form>
      <footer className="flex flex-wrap justify-between gap-x-4 border-line border-t pt-2 text-sm">
        {deployment.hasAndroidApp && (
          <a
            className="inline-flex min-h-11 items-center text-muted hover:text-ink"
            href="/downloads/Dizodad.apk"
            download="Dizodad.apk"
          >
            📱 Download Android App (APK)
          </a>
        )}
        <Link
          className="inline-flex min-h-11 items-center font-semibold text-brand-text"
          to="/demo"
        >
          Try Instant Demo →
        </Link>
      </footer>
    </>
  );
}

/**
 * Takes the environment's name from APP_ENV, so the reader knows whose URL to fill in. It offers
 * no form, as there is no back end to sign in to.
 */
export function BackendNotConfiguredNotice() {
  return (
    <EntryCard>
      <h1 className="font-bold text-2xl">Connect the {APP_ENV} database</h1>
      <p className="text-muted">
        The back-end URL of the {APP_ENV} environment is empty in its deployment configuration. Set
        it to the back end's API URL, which is the address of its API gateway and not that of the
        hosting panel's dashboard, then restart the server.
      </p>
    </EntryCard>
  );
}
