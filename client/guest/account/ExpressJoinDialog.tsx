/*
 * Opens an account from a name and an email or phone number, and registers a fuller one if the
 * guest also sets a password. The text fields live together in `typed`, and `field` ties each
 * input to its entry. On submit `join` trims and checks them, picks `register` or `joinExpress`,
 * records the wish for offers, and then reports the guest and closes. Checks fail by throwing
 * inside `attempt`, which provides the message and the busy flag.
 */
import { useState } from "react";
import { splitEmailOrPhone } from "../../core/guests/contact";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { agreeToOffers, type GuestCustomer, joinExpress, type Place, register } from "./queries";
import { useAttempt } from "./use-attempt";

type Props = {
  open: boolean;
  place: Place;
  /**
   * At 0 the dialog leaves out any mention of points, both in the introduction and on the button.
   */
  welcomePoints: number;
  onClose: () => void;
  onSuccess: (guest: GuestCustomer) => void;
  onSwitchToLogin: () => void;
};

/**
 * Serves as the starting value and as the reset after joining. Its keys are also the names that
 * `field` accepts, so a new text input needs an entry here.
 */
const EMPTY = { name: "", contact: "", phone: "", password: "", repeated: "" };

/** An account from a name and one contact; with a password it is a full one. */
export function ExpressJoinDialog({ open, place, welcomePoints, onClose, ...on }: Props) {
  const [typed, setTyped] = useState(EMPTY);
  // Shows the extra fields and also decides whether a typed password counts.
  const [hasPassword, setHasPassword] = useState(false);
  const [wantsOffers, setWantsOffers] = useState(false);
  const { isBusy, problem, attempt } = useAttempt("Registration failed");
  // Gives the props that make an input controlled. Each change copies `typed` and replaces one
  // entry, so the other fields keep their text.
  const field = (name: keyof typeof EMPTY) => ({
    className: "input",
    value: typed[name],
    // Asks for no more of the event than a target with a string value.
    onChange: ({ target }: { target: { value: string } }) =>
      setTyped({ ...typed, [name]: target.value }),
  });

  const join = () =>
    attempt(async () => {
      // `map` returns a plain list of strings, so the cast states that there are three. The
      // passwords are left out because trimming would change what the guest chose.
      const [name, contact, phone] = [typed.name, typed.contact, typed.phone].map((text) =>
        text.trim(),
      ) as [string, string, string];
      if (!name) throw new Error("Please enter your name");
      // Either one is enough at this point: the separate phone number can stand in for the
      // contact.
      if (!contact && !phone) throw new Error("Please enter your email address or phone number");
      const { password } = typed;
      let guest: GuestCustomer;
      // Needs the section open and something typed. A password left in the folded section is
      // ignored, and the guest joins the express way.
      if (hasPassword && password) {
        // Length comes before the comparison, so a short password is reported as such even when
        // the two also differ.
        if (password.length < 8) throw new Error("Password must be at least 8 characters");
        if (password !== typed.repeated) throw new Error("Passwords do not match");
        const split = splitEmailOrPhone(contact);
        guest = await register(place, {
          p_name: name,
          p_phone: phone || split.phone,
          p_email: split.email,
          p_password: password,
        });
      } else guest = await joinExpress(place, name, contact || phone);
      // Has to follow the joining, as the consent is stored for the guest that it returned. An
      // unticked box sends nothing.
      if (wantsOffers) await agreeToOffers(guest);
      // Clears the passwords as well, which would otherwise wait in the form when the dialog is
      // opened again.
      setTyped(EMPTY);
      on.onSuccess(guest);
      onClose();
    });

  // Folding the password section removes its inputs but not their text, which is back when it is
  // opened again.
  return (
    <Modal open={open} onClose={onClose} title="⚡ Express Join & Loyalty">
      <form className="grid gap-3 pb-2" onSubmit={submits(join)}>
        <p className="tone-loyalty rounded-xl p-3 text-sm">
          ⚡ 2-Field Express Join: Just enter your Name & Email (or Phone)
          {welcomePoints > 0 && ` to earn ${welcomePoints} welcome points immediately`}!
        </p>
        <label className="label">
          1. Your Name *
          <input {...field("name")} required autoComplete="name" placeholder="Asha Rao" />
        </label>
        <label className="label">
          2. Email or Phone Number *
          <input
            {...field("contact")}
            required
            autoComplete="email"
            autoCapitalize="none"
            placeholder="asha@example.com or 98000 00000"
          />
        </label>
        <button
          type="button"
          className="btn btn-sm justify-self-start"
          aria-expanded={hasPassword}
          onClick={() => setHasPassword(!hasPassword)}
        >
          {hasPassword ? "▼ Hide optional password" : "＋ Set a password (optional)"}
        </button>
        {hasPassword && (
          <div className="grid gap-3 rounded-xl border border-line p-3">
            <label className="label">
              Additional Phone (optional)
              <input {...field("phone")} type="tel" autoComplete="tel" />
            </label>
            <label className="label">
              Password
              <input
                {...field("password")}
                type="password"
                autoComplete="new-password"
                placeholder="At least 8 characters"
              />
            </label>
            <label className="label">
              Confirm Password
              <input
                {...field("repeated")}
                type="password"
                autoComplete="new-password"
                placeholder="Repeat your password"
              />
            </label>
          </div>
        )}
        <label className="flex min-h-11 items-start gap-3 text-sm">
          <input
            type="checkbox"
            className="checkbox checkbox-primary"
            checked={wantsOffers}
            onChange={({ target }) => setWantsOffers(target.checked)}
          />
          Send me occasional special offers and birthday treats from this restaurant (optional — you
          can change this anytime in your account).
        </label>
        {problem && (
          <p role="alert" className="tone-danger rounded-xl p-3 text-sm">
            {problem}
          </p>
        )}
        <button type="submit" className="btn btn-primary btn-op" disabled={isBusy}>
          {isBusy
            ? "Joining…"
            : `⚡ Join in 1 Tap${welcomePoints > 0 ? ` (+${welcomePoints} Pts)` : ""}`}
        </button>
        <p className="text-center text-sm">
          Already have an account?{" "}
          <button type="button" className="kv-menu-link min-h-11 px-2" onClick={on.onSwitchToLogin}>
            Log In
          </button>
        </p>
      </form>
    </Modal>
  );
}
