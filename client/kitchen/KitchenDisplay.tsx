/*
 * Runs the kitchen screen: it loads the records, picks the station and view, and passes the
 * results to the header, alerts, ticket lists, dock and dialogs. Loaded lines go through
 * useBumping first, and what it returns is formed into tickets, timed against the clock, filtered
 * by view and grouped by urgency. Children reach the actions and settings through the board
 * context, whose value is kept stable so that a clock tick alone does not change it. View, open
 * dialogs and acknowledged alerts are local state and start afresh when the screen is mounted
 * again.
 */
import { type ComponentType, useMemo, useState } from "react";
import { isOnlineOrder } from "../core/orders/order-channels";
import { usePrinters } from "../core/records/stations";
import { type Restaurant, useApp, useRestaurant } from "../core/session/app-context";
import { normalizeKitchenFlow } from "../core/session/settings-sections";
import { useStableActions } from "../core/stable-actions";
import { useCollapsibleGroups } from "../core/ui/collapsible-groups";
import { ErrorState } from "../core/ui/ErrorState";
import { Icon } from "../core/ui/Icon";
import { LoadingRows } from "../core/ui/LoadingRows";
import { useRowExpansion } from "../core/ui/row-expansion";
import { useViewMode } from "../core/ui/view-mode";
import { useNow } from "../core/venue-time";
import { useServiceWorkflows } from "../core/workflows/journeys";
import { type KitchenBoard, KitchenBoardContext } from "./board";
import { isServedShownForDineIn } from "./bump-actions";
import { CancelledAlert } from "./CancelledAlert";
import { CancelledOrders } from "./CancelledOrders";
import { CompletedTickets } from "./CompletedTickets";
import { DeliveryDock } from "./DeliveryDock";
import { KitchenChit } from "./KitchenChit";
import { KitchenHeader, type KitchenView } from "./KitchenHeader";
import { onlineOrderOfTicket } from "./online-order";
import { AggregatorOrderDetail } from "./online-orders/AggregatorOrderDetail";
import {
  useActiveLines,
  useCancelledOrders,
  useCompletedLines,
  useDisplayedStations,
  useOwnStations,
  useVoidedLines,
} from "./queries";
import { StationBanner } from "./StationBanner";
import { StationOverview } from "./StationOverview";
import { ALL_STATIONS, findStation } from "./stations";
import { NothingHere, TicketCards, TicketList } from "./TicketBoard";
import {
  cancelledAtStation,
  completedTickets,
  cookedElsewhere,
  formTickets,
  isAtStation,
  isOpenLine,
  isReady,
  type KitchenLine,
  keepUnchanged,
  type Ticket,
  type TimedTicket,
  ticketsOfView,
  timeTicket,
  urgencySections,
} from "./tickets";
import { useBumping } from "./use-bumping";
import { useKitchenSound } from "./use-kitchen-sound";
import { useOpenedStation } from "./use-opened-station";
import { VoidedAlert } from "./VoidedAlert";

/**
 * Shared empty lists keep one identity while records are loading. A fresh [] per render would look
 * like a change to whatever compares by reference, such as the board memo that depends on
 * ownCodes.
 */
const NO_LINES: KitchenLine[] = [];
const NO_CODES: string[] = [];

/** While the records are still on their way nobody knows how many there are. */
const withCount = (name: string, count: number | undefined) =>
  count === undefined ? name : `${name} (${count})`;

type Props = {
  /** Where the kitchen says which dishes have run out: the till's own dialog. */
  AvailabilityManager: ComponentType<{
    open: boolean;
    restaurant: Restaurant;
    onClose: () => void;
  }>;
};

/**
 * Permissions shape the screen in two places: "reports" opens the overview, and
 * "dish_availability" or "menu" gives the header its way to the sold-out dialog.
 */
export function KitchenDisplay({ AvailabilityManager }: Props) {
  const restaurant = useRestaurant();
  const { role, can } = useApp();
  // Memoised because flow feeds both the board value and the ticket timing; a new object per
  // render would rebuild both.
  const flow = useMemo(() => normalizeKitchenFlow(restaurant.settings), [restaurant.settings]);
  const workflows = useServiceWorkflows(restaurant);
  const showsServed = isServedShownForDineIn(flow, workflows);
  // Each new value re-times the tickets, which is how ages and urgencies move on without new
  // records.
  const now = useNow(15_000);

  const stations = useDisplayedStations(restaurant.id);
  const own = useOwnStations(restaurant.id);
  const ownCodes = own.data ?? NO_CODES;
  // Someone with stations of their own does not get the overview. This is checked for the tab and
  // again for the content, so a view left on "overview" shows nothing there either.
  const isLocked = ownCodes.length > 0;
  const { station, selectStation } = useOpenedStation({ role, stations, ownCodes });
  const [chosenView, setView] = useState<KitchenView>("active");
  const [layout, setLayout] = useViewMode("kds-tickets");
  const [isDockOpen, setIsDockOpen] = useState(false);
  const [isMarkingSoldOut, setIsMarkingSoldOut] = useState(false);
  // Null means closed. The lines are set through openChit on the board, so a component below can
  // open the chit without a callback of its own.
  const [chitLines, setChitLines] = useState<KitchenLine[] | null>(null);
  const [detail, setDetail] = useState<Ticket | null>(null);
  // Holds ids of cancelled orders and of voided lines together, since both alerts report through
  // the same acknowledge function.
  const [acknowledged, setAcknowledged] = useState<ReadonlySet<string>>(new Set());
  const rows = useRowExpansion();

  const printers = usePrinters(restaurant.id);
  // A failed first load shows ErrorState in place of the tickets. A failed refetch leaves the
  // loaded lines standing and raises the banner above them.
  const active = useActiveLines(restaurant.id);
  const served = useCompletedLines(restaurant.id).data;
  const cancelledOrders = useCancelledOrders(restaurant.id).data;
  // Undefined records count as an empty list here, while the tab label looks at cancelledOrders
  // itself and so leaves out the number until they have arrived.
  const cancelled = cancelledAtStation(cancelledOrders ?? [], station);
  const voided = useVoidedLines(restaurant.id).data ?? [];
  // The lists it returns, not the loaded ones, feed the tickets, counts and overview below.
  // keptCount above zero raises the connection banner even when loading works.
  const { error, keptCount, ...bumping } = useBumping({
    restaurantId: restaurant.id,
    active: active.data ?? NO_LINES,
    completed: served ?? NO_LINES,
  });
  const { active: lines, completed: completedLines } = bumping;
  // Before it is known whose screen this is, it would show another station's dishes for a moment.
  const isLoading = active.isLoading || own.isLoading;
  // In full screen nothing else would tell, and a board that stands still looks like a quiet evening.
  const isCutOff = keptCount > 0 || active.isRefetchError || (active.isPaused && !active.isPending);

  const tickets = useTimedTickets(lines, station, now, flow);
  // Gets the lines as loaded, undefined until then, beside the tickets built from what useBumping
  // returned.
  const sound = useKitchenSound({
    isAllowed: flow.sound_alerts,
    lines: active.data,
    tickets,
    station,
  });

  // The tab numbers count dishes, not tickets: with 7 lines at the station and 5 of them open, the
  // tabs read 5 active and 2 ready. The completed tab counts tickets instead.
  const atStation = lines.filter((line) => isAtStation(line, station));
  const openCount = atStation.filter(isOpenLine).length;
  const readyCount = atStation.length - openCount;
  // Without a served step the ready list goes away with its last line.
  const view = chosenView === "ready" && !showsServed && readyCount === 0 ? "active" : chosenView;
  // Setting state during render makes React start over before it draws the children. It cannot
  // loop: the next pass has "active" as the chosen view, so both values agree.
  if (view !== chosenView) setView(view);

  const completed = completedTickets(completedLines, station);
  const shown = ticketsOfView(tickets, view);
  const isWorking = view === "active" || view === "ready";
  // In a working view the dock follows the view, so under "Ready" it lists ready online orders. In
  // the other views the dock is hidden and the header counts the online orders among all the
  // station's tickets.
  const online = (isWorking ? shown : tickets).filter(({ order }) => isOnlineOrder(order));
  const sections = urgencySections(shown, flow);
  const groups = useCollapsibleGroups(sections.map(({ id }) => id));
  // Filtering by acknowledged ids affects the alert alone; the cancelled tab goes on listing these
  // orders.
  const unseenCancelled = cancelled.filter(({ id }) => !acknowledged.has(id));
  // Voided lines arrive for the whole restaurant and are narrowed to the station here, whereas
  // cancelled orders were narrowed above.
  const unseenVoided = voided.filter(
    (line) => isAtStation(line, station) && !acknowledged.has(line.id),
  );
  // A new Set is needed, because React would take the same one, changed in place, for no change.
  const acknowledge = (ids: string[]) => setAcknowledged(new Set([...acknowledged, ...ids]));
  // Undefined for all stations, which hides the station banner and lets the empty message count no
  // dishes elsewhere from the selected station's side.
  const selectedStation = station === ALL_STATIONS ? undefined : findStation(stations, station);

  const actions = useStableActions({
    bumpTicket: bumping.bumpTicket,
    setLineStatus: bumping.setLineStatus,
    openChit: setChitLines,
    toggleRow: rows.toggleRow,
  });
  // The clock is left out on purpose of the value: with now in it, each tick would re-render
  // whatever reads the context. This relies on actions keeping its identity between renders.
  const board = useMemo<KitchenBoard>(
    () => ({ restaurant, flow, workflows, stations, station, ownCodes, ...actions }),
    [restaurant, flow, workflows, stations, station, ownCodes, actions],
  );

  // A label gets its number once the records are there, so an empty kitchen reads "Active (0)" and
  // a loading one "Active". The empty message likewise waits for loading to end. The order detail
  // gets no status action while this station's part is ready and others still cook, the same rule
  // by which the dock withholds its handover button.
  return (
    <KitchenBoardContext value={board}>
      {/* A dish is read from two metres away: 32 px on a monitor of 1080 lines. */}
      <div
        data-meaning="tickets"
        data-restless
        className="kv-monitor flex h-full min-h-0 flex-col gap-1.5 p-1.5 [--dish:clamp(1.25rem,0.6rem+1.17vw,2rem)]"
      >
        <h1 className="sr-only">Kitchen display</h1>
        <KitchenHeader
          lines={lines}
          onSelectStation={selectStation}
          views={[
            { id: "active", label: withCount("Active", active.data && openCount) },
            ...(showsServed || readyCount > 0
              ? [{ id: "ready" as const, label: withCount("Ready", active.data && readyCount) }]
              : []),
            { id: "completed", label: withCount("Completed", served && completed.length) },
            {
              id: "cancelled",
              label: withCount("✕ Cancelled", cancelledOrders && cancelled.length),
              isAlarming: cancelled.length > 0,
            },
            ...(can("reports") && !isLocked
              ? [{ id: "overview" as const, label: "Overview" }]
              : []),
          ]}
          view={view}
          onSelectView={setView}
          layout={layout}
          onSelectLayout={setLayout}
          onlineCount={online.length}
          isDockOpen={isDockOpen}
          onToggleDock={() => setIsDockOpen(!isDockOpen)}
          onOpenAvailability={
            can("dish_availability") || can("menu") ? () => setIsMarkingSoldOut(true) : undefined
          }
          sound={sound}
        />
        {isMarkingSoldOut && (
          <AvailabilityManager
            open
            restaurant={restaurant}
            onClose={() => setIsMarkingSoldOut(false)}
          />
        )}
        {selectedStation && view !== "overview" && (
          <StationBanner station={selectedStation} printers={printers} />
        )}
        {(error || isCutOff) && (
          <p
            role="alert"
            className="tone-danger flex items-center gap-2 rounded-xl p-3 font-bold text-lg"
          >
            <Icon name="error" />
            <span>
              {error || "No connection. New orders don't show here until it is back."}{" "}
              {keptCount > 0 && "What you tap is kept and sent then."}
            </span>
          </p>
        )}
        <div className="@container relative flex min-h-0 flex-1 gap-3">
          <div className="scroll-y @container grid min-w-0 flex-1 grid-cols-1 content-start gap-1.5">
            {view === "active" && unseenCancelled.length + unseenVoided.length > 0 && (
              // However much is off, what is to be cooked keeps its room.
              <div className="flex @2xl:max-h-[40dvh] max-h-[34dvh] flex-col gap-1.5">
                {unseenCancelled.length > 0 && (
                  <CancelledAlert orders={unseenCancelled} onAcknowledge={acknowledge} />
                )}
                {unseenVoided.length > 0 && (
                  <VoidedAlert lines={unseenVoided} onAcknowledge={acknowledge} />
                )}
              </div>
            )}
            {isWorking && isLoading && <LoadingRows />}
            {isWorking && active.isLoadingError && (
              // An empty kitchen and an unreachable one must not look alike.
              <ErrorState error={active.error} onRetry={() => active.refetch()} />
            )}
            {isWorking && !isLoading && active.data && shown.length === 0 && (
              <NothingHere
                view={view}
                station={selectedStation?.name}
                elsewhere={selectedStation ? 0 : lines.length}
                onShowAll={() => selectStation(ALL_STATIONS)}
              />
            )}
            {isWorking && layout === "list" && (
              <TicketList
                sections={sections}
                groups={groups}
                isExpanded={rows.isExpanded}
                onToggle={actions.toggleRow}
              />
            )}
            {isWorking && layout === "cards" && <TicketCards tickets={shown} />}
            {view === "completed" && (
              <CompletedTickets
                tickets={completed}
                layout={layout}
                isExpanded={rows.isExpanded}
                onToggle={actions.toggleRow}
              />
            )}
            {view === "cancelled" && <CancelledOrders orders={cancelled} />}
            {view === "overview" && can("reports") && !isLocked && (
              <StationOverview
                lines={lines}
                now={now}
                completed={completedLines}
                printers={printers}
                onOpenStation={(code) => {
                  // The view changes along with the station, since the overview would otherwise
                  // stay in front of the tickets just asked for.
                  selectStation(code);
                  setView("active");
                }}
              />
            )}
          </div>
          {isWorking && isDockOpen && (
            <DeliveryDock
              tickets={online}
              lines={lines}
              onClose={() => setIsDockOpen(false)}
              onShowDetails={setDetail}
              onHandOver={(orderId) => bumping.handOverOnlineOrder(orderId)}
            />
          )}
        </div>
        {chitLines && (
          <KitchenChit
            items={chitLines}
            restaurantName={restaurant.name}
            timeZone={restaurant.timezone}
            stations={stations}
            onClose={() => setChitLines(null)}
          />
        )}
        {detail && (
          <AggregatorOrderDetail
            order={onlineOrderOfTicket(detail)}
            restaurant={restaurant}
            onClose={() => setDetail(null)}
            onUpdateStatus={
              isReady(detail) && cookedElsewhere(lines, detail.orderId, station).length > 0
                ? undefined
                : async (status, riderStatus) => {
                    // What others cook is theirs to call ready.
                    if (status === "ready") await bumping.bumpTicket(detail, "ready");
                    else
                      await bumping.updateOnlineOrderFromDetail(
                        detail.orderId,
                        status,
                        riderStatus,
                      );
                    // Reached after the update has been awaited, so the detail stays open if it
                    // throws.
                    setDetail(null);
                  }
            }
          />
        )}
      </div>
    </KitchenBoardContext>
  );
}

/**
 * Builds the tickets of one station from the lines and adds age and urgency. The result keeps its
 * identity until lines, station, clock or flow change.
 */
function useTimedTickets(
  lines: readonly KitchenLine[],
  station: string,
  now: number,
  flow: KitchenBoard["flow"],
): TimedTicket[] {
  // State is used here as a holder that lives as long as the component. Its content is replaced by
  // assignment and setState is not called, so writing to it causes no render.
  const [memory] = useState<{ tickets: TimedTicket[] }>({ tickets: [] });
  return useMemo(() => {
    const timed = formTickets(lines, station).map((ticket) => timeTicket(ticket, now, flow));
    // The previous result goes in beside the new one, so tickets can be compared with their
    // earlier selves. It must be stored again after each pass, or the next comparison would be
    // against an outdated list.
    memory.tickets = keepUnchanged(memory.tickets, timed);
    return memory.tickets;
  }, [lines, station, now, flow, memory]);
}
