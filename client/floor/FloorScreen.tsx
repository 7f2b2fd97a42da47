import {
  type ReactNode,
  useCallback,
  useDeferredValue,
  useEffect,
  useMemo,
  useRef,
  useState,
} from "react";
import { useNavigate } from "react-router";
import { changeRow } from "../core/backend/write";
import { useApp, useRestaurant } from "../core/session/app-context";
import { useStableActions } from "../core/stable-actions";
import { showToast } from "../core/toast";
import { ErrorState } from "../core/ui/ErrorState";
import { Icon } from "../core/ui/Icon";
import { LoadingRows } from "../core/ui/LoadingRows";
import { lazyScreen, WhileLoading } from "../core/ui/lazy-screen";
import { useNow } from "../core/venue-time";
import {
  isStepEnabled,
  stepReminderMinutes,
  useServiceWorkflows,
} from "../core/workflows/journeys";
import { elementsOf } from "./layout/floor-objects";
import { floorCanvasBounds } from "./layout/placement";
import { MoveGuestsDialog } from "./moving/MoveGuestsDialog";
import { MoveTableDialog } from "./moving/MoveTableDialog";
import { useMoving } from "./moving/use-moving";
import { useRecentlyCancelled, useStageItems } from "./queries";
import {
  countTables,
  filterTables,
  mapScale,
  type StatusFilter,
  smallestSide,
  type TableView,
  tableGrowth,
  type Zoom,
  zoomedIn,
  zoomedOut,
} from "./room-view";
import { groupRows } from "./rows";
import { SeatTableDialog } from "./seating/SeatTableDialog";
import { useSeating } from "./seating/use-seating";
import { Notice, NoticeBoard } from "./service-queues/NoticeBoard";
import { linesToApprove, linesToServe } from "./service-queues/queues";
import { ServiceQueues } from "./service-queues/ServiceQueues";
import { useFloorWrites } from "./use-floor-writes";
import { useRoom } from "./use-room";
import { FloorToolbar } from "./views/FloorToolbar";
import { LooseOrders } from "./views/LooseOrders";
import {
  type FloorView,
  HappyHourBanner,
  LayoutDock,
  Legend,
  TableFilters,
} from "./views/RoomControls";
import { RoomMap } from "./views/RoomMap";
import { TableCards } from "./views/TableCards";
import { TableList } from "./views/TableList";
import { FloorWaitlistPanel } from "./waiting-list/FloorWaitlistPanel";
import type { WaitingParty } from "./waiting-list/parties";
import { useFloorWaitlist } from "./waiting-list/use-floor-waitlist";

const FloorCadStudio = lazyScreen(() => import("./editing/FloorCadStudio"), "FloorCadStudio");

const NONE: never[] = [];
const isWide = () => window.innerWidth >= 768;

export function FloorScreen() {
  const restaurant = useRestaurant();
  const { can } = useApp();
  const navigate = useNavigate();
  const now = useNow(30_000);
  const steps = useFloorSteps();

  const room = useRoom(restaurant.id);
  const stageItems =
    useStageItems(restaurant, steps.isApprovalOn || steps.isServingOn).data ?? NONE;
  const cancelled = useRecentlyCancelled(restaurant.id).data ?? NONE;
  const waitlist = useFloorWaitlist(restaurant.id);
  const waiting = waitlist.data ?? NONE;

  const writes = useFloorWrites();
  const moving = useMoving(writes);
  const seating = useSeating(restaurant.id, writes);

  const [planId, setPlanId] = useState<string>();
  const [view, setView] = useState<FloorView>("map");
  const [zoom, setZoom] = useState<Zoom>("fit");
  const [width, setWidth] = useState(() => window.innerWidth - 24);
  const [search, setSearch] = useState("");
  const [status, setStatus] = useState<StatusFilter>("all");
  const [isEditing, setIsEditing] = useState(false);
  const [isLegendShown, setIsLegendShown] = useState(false);
  const [isListOpen, setIsListOpen] = useState(
    () => (steps.isArrivalOn || steps.isSeatingOn) && isWide(),
  );
  // On a phone the list steps back while a table is picked, unless it is asked for.
  const [isListInFront, setIsListInFront] = useState(false);
  const [seatingParty, setSeatingParty] = useState<WaitingParty | null>(null);
  const [dialogTableId, setDialogTableId] = useState<string>();

  // Whoever picks a party from a list below the room needs the tables next.
  const roomRef = useRef<HTMLDivElement>(null);
  useEffect(() => {
    if (seatingParty) roomRef.current?.firstElementChild?.scrollIntoView({ block: "nearest" });
  }, [seatingParty]);

  const plan = room.plans.find(({ id }) => id === planId) ?? room.plans[0];
  const elements = useMemo(() => elementsOf(plan), [plan]);
  const floorViews = useMemo(
    () => room.views.filter(({ table }) => table.floor_plan_id === plan?.id),
    [room.views, plan?.id],
  );
  const canvas = useMemo(
    () =>
      floorCanvasBounds(
        floorViews.map(({ table }) => table),
        elements,
      ),
    [floorViews, elements],
  );
  const smallest = useMemo(() => smallestSide(floorViews), [floorViews]);
  const scale = mapScale(zoom, width, canvas.width, smallest);
  const counts = useMemo(() => countTables(room.views), [room.views]);
  // Typing goes first; a large room follows.
  const [wantedStatus, wantedText] = [useDeferredValue(status), useDeferredValue(search)];
  const filtered = useMemo(
    () => filterTables(room.views, wantedStatus, wantedText),
    [room.views, wantedStatus, wantedText],
  );
  const isFiltering = wantedStatus !== "all" || wantedText.trim() !== "";
  const shownOnMap = useMemo(
    () => (isFiltering ? new Set(filtered) : null),
    [isFiltering, filtered],
  );

  const queues = useMemo(() => {
    const sources = { items: stageItems, tables: room.tables };
    const toApprove = steps.isApprovalOn ? linesToApprove(sources) : NONE;
    const toServe = steps.isServingOn ? linesToServe(sources) : NONE;
    const tablesOf = (entries: typeof toApprove) =>
      new Set(entries.flatMap(({ order }) => order.table_id ?? []));
    return {
      toApprove,
      toServe,
      tablesToApprove: tablesOf(toApprove),
      tablesToServe: tablesOf(toServe),
    };
  }, [stageItems, room.tables, steps.isApprovalOn, steps.isServingOn]);

  const openOrder = (orderId: string) => navigate(`/pos/${orderId}`);
  const clean = ({ table }: TableView, success?: string) =>
    writes.write(
      table.id,
      () =>
        changeRow(
          "dining_tables",
          table.id,
          { status: "free", status_since: new Date().toISOString() },
          { refusal: "Your role doesn't mark tables as cleaned" },
        ),
      { stale: ["tables"], success },
    );

  function endSeating() {
    setSeatingParty(null);
    setIsListInFront(false);
  }

  async function seatWaitingParty(party: WaitingParty, table: TableView) {
    if (!(await seating.seatWaitingParty(party, table))) return;
    endSeating();
    if (waiting.every(({ id }) => id === party.id)) setIsListOpen(false);
  }

  function tapTable(tapped: TableView) {
    const { table, orders } = tapped;
    writes.setAlert(null);
    if (moving.isPickingTable) return moving.pick(table.id);
    if (seatingParty) return seatWaitingParty(seatingParty, tapped);
    if (orders.length > 0) return orders[1] ? undefined : openOrder(orders[0]?.id as string);
    if (table.status === "needs_cleaning") return clean(tapped);
    if (can("pos")) setDialogTableId(table.id);
  }

  function toggleWaitingList() {
    if (seatingParty && !isListInFront && !isWide()) {
      setIsListOpen(true);
      setIsListInFront(true);
      return;
    }
    if (isListOpen) setIsListInFront(false);
    setIsListOpen(!isListOpen);
  }

  const stable = useStableActions({
    tap: tapTable,
    openOrder,
    seat: ({ table }: TableView) => setDialogTableId(table.id),
    startMove: moving.start,
    moveAll: (from: TableView) => {
      // A table to move to can be tapped on the map only.
      setView("map");
      moving.startWithAll(from);
    },
    clean: (dirty: TableView) => clean(dirty, `Table ${dirty.table.label} marked cleaned.`),
  });
  const maySeat = can("pos");
  const seesParties = can("guests") || can("pos") || can("valet");
  const tileActions = useMemo(
    () => ({ ...stable, seatAnother: maySeat ? stable.seat : undefined }),
    [stable, maySeat],
  );
  const tableActions = useMemo(
    () => ({ ...stable, seat: maySeat ? stable.seat : undefined }),
    [stable, maySeat],
  );
  const alertRef = useRef<HTMLParagraphElement>(null);
  useEffect(() => {
    // Whoever has scrolled down to a table wouldn't see the line above the room.
    const line = alertRef.current;
    const top = line?.closest(".scroll-y")?.getBoundingClientRect().top ?? 0;
    if (writes.alert && line && line.getBoundingClientRect().top < top)
      showToast(writes.alert, "err");
  }, [writes.alert]);
  const keepWidth = useCallback((measured: number) => setWidth(measured), []);

  const ordersAt = useMemo(
    () =>
      groupRows(
        room.orders.filter(({ table_id }) => table_id),
        ({ table_id }) => table_id as string,
      ),
    [room.orders],
  );
  const endEditing = useCallback(() => {
    setIsEditing(false);
    setView("map");
  }, []);
  if (isEditing && can("floor_edit"))
    return (
      <div className="kv-viewport-locked flex h-full flex-col">
        {writes.alert && (
          <div role="alert" className="tone-danger flex items-center gap-2 px-3 py-1 font-semibold">
            <span className="min-w-0 flex-1">{writes.alert}</span>
            <button
              type="button"
              className="btn btn-sm btn-ghost"
              aria-label="Close"
              onClick={() => writes.setAlert(null)}
            >
              ✕
            </button>
          </div>
        )}
        <WhileLoading value={<LoadingRows rows={1} className="min-h-96" />}>
          <FloorCadStudio
            restaurantId={restaurant.id}
            currency={restaurant.currency}
            locale={restaurant.locale}
            now={now}
            plans={room.plans}
            plan={plan}
            tables={room.tables}
            ordersAt={ordersAt}
            onSelectPlan={setPlanId}
            onError={writes.setAlert}
            onDone={endEditing}
          />
        </WhileLoading>
      </div>
    );

  const dialogView = room.viewOf(dialogTableId);
  const moveSource = room.viewOf(moving.move?.source);
  const moveTarget = room.viewOf(moving.move?.target);
  const isEmpty = floorViews.length + elements.length === 0;
  const { tableList } = room;

  return (
    <div className="scroll-y relative flex h-full flex-col gap-2 p-3 sm:gap-3 lg:p-4">
      <FloorToolbar
        waitingList={{
          isShown: seesParties && (steps.isArrivalOn || steps.isSeatingOn || waiting.length > 0),
          isOpen: isListOpen,
          count: waiting.length,
          onToggle: toggleWaitingList,
        }}
        bookingCount={room.bookings.length}
        isArrivalOn={steps.isArrivalOn}
        isValetOn={steps.isValetOn}
        isBusy={writes.busy === "takeaway"}
        onNewTakeaway={seating.openTakeaway}
      />
      <NoticeBoard>
        {writes.alert && (
          <Notice
            tone="tone-danger"
            icon={<Icon name="error" />}
            className="sticky top-0 z-10 col-span-full"
          >
            <p ref={alertRef} role="alert" className="line-clamp-2 font-semibold leading-tight">
              {writes.alert}
            </p>
          </Notice>
        )}
        {moving.isPickingTable && moveSource && (
          <Banner icon="🔄" tone="tone-loyalty-solid" cancel="Cancel Move" onCancel={moving.cancel}>
            Moving Table {moveSource.table.label} ({moving.move?.guests} guests) ➔ Tap an available
            destination table on the floor plan
          </Banner>
        )}
        {seatingParty && (
          <Banner
            icon="🪑"
            tone="tone-active-solid max-md:hidden"
            cancel="Cancel Seating"
            onCancel={endSeating}
          >
            Seating {seatingParty.guest_name} ({seatingParty.party_size} guests) ➔ Tap an available
            table on the floor plan
          </Banner>
        )}
        <ServiceQueues
          toApprove={queues.toApprove}
          toServe={queues.toServe}
          calls={room.calls}
          tables={room.tables}
          now={now}
          reminders={steps.reminders}
          writes={writes}
        />
        {room.happyHour && <HappyHourBanner happyHour={room.happyHour} />}
      </NoticeBoard>
      <Legend isShownOnPhones={isLegendShown} isServingOn={steps.isServingOn} />
      <div className="flex shrink-0 flex-wrap items-center gap-2 max-sm:empty:hidden">
        <LayoutDock
          plans={room.plans}
          plan={plan}
          onPlan={setPlanId}
          view={view}
          onView={setView}
          zoom={
            view === "map" && !isEmpty
              ? {
                  percent: Math.round(scale * 100),
                  isFitting: zoom === "fit",
                  onFit: () => setZoom("fit"),
                  onFull: () => setZoom(1),
                  onOut: () => setZoom(zoomedOut(scale)),
                  onIn: () => setZoom(zoomedIn(scale)),
                }
              : undefined
          }
          isLegendShown={isLegendShown}
          onToggleLegend={() => setIsLegendShown(!isLegendShown)}
          isFiltering={isFiltering}
          onEdit={can("floor_edit") ? () => setIsEditing(true) : undefined}
        >
          <TableFilters
            search={search}
            onSearch={setSearch}
            status={status}
            onStatus={setStatus}
            counts={counts}
          />
        </LayoutDock>
      </div>

      {tableList.isPending && <LoadingRows rows={1} className="min-h-96" />}
      {tableList.isError && !tableList.data && (
        <ErrorState error={tableList.error} onRetry={tableList.refetch} />
      )}
      {tableList.data && view === "map" && (
        <div className="@container shrink-0 max-sm:-mx-3">
          <div
            ref={roomRef}
            className="flex flex-col gap-3 *:max-md:scroll-mb-24 max-md:flex-col-reverse @min-[50rem]:flex-row @min-[50rem]:items-start"
          >
            <RoomMap
              views={floorViews}
              elements={elements}
              size={canvas}
              scale={scale}
              tableGrowth={tableGrowth(scale, smallest)}
              shown={shownOnMap}
              moveSource={moving.isPickingTable ? moving.move?.source : undefined}
              isSeating={seatingParty !== null}
              busy={writes.busy}
              now={now}
              venue={restaurant}
              actions={tileActions}
              onWidth={keepWidth}
              emptyText={
                isEmpty &&
                `No tables or floor elements on this floor plan yet.${can("floor_edit") ? " Use “Edit layout” to add some." : ""}`
              }
            />
            {isListOpen && seesParties && (
              <div className="shrink-0 @min-[50rem]:sticky @min-[50rem]:top-0 @min-[50rem]:w-88">
                <FloorWaitlistPanel
                  restaurantId={restaurant.id}
                  restaurantName={restaurant.name}
                  guests={waiting}
                  isLoading={waitlist.isPending}
                  seatingGuest={seatingParty}
                  backgrounded={seatingParty !== null}
                  hideOnMobile={seatingParty !== null && !isListInFront}
                  onStartSeating={(party) => {
                    setSeatingParty(party);
                    setIsListInFront(false);
                    showToast(
                      `Tap an available table on the floor plan to seat ${party.guest_name} (${party.party_size} guests)`,
                    );
                  }}
                  onCancelSeating={endSeating}
                  onClose={() => {
                    setIsListOpen(false);
                    setIsListInFront(false);
                  }}
                />
              </div>
            )}
          </div>
        </div>
      )}
      {tableList.data && view === "cards" && (
        <TableCards
          views={filtered}
          toApprove={queues.tablesToApprove}
          toServe={queues.tablesToServe}
          now={now}
          actions={tableActions}
        />
      )}
      {tableList.data && view === "list" && (
        <TableList views={filtered} now={now} actions={tableActions} />
      )}
      <LooseOrders
        orders={room.looseOrders}
        cancelled={cancelled.slice(0, 8)}
        tables={room.tables}
        now={now}
        onOpen={openOrder}
      />

      {seatingParty && !isListInFront && (
        <div className="kv-action-bar tone-active-solid fixed inset-x-3 bottom-20 z-40 flex items-center gap-2 rounded-2xl p-3 shadow-xl md:hidden">
          <strong className="min-w-0 flex-1">
            Seating {seatingParty.guest_name} ({seatingParty.party_size}p) · Tap a free table
          </strong>
          <button type="button" className="btn btn-sm" onClick={toggleWaitingList}>
            List
          </button>
          <button type="button" className="btn btn-sm" onClick={endSeating}>
            Cancel
          </button>
        </div>
      )}

      <SeatTableDialog
        table={dialogView?.table}
        open={dialogView !== undefined}
        existingGuestsCount={room.guestsAt(dialogTableId)}
        existingOrders={dialogView?.orders}
        onClose={() => setDialogTableId(undefined)}
        onConfirm={(...party) => {
          setDialogTableId(undefined);
          if (dialogView) seating.seatWalkIn(dialogView, ...party);
        }}
      />
      {seating.takenTableDialog}
      <MoveGuestsDialog
        table={moveSource?.table}
        order={moveSource?.orders[0]}
        open={moving.move?.isChoosingGuests ?? false}
        onClose={() => moving.move?.isChoosingGuests && moving.cancel()}
        onProceedToTarget={moving.proceed}
      />
      <MoveTableDialog
        open={moveTarget !== undefined}
        sourceTable={moveSource?.table}
        targetTable={moveTarget?.table}
        movingGuests={moving.move?.guests ?? 0}
        targetExistingGuests={room.guestsAt(moving.move?.target)}
        onClose={moving.unpick}
        onConfirm={(seated, extraGuests) =>
          moving.confirm(moveTarget?.table.label ?? "", seated, extraGuests)
        }
      />
    </div>
  );
}

/** Which steps of a dine-in visit this restaurant uses. */
function useFloorSteps() {
  const workflows = useServiceWorkflows(useRestaurant());
  return useMemo(() => {
    const isOn = (step: string) => isStepEnabled(workflows, "dine_in", step);
    return {
      isArrivalOn: isOn("arrival"),
      isSeatingOn: isOn("seating"),
      isValetOn: isOn("valet"),
      isApprovalOn: isOn("order_review"),
      isServingOn: isOn("serving"),
      reminders: {
        approve: stepReminderMinutes(workflows, "dine_in", "order_review") ?? 3,
        serve: stepReminderMinutes(workflows, "dine_in", "serving") ?? 5,
      },
    };
  }, [workflows]);
}

type BannerProps = {
  icon: string;
  tone: string;
  cancel: string;
  onCancel: () => void;
  children: ReactNode;
};

function Banner({ icon, tone, cancel, onCancel, children }: BannerProps) {
  return (
    <Notice
      tone={tone}
      icon={icon}
      className="col-span-full max-sm:row-span-2"
      actions={
        <button type="button" className="btn btn-sm" onClick={onCancel}>
          {cancel}
        </button>
      }
    >
      <strong className="line-clamp-2 leading-tight max-sm:line-clamp-4">{children}</strong>
    </Notice>
  );
}
