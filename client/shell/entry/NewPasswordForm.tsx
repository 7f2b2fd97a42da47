import { type FormEvent, useState } from "react";
import { getSignInEnvironment, storeAppEnv } from "../../core/backend/environments";
import { clientFor } from "../../core/backend/supabase";

/** Where the link of a reset mail leads: it has signed the person in, who now chooses a new password. */
export function NewPasswordForm() {
  const [isSaving, setSaving] = useState(false);
  const [error, setError] = useState("");

  async function save(event: FormEvent<HTMLFormElement>) {
    event.preventDefault();
    const env = getSignInEnvironment();
    const password = String(new FormData(event.currentTarget).get("password"));
    setSaving(true);
    setError("");
    const { error } = await clientFor(env).auth.updateUser({ password });
    if (error) {
      setSaving(false);
      return setError(error.message);
    }
    storeAppEnv(env);
    // A fresh page, because this one remembers that it came from the mail.
    window.location.replace("/");
  }

  return (
    <form className="grid gap-4" onSubmit={save}>
      <label className="label">
        Choose a new password
        <input
          className="input"
          name="password"
          type="password"
          autoComplete="new-password"
          minLength={8}
          // biome-ignore lint/a11y/noAutofocus: the one field that the link was opened for
          autoFocus
          required
        />
        <span className="font-normal text-muted text-sm">At least 8 characters.</span>
      </label>
      {error && (
        <p role="alert" className="tone-danger rounded-xl px-4 py-3 font-semibold">
          {error}
        </p>
      )}
      <button type="submit" className="btn btn-primary btn-op" disabled={isSaving}>
        {isSaving ? "Saving…" : "Save and continue"}
      </button>
    </form>
  );
}
