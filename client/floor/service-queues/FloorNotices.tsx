/*
 * Stacks the floor's notices in order of urgency, from a refused action down to happy hour. One
 * approval hook serves both the online orders and the service queues, and its dialogs are rendered
 * beside the board, not inside it. A refusal is also shown as a toast when its line is scrolled
 * out of sight.
 */
import { useEffect, useRef } from "react";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { MovingNotice } from "../moving/MovingNotice";
import { OnlineOrderQueue } from "../online-orders/OnlineOrderQueue";
import type { Floor } from "../use-floor";
import { HappyHourBanner } from "../views/RoomControls";
import { SeatingNotice } from "../waiting-list/SeatingNotice";
import { Notice, NoticeBoard } from "./NoticeBoard";
import { ServiceQueues } from "./ServiceQueues";
import { useApproval } from "./use-approval";

/** What asks for attention, the most urgent first. */
export function FloorNotices({ floor }: { floor: Floor }) {
  const { happyHour } = floor.room;
  const { approve, askAboutShortages, soldOutDialog, whoseDialog } = useApproval(
    floor.restaurant.id,
    floor.writes,
  );
  return (
    <>
      <NoticeBoard isLoaded={floor.room.isLoaded}>
        {floor.writes.alert && <Refusal text={floor.writes.alert} />}
        <MovingNotice floor={floor} />
        <SeatingNotice floor={floor} />
        <OnlineOrderQueue floor={floor} onAsk={askAboutShortages} />
        <ServiceQueues floor={floor} onApprove={approve} />
        {happyHour && <HappyHourBanner happyHour={happyHour} />}
      </NoticeBoard>
      {soldOutDialog}
      {whoseDialog}
    </>
  );
}

function Refusal({ text }: { text: string }) {
  const ref = useRef<HTMLParagraphElement>(null);
  useEffect(() => {
    // Whoever has scrolled down to a table wouldn't see the line above the room.
    const line = ref.current;
    // Measures against the top of the scrolling area, or of the window if there is none. With that
    // top at 64, a line at -120 is hidden and brings up the toast; a line at 80 doesn't.
    const top = line?.closest(".scroll-y")?.getBoundingClientRect().top ?? 0;
    if (line && line.getBoundingClientRect().top < top) showToast(text, "err");
  }, [text]);
  return (
    <Notice
      tone="tone-danger"
      icon={<Icon name="error" />}
      className="sticky top-0 z-10 col-span-full"
    >
      <p ref={ref} role="alert" className="line-clamp-2 font-semibold leading-tight">
        {text}
      </p>
    </Notice>
  );
}
