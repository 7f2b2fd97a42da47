import { useState } from "react";
import { downloadFile } from "../../core/device/download-file";
import type { Customer } from "../../core/guests/directory";
import { useRecordsChanged } from "../../core/records/changes";
import { useRestaurant } from "../../core/session/app-context";
import { describeRpcError, showToast } from "../../core/toast";
import { EmptyState } from "../../core/ui/EmptyState";
import { ErrorState } from "../../core/ui/ErrorState";
import { FilterDisclosure } from "../../core/ui/FilterDisclosure";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import type { ViewMode } from "../../core/ui/view-mode";
import { venueBusinessDate } from "../../core/venue-time";
import { CustomerEditor } from "../customers/CustomerEditor";
import { BirthdayBanner } from "./BirthdayBanner";
import { CustomerCard, CustomerRow } from "./CustomerEntry";
import { readCustomers, useCustomerFigures, useCustomers } from "./queries";
import { customersAsCsv, type Segment, segmentLabels } from "./segments";

type Props = { viewMode: ViewMode; onChangeViewMode: (mode: ViewMode) => void };

const NOBODY = {
  total: 0,
  birthdays_today: 0,
  birthdays_this_month: 0,
  greetable: 0,
  birthday_names: [],
};

export function CustomerList({ viewMode, onChangeViewMode }: Props) {
  const restaurant = useRestaurant();
  const changed = useRecordsChanged();
  const rows = useRowExpansion();
  const [search, setSearch] = useState("");
  const [segment, setSegment] = useState<Segment>("all");
  const [edited, edit] = useState<Partial<Customer>>();
  const [isExporting, setIsExporting] = useState(false);
  const asked = { restaurantId: restaurant.id, segment, search };
  const list = useCustomers(asked);
  const { data: figures = NOBODY } = useCustomerFigures(restaurant.id);
  const customers = list.data?.pages.flat() ?? [];
  const today = venueBusinessDate(restaurant.timezone, restaurant.business_day_start);
  const isEmpty = segment === "all" && !search.trim() && customers.length === 0;
  const add = () => edit({ marketing_opt_in: false });

  async function exportCsv() {
    setIsExporting(true);
    try {
      const text = customersAsCsv(await readCustomers(asked), restaurant.timezone);
      downloadFile(`customers_${segment}.csv`, text, "text/csv");
    } catch (error) {
      showToast(describeRpcError(error), "err");
    }
    setIsExporting(false);
  }

  return (
    <div className="grid grid-cols-1 gap-4">
      <header className="flex items-center gap-3">
        <input
          type="search"
          className="input min-w-0 flex-1"
          aria-label="Search customers"
          placeholder="Search name or phone…"
          value={search}
          onChange={(event) => setSearch(event.target.value)}
        />
        <button type="button" className="btn btn-primary" aria-label="Add customer" onClick={add}>
          <span>
            ＋ Add<span className="max-sm:hidden"> customer</span>
          </span>
        </button>
        <ViewModeToggle
          value={viewMode}
          onChange={onChangeViewMode}
          preferenceKey="marketing-campaigns"
          label="Marketing"
        />
      </header>
      <div className="flex flex-wrap items-center gap-2 max-sm:block">
        <FilterDisclosure
          label="Segments & export"
          activeCount={segment === "all" ? 0 : 1}
          summary={segment === "all" ? `All (${figures.total})` : segment.replaceAll("_", " ")}
          panelClassName="flex flex-wrap gap-2"
        >
          {segmentLabels(figures).map(({ id, label }) => (
            <button
              key={id}
              type="button"
              className={`btn btn-sm ${segment === id ? "btn-primary" : ""}`}
              aria-pressed={segment === id}
              onClick={() => setSegment(id)}
            >
              {label}
            </button>
          ))}
          <button
            type="button"
            className="btn btn-sm"
            disabled={customers.length === 0 || isExporting}
            aria-busy={isExporting}
            onClick={exportCsv}
          >
            ⬇ CSV
          </button>
        </FilterDisclosure>
      </div>
      {figures.birthdays_today > 0 && (
        <BirthdayBanner
          restaurantId={restaurant.id}
          figures={figures}
          onSent={() => changed("guests")}
        />
      )}
      {list.isPending ? (
        <LoadingRows />
      ) : list.error ? (
        <ErrorState error={list.error} onRetry={list.refetch} />
      ) : isEmpty ? (
        <EmptyState
          icon="👤"
          title="No customers yet"
          hint="Add a customer from the POS with just a name and phone, or here. They earn points on every bill."
          action={
            <button type="button" className="btn btn-primary" onClick={add}>
              ＋ Add customer
            </button>
          }
        />
      ) : customers.length === 0 ? (
        <p className="py-8 text-center text-muted">Nobody is like this.</p>
      ) : viewMode === "list" ? (
        <div className="kv-list">
          {customers.map((customer) => (
            <CustomerRow
              key={customer.id}
              customer={customer}
              restaurant={restaurant}
              today={today}
              open={rows.isExpanded(customer.id)}
              onToggle={() => rows.toggleRow(customer.id)}
              onEdit={() => edit(customer)}
            />
          ))}
        </div>
      ) : (
        <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">
          {customers.map((customer) => (
            <CustomerCard
              key={customer.id}
              customer={customer}
              restaurant={restaurant}
              today={today}
              onEdit={() => edit(customer)}
            />
          ))}
        </div>
      )}
      {list.hasNextPage && (
        <button
          type="button"
          className="btn justify-self-center"
          disabled={list.isFetchingNextPage}
          onClick={() => list.fetchNextPage()}
        >
          Show more customers
        </button>
      )}
      <Modal
        open={edited !== undefined}
        onClose={() => edit(undefined)}
        title={edited?.id ? edited.name || "Customer" : "Add customer"}
      >
        {edited && <CustomerEditor initial={edited} onDone={() => edit(undefined)} />}
      </Modal>
    </div>
  );
}
