/*
 * The customer screen of marketing: search, segments, birthday banner, list, CSV export and the
 * editor in a modal. Search text and segment live here and form one request object, which drives
 * both the paged list and the export, so the file follows the filters on screen. The figures come
 * from a separate query and feed the segment labels and the banner. Rows and cards open the editor
 * by putting a customer into state, and clearing that state closes it.
 */
import { useState } from "react";
import { withCount } from "../../core/counted";
import { downloadFile } from "../../core/device/download-file";
import type { Customer } from "../../core/guests/directory";
import { useRecordsChanged } from "../../core/records/changes";
import { useRestaurant } from "../../core/session/app-context";
import { describeRpcError, showToast } from "../../core/toast";
import { EmptyState } from "../../core/ui/EmptyState";
import { FilterDisclosure } from "../../core/ui/FilterDisclosure";
import { ListTools } from "../../core/ui/ListTools";
import { Modal } from "../../core/ui/Modal";
import { RecordList } from "../../core/ui/RecordList";
import { useRowExpansion } from "../../core/ui/row-expansion";
import type { ViewMode } from "../../core/ui/view-mode";
import { venueBusinessDate } from "../../core/venue-time";
import { HqPolicyBanner } from "../../franchise";
import { CustomerEditor } from "../customers/CustomerEditor";
import { BirthdayBanner } from "./BirthdayBanner";
import { CustomerCard, CustomerRow } from "./CustomerEntry";
import { readCustomers, useCustomerFigures, useCustomers } from "./queries";
import { customersAsCsv, type Segment, segmentLabels } from "./segments";

type Props = { viewMode: ViewMode; onChangeViewMode: (mode: ViewMode) => void };

/**
 * Stands in until the figures arrive, so the banner stays hidden meanwhile. The segment labels get
 * the unfilled value instead, so that a count still loading isn't shown as 0.
 */
const NOBODY = {
  total: 0,
  birthdays_today: 0,
  birthdays_this_month: 0,
  greetable: 0,
  birthday_names: [],
};

/**
 * The view mode belongs to the parent, while search, segment, expanded rows and the open editor
 * are kept here.
 */
export function CustomerList({ viewMode, onChangeViewMode }: Props) {
  const restaurant = useRestaurant();
  const changed = useRecordsChanged();
  const rows = useRowExpansion();
  const [search, setSearch] = useState("");
  const [segment, setSegment] = useState<Segment>("all");
  // Three states in one value: undefined keeps the modal closed, an object without an id adds a
  // guest, and one with an id edits that guest. The id is also the editor's key, so going from a
  // new guest to one already on file mounts a fresh form with that guest's values.
  const [edited, edit] = useState<Partial<Customer>>();
  const [isExporting, setIsExporting] = useState(false);
  // Shared by the list and the export; a filter added to one thereby reaches the other.
  const asked = { restaurantId: restaurant.id, segment, search };
  const list = useCustomers(asked);
  // Counted for the whole restaurant: neither the search nor the segment is passed along.
  const { data: known } = useCustomerFigures(restaurant.id);
  const figures = known ?? NOBODY;
  // The pages loaded so far in one array, empty before the first answer. The export doesn't use it
  // beyond checking that there is someone to export.
  const customers = list.data?.pages.flat() ?? [];
  // The venue's business day, which depends on its time zone and on when its day starts, so it can
  // differ from the calendar date.
  const today = venueBusinessDate(restaurant.timezone, restaurant.business_day_start);
  // New guests start without marketing consent; it has to be ticked in the editor.
  const add = () => edit({ marketing_opt_in: false });

  // Reads the matching customers anew instead of using the pages on screen. With 100 loaded out of
  // 350, the file still gets all 350.
  async function exportCsv() {
    setIsExporting(true);
    try {
      // The time zone matters for the last visit column, which holds the venue's date and not the
      // UTC one.
      const text = customersAsCsv(await readCustomers(asked), restaurant.timezone);
      // The segment goes into the file name, as in customers_lapsed.csv; the search text does not.
      downloadFile(`customers_${segment}.csv`, text, "text/csv");
    } catch (error) {
      showToast(describeRpcError(error), "err");
    }
    // Reached after success and failure alike, since the catch doesn't rethrow. Otherwise a failed
    // export would leave the button disabled.
    setIsExporting(false);
  }

  // The banner and its onSent need at least one birthday today. A search of blanks doesn't count
  // as a filter, so an empty list then shows the invitation to add a customer and not "Nobody is
  // like this."
  return (
    <div className="grid grid-cols-1 gap-4">
      <ListTools
        label="Search customers"
        placeholder="Search name or phone…"
        search={search}
        onSearch={setSearch}
        view={{
          mode: viewMode,
          onChange: onChangeViewMode,
          key: "marketing-campaigns",
          label: "Marketing",
        }}
      >
        <button type="button" className="btn btn-primary" aria-label="Add customer" onClick={add}>
          <span className="sm:hidden">＋ Add</span>
          <span className="max-sm:hidden">＋ Add customer</span>
        </button>
      </ListTools>
      <div className="flex flex-wrap items-center gap-2 max-sm:block">
        <FilterDisclosure
          label="Segments & export"
          activeCount={segment === "all" ? 0 : 1}
          summary={
            segment === "all" ? withCount("All", known?.total) : segment.replaceAll("_", " ")
          }
          panelClassName="flex flex-wrap gap-2"
        >
          {segmentLabels(known).map(({ id, label }) => (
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
      <HqPolicyBanner policyKey="marketing.campaigns" />
      {figures.birthdays_today > 0 && (
        <BirthdayBanner
          restaurantId={restaurant.id}
          figures={figures}
          onSent={() => changed("customers")}
        />
      )}
      <RecordList
        query={list}
        items={customers}
        isFiltered={segment !== "all" || search.trim() !== ""}
        nothingFound="Nobody is like this."
        empty={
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
        }
        viewMode={viewMode}
        row={(customer) => (
          <CustomerRow
            customer={customer}
            restaurant={restaurant}
            today={today}
            open={rows.isExpanded(customer.id)}
            onToggle={() => rows.toggleRow(customer.id)}
            onEdit={() => edit(customer)}
          />
        )}
        card={(customer) => (
          <CustomerCard
            customer={customer}
            restaurant={restaurant}
            today={today}
            onEdit={() => edit(customer)}
          />
        )}
      />
      <Modal
        open={edited !== undefined}
        onClose={() => edit(undefined)}
        title={edited?.id ? edited.name || "Customer" : "Add customer"}
      >
        {edited && (
          <CustomerEditor
            key={edited.id}
            initial={edited}
            // Whoever is on file already opens, instead of a second one.
            onDone={(saved, isKnown) => edit(isKnown ? saved : undefined)}
          />
        )}
      </Modal>
    </div>
  );
}
