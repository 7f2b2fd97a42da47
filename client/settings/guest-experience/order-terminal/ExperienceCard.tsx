/*
 * Edits what guests meet on the terminal: the start screen's texts, the reset time, the dining
 * choices and the payment methods. It holds no state of its own: each input reads the parent's
 * draft and reports back through set, and the messages come from the parent as well. The only
 * thing it looks up itself is which payment methods the restaurant has for the kiosk, and that
 * leads to notes, not to locked switches.
 */
import { Link } from "react-router";
import type { FieldErrors } from "../../../core/forms/draft";
import { Field } from "../../../core/forms/Field";
import { FieldError } from "../../../core/forms/FieldError";
import { useWaysToPay } from "../../../core/records/ways-to-pay";
import { DEFAULT_TERMINAL_SUBTITLE, DEFAULT_TERMINAL_TITLE } from "../../../guest";
import { SettingCard } from "../../kit/SettingCard";
import { SwitchRow } from "../../kit/SwitchRow";
import type { TerminalFields } from "./fields";

type Props = {
  restaurantId: string;
  /**
   * The reset time in here is text, so a half-typed or empty number can stay in the field until it
   * is validated.
   */
  draft: TerminalFields;
  /**
   * The key fixes the type of the value: "allowCard" takes a boolean and "autoResetSeconds" a
   * string, so a mismatched pair doesn't compile.
   */
  set: <Key extends keyof TerminalFields>(key: Key, value: TerminalFields[Key]) => void;
  /**
   * Dining and payment rules each concern a pair of switches, but their message sits under one
   * key: allowEatIn speaks for both dining choices and allowUpi for both payment methods. Moving a
   * message to the other key would make it vanish from this card.
   */
  errors: FieldErrors<TerminalFields>;
};

/**
 * The limits on the number field, 8 to 120, repeat those of terminalErrors in fields.ts. That
 * function decides whether a draft is valid, so both places have to change together. The default
 * headline and subtitle appear only as placeholders; an empty field stays empty in the draft and
 * gets the default when it is saved.
 */
export function ExperienceCard({ restaurantId, draft, set, errors }: Props) {
  // Asked for the "kiosk" channel, so the notes below speak of the terminal's payment methods. The
  // value may be missing at first, which noteOn allows for.
  const ways = useWaysToPay(restaurantId, "kiosk");
  // Gives the note only when the list is there and lacks the method. If it holds just "upi", the
  // card switch gets the note and the UPI switch none; an empty list puts it on both. While there
  // is no list it returns undefined, so no switch is wrongly marked as not set up. The switch
  // itself stays usable either way.
  const noteOn = (method: string) =>
    ways && !ways.some((way) => way.method === method)
      ? "Guests don't see it: it isn't set up under Payment methods."
      : undefined;
  return (
    <SettingCard
      id="order-terminal-experience"
      icon="palette"
      tone="success"
      title="Terminal Welcome, Dining Options & Checkout"
      impact={{
        what: "The start screen's headline, eating in or taking away, the cashless payments and the pause before the next guest.",
        affects: ["Terminal Start Screen", "Kiosk Checkout"],
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <Field
          label="Start Screen Headline"
          maxLength={60}
          placeholder={DEFAULT_TERMINAL_TITLE}
          value={draft.welcomeTitle}
          onChange={(event) => set("welcomeTitle", event.target.value)}
        />
        <Field
          type="number"
          min={8}
          max={120}
          label="Auto-reset for next guest (seconds)"
          value={draft.autoResetSeconds}
          onChange={(event) => set("autoResetSeconds", event.target.value)}
          error={errors.autoResetSeconds}
        />
        <Field
          label="Start Screen Subtitle"
          className="sm:col-span-2"
          maxLength={140}
          placeholder={DEFAULT_TERMINAL_SUBTITLE}
          value={draft.welcomeSubtitle}
          onChange={(event) => set("welcomeSubtitle", event.target.value)}
        />
      </div>
      <div className="grid gap-4 lg:grid-cols-2">
        <fieldset className="grid content-start gap-3 rounded-2xl border border-line p-4">
          <legend className="px-1 font-bold">Dining Choices</legend>
          <SwitchRow
            title="Eat In"
            label="Allow Eat In on Order Terminal"
            checked={draft.allowEatIn}
            onChange={(isAllowed) => set("allowEatIn", isAllowed)}
          />
          <SwitchRow
            title="Take Away"
            label="Allow Take Away on Order Terminal"
            checked={draft.allowTakeaway}
            onChange={(isAllowed) => set("allowTakeaway", isAllowed)}
          />
          <FieldError id="terminal-dining-note" message={errors.allowEatIn} />
        </fieldset>
        <fieldset className="grid content-start gap-3 rounded-2xl border border-line p-4">
          <legend className="px-1 font-bold">Kiosk Payment Methods</legend>
          <SwitchRow
            title="📲 UPI Scan & Pay QR"
            label="Allow UPI QR on Order Terminal"
            note={noteOn("upi")}
            checked={draft.allowUpi}
            onChange={(isAllowed) => set("allowUpi", isAllowed)}
          />
          <SwitchRow
            title="💳 Credit / Debit Card"
            label="Allow Card payment on Order Terminal"
            note={noteOn("card")}
            checked={draft.allowCard}
            onChange={(isAllowed) => set("allowCard", isAllowed)}
          />
          <FieldError id="terminal-payment-note" message={errors.allowUpi} />
          <Link
            className="btn btn-ghost btn-sm justify-self-start"
            to="/settings/sales-payments/payments"
          >
            Gateways →
          </Link>
        </fieldset>
      </div>
    </SettingCard>
  );
}
