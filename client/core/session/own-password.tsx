import { supabase } from "../backend/supabase";
import { Field } from "../forms/Field";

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
