/*
 * Takes a seller's application and stores it as one grocery_sellers row that waits for approval.
 * The outer component decides what a visitor gets: a notice while sellers aren't taken, a sign-in
 * prompt without a session, or the form itself. The form gathers its input in three pieces of
 * state, for the business, the payout account and the delivery area, and they come together when
 * it is submitted. After a successful write the parent is told through onRegistered, so that it
 * can look the seller up again.
 */
import { useState } from "react";
import { Link } from "react-router";
import { addRow } from "../../../core/backend/write";
import { Field, NumberField, SelectField } from "../../../core/forms/Field";
import { useApp } from "../../../core/session/app-context";
import { usePlatformStatus } from "../../../core/session/platform-status";
import { showToast } from "../../../core/toast";
import { EmptyState } from "../../../core/ui/EmptyState";
import { submits } from "../../../core/ui/submits";
import { centsOf } from "../../cents";
import { DeliveryAreaFields, UNMARKED_AREA } from "./DeliveryArea";
import { PayoutAccountFields } from "./PayoutAccountFields";

/**
 * The id is what ends up in the row's category, the label is only for reading. Changing an id
 * therefore changes what new applications store, and "produce" must stay in the list because the
 * draft starts with it.
 */
const SELLER_SUPPLY_CATEGORIES = [
  { id: "produce", label: "🥬 Fresh Produce & Farm Vegetables" },
  { id: "dairy", label: "🧀 Dairy, Cheese & Milk Products" },
  { id: "meat", label: "🥩 Meat, Poultry & Cold Cuts" },
  { id: "spices", label: "🌶️ Bulk Spices, Seasonings & Herbs" },
  { id: "grains", label: "🌾 Grains, Flours & Pulses" },
  { id: "bakery", label: "🍞 Bakery, Breads & Dough" },
  { id: "packaging", label: "📦 Food Containers & Packaging" },
  { id: "beverages", label: "🧃 Syrups, Beverages & Concentrates" },
] as const;

/**
 * Hours are plain numbers here and become [value, label] pairs for the select. The draft starts at
 * 24, so that entry has to exist for the first choice to match an option.
 */
const SELLER_LEAD_TIMES = [
  { hours: 12, label: "12 Hours (Same Day / Fast)" },
  { hours: 24, label: "24 Hours (Next Day)" },
  { hours: 48, label: "48 Hours (Standard)" },
  { hours: 72, label: "72 Hours (Farm Pre-order)" },
] as const;

/** Applying to sell on the daily market. */
export function SellerOnboardingForm({ onRegistered }: { onRegistered: () => void }) {
  // Both hooks run before the first return, as React needs the same hooks in the same order on
  // every render.
  const { session } = useApp();
  // Compares with false on purpose: while the platform status is still undefined the check doesn't
  // match, and the visitor isn't told that applications are closed before that is known.
  if (usePlatformStatus()?.takes_sellers === false) {
    return (
      <div className="card">
        <EmptyState
          icon="🏪"
          title="Seller Portal"
          hint="The platform takes no new sellers at the moment"
        />
      </div>
    );
  }
  // The form is mounted only with a session, so it can count on a user id and take the email as a
  // starting value. An account without an email gives "", which keeps the input controlled.
  return session ? (
    <Application
      userId={session.user.id}
      email={session.user.email ?? ""}
      onRegistered={onRegistered}
    />
  ) : (
    <div className="card">
      <EmptyState
        icon="🏪"
        title="Seller Portal"
        hint="Sell fresh produce, dairy, bakery items, spices, and packaging to local restaurants. Customers pay the platform at checkout; the platform pays you on schedule."
        action={
          <Link to="/login" className="btn btn-primary">
            Sign In to Become a Seller →
          </Link>
        }
      />
    </div>
  );
}

/**
 * Holds the unsent application. Nothing is stored until apply runs, so unmounting this component
 * discards what was typed.
 */
function Application(props: { userId: string; email: string; onRegistered: () => void }) {
  // Amounts stay text while they are typed, which lets a field be empty, and are converted on
  // submit. The email prop only fills the first value; a later change of the prop doesn't
  // overwrite what the applicant wrote.
  const [draft, setDraft] = useState({
    name: "",
    category: "produce",
    phone: "",
    email: props.email,
    address: "",
    description: "",
    leadHours: 24,
    fee: "",
    freeAbove: "",
  });
  // Kept apart from the draft because PayoutAccountFields is given setPayout itself and so hands
  // back the whole object, not a partial change.
  const [payout, setPayout] = useState({ upiId: "", bank: "", account: "" });
  // Latitude, longitude and radius live in one object, so the area fields replace them together.
  const [area, setArea] = useState(UNMARKED_AREA);
  const [isSending, setIsSending] = useState(false);
  // Merges into the draft of the current render. Two calls in one event would both start from that
  // same draft and the second would undo the first, so fields that change together belong in one
  // call.
  const set = (change: Partial<typeof draft>) => setDraft({ ...draft, ...change });
  // Builds the shared props of the plain text fields. They are spread into the field, so a prop
  // written after the spread wins: the address raises the limit from 200 to 500 that way.
  const text = (key: "name" | "phone" | "email" | "address") => ({
    value: draft[key],
    maxLength: 200,
    // The computed key makes one handler serve all four fields; for "phone" the change is { phone:
    // value }.
    onChange: (event: { target: { value: string } }) => set({ [key]: event.target.value }),
  });

  // Runs on submit: checks the name, writes the row, then reports the outcome. Each early return
  // leaves the draft as it was.
  async function apply() {
    // The browser's required check accepts a name made of spaces. Trimming turns "   " into "",
    // which is refused here before anything is sent.
    if (!draft.name.trim()) return showToast("Please enter your business/farm name", "err");
    // Disables the submit button until the answer is back, so a second click doesn't send a second
    // application.
    setIsSending(true);
    // Optional texts are stored as null when nothing but spaces was entered, while phone, email
    // and address go in as trimmed strings because the form requires them. Both delivery modes are
    // set for every applicant, as the form has no field for them.
    const { error } = await addRow("grocery_sellers", {
      user_id: props.userId,
      business_name: draft.name.trim(),
      category: draft.category,
      description: draft.description.trim() || null,
      phone: draft.phone.trim(),
      email: draft.email.trim(),
      address: draft.address.trim(),
      latitude: area.lat,
      longitude: area.lng,
      service_radius_km: area.radiusKm,
      delivery_modes: ["standard", "express"],
      lead_time_hours: draft.leadHours,
      delivery_fee_cents: centsOf(draft.fee),
      free_delivery_above_cents: centsOf(draft.freeAbove),
      payout_upi_id: payout.upiId.trim() || null,
      payout_bank_name: payout.bank.trim() || null,
      payout_account_no: payout.account.trim() || null,
      status: "pending_approval",
    });
    // Comes before the error check so that the button works again after a failure and the
    // applicant can resend the same draft.
    setIsSending(false);
    if (error) return showToast(`Onboarding failed: ${error.message}`, "err");
    showToast("Seller application submitted — the platform team will review it.");
    // Called last and only on success. The parent's fresh lookup can then replace this form with
    // whatever fits the new record.
    props.onRegistered();
  }

  return (
    <div className="card mx-auto grid w-full max-w-3xl gap-5">
      <header className="text-center">
        <span aria-hidden className="text-5xl">
          🥬
        </span>
        <h2 className="font-bold text-xl">Become a Seller</h2>
        <p className="text-muted">
          Supply fresh produce, dairy, spices, and packaging directly to restaurant kitchens.
          Customers pay the platform at checkout; the platform pays your earnings on schedule.
        </p>
      </header>
      <form className="grid gap-4 sm:grid-cols-2" onSubmit={submits(apply)}>
        <Field
          label="Business / Farm Name *"
          placeholder="e.g. Riverside Organic Farm"
          required
          {...text("name")}
        />
        <SelectField
          label="Primary Supply Category"
          value={draft.category}
          onChange={(event) => set({ category: event.target.value })}
          options={SELLER_SUPPLY_CATEGORIES}
        />
        <Field
          label="Dispatch Contact Phone"
          type="tel"
          placeholder="e.g. +91 …"
          required
          {...text("phone")}
        />
        <Field
          label="Business Email"
          type="email"
          placeholder="orders@yourfarm.example"
          required
          {...text("email")}
        />
        <Field
          className="sm:col-span-2"
          label="Warehouse / Dispatch Facility Address *"
          placeholder="Full physical facility address"
          required
          {...text("address")}
          maxLength={500}
        />
        <label className="label sm:col-span-2">
          Farm / Business Description
          <textarea
            className="input"
            rows={2}
            placeholder="Describe your specialties, harvest practices, and capabilities…"
            maxLength={2000}
            value={draft.description}
            onChange={(event) => set({ description: event.target.value })}
          />
        </label>
        <DeliveryAreaFields area={area} address={draft.address} onChange={setArea} />
        <SelectField
          label="Lead Time (Hours)"
          value={draft.leadHours}
          onChange={(event) => set({ leadHours: Number(event.target.value) })}
          options={SELLER_LEAD_TIMES.map(({ hours, label }) => [hours, label])}
        />
        <NumberField
          label="Delivery Fee (₹)"
          placeholder="e.g. 150"
          min={0}
          decimals={0}
          value={draft.fee}
          onChange={(fee) => set({ fee })}
        />
        <NumberField
          label="Free Delivery Above (₹)"
          placeholder="e.g. 5000"
          hint="Without it, delivery is always free."
          min={0}
          decimals={0}
          value={draft.freeAbove}
          onChange={(freeAbove) => set({ freeAbove })}
        />
        <section className="grid gap-3 rounded-xl bg-sunk p-4 sm:col-span-2 sm:grid-cols-3">
          <header className="sm:col-span-3">
            <h3 className="font-semibold">Payout Account</h3>
            <p className="text-muted text-sm">
              The platform collects customer payments and transfers your net order revenue to this
              UPI ID or bank account.
            </p>
          </header>
          <PayoutAccountFields value={payout} onChange={setPayout} />
        </section>
        <button type="submit" className="btn btn-primary sm:col-span-2" disabled={isSending}>
          {isSending ? "Submitting Application…" : "Submit Seller Application"}
        </button>
      </form>
    </div>
  );
}
