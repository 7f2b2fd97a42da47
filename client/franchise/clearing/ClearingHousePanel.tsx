/*
 * Shows the ledger of redemptions made at one outlet for value that another outlet or the head
 * office issued, and records new ones. An outlet sees what it is due and what it owes, while the
 * head office sees totals over the chain and can settle pending entries. The tiles are summed on
 * each render from the entries passed in. A new entry sends only the gross value; the net credit
 * is read back from the stored entry. Recording and settling share one write helper and its busy
 * flag.
 */
import { useState } from "react";
import { addRowOnce, changeRow } from "../../core/backend/write";
import { entryIds } from "../../core/forms/entry-ids";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { formatMoney } from "../../core/money";
import { formatShortDate } from "../../core/short-date";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { EmptyState } from "../../core/ui/EmptyState";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import { StatTile } from "../../core/ui/StatTile";
import { FormerPartnerChip } from "../console/FormerPartnerChip";
import type { HqInputs, OutletInputs } from "../console/inputs";
import { done, useWrite } from "../console/use-write";
import { WideTable } from "../console/WideTable";
import { outletChoice } from "../outlets/terms";

/**
 * The ids are stored as the entry type, and the first one is the form's starting choice. The
 * loyalty id is also compared by name when an entry is recorded, so renaming it here alone would
 * change the units stored.
 */
const CLEARING_ENTRY_TYPES = [
  {
    id: "gift_card_redemption",
    label: "Brand Gift Card Redemption (2% Clearing Fee)",
    fee: 2,
  },
  { id: "loyalty_redemption", label: "Cross-Outlet Loyalty Points (0% Fee)", fee: 0 },
  {
    id: "national_voucher",
    label: "HQ National / Corporate Voucher (100% HQ Reimbursed)",
    fee: 0,
  },
] as const;

type Entry = HqInputs["clearingEntries"][number];
/**
 * Number() keeps the sum numeric should an amount arrive as text, where + would join strings. No
 * entries give 0.
 */
const sumOf = (entries: readonly Entry[], key: "gross_amount" | "net_settlement_amount") =>
  entries.reduce((sum, entry) => sum + Number(entry[key]), 0);

/** Who gets money back when a guest spends at one outlet what another one sold. */
export function ClearingHousePanel(inputs: HqInputs | OutletInputs) {
  const { franchisorId, currency, outlets, clearingEntries: entries, onRefresh } = inputs;
  const currentOutlet = inputs.mode === "outlet" ? inputs.outlet : null;
  const { isBusy, write } = useWrite(onRefresh);
  const [isOpen, setIsOpen] = useState(false);
  // Empty strings have a meaning here: no issuer stands for the head office's pool, and no
  // redeemer for the first outlet in the list. The value is kept as text, as typed, and converted
  // only on recording.
  const [form, setForm] = useState({
    type: CLEARING_ENTRY_TYPES[0].id as string,
    issuer: "",
    redeemer: "",
    guest: "",
    card: "",
    value: "1000",
  });
  // React calls entryIds once and keeps the function it returns. That function outlives a failed
  // attempt and is replaced only after a success, so a retry still asks the same one for its id.
  const [idOf, setIdOf] = useState(entryIds);
  // Spreads the form of the current render, so fields that change together belong in one call; a
  // second call in the same handler would undo the first.
  const set = (part: Partial<typeof form>) => setForm({ ...form, ...part });
  const money = (amount: number) => formatMoney(amount, currency);
  // Only this franchisor's pending entries count towards the balances, whereas the table and the
  // entry count take in all entries passed.
  const pending = entries.filter(
    ({ status, franchisor_id }) => status === "pending" && franchisor_id === franchisorId,
  );

  // The order matters: a missing id is the pool, then comes the viewer's own outlet, then the
  // known outlets. An id found in none of them still gets a general name, so the cell is never
  // blank.
  const partyName = (id: string | null) => {
    if (!id) return "🏢 Brand HQ National Pool";
    if (id === currentOutlet?.id) return `${currentOutlet.name} (You)`;
    return outlets.find((outlet) => outlet.id === id)?.name ?? "Sister Brand Outlet";
  };

  async function recordClearingEntry() {
    // An outlet can record only for itself. The head office falls back to the first outlet, the
    // same one its select shows before a choice is made; with no outlets at all this is undefined
    // and refused below.
    const redeemer = currentOutlet?.id ?? (form.redeemer || outlets[0]?.id);
    const gross = Number(form.value);
    const kind = CLEARING_ENTRY_TYPES.find(({ id }) => id === form.type);
    // Written as !(gross > 0) because text that isn't a number becomes NaN, which a test for gross
    // <= 0 would let through. An empty field becomes 0 and is refused as well.
    if (!redeemer || !(gross > 0) || !kind) return notify("Enter valid redemption amount", "err");
    // Three digits from 100 to 999 after the year: a random 0.25 gives 100 + 225 = 325.
    const code = `CLR-${new Date().getFullYear()}-${100 + Math.floor(Math.random() * 900)}`;
    // For loyalty points the units equal the value, so 500 is stored as 500 units and a gross of
    // 500; the other types store 1 unit. An empty issuer is sent as null, and a missing card
    // number gets a reference from the last five digits of the clock.
    const isLogged = await write(async () => {
      // Fee and credit are the server's.
      await done(
        addRowOnce("franchise_clearing_ledger", {
          id: idOf(form),
          entry_code: code,
          franchisor_id: franchisorId,
          entry_type: kind.id,
          issuing_outlet_id: form.issuer || null,
          redeeming_outlet_id: redeemer,
          customer_name: form.guest.trim() || "Brand Guest",
          reference_code: form.card.trim() || `REF-${String(Date.now()).slice(-5)}`,
          points_or_units: kind.id === "loyalty_redemption" ? gross : 1,
          gross_amount: gross,
        }),
      );
      return `Logged inter-outlet clearing entry ${code}!`;
    }, "Could not log clearing entry");
    if (!isLogged) return;
    // The next entry needs its own id even if its fields are the same as these. React takes the
    // function as an updater and stores what it returns.
    setIdOf(entryIds);
    setIsOpen(false);
    // Type, parties and value stay, which helps when several similar redemptions are entered in a
    // row.
    set({ guest: "", card: "" });
  }

  // The change is conditional on the entry still being pending, so one that was settled meanwhile,
  // say in another window, is not meant to get a new settlement time.
  const settleClearingEntry = ({ id, entry_code }: Entry) =>
    write(async () => {
      const change = { status: "settled" as const, settled_at: new Date().toISOString() };
      await done(
        changeRow("franchise_clearing_ledger", id, change, { where: { status: "pending" } }),
      );
      return `Settled ${entry_code}!`;
    }, "Settlement failed");

  // The outlet is credited the net amount but charged the gross one. With a pending entry of gross
  // 1000 and net 980, the redeeming outlet counts 980 as due and the issuing outlet 1000 as
  // payable; the 20 between them is credited to neither.
  const due = sumOf(
    pending.filter(({ redeeming_outlet_id }) => redeeming_outlet_id === currentOutlet?.id),
    "net_settlement_amount",
  );
  // An entry issued by the pool has null here and matches no outlet. At the head office both sums
  // come to 0, and their tiles aren't shown.
  const payable = sumOf(
    pending.filter(({ issuing_outlet_id }) => issuing_outlet_id === currentOutlet?.id),
    "gross_amount",
  );

  // A position of exactly 0 is worded as a credit. Only the head office gets the settle button; an
  // outlet sees a pending chip in its place.
  return (
    <section className="card grid gap-3 p-4">
      <div className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h2 className="font-bold">🔄 Inter-Outlet Loyalty &amp; Gift Card Clearing House</h2>
          <p className="hidden text-muted text-sm md:block">
            Fairly reimburses franchisees whenever guests earn loyalty points or buy a Gift Card at
            one outlet and redeem it at another outlet.
          </p>
        </div>
        <button type="button" className="btn" onClick={() => setIsOpen(true)}>
          <PlusSign /> Log Cross-Outlet Redemption
        </button>
      </div>
      <div className="grid gap-3 sm:grid-cols-3">
        {currentOutlet ? (
          <>
            <StatTile
              label="Clearing Reimbursement Due TO You"
              value={money(due)}
              hint="Other stores' cards/points redeemed here"
            />
            <StatTile
              label="Clearing Payable FROM You"
              value={money(payable)}
              hint="Your issued cards/points redeemed elsewhere"
            />
            <StatTile
              label="Net Clearing Position"
              value={money(due - payable)}
              hint={due >= payable ? "Net credit on next HQ bill" : "Net debit on next HQ bill"}
            />
          </>
        ) : (
          <>
            <StatTile
              label="Cross-Outlet Clearing Entries"
              value={String(entries.length)}
              hint="Points, Gift Cards & National Vouchers"
            />
            <StatTile
              label="Pending Inter-Store Clearing Pool"
              value={money(sumOf(pending, "gross_amount"))}
              hint="Auto-netted between FOFO & COCO stores"
            />
            <StatTile
              label="Settled Clearing Volume"
              value={money(
                sumOf(
                  entries.filter(({ status }) => status === "settled"),
                  "gross_amount",
                ),
              )}
              hint="Zero franchisee cross-redemption friction"
            />
          </>
        )}
      </div>
      {entries.length === 0 ? (
        <EmptyState
          icon="🔄"
          title="No inter-outlet clearing entries"
          hint="Cross-store Gift Card & Loyalty point redemptions appear here."
        />
      ) : (
        <WideTable
          label="Cross-Outlet Clearing Entries"
          columns={[
            "Code / Type",
            "Issued By (Debited)",
            "Redeemed At (Credited)",
            "Guest / Ref",
            "Gross",
            "Net Credit",
            "Status",
          ]}
          sums={["Gross", "Net Credit"]}
        >
          {entries.map((entry) => (
            <tr key={entry.id} className="border-line border-t">
              <td className="p-2">
                <strong className="block" translate="no">
                  {entry.entry_code}
                </strong>
                <span className="text-muted">
                  {`${entry.entry_type.replaceAll("_", " ").toUpperCase()} · ${formatShortDate(entry.created_at)}`}
                </span>
              </td>
              <td className="p-2">
                <span className="block">{partyName(entry.issuing_outlet_id)}</span>
                <FormerPartnerChip
                  partners={inputs.formerPartners}
                  accountId={entry.issuing_account_id}
                />
              </td>
              <td className="p-2">
                <span className="block">{partyName(entry.redeeming_outlet_id)}</span>
                <FormerPartnerChip
                  partners={inputs.formerPartners}
                  accountId={entry.redeeming_account_id}
                />
              </td>
              <td className="p-2" translate="no">
                {entry.customer_name || "Guest"}
                <span className="block text-muted">{entry.reference_code}</span>
              </td>
              <td className="p-2 text-end">{money(entry.gross_amount)}</td>
              <td className="p-2 text-end font-semibold text-success">
                {`+${money(entry.net_settlement_amount)}`}
              </td>
              <td className="p-2">
                {entry.status === "settled" ? (
                  <span className="chip tone-success">✓ SETTLED</span>
                ) : currentOutlet ? (
                  <span className="chip tone-warning">PENDING CLEAR</span>
                ) : (
                  <button
                    type="button"
                    className="btn btn-sm"
                    disabled={isBusy}
                    onClick={() => settleClearingEntry(entry)}
                  >
                    ✓ Settle Pool
                  </button>
                )}
              </td>
            </tr>
          ))}
        </WideTable>
      )}
      <Modal
        open={isOpen}
        onClose={() => setIsOpen(false)}
        title="🔄 Record Cross-Outlet Gift Card / Loyalty Redemption"
        footer={
          <CancelOrConfirm
            onCancel={() => setIsOpen(false)}
            onConfirm={recordClearingEntry}
            disabled={isBusy}
          >
            {isBusy ? "Recording…" : "🔄 Record Clearing Entry"}
          </CancelOrConfirm>
        }
      >
        <div className="grid gap-3">
          <SelectField
            label="Instrument Type"
            value={form.type}
            onChange={(event) => set({ type: event.target.value })}
            options={CLEARING_ENTRY_TYPES}
          />
          <SelectField
            label="Origin / Issuing Source"
            value={form.issuer}
            onChange={(event) => set({ issuer: event.target.value })}
            options={outlets.map(outletChoice)}
          >
            <option value="">🏢 Brand HQ National Pool / Corporate</option>
          </SelectField>
          {!currentOutlet && (
            <SelectField
              label="Redeeming Outlet (Credited) *"
              value={form.redeemer || (outlets[0]?.id ?? "")}
              onChange={(event) => set({ redeemer: event.target.value })}
              options={outlets.map(outletChoice)}
            />
          )}
          <Field
            label="Guest Name"
            placeholder="Asha Rao"
            value={form.guest}
            onChange={(event) => set({ guest: event.target.value })}
          />
          <Field
            label="Card / Voucher #"
            placeholder="GC-SR-9012"
            value={form.card}
            onChange={(event) => set({ card: event.target.value })}
          />
          <NumberField
            label={`Value (${currency}) *`}
            min={0}
            value={form.value}
            onChange={(value) => set({ value })}
          />
        </div>
      </Modal>
    </section>
  );
}
