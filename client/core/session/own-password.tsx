import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { isSyntheticLoginEmail } from "../backend/environments";
import { supabase } from "../backend/supabase";
import { Field } from "../forms/Field";
import { runWithToast } from "../toast";
import { submits } from "../ui/submits";
import { useApp } from "./app-context";

type Props = { value: string; onChange: (password: string) => void; className?: string };

/** Stands beside a new password or login of one's own: a PIN, which colleagues see, doesn't suffice for that. */
export const PresentPasswordField = ({ value, onChange, className }: Props) => (
  <Field
    label="Your present password *"
    className={className}
    type="password"
    autoComplete="current-password"
    required
    value={value}
    onChange={(event) => onChange(event.target.value)}
  />
);

/** For the next minute the server lets whoever has shown it change his own password and login. */
export const showOwnPassword = (current_password: string) =>
  supabase.auth.updateUser({ current_password });

/** Whether what is somebody's own at a restaurant opens: to a password that another company knows it doesn't. */
export const askIsOpenToPassword = (restaurantId: string) =>
  supabase.rpc("is_open_to_password", { p_restaurant: restaurantId });

export const useIsOpenToPassword = (restaurantId: string) =>
  useQuery({
    queryKey: ["own_password", restaurantId],
    queryFn: async () => (await askIsOpenToPassword(restaurantId).throwOnError()).data,
  });

/** For whoever signs in with a password that another company has given him. */
export function OwnPasswordForm({ onChosen }: { onChosen?: () => unknown }) {
  const cache = useQueryClient();
  const { session } = useApp();
  const [present, setPresent] = useState("");
  const [password, setPassword] = useState("");
  const [isSaving, setIsSaving] = useState(false);

  async function save() {
    setIsSaving(true);
    const { ok } = await runWithToast(
      () => supabase.auth.updateUser({ current_password: present, password }),
      "Your new password holds. Other devices are signed out.",
    );
    if (ok) {
      await cache.invalidateQueries();
      await onChosen?.();
    }
    setIsSaving(false);
  }

  // An account under a mail address belongs to whoever reads the mail.
  if (!isSyntheticLoginEmail(session?.user.email)) {
    return (
      <p>
        Somebody else has set the password of this account. Sign out and choose “Forgot password?”:
        what is yours here opens with a password of your own.
      </p>
    );
  }
  return (
    <form className="grid max-w-lg gap-4" onSubmit={submits(save)}>
      <p>
        Another company has set your password, and could use your account. Choose one that only you
        know.
      </p>
      <PresentPasswordField value={present} onChange={setPresent} />
      <Field
        label="New Password"
        hint="At least 8 characters"
        type="password"
        autoComplete="new-password"
        required
        minLength={8}
        value={password}
        onChange={({ target }) => setPassword(target.value)}
      />
      <button type="submit" className="btn btn-primary justify-self-end" disabled={isSaving}>
        {isSaving ? "Saving…" : "Save new password"}
      </button>
    </form>
  );
}
