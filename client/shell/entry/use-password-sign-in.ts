import { type FormEvent, useState } from "react";
import { useNavigate } from "react-router";
import {
  type BackendEnvironment,
  openStartPage,
  setSignedInEnvironment,
  usernameToEmail,
} from "../../core/backend/environments";
import { clientFor } from "../../core/backend/supabase";

type Options = {
  /** Asked at each attempt: another tab may have chosen another environment since. */
  chooseEnvironment: () => BackendEnvironment;
  /** What the service's "Invalid login credentials" reads here. */
  wrongPassword: string;
  onSignedIn?: (env: BackendEnvironment) => void;
};

/** For a form with the fields `username` and `password`; they keep their values after an error. */
export function usePasswordSignIn({ chooseEnvironment, wrongPassword, onSignedIn }: Options) {
  const [isRunning, setRunning] = useState(false);
  const [error, setError] = useState("");
  const navigate = useNavigate();

  async function signIn(event: FormEvent<HTMLFormElement>) {
    event.preventDefault();
    const form = new FormData(event.currentTarget);
    const username = String(form.get("username"));
    if (isRunning || !username.trim()) return;

    const env = chooseEnvironment();
    setRunning(true);
    setError("");
    const { error } = await clientFor(env).auth.signInWithPassword({
      email: usernameToEmail(username),
      password: String(form.get("password")),
    });
    setRunning(false);
    if (error) {
      return setError(
        error.message === "Invalid login credentials" ? wrongPassword : error.message,
      );
    }
    setSignedInEnvironment(env);
    onSignedIn?.(env);
    openStartPage(env, navigate);
  }

  return { signIn, isRunning, error };
}
