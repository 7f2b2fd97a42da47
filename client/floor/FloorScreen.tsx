import { ErrorState } from "../core/ui/ErrorState";
import { LoadingRows } from "../core/ui/LoadingRows";
import { StaffAd } from "../markets";
import { EditLayout } from "./editing/EditLayout";
import { MoveDialogs } from "./moving/MoveDialogs";
import { SeatingDialogs } from "./seating/SeatingDialogs";
import { FloorNotices } from "./service-queues/FloorNotices";
import { useFloor } from "./use-floor";
import { FloorToolbar } from "./views/FloorToolbar";
import { LooseOrders } from "./views/LooseOrders";
import { LayoutDock, Legend, TableFilters } from "./views/RoomControls";
import { RoomMap } from "./views/RoomMap";
import { TableCards } from "./views/TableCards";
import { TableList } from "./views/TableList";
import { SeatingBar } from "./waiting-list/SeatingBar";
import { WaitingListBesideMap } from "./waiting-list/WaitingListBesideMap";

/**
 * To add a capability, give it a folder beside this one, with parts that take `floor` (./use-floor.ts) and read whatever
 * else they need with hooks of their own. Each part has its place, where it takes one line:
 * - its button in `FloorToolbar`;
 * - what it asks of staff in `FloorNotices`, as a `Notice`;
 * - a list to work with while one sees the room: beside `RoomMap`, below;
 * - what it knows of a table in `TableView` (./room-view.ts), which `useRoom` fills: map, cards and list show it;
 * - a party that looks for a table: a `TablePick`, as `useWaitingList` has one, which `useFloor` hands the taps to.
 * `waiting-list` has nearly all of them.
 */
export function FloorScreen() {
  const floor = useFloor();
  const { tableList } = floor.room;
  if (floor.isEditing) return <EditLayout floor={floor} />;
  return (
    <div
      className="scroll-y relative flex h-full flex-col gap-2 p-3 sm:gap-3 lg:p-4 lying:gap-1.5 lying:p-2"
      data-meaning="table"
    >
      <FloorToolbar floor={floor} />
      <FloorNotices floor={floor} />
      <div className="flex shrink-0 flex-wrap items-center gap-2 lying:gap-y-1.5">
        <Legend floor={floor} />
        <LayoutDock floor={floor}>
          <TableFilters filter={floor.filter} isLoaded={floor.room.isLoaded} />
        </LayoutDock>
      </div>

      {tableList.isPending && <LoadingRows rows={1} className="min-h-96" />}
      {tableList.isError && !tableList.data && (
        <ErrorState error={tableList.error} onRetry={tableList.refetch} />
      )}
      {tableList.data && floor.view === "map" && (
        <div className="@container shrink-0 max-sm:-mx-3">
          <div className="flex flex-col gap-3 *:max-md:scroll-mb-24 max-md:flex-col-reverse @min-[50rem]:flex-row @min-[50rem]:items-start">
            <RoomMap floor={floor} />
            <WaitingListBesideMap floor={floor} />
          </div>
        </div>
      )}
      {tableList.data && floor.view === "cards" && <TableCards floor={floor} />}
      {tableList.data && floor.view === "list" && <TableList floor={floor} />}
      <LooseOrders floor={floor} />
      <StaffAd placement="pos_footer" />

      <SeatingBar floor={floor} />
      <SeatingDialogs floor={floor} />
      <MoveDialogs floor={floor} />
    </div>
  );
}
