/*
 * Holds the state of the valet desk and connects its data to the views. Live tickets, zones, bays
 * and tables are loaded for the current restaurant; occupancy, counts and the filtered list are
 * derived from them and handed down with one shared TicketActions object. Status changes pass
 * through moveOn, which holds back "parked" for a car without a place until ParkingPlaceDialog has
 * supplied one. Each dialog is open as long as its own piece of state is set.
 */
import { useMemo, useState } from "react";
import { useApp, useRestaurant } from "../../core/session/app-context";
import { MANAGER_ROLES } from "../../core/session/roles";
import { ErrorState } from "../../core/ui/ErrorState";
import { Icon } from "../../core/ui/Icon";
import { LoadingRows } from "../../core/ui/LoadingRows";
import { Modal } from "../../core/ui/Modal";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { SettingsLink } from "../../core/ui/SettingsLink";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode } from "../../core/ui/view-mode";
import type { ValetStatus } from "../../core/valet/statuses";
import { useNow } from "../../core/venue-time";
import { useServiceWorkflows, valetWorkflowSummary } from "../../core/workflows/journeys";
import { ReceptionFlowBar } from "../../reception";
import { ValetCheckInForm } from "../check-in/ValetCheckInForm";
import { summariseValetOccupancy } from "../occupancy";
import { ValetClaimReceipt } from "../papers/ValetClaimReceipt";
import { VehicleInspectionViewer } from "../papers/VehicleInspectionViewer";
import { useValetRealtime, useValetTables, useValetTickets, type ValetTicket } from "../queries";
import { useValetBays, useValetZones } from "../zones/queries";
import { ValetZonesManager } from "../zones/ValetZonesManager";
import { ActiveView } from "./ActiveView";
import { AllTicketsView } from "./AllTicketsView";
import { type TicketActions, useTicketActions } from "./actions";
import { BaysView, type ParkingPlace } from "./BaysView";
import { BoardFilters } from "./BoardFilters";
import { useDemoFleet } from "./demo-fleet";
import { ParkingPlaceDialog } from "./ParkingPlaceDialog";
import { RetrievalQueue } from "./RetrievalQueue";
import { useRetrievalAlert } from "./retrieval-alert";
import {
  countTickets,
  filterTickets,
  hasPlace,
  isCalled,
  isLate,
  type StatusFilter,
} from "./tickets";
import { VehicleCommandDialog } from "./VehicleCommandDialog";

/**
 * The step of the board's clock, 15 seconds. Values worked out from now, such as waiting times and
 * lateness, can lag by about that much.
 */
const CLOCK_MS = 15_000;
/**
 * The const assertion keeps the values as literals, and Workspace is derived from them. A
 * workspace added here also needs its own branch in the render below, or it falls through to
 * AllTicketsView.
 */
const WORKSPACES = [
  { value: "active", label: "Active" },
  { value: "bays", label: "Bays" },
  { value: "history", label: "All Tickets" },
] as const;
type Workspace = (typeof WORKSPACES)[number]["value"];

/**
 * Opens the check-in form with no place filled in. It has to be an object, since an undefined
 * parkAt means that the form is closed.
 */
const NOWHERE: ParkingPlace = { spot: "", zoneId: null, bayId: null };
/**
 * One shared empty array for data that has not arrived. A fresh [] on each render would count as a
 * changed dependency and make the useMemo calls below run again every time. It must never be
 * written to.
 */
const NOTHING: never[] = [];

/** The valet desk: every car that guests have handed over, and who waits for his. */
export function ValetBoard() {
  const restaurant = useRestaurant();
  const isManager = useApp().hasRole(MANAGER_ROLES);
  const now = useNow(CLOCK_MS);

  const tables = useValetTables(restaurant.id);
  const zones = useValetZones(restaurant.id).data ?? NOTHING;
  // Left undefined while loading, unlike zones, because isKnown must tell "not loaded" from "no
  // bays".
  const bays = useValetBays(restaurant.id).data;
  // A query error replaces the views only while there is no data; if a later refetch fails, the
  // tickets already loaded stay on screen.
  const query = useValetTickets(restaurant.id, { isLive: true });
  const tickets = query.data ?? NOTHING;
  useValetRealtime(restaurant.id);
  // Passes undefined until the tickets have loaded, so "not known yet" stays distinct from a real
  // count of 0.
  useRetrievalAlert(query.data?.filter(isCalled).length);
  // isEmpty needs a loaded ticket list with no rows as well as loaded tables. While the tickets
  // are loading, undefined === 0 is false, so a slow load is not taken for an empty desk.
  useDemoFleet({
    restaurant,
    tables: tables ?? NOTHING,
    bays,
    isEmpty: query.data?.length === 0 && tables !== undefined,
  });

  const [workspace, setWorkspace] = useState<Workspace>("active");
  const [mode, setMode] = useViewMode("valet-vehicles");
  const [search, setSearch] = useState("");
  const [filter, setFilter] = useState<StatusFilter>("all");
  // Only the id is kept and the ticket is looked up on each render, so the open dialog follows
  // fresh data. If the ticket drops out of the live list, the lookup finds nothing and the dialog
  // disappears.
  const [selectedId, setSelectedId] = useState<string>();
  // Undefined keeps the check-in form closed; BaysView can set a place of its own, and the "Park
  // car" button sets NOWHERE.
  const [parkAt, setParkAt] = useState<ParkingPlace>();
  // Holds the ticket itself, as tagOf and photosOf do, so these dialogs keep the copy they were
  // opened with even if the list changes underneath.
  const [placing, setPlacing] = useState<ValetTicket>();
  const [isConfiguring, setIsConfiguring] = useState(false);
  const [tagOf, setTagOf] = useState<ValetTicket>();
  const [photosOf, setPhotosOf] = useState<ValetTicket>();
  const rows = useRowExpansion();

  // Lets a card find its table label by id without searching the list. Until the tables arrive the
  // map is empty and lookups give undefined.
  const tablesMap = useMemo(
    () => new Map(tables?.map(({ id, label }) => [id, label] as const)),
    [tables],
  );
  // Worked out from all live tickets, not from shown, so typing in the search box does not appear
  // to free any bays.
  const occupancy = useMemo(
    () => summariseValetOccupancy(zones, bays ?? NOTHING, tickets),
    [zones, bays, tickets],
  );
  // Depends on now too, so the counts are taken again at each clock step even if no ticket has
  // changed.
  const counts = useMemo(() => countTickets(tickets, now), [tickets, now]);
  const shown = useMemo(() => filterTickets(tickets, filter, search), [tickets, filter, search]);
  // Taken from the full list: a filter or a search must not hide a guest who is waiting from the
  // retrieval queue.
  const called = tickets.filter(isCalled);
  const selected = tickets.find(({ id }) => id === selectedId);
  const workflow = valetWorkflowSummary(useServiceWorkflows(restaurant));
  const reminders = {
    intake: workflow.intakeReminderMinutes,
    retrieval: workflow.retrievalReminderMinutes,
  };

  const places = { zones, bays: bays ?? NOTHING };
  const { moveValetTicket, saveValetTicketDetails, isMoving } = useTicketActions(
    restaurant,
    places,
  );
  // For a car without a place, "parked" changes nothing yet: it opens the place dialog, and its
  // onPark makes the move. Any other change starts at once and is not awaited.
  function moveOn(ticket: ValetTicket, status: ValetStatus) {
    // Whoever fetches the car has to find it.
    if (status === "parked" && !hasPlace(ticket)) setPlacing(ticket);
    else void moveValetTicket(ticket, status);
  }
  // The one set of callbacks that the queue, the active view and the full list share, so a change
  // made from any of them follows the same rules.
  const actions: TicketActions = {
    onSelectTicket: ({ id }) => setSelectedId(id),
    onUpdateStatus: moveOn,
    // The clock and the reminder minutes are bound here, so a view needs only the ticket to ask
    // whether it is late.
    isLate: (ticket) => isLate(ticket, now, reminders),
    onOpenPaperTag: setTagOf,
    onOpenLightbox: setPhotosOf,
    isMoving,
  };
  // The props that ActiveView and AllTicketsView have in common.
  const view = { shown, mode, tablesMap, now, rows, actions };
  // Occupancy falls back to empty arrays while loading, which would read as real zeros. Until both
  // tickets and bays are there, the header shows "…" and the filters get no counts.
  const isKnown = query.data !== undefined && bays !== undefined;
  const { totalOccupied, totalCapacity, totalAvailable } = occupancy;

  return (
    <div data-meaning="car" className="scroll-y h-full space-y-4 p-4 lg:p-6">
      <ReceptionFlowBar />
      {!workflow.enabled && (
        <div
          role="status"
          className="tone-warning flex flex-wrap items-center gap-3 rounded-xl p-3"
        >
          <p className="min-w-0 flex-1 basis-64">
            Valet intake is currently switched off in this restaurant's published workflow. Existing
            vehicles can still be returned.
          </p>
          <SettingsLink className="btn btn-sm" to="/settings/kitchen-service/workflow">
            Workflow settings
          </SettingsLink>
        </div>
      )}

      <header className="grid gap-3">
        <div className="flex flex-wrap items-center gap-3">
          <div className="min-w-0 flex-1">
            <h1 className="kv-section-title">Valet Parking</h1>
            {isKnown ? (
              <p className="text-muted text-sm">
                {totalOccupied}/{totalCapacity} bays <span className="max-sm:hidden">occupied</span>{" "}
                · {totalAvailable} free
              </p>
            ) : (
              <p className="text-muted text-sm">…</p>
            )}
          </div>
          {isManager && (
            <button type="button" className="btn" onClick={() => setIsConfiguring(true)}>
              <Icon name="settings" size={18} /> Zones & bays
            </button>
          )}
          <button
            type="button"
            className="btn btn-primary btn-op max-sm:w-full"
            onClick={() => setParkAt(NOWHERE)}
          >
            <Icon name="plus" size={20} /> Park car
          </button>
        </div>
        <div className="flex flex-wrap items-center gap-3">
          <input
            type="search"
            className="input min-w-0 flex-1 basis-48"
            aria-label="Search valet tickets"
            placeholder="Plate, tag, guest, bay…"
            value={search}
            onChange={(event) => setSearch(event.target.value)}
          />
          <SegmentedButtons
            label="Valet workspace"
            options={WORKSPACES}
            value={workspace}
            onChange={setWorkspace}
          />
          <ViewModeToggle
            value={mode}
            onChange={setMode}
            preferenceKey="valet-vehicles"
            label="Vehicles"
          />
        </div>
        <BoardFilters
          filter={filter}
          onFilter={setFilter}
          counts={isKnown ? counts : undefined}
          occupancy={occupancy}
          onShowBays={() => setWorkspace("bays")}
        />
      </header>

      <RetrievalQueue
        called={called}
        actions={actions}
        className={workspace === "active" ? "max-sm:hidden" : ""}
      />

      {query.isPending ? (
        <LoadingRows />
      ) : query.error && !query.data ? (
        <ErrorState error={query.error} onRetry={query.refetch} />
      ) : workspace === "active" ? (
        <ActiveView
          {...view}
          filter={filter}
          search={search}
          counts={counts}
          onPark={() => setParkAt(NOWHERE)}
        />
      ) : workspace === "bays" ? (
        <BaysView
          occupancy={occupancy}
          tickets={tickets}
          onSelect={actions.onSelectTicket}
          onPark={setParkAt}
          onConfigure={isManager ? () => setIsConfiguring(true) : undefined}
        />
      ) : (
        <AllTicketsView {...view} />
      )}

      {selected && (
        <VehicleCommandDialog
          key={selected.id}
          ticket={selected}
          tables={tables ?? NOTHING}
          bays={occupancy.zones.flatMap(({ activeBays }) => activeBays)}
          onClose={() => setSelectedId(undefined)}
          onUpdateStatus={(status) => moveOn(selected, status)}
          places={places}
          onSave={(write) => saveValetTicketDetails(selected, write)}
          onOpenPaperTag={() => {
            // Closes the ticket dialog so that the claim tag does not open on top of it. The
            // selected constant belongs to this render and still holds the ticket after the id is
            // cleared.
            setSelectedId(undefined);
            setTagOf(selected);
          }}
          isMoving={isMoving(selected)}
        />
      )}
      {placing && (
        <ParkingPlaceDialog
          ticket={placing}
          zones={zones}
          bays={bays ?? NOTHING}
          tickets={tickets}
          onClose={() => setPlacing(undefined)}
          onPark={(place) => {
            // The dialog closes before the move is done. Clearing the state does not affect
            // placing on the next line, which is this render's constant.
            setPlacing(undefined);
            // Goes straight to moveValetTicket with the place. Through moveOn, the ticket would
            // still count as having no place and the dialog would open again.
            void moveValetTicket(placing, "parked", place);
          }}
        />
      )}
      {isConfiguring && (
        <Modal
          open
          wide
          title="Valet Parking Zones & Bay Capacities"
          onClose={() => setIsConfiguring(false)}
        >
          <ValetZonesManager restaurant={restaurant} />
        </Modal>
      )}
      {parkAt && (
        <ValetCheckInForm
          open
          restaurant={restaurant}
          initialSpot={parkAt.spot}
          initialZoneId={parkAt.zoneId}
          initialBayId={parkAt.bayId}
          onClose={() => setParkAt(undefined)}
          onSuccess={(ticket, printPaperTag) => {
            setParkAt(undefined);
            // Asks for the list again so that the new car does not depend on the realtime
            // subscription to appear.
            void query.refetch();
            // Uses the ticket that the form hands over, so the tag need not wait for the refetch.
            if (printPaperTag) setTagOf(ticket);
          }}
        />
      )}
      {tagOf && (
        <ValetClaimReceipt
          open
          ticket={tagOf}
          restaurant={restaurant}
          onClose={() => setTagOf(undefined)}
        />
      )}
      {photosOf && (
        <VehicleInspectionViewer open ticket={photosOf} onClose={() => setPhotosOf(undefined)} />
      )}
    </div>
  );
}
