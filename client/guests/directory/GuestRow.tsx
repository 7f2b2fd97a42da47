/*
 * Renders one guest of the directory, as an expandable row or as a card. Both are put together
 * from the same small pieces for name, contact, visits, channels and buttons, so a change to a
 * piece reaches both views. Nothing here keeps state or writes data: clicks pass the guest to
 * open, edit or remove, and whether a row is expanded is decided by its parent.
 */
import type { Row } from "../../../backend/schema";
import { whatsappChatLink } from "../../core/guests/contact";
import { formatMoney } from "../../core/money";
import { entryOf } from "../../core/plain-object";
import type { Restaurant } from "../../core/session/app-context";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { formatVenueDateTime } from "../../core/venue-time";
import { rewardModeOf } from "../../marketing";
import { visitRecencyLabel } from "../profiles/filter";
import { type GuestProfile, WALK_IN } from "../profiles/profile";

/**
 * The time comes in as a prop, so guests drawn together are measured against the same moment.
 */
type Props = {
  guest: GuestProfile;
  restaurant: Restaurant;
  now: Date;
  open: (guest: GuestProfile) => void;
  edit: (guest: GuestProfile) => void;
  remove: (guest: GuestProfile) => void;
};
type RowProps = Props & { isOpen: boolean; onToggle: () => void };

/**
 * Partial, because a channel may lack a name here; its raw key is then shown instead.
 */
const CHANNEL_NAMES: Partial<Record<Row<"orders">["channel"], string>> = {
  dine_in: "🍽️ Dine-In",
  qr: "📱 QR",
  takeaway: "🥡 Takeaway",
  delivery: "🛵 Delivery",
};

/**
 * Deletion is kept to the expanded details, while the card has it in its footer. The average is
 * passed from the second visit on; with 0 or 1 visits amountNote is false.
 */
export function GuestDirectoryRow(props: RowProps) {
  const { guest, open, edit, isOpen, onToggle } = props;
  const { currency, locale } = props.restaurant;
  return (
    <ExpandableListRow
      testId="guest-directory-row"
      toggleLabel={`Toggle details for ${guest.name}`}
      open={isOpen}
      onToggle={onToggle}
      summary={
        <span className="grid gap-0.5">
          <NameAndBadges {...props} />
          <span className="flex flex-wrap gap-x-3">
            <Contact guest={guest} />
            <Visits {...props} />
          </span>
        </span>
      }
      amount={spendOf(props)}
      amountNote={
        guest.totalVisits > 1 && `Avg ${formatMoney(guest.averageSpend, currency, locale)}`
      }
      actions={
        <>
          <button type="button" className="btn btn-sm" onClick={() => open(guest)}>
            History
          </button>
          <button
            type="button"
            className="btn btn-sm btn-ghost max-sm:hidden"
            data-testid="edit-guest-btn"
            title="Modify Guest Details"
            onClick={() => edit(guest)}
          >
            ✏️ Edit
          </button>
        </>
      }
    >
      <Details {...props} />
    </ExpandableListRow>
  );
}

/**
 * Visit dates depend on hasVisitedVenue, since a guest can be registered without a visit, and are
 * given in the restaurant's time zone. The orders are the first three of guest.orders as they
 * come, so that they are the recent ones rests on the order of that list.
 */
function Details({ guest, restaurant, open, remove }: Props) {
  const { currency, locale, timezone } = restaurant;
  return (
    <div className="grid gap-3">
      <div className="flex flex-wrap gap-2">
        {guest.hasVisitedVenue && (
          <>
            <span className="chip">
              Last visit: {formatVenueDateTime(guest.lastVisitAt, timezone)}
            </span>
            <span className="chip">
              First visit: {formatVenueDateTime(guest.firstVisitAt, timezone, "dd MMM yyyy")}
            </span>
          </>
        )}
        {guest.birthday && <span className="chip">🎂 {guest.birthday}</span>}
        <Channels guest={guest} />
      </div>
      {guest.notes && (
        <p>
          <strong>📝 Notes:</strong> <span translate="no">{guest.notes}</span>
        </p>
      )}
      {guest.orders.length > 0 && (
        <p>
          <strong>Recent orders:</strong>{" "}
          {guest.orders
            .slice(0, 3)
            .map(({ order_no, total }) => `#${order_no} · ${formatMoney(total, currency, locale)}`)
            .join(", ")}
        </p>
      )}
      <div className="flex flex-wrap gap-2">
        <WhatsApp guest={guest} restaurant={restaurant} />
        <button type="button" className="btn btn-sm" onClick={() => open(guest)}>
          Full Guest Profile & Orders →
        </button>
        <DeleteButton guest={guest} remove={remove} />
      </div>
    </div>
  );
}

/**
 * The upper part is one large button that opens the profile, so its pieces are built of spans,
 * which HTML allows inside a button. The link and the other buttons sit in the footer because
 * interactive elements must not be nested in a button.
 */
export function GuestDirectoryCard(props: Props) {
  const { guest, open, edit, remove } = props;
  return (
    <article className="card flex flex-col gap-3" data-testid="guest-directory-card">
      <button type="button" className="grid flex-1 gap-2 text-start" onClick={() => open(guest)}>
        <NameAndBadges {...props} />
        <Contact guest={guest} />
        <span className="flex flex-wrap items-baseline gap-x-3">
          <strong>{spendOf(props)}</strong>
          <Visits {...props} />
        </span>
        <span className="flex flex-wrap gap-1">
          <Channels guest={guest} />
        </span>
      </button>
      <footer className="flex flex-wrap gap-2">
        <WhatsApp {...props} />
        <button
          type="button"
          className="btn btn-sm"
          data-testid="edit-guest-btn"
          title="Modify Guest Details"
          onClick={() => edit(guest)}
        >
          ✏️ Edit
        </button>
        <DeleteButton guest={guest} remove={remove} />
      </footer>
    </article>
  );
}

function NameAndBadges({ guest, restaurant }: Props) {
  // The mode picks the balances: platform_only shows the global points, parallel shows both, and
  // other modes show the restaurant's own. Zero balances get no chip, so a guest with 120 own and
  // 0 global points has one chip under parallel and none under platform_only.
  const mode = rewardModeOf(restaurant.settings);
  return (
    <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
      <strong translate="no" className="[overflow-wrap:anywhere]">
        {guest.name}
      </strong>
      {guest.isVip && <span className="chip tone-warning">🌟 VIP</span>}
      {mode !== "platform_only" && guest.loyaltyPoints > 0 && (
        <span className="chip tone-loyalty">🏪 {guest.loyaltyPoints.toLocaleString()} pts</span>
      )}
      {(mode === "parallel" || mode === "platform_only") && guest.globalPoints > 0 && (
        <span className="chip tone-info">🌐 {guest.globalPoints.toLocaleString()} pts</span>
      )}
    </span>
  );
}

function Contact({ guest: { displayPhone, email } }: Pick<Props, "guest">) {
  // A missing number is marked by the WALK_IN value, not by an empty field, so it has to be
  // compared. With neither number nor e-mail address, the word Walk-in is shown.
  const hasPhone = displayPhone !== WALK_IN;
  return (
    <span className="flex flex-wrap gap-x-3 text-muted text-sm [overflow-wrap:anywhere]">
      {hasPhone && <span translate="no">📞 {displayPhone}</span>}
      {email && <span translate="no">✉️ {email}</span>}
      {!hasPhone && !email && <span>Walk-in</span>}
    </span>
  );
}

/**
 * A function rather than a component, as the row needs the result for a prop.
 */
const spendOf = ({ guest, restaurant: { currency, locale } }: Props) =>
  formatMoney(guest.lifetimeSpend, currency, locale);

/**
 * Gives "0 visits", "1 visit", "2 visits". The recency label is added just for a guest who has
 * visited.
 */
function Visits({ guest, now }: Props) {
  const { totalVisits: visits } = guest;
  return (
    <span className="text-muted text-sm">
      <span>{visits === 1 ? "1 visit" : `${visits} visits`}</span>
      {guest.hasVisitedVenue && (
        <>
          {" · "}
          <span data-meaning="date">{visitRecencyLabel(guest.lastVisitAt, now)}</span>
        </>
      )}
    </span>
  );
}

/**
 * Returns the chips without a wrapper, so the caller supplies the row they wrap in. The channel is
 * the React key, so guest.channels must not hold one twice.
 */
const Channels = ({ guest }: Pick<Props, "guest">) =>
  guest.channels.map((channel) => (
    <span key={channel} className="chip">
      {entryOf(CHANNEL_NAMES, channel) ?? channel}
    </span>
  ));

/**
 * Shows nothing when phone is empty or contains an @, so an e-mail address held in that field does
 * not become a chat link.
 */
const WhatsApp = ({ guest: { phone }, restaurant }: Pick<Props, "guest" | "restaurant">) =>
  phone &&
  !phone.includes("@") && (
    <a
      className="btn btn-sm"
      href={whatsappChatLink(phone, "", restaurant)}
      target="_blank"
      rel="noreferrer"
    >
      💬 WhatsApp
    </a>
  );

/**
 * Just reports the guest; in GuestDirectory this opens the delete dialog, and the click itself
 * deletes nothing.
 */
const DeleteButton = ({ guest, remove }: Pick<Props, "guest" | "remove">) => (
  <button
    type="button"
    className="btn btn-sm btn-ghost text-danger"
    data-testid="delete-guest-btn"
    title="Delete Guest from Restaurant Registry"
    onClick={() => remove(guest)}
  >
    🗑️ Delete
  </button>
);
