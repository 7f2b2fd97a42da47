/*
 * Lists a restaurant's coupons with search, a status filter and a choice between rows and cards,
 * and opens the editor in a dialog. Coupons and their usage come from two separate queries and are
 * joined by coupon id before a status is worked out. Whether local coupons may be made or edited
 * is a matter of the brand's policy, which governs the add button, the notice and what a tap on a
 * coupon does. After a save or deletion the dialog closes and the change to the coupons is
 * announced.
 */
import { useState } from "react";
import { formatMoney } from "../../core/money";
import { useRecordsChanged } from "../../core/records/changes";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { outletMay } from "../../core/session/hq-policy";
import { showToast } from "../../core/toast";
import { EmptyState } from "../../core/ui/EmptyState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { ListTools } from "../../core/ui/ListTools";
import { Modal } from "../../core/ui/Modal";
import { RecordList } from "../../core/ui/RecordList";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import type { ViewMode } from "../../core/ui/view-mode";
import { formatVenueDateTime } from "../../core/venue-time";
import { CouponEditor } from "./CouponEditor";
import {
  COUPON_FILTERS,
  COUPON_SCOPES,
  type Coupon,
  type CouponFilter,
  couponAmountRangeLabel,
  couponFundingLabel,
  couponStatus,
  couponValueLabel,
  generateCouponCode,
  matchesSearch,
} from "./coupon";
import { type CouponUsage, useCoupons, useCouponUsage } from "./queries";

type Props = { viewMode: ViewMode; onChangeViewMode: (mode: ViewMode) => void };

/**
 * Stands in for a coupon that has no usage entry. The one object is shared by all such coupons, so
 * it must not be changed.
 */
const UNUSED: CouponUsage = { uses: 0, given: 0 };

export function CouponList({ viewMode, onChangeViewMode }: Props) {
  const { restaurants } = useApp();
  const restaurant = useRestaurant();
  const { id, currency, locale, timezone } = restaurant;
  const list = useCoupons(id);
  // Until the query has data the list counts as empty, which also hides the search tools and the
  // add button in the header.
  const coupons = list.data ?? [];
  // This can arrive later than the coupons. Until then each coupon is treated as unused, and its
  // status is worked out again when the numbers come.
  const { data: usage } = useCouponUsage(id);
  const changed = useRecordsChanged();
  const rows = useRowExpansion();
  const [search, setSearch] = useState("");
  const [filter, setFilter] = useState<CouponFilter>("all");
  // One value carries both the dialog's state and its content: undefined means closed, a coupon
  // with an id is edited, and one without an id is new.
  const [edited, edit] = useState<Partial<Coupon>>();

  // Judged from this restaurant together with all restaurants of the app, by one policy name and
  // one permission name.
  const localCouponsAllowed = outletMay(
    restaurant,
    restaurants,
    "marketing.local_coupons",
    "can_create_local_coupons",
  );
  // Binds the restaurant's currency and locale, so that the label helpers only have to pass an
  // amount.
  const money = (amount: number) => formatMoney(amount, currency, locale);
  const day = (moment: string | null) => formatVenueDateTime(moment, timezone, "d MMM yyyy");
  // The status has to be worked out before filtering, because the filter compares against it and
  // it depends on the number of uses. A coupon must pass both the filter and the search; "all"
  // lets every status through. The count on the "All" button comes from the unfiltered list, so
  // with 12 coupons it stays at 12 during a search.
  const shown = coupons
    .map((coupon) => {
      // A map without this id and a map that hasn't loaded yet end in the same fallback.
      const used = usage?.get(coupon.id) ?? UNUSED;
      return { id: coupon.id, coupon, used, status: couponStatus(coupon, used.uses) };
    })
    .filter(
      ({ coupon, status }) =>
        (filter === "all" || status.filter === filter) && matchesSearch(coupon, search),
    );

  // The coupon's origin is checked first, so one that belongs to the brand stays closed even where
  // local coupons are allowed. Rows and cards both come through here; a refusal is explained in a
  // toast and leaves the dialog shut.
  function open(coupon: Coupon) {
    if (coupon.source_franchisor_id) {
      showToast("🏢 This national campaign coupon is managed centrally by Brand HQ.");
    } else if (localCouponsAllowed) edit(coupon);
    else showToast("🔒 Local coupon editing is disabled by Brand HQ policy.");
  }

  // Without permission this is false, which React draws as nothing. The same button serves the
  // header and the empty state; the header shows it only when there are coupons, so the two don't
  // appear together. A click prepares a draft of ten percent, once for each customer, with a fresh
  // code and no id, so the editor creates a coupon.
  const addButton = localCouponsAllowed && (
    <button
      type="button"
      className="btn btn-primary"
      onClick={() =>
        edit({
          code: generateCouponCode(),
          kind: "percent",
          value: 10,
          usage_scope: "per_customer",
          active: true,
        })
      }
    >
      ＋ New coupon
    </button>
  );

  return (
    <div className="grid grid-cols-1 gap-4">
      {!localCouponsAllowed && (
        <p className="tone-hq rounded-2xl px-4 py-3 text-sm">
          <strong>🔒 Governed by Brand HQ:</strong> National coupons & LTO promotions are pushed
          centrally by Franchise HQ (with Co-Op / Ad-Fund subsidy tracking). To request a local
          store promotion, raise a request in <strong>🏢 Brand HQ → Support</strong>.
        </p>
      )}
      <header className="flex flex-wrap items-center gap-3">
        <h2 className="kv-section-title min-w-0 flex-1">Coupons & Vouchers</h2>
        {coupons.length > 0 && addButton}
        <ViewModeToggle
          value={viewMode}
          onChange={onChangeViewMode}
          preferenceKey="marketing-campaigns"
          label="Marketing"
        />
      </header>
      {coupons.length > 0 && (
        <ListTools
          label="Search coupon code or description"
          placeholder="🔍 Search coupon code or description..."
          search={search}
          onSearch={setSearch}
        >
          <SegmentedButtons
            label="Coupons shown"
            value={filter}
            onChange={setFilter}
            options={COUPON_FILTERS.map(({ value, label }) => ({
              value,
              label: value === "all" ? `All (${coupons.length})` : label,
            }))}
          />
        </ListTools>
      )}
      <RecordList
        query={list}
        items={shown}
        isFiltered={coupons.length > 0}
        nothingFound="No coupon is like this."
        empty={
          <EmptyState
            icon="🎟"
            title="No coupons yet"
            hint="Create a code like WELCOME10 with custom spend limits, validity periods, and customer or table rules. Staff and customers can redeem it easily."
            action={addButton}
          />
        }
        viewMode={viewMode}
        row={({ coupon, used, status }) => (
          <ExpandableListRow
            open={rows.isExpanded(coupon.id)}
            onToggle={() => rows.toggleRow(coupon.id)}
            toggleLabel={`Toggle details for coupon ${coupon.code}`}
            summary={
              <span className="flex flex-wrap items-center gap-x-3 gap-y-1">
                <span className="chip font-mono">{coupon.code}</span>
                <span className="text-muted text-sm">{couponAmountRangeLabel(coupon, money)}</span>
                {coupon.source_franchisor_id && <span className="chip tone-hq">🏢 Brand HQ</span>}
                <span className={`chip ${status.tone}`}>{status.text}</span>
              </span>
            }
            amount={couponValueLabel(coupon, money)}
            actions={
              <button type="button" className="btn btn-sm" onClick={() => open(coupon)}>
                Edit
              </button>
            }
          >
            <div className="grid gap-2">
              {coupon.description && <p>{coupon.description}</p>}
              <p className="flex flex-wrap gap-2">
                <span className="chip">{COUPON_SCOPES[coupon.usage_scope]}</span>
                <span className="chip">
                  {coupon.valid_from && `From ${day(coupon.valid_from)} · `}
                  {coupon.valid_to ? `Until ${day(coupon.valid_to)}` : "No expiration"}
                </span>
                <span className="chip">
                  Used {used.uses}
                  {coupon.max_uses && `/${coupon.max_uses}`}× · Discounted {money(used.given)}
                </span>
                {coupon.source_franchisor_id && (
                  <span className="chip tone-hq">{couponFundingLabel(coupon.cost_split)}</span>
                )}
              </p>
            </div>
          </ExpandableListRow>
        )}
        card={({ coupon, used, status }) => (
          <button
            type="button"
            className="card focus-ring flex flex-col items-start gap-1.5 text-start"
            onClick={() => open(coupon)}
          >
            <strong className="font-mono text-lg">{coupon.code}</strong>
            <span>
              {couponValueLabel(coupon, money)} · {couponAmountRangeLabel(coupon, money)}
            </span>
            <span className="text-sm">{COUPON_SCOPES[coupon.usage_scope]}</span>
            {coupon.description && <span className="text-muted text-sm">{coupon.description}</span>}
            <span className="text-muted text-sm">
              {coupon.valid_from && `from ${day(coupon.valid_from)} `}
              {coupon.valid_to ? `until ${day(coupon.valid_to)}` : "no expiration"} · used{" "}
              {used.uses}
              {coupon.max_uses && `/${coupon.max_uses}`}× · gave away {money(used.given)}
            </span>
            <span className={`chip mt-auto ${status.tone}`}>{status.text}</span>
          </button>
        )}
      />
      <Modal
        open={edited !== undefined}
        onClose={() => edit(undefined)}
        title={edited?.id ? "Edit coupon" : "New coupon"}
      >
        {edited && (
          <CouponEditor
            initial={edited}
            onDone={() => {
              // Clearing the value also unmounts the editor. The next coupon therefore starts with
              // a form of its own instead of the last one's text.
              edit(undefined);
              // Announced only after a successful write, since the editor calls this handler in no
              // other case.
              changed("coupons");
            }}
          />
        )}
      </Modal>
    </div>
  );
}
