/*
 * Draws one customer, either as an expandable row or as a card, from the same small helpers for
 * spend, visits, chips and greeting links. Both get the venue's business day from the parent, so
 * birthdays are judged by the venue's calendar and not the device's. Neither keeps state: being
 * open and editing are handled by the parent through callbacks. Greeting links depend on the
 * guest's marketing consent, whichever layout shows them.
 */
import type { Customer } from "../../core/guests/directory";
import { formatMoney } from "../../core/money";
import type { Restaurant } from "../../core/session/app-context";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { formatVenueDateTime } from "../../core/venue-time";
import { greetingMailLink, greetingWhatsappLink } from "./greetings";
import { birthdayIs } from "./segments";

type Props = {
  customer: Customer;
  restaurant: Restaurant;
  /** The venue's business day, `2026-05-31`. */
  today: string;
  onEdit: () => void;
};

/**
 * Uses the restaurant's currency and locale, not those of the person looking.
 */
const spendOf = ({ lifetime_spend }: Customer, { currency, locale }: Restaurant) =>
  formatMoney(lifetime_spend, currency, locale);

/**
 * Returns loose parts, so the row can join them alone and the card can mix them with phone, email
 * and spend. A guest with no last visit yields a null or empty part, which joined drops. The date
 * is given in the venue's time zone.
 */
function visitFacts({ visits, last_visit_at }: Customer, venue: Restaurant) {
  return [
    `${visits} ${visits === 1 ? "visit" : "visits"}`,
    last_visit_at && `last ${formatVenueDateTime(last_visit_at, venue.timezone, "d MMM")}`,
  ];
}

/**
 * Skips null, undefined and empty parts, so no stray separators appear: "2 visits", null and "$40"
 * become "2 visits · $40".
 */
const joined = (parts: (string | null | undefined)[]) => parts.filter(Boolean).join(" · ");

/**
 * The summary line stays visible and the children hold the details. If there is no phone, email or
 * notes, the details are replaced by a hint to use Edit.
 */
export function CustomerRow(props: Props & { open: boolean; onToggle: () => void }) {
  const { customer, restaurant, today, onEdit, open, onToggle } = props;
  const { name, phone, email, birthday, notes, points } = customer;
  // Placed twice below, once among the actions for wide screens and once inside the details for
  // narrow ones; CSS hides one of the two. The wrapper in the details uses empty:hidden, so it
  // takes no space when the guest gets no links.
  const greetings = <GreetingLinks customer={customer} restaurant={restaurant} today={today} />;
  return (
    <ExpandableListRow
      open={open}
      onToggle={onToggle}
      toggleLabel={`Toggle details for ${name}`}
      accentColor={birthdayIs(birthday, today) === "today" ? "#d946ef" : undefined}
      summary={
        <>
          <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
            <strong translate="no" className="min-w-0 [overflow-wrap:anywhere]">
              {name}
            </strong>
            <span className="chip tone-loyalty">⭐ {points}</span>
            <CustomerChips customer={customer} today={today} />
          </span>
          <span className="text-muted text-sm">{joined(visitFacts(customer, restaurant))}</span>
        </>
      }
      amount={spendOf(customer, restaurant)}
      actions={
        <>
          <span className="contents max-sm:hidden">{greetings}</span>
          <button type="button" className="btn btn-sm" onClick={onEdit}>
            Edit
          </button>
        </>
      }
    >
      {phone || email || notes ? (
        <p className="flex flex-wrap gap-2">
          {phone && <span className="chip">📞 {phone}</span>}
          {email && <span className="chip">✉️ {email}</span>}
          {birthday && <span className="chip">🎂 {birthday}</span>}
          {notes && (
            <span translate="no" className="chip whitespace-normal">
              📝 {notes}
            </span>
          )}
        </p>
      ) : (
        <p className="text-muted">Tap Edit to manage loyalty points or contact preferences.</p>
      )}
      <div className="mt-3 flex gap-2 empty:hidden sm:hidden">{greetings}</div>
    </ExpandableListRow>
  );
}

/**
 * The name and facts form one button that opens the editor. The greeting links sit outside it,
 * since links must not be nested in a button.
 */
export function CustomerCard({ customer, restaurant, today, onEdit }: Props) {
  const { name, phone, email, birthday, points } = customer;
  // Colours the whole card on the day itself; a birthday later or earlier in the month gets just a
  // chip.
  const isToday = birthdayIs(birthday, today) === "today";
  return (
    <article
      className={`card flex flex-col gap-2 ${isToday ? "tone-loyalty border-(--loyalty-solid)" : ""}`}
    >
      <button type="button" className="focus-ring rounded-lg text-start" onClick={onEdit}>
        <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <strong translate="no" className="min-w-0 [overflow-wrap:anywhere]">
            {name}
          </strong>
          <CustomerChips customer={customer} today={today} isPulsing />
        </span>
        <span className="text-muted text-sm [overflow-wrap:anywhere]">
          {joined([
            phone,
            email,
            ...visitFacts(customer, restaurant),
            spendOf(customer, restaurant),
          ])}
        </span>
      </button>
      <div className="mt-auto flex items-center justify-end gap-2">
        <span className="chip tone-loyalty me-auto">⭐ {points}</span>
        <GreetingLinks customer={customer} restaurant={restaurant} today={today} />
      </div>
    </article>
  );
}

/**
 * Pulsing is optional: the card asks for it, the row leaves it out.
 */
type ChipsProps = Pick<Props, "customer" | "today"> & { isPulsing?: boolean };

/**
 * Shows at most one birthday chip, because birthdayIs gives a single answer, plus a note for
 * guests who did not agree to marketing.
 */
function CustomerChips({ customer, today, isPulsing }: ChipsProps) {
  const { birthday, marketing_opt_in } = customer;
  // A null birthday gives null here, so the date chip below is built from a real date. It is
  // placed at noon UTC and formatted in UTC, which keeps the calendar day fixed: "1990-05-01"
  // reads "1 May" whatever the device's zone.
  const when = birthdayIs(birthday, today);
  return (
    <>
      {when === "today" && (
        <span className={`chip tone-loyalty-solid ${isPulsing ? "pulse-soft" : ""}`}>
          🎉 BIRTHDAY TODAY
        </span>
      )}
      {when === "this_month" && (
        <span className="chip tone-loyalty">
          🎂 {formatVenueDateTime(`${birthday}T12:00:00Z`, "UTC", "d MMM")}
        </span>
      )}
      {!marketing_opt_in && <span className="chip">no marketing</span>}
    </>
  );
}

/** Only for guests who agreed to hear from the restaurant. */
function GreetingLinks({ customer, restaurant, today }: Omit<Props, "onEdit">) {
  const { name, email, phone, marketing_opt_in } = customer;
  // Consent comes first: without it no link is drawn, even with an email and a phone on file. With
  // it, each link still needs its own contact detail, so the helpers are not called for a missing
  // one.
  if (!marketing_opt_in) return null;
  // Switches both the tooltips and the prepared texts between a birthday wish and an ordinary
  // greeting.
  const isToday = birthdayIs(customer.birthday, today) === "today";
  return (
    <>
      {email && (
        <a
          className="btn btn-sm px-3"
          aria-label={`Email ${name}`}
          title={isToday ? "Send Birthday Email" : "Send Email"}
          href={greetingMailLink(customer, restaurant.name, isToday)}
        >
          ✉️
        </a>
      )}
      {phone && (
        <a
          className="btn btn-sm px-3"
          aria-label={`WhatsApp ${name}`}
          title={isToday ? "Send WhatsApp Birthday Wish" : "WhatsApp"}
          href={greetingWhatsappLink(customer, restaurant, isToday)}
          target="_blank"
          rel="noreferrer"
        >
          💬
        </a>
      )}
    </>
  );
}
