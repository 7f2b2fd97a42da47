/*
 * Provides the inputs, buttons and result lines from which the partner cards are built. Each part
 * that takes partners and partner finds its value in the shared state under that partner and
 * passes changes back there, so the parts hold no copy of their own. Keys and webhook secrets
 * differ from plain text: only a hint of the stored value is shown, and what is typed is kept
 * apart from it. TaskButton and ReplyLine know nothing of partners and get everything through
 * props.
 */
import type { ReactNode } from "react";
import { copyText, NOT_COPIED } from "../../../core/device/copy-text";
import { Field } from "../../../core/forms/Field";
import { showToast } from "../../../core/toast";
import { WebhookSecretField } from "../../webhooks/WebhookSecretField";
import { type Partner, secretHint } from "./partner-form";
import { NAMES } from "./partner-texts";
import type { PartnersState, Reply } from "./use-partners";

/** What the bodies of all partner cards are made of. */

type Props = { partners: PartnersState; partner: Partner };
/**
 * field is the name within the partner's form, without the partner in front. The limits min and
 * max go to the input element, and the value stays text even for type "number"; partnerRecord
 * turns the preparation time into a number on saving.
 */
type TextProps = Props & {
  field: string;
  label: string;
  placeholder?: string;
  type?: string;
  min?: number;
  max?: number;
};

/**
 * value and onChange come after the spread, so the input stays bound to the shared form whatever
 * else is passed in.
 */
export function TextField({ partners, partner, field, ...input }: TextProps) {
  return (
    <Field
      {...input}
      autoComplete="off"
      autoCapitalize="none"
      value={partners.text(partner, field)}
      onChange={({ target }) => partners.set(partner, field, target.value)}
    />
  );
}

/** A key goes in and never comes out: a stored one shows how it ends, and can be taken away. */
export function KeyField({ partners, partner, label, placeholder }: Omit<TextProps, "field">) {
  const { restaurant, isDemo, keyOf, set } = partners;
  // Three states are told apart: "" leaves the stored key alone, null removes it, and other text
  // replaces it. Typing something and deleting it again therefore returns to "" and keeps the
  // stored key.
  const typed = keyOf(partner);
  // Undefined means that no key counts as stored. That includes a live restaurant whose stored
  // hint is that of a sample key, so neither the hint nor the remove button appears for it.
  const hint = secretHint(restaurant.settings, partner, "api_key", isDemo);
  // Compare with null and not by truthiness, since "" is also falsy and would announce a removal
  // nobody asked for.
  const isGoing = typed === null;
  const change = (value: string | null) => set(partner, "api_key", value);
  return (
    <div className="grid content-start gap-1">
      <Field
        label={label}
        type="password"
        autoComplete="new-password"
        placeholder={hint === undefined || isGoing ? placeholder : `Key set ${hint}`}
        value={typed ?? ""}
        onChange={({ target }) => change(target.value)}
      />
      {hint !== undefined && typed === "" && (
        <div>
          <button type="button" className="btn btn-sm btn-ghost" onClick={() => change(null)}>
            ✕ Remove stored key
          </button>
        </div>
      )}
      {isGoing && (
        <p className="flex flex-wrap items-center gap-2 text-sm">
          The stored key goes with the next save.
          <button type="button" className="btn btn-sm" onClick={() => change("")}>
            Keep it
          </button>
        </p>
      )}
    </div>
  );
}

export function SecretField({ partners, partner, portalHint }: Props & { portalHint: string }) {
  const { restaurant, isDemo, secretOf, setSecret, saveSecret } = partners;
  // The hint can be an empty string although a secret is stored. hasStored below therefore tests
  // for undefined, and the text of the hint is passed separately.
  const hint = secretHint(restaurant.settings, partner, "webhook_secret", isDemo);
  return (
    // It is as high as two fields.
    <div className="@xl:row-span-2">
      <WebhookSecretField
        providerKey={partner}
        providerLabel={NAMES[partner]}
        restaurantId={restaurant.id}
        value={secretOf(partner)}
        hasStored={hint !== undefined}
        storedHint={hint ?? ""}
        onChange={(text) => setSecret(partner, text)}
        onActivatePersist={(text) => saveSecret(partner, text)}
        portalHint={portalHint}
      />
    </div>
  );
}

type AddressProps = Props & { title: string; children?: ReactNode };

/** Where the partner reports orders and bookings. */
export function WebhookBox({ partners, partner, title, children }: AddressProps) {
  const address = partners.addressOf(partner);
  async function copy() {
    // The success toast waits for the result of copying, so a refused copy shows NOT_COPIED
    // instead. The address stays selectable in the box for copying by hand.
    if (await copyText(address)) {
      showToast(`Copied ${NAMES[partner]} Webhook URL to clipboard!`);
    } else showToast(NOT_COPIED, "err");
  }
  return (
    <section className="grid min-w-0 grid-cols-1 gap-2 rounded-xl bg-sunk p-3 text-sm">
      <h5 className="font-semibold">{title}</h5>
      <code className="select-all break-all">{address}</code>
      <div className="flex flex-wrap gap-2">
        {children}
        <button type="button" className="btn btn-sm" onClick={copy}>
          📋 Copy URL
        </button>
      </div>
    </section>
  );
}

type CheckProps = Props & { label: string; busyLabel: string };

/**
 * checking is compared with this card's partner, so only the button of the partner being checked
 * shows its busy text and is disabled.
 */
export const CheckButton = ({ partners, partner, ...texts }: CheckProps) => (
  <TaskButton
    {...texts}
    isBusy={partners.checking === partner}
    onClick={() => partners.check(partner)}
  />
);

/**
 * isBusy disables the button and swaps its label. disabled only blocks it, for times when another
 * task stands in the way.
 */
type TaskProps = {
  label: string;
  busyLabel: string;
  isBusy: boolean;
  disabled?: boolean;
  onClick: () => void;
};

export const TaskButton = ({ label, busyLabel, isBusy, disabled, onClick }: TaskProps) => (
  <button type="button" className="btn btn-sm" disabled={isBusy || disabled} onClick={onClick}>
    {isBusy ? busyLabel : label}
  </button>
);

export function PartnerCheckStatus({ partners, partner }: Props) {
  return <ReplyLine reply={partners.results[partner]} icons={["✅", "❌"]} />;
}

type ReplyProps = { reply: Reply | null | undefined; icons: [string, string] };

/**
 * Without a reply nothing is rendered, so no empty box shows before the first check. The first
 * icon stands for success, the second for failure.
 */
export function ReplyLine({ reply, icons: [good, bad] }: ReplyProps) {
  if (!reply) return null;
  const { ok, message } = reply;
  return (
    <output className={`block rounded-xl p-3 text-sm ${ok ? "tone-success" : "tone-danger"}`}>
      {ok ? good : bad} <span>{message}</span>
    </output>
  );
}
