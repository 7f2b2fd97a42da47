/*
 * Shows a sign-in card whose title and target environment come from the parent. Submitting passes
 * the form's data to signIn, which authenticates against the chosen environment and then records
 * that environment and opens its start page. A refusal ends the sequence early and appears above
 * the button.
 */
import { useState } from "react";
import { useNavigate } from "react-router";
import {
  type BackendEnvironment,
  openStartPage,
  setSignedInEnvironment,
  storeAppEnv,
  usernameToEmail,
} from "../../core/environments";
import { clientFor } from "../../core/supabase";

/**
 * chooseEnvironment is called on submit and not while rendering, so its answer may change while
 * the form is open.
 */
type Props = { title: string; chooseEnvironment: () => BackendEnvironment };

export function SignInForm({ title, chooseEnvironment }: Props) {
  const [error, setError] = useState("");
  const navigate = useNavigate();

  // Given to the form as its action, so React calls it with the FormData and suppresses the page
  // load itself. The keys read here must match the name attributes of the inputs.
  async function signIn(form: FormData) {
    // Read once and reused, so the environment that checked the password is also the one stored
    // and opened.
    const env = chooseEnvironment();
    const { error } = await clientFor(env).auth.signInWithPassword({
      email: usernameToEmail(String(form.get("username"))),
      password: String(form.get("password")),
    });
    // The client returns a refused password as an error value. Leaving here keeps the stored and
    // signed-in environments unchanged.
    if (error) return setError(error.message);
    storeAppEnv(env);
    setSignedInEnvironment(env);
    // Comes last, so both records of the environment are in place before the start page opens.
    openStartPage(env, navigate);
  }

  return (
    <main className="grid min-h-dvh place-items-center p-4">
      <form action={signIn} className="card grid w-full max-w-sm gap-4">
        <h1 className="text-2xl font-bold">{title}</h1>
        <label className="label">
          Username or e-mail
          <input className="input" name="username" autoComplete="username" required />
        </label>
        <label className="label">
          Password
          <input
            className="input"
            name="password"
            type="password"
            autoComplete="current-password"
            required
          />
        </label>
        {error && (
          <p role="alert" className="text-danger">
            {error}
          </p>
        )}
        <button type="submit" className="btn btn-primary">
          Sign in
        </button>
      </form>
    </main>
  );
}
