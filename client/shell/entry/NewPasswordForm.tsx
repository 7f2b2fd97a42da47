import { type FormEvent, useState } from "react";
import { getSignInEnvironment, storeAppEnv } from "../../core/backend/environments";
import { forgetMailedLink, type MailedAccount } from "../../core/session/mailed-link";

/** Where the link of a reset mail leads. It says whose password this will be: the link may be somebody else's. */
export function NewPasswordForm({ account }: { account: MailedAccount }) {
  const [isSaving, setSaving] = useState(false);
  const [error, setError] = useState("");

  async function save(event: FormEvent<HTMLFormElement>) {
    event.preventDefault();
    const password = String(new FormData(event.currentTarget).get("password"));
    setSaving(true);
    setError("");
    const refusal = await account.choosePassword(password).catch(({ message }) => String(message));
    if (refusal) {
      setSaving(false);
      return setError(refusal);
    }
    storeAppEnv(getSignInEnvironment());
    // A fresh page, because this one remembers that it came from the mail.
    window.location.replace("/");
  }

  function leave() {
    forgetMailedLink();
    window.location.replace("/");
  }

  return (
    <form className="grid gap-4" onSubmit={save}>
      <p>
        For the account{" "}
        <strong translate="no" className="[overflow-wrap:anywhere]">
          {account.email}
        </strong>
      </p>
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
      <button type="button" className="btn btn-ghost" disabled={isSaving} onClick={leave}>
        Back to sign in
      </button>
    </form>
  );
}
