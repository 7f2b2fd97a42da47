/*
 * Draws the Today screen for waiter, kitchen or bar, cashier, reception and valet, each as a stack
 * of blocks: figures on top, big links, and for some of them short lists of what waits. The data
 * comes through useToday, already cut to what the person may see and already counted, so the views
 * mostly choose words, tones and targets. Records are turned into Entry objects here, and the
 * blocks decide whether those show as cards or as folding rows. Counts come from the full lists
 * while the lists themselves are cut short, so a heading can say 14 above 8 rows.
 */
import { plural } from "../core/counted";
import { isOnlineOrder, orderDisplayLabel } from "../core/orders/order-channels";
import { isPaidInFull } from "../core/orders/order-payments";
import { formatMinutesCompact } from "../core/venue-time";
import { Entries, type Entry, Summary, Ways } from "./blocks";
import { channelWords, type ReadyLine } from "./figures";
import { type KitchenLine, type OpenOrder, type ServiceCall, useActiveValet } from "./queries";
import { GoTo, IconBadge, TONES } from "./tiles";
import { capital, useToday } from "./today";

/**
 * Joins kitchen lines into one text, such as "2× Dal, 1× Naan"; no lines give an empty text.
 */
const dishes = (lines: readonly KitchenLine[]) =>
  lines.map(({ qty, name }) => `${qty}× ${name}`).join(", ");

/**
 * Turns guest calls and ready dishes into entries with two local functions. Both lists keep their
 * first 8; the dishes arrive sorted by the time they were sent, so those that went in earliest
 * survive the cut.
 */
export function WaiterView() {
  const { figures, can, age } = useToday();
  const { calls, ready, occupied, tableCount, free, cleaning, bookings } = figures;
  // Whatever isn't a bill call is shown as assistance: 5 calls, 2 of them for the bill, read "2
  // bill · 3 assistance".
  const billCalls = calls.filter(({ reason }) => reason === "bill").length;

  // A call leads to the order it belongs to, or to the floor plan if it has none. The card title
  // repeats the reason because cards drop the chips of an entry that brings its own card title.
  const callEntry = (call: ServiceCall): Entry => {
    // Calls carry a table id, so the label is looked up in the map built from the digest's tables;
    // an id that isn't in it leaves the label blank.
    const table = `Table ${figures.tableLabels.get(call.table_id) ?? ""}`;
    // The prefix keeps calls, dishes and orders apart, because the entries of all lists on the
    // page share one record of unfolded rows.
    return {
      id: `call-${call.id}`,
      title: table,
      chips: [{ text: capital(call.reason), tone: "danger" }],
      line: `Waiting ${age(call.created_at)}`,
      card: { title: `${table} · ${capital(call.reason)}` },
      details: (
        <>
          Guest QR call from <strong>{table}</strong> ({call.reason}) · elapsed{" "}
          {age(call.created_at)}.
        </>
      ),
      toggleLabel: `Toggle ${table} call details`,
      to: call.order_id ? `/pos/${call.order_id}` : "/floor",
      cta: "Attend",
    };
  };
  // Each ready line becomes an entry of its own, so an order with three ready dishes can take
  // three of the eight places, and all three lead to the same order.
  const readyEntry = (line: ReadyLine): Entry => {
    const { order } = line;
    const number = `Order #${order.order_no}`;
    // Without a table this stays falsy, which lets the chip and the card line below fall through
    // to another name.
    const table = order.table && `Table ${order.table}`;
    // Where the dish goes, by the first that applies: the table, the label of an online order, the
    // plain number. Order 41 with no table and no online channel gives "Order #41".
    const place = table || (isOnlineOrder(order) ? orderDisplayLabel(order) : number);
    // A line without a ready time is counted from when it was sent, so the text then covers the
    // cooking as well.
    const waiting = `Ready ${age(line.ready_at ?? line.sent_at)} ago`;
    // Since card.title is set, the cards leave the chips out; the table or order number moves into
    // the card's line instead.
    return {
      id: `ready-${line.id}`,
      title: `${line.qty}× ${line.name}`,
      chips: [
        { text: place, tone: "success" },
        ...(isPaidInFull(order) ? [{ text: "✓ Paid Online", tone: "success" } as const] : []),
      ],
      line: waiting,
      card: { title: `${line.qty}× ${line.name}`, line: `${table || number} · ${waiting}` },
      details: `Station: ${capital(line.station || "kitchen")} · ${waiting}.`,
      toggleLabel: `Toggle ${line.name} pass details`,
      to: `/pos/${order.id}`,
      cta: "Open Order",
    };
  };

  // The permission for "kds" decides here about the link to the pass alone. The dishes themselves
  // were let through or emptied earlier, in visiblePart, which accepts "pos" for them too.
  return (
    <>
      <Summary
        id="waiter-summary"
        title="Waiter Shift Summary"
        stats={[
          {
            label: "Open Tables",
            value: `${occupied} / ${tableCount}`,
            sub: `${free} free · ${cleaning} need cleaning`,
            icon: "tables",
            tone: "primary",
            to: "/floor",
          },
          {
            label: "Guest Calls",
            value: calls.length,
            sub: calls.length
              ? `${billCalls} bill · ${calls.length - billCalls} assistance`
              : "No tables calling right now",
            icon: "bell",
            tone: calls.length ? "danger" : "success",
            to: "/floor",
          },
          {
            label: "Ready to Serve",
            value: ready.length,
            sub: ready.length ? "Waiting at kitchen / bar pass" : "Pass is clear right now",
            icon: "kitchen",
            tone: ready.length ? "warning" : "neutral",
            to: "/kds",
          },
        ]}
      />
      <Ways
        ways={[
          { to: "/floor", icon: "tables", label: "Open Tables" },
          { to: "/pos", icon: "orders", label: "New Order" },
          { to: "/payments", icon: "payments", label: "Collect Payment" },
          { to: "/bookings", icon: "bookings", label: `Bookings (${bookings.length})` },
        ]}
      />
      <Entries
        id="waiter-calls"
        title="Guest Service & Bill Calls"
        count={calls.length}
        entries={calls.slice(0, 8).map(callEntry)}
        link={{ to: "/floor", label: "Floor plan →" }}
        empty="No active guest calls right now. Calls from table QR codes appear here immediately."
      />
      <Entries
        id="waiter-pass"
        title="Ready Dishes to Serve"
        count={ready.length}
        entries={ready.slice(0, 8).map(readyEntry)}
        link={can("kds") ? { to: "/kds", label: "Pass view →" } : undefined}
        empty="No dishes waiting at the pass right now."
      />
      <HandOver />
    </>
  );
}

/** Paid bags leave the open orders; they stand here until their guests have them. */
export function HandOver() {
  // Stands in both the waiter and the cashier view, so it takes no props and reads the shared
  // figures. The orders come newest first: the cut at 12 leaves out the ones paid longest ago,
  // while the count still includes them.
  const { figures, age } = useToday();
  const { toHandOver } = figures;
  // With nothing to hand over the whole block vanishes, which is why its empty text can be blank.
  if (toHandOver.length === 0) return null;
  // The chip needs every line to be ready: with 2 of 3 done there is none. The entry shows
  // regardless, because being paid, not being cooked, puts an order here.
  return (
    <Entries
      id="hand-over"
      title="Paid, to hand over"
      count={toHandOver.length}
      entries={toHandOver.slice(0, 12).map(({ id, order_no, channel, closed_at, lines }) => ({
        id: `hand-over-${id}`,
        title: `#${order_no} · ${capital(channelWords(channel))}`,
        chips: lines.every(({ status }) => status === "ready")
          ? [{ text: "✅ Food Ready", tone: "success" }]
          : [],
        line: `Paid ${age(closed_at)} ago`,
        details: dishes(lines),
        toggleLabel: `Toggle Order #${order_no} details`,
        to: "/floor",
        cta: "Hand over",
      }))}
      empty=""
    />
  );
}

/**
 * Keyed by the urgency that kitchenQueue gives a ticket, so a new urgency there needs words here.
 * The const assertion keeps each tone a literal instead of a plain string, which the chip's type
 * requires.
 */
const URGENCIES = {
  late: { word: "Late", tone: "danger" },
  warn: { word: "Due soon", tone: "warning" },
  ok: { word: "On time", tone: "active" },
} as const;

/** Also for the bar, which sees its own drinks. */
export function KitchenView() {
  // The queue arrives already narrowed: figuresOf filters it to the bar for the bar view and
  // leaves all stations in for other views.
  const { figures, view, flow } = useToday();
  const { queue, dishes: menu } = figures;
  // Picks the heading, the icons and the empty text; it filters nothing.
  const station = view === "bar" ? "bar" : "kitchen";
  // The stat cards, the first button and the tickets share this target, so the bar's station goes
  // along with each of them.
  const to = view === "bar" ? "/kds?station=bar" : "/kds";
  // The card texts use the same thresholds that sort the tickets. With 10 and 15 they read "<
  // 10m", "10–14m elapsed" and "15m+"; the minus one keeps the middle range from touching the late
  // one.
  const { warn_minutes: warn, late_minutes: late } = flow;
  // Tickets come oldest first, so the cut at 10 hides the youngest. The last card counts ready
  // dishes, whereas the other three count tickets, so the four numbers don't add up to anything.
  return (
    <>
      <Summary
        id="kds-summary"
        title={`${capital(station)} Queue Summary`}
        stats={[
          {
            label: "Active Prep Tickets",
            value: queue.tickets.length,
            sub: `${queue.onTime} on time (< ${warn}m)`,
            icon: station,
            tone: "primary",
            to,
          },
          {
            label: "Due Soon",
            value: queue.dueSoon,
            sub: `${warn}–${late - 1}m elapsed`,
            icon: "clock",
            tone: queue.dueSoon ? "warning" : "neutral",
            to,
          },
          {
            label: "Late Tickets",
            value: queue.late,
            sub: `${late}m+ threshold`,
            icon: "warning",
            tone: queue.late ? "danger" : "success",
            to,
          },
          {
            label: "Ready at Pass",
            value: queue.ready,
            sub: `${menu.sold_out} ${plural(menu.sold_out, "dish", "dishes")} marked sold out (86)`,
            icon: "check-circle",
            tone: "success",
            to,
          },
        ]}
      />
      <Ways
        ways={[
          { to, icon: station, label: "Open Kitchen Screen" },
          { to: "/menu", icon: "menu", label: "Menu & 86 Availability" },
        ]}
      />
      <Entries
        id="kds-tickets"
        title="Current Prep Tickets"
        count={queue.tickets.length}
        entries={queue.tickets.slice(0, 10).map(({ orderId, label, age, urgency, lines }) => {
          // The urgency is read from the ticket and not worked out from its age again, because a
          // ticket whose guests have left counts as "ok" however old it is.
          const { word, tone } = URGENCIES[urgency];
          // An order gives at most one ticket, so its id is enough to keep the entries apart. The
          // card sets a line but no title, which keeps the urgency chip visible in cards as well.
          return {
            id: `kds-${orderId}`,
            title: label,
            chips: [{ text: `${word} · ${formatMinutesCompact(age)}`, tone }],
            line: `${lines.length} ${plural(lines.length, "item")}`,
            card: { line: dishes(lines) },
            details: dishes(lines),
            toggleLabel: `Toggle ${label} prep items`,
            to,
            cta: "Bump on KDS →",
          };
        })}
        empty={
          <>
            <strong>Prep queue is clear:</strong> Zero active {station} tickets waiting right now.
          </>
        }
        emptyTone="success"
      />
    </>
  );
}

/**
 * Puts the state of the cash drawer first, then the figures and the unpaid orders, those asking
 * for the bill in front. The drawer band is plain markup here, not a block, so it looks the same
 * in both view modes and never folds.
 */
export function CashierView() {
  const { figures, money, clock } = useToday();
  // billRequests counts open orders whether or not they are paid, while the list below holds
  // unpaid ones, so the figure can exceed the number of "Bill requested" chips.
  const { cash_session: session, unpaidOpenOrders, billRequests, paid, tableLabels } = figures;
  // Decides both the sorting and the chip, so the two agree. Taken as 1 or 0 it brings the askers
  // forward: A no, B yes, C no, D yes becomes B, D, A, C, as equals keep their places. The sort
  // runs on a copy because sort changes its array in place and this one belongs to the shared
  // figures.
  const asksForBill = ({ status }: OpenOrder) => status === "bill_requested";
  // The longest wait stays first among each.
  const queue = [...unpaidOpenOrders].sort(
    (a, b) => Number(asksForBill(b)) - Number(asksForBill(a)),
  );

  const entry = (order: OpenOrder): Entry => {
    // An order without a table id, or with one that the map doesn't hold, ends up falsy here and
    // is titled by its channel, as in "#41 · takeaway".
    const table = order.table_id && tableLabels.get(order.table_id);
    const channel = channelWords(order.channel);
    const opened = `Opened ${clock(order.opened_at)}`;
    // A guest count of 0 leaves this part out.
    const guests = order.guest_count
      ? ` · ${order.guest_count} ${plural(order.guest_count, "guest")}`
      : "";
    // The amount due is given twice because cards don't show the amount field; there it is part of
    // the card's line.
    return {
      id: `ord-${order.id}`,
      title: `#${order.order_no} · ${table ? `Table ${table}` : channel}`,
      chips: asksForBill(order) ? [{ text: "Bill requested", tone: "warning" }] : [],
      line: opened,
      card: { line: `${opened} · ${money(order.still_due)}` },
      amount: money(order.still_due),
      details: `${opened} · Channel: ${capital(channel)}${guests}`,
      toggleLabel: `Toggle Order #${order.order_no} details`,
      to: `/pos/${order.id}`,
      cta: "Settle Bill →",
    };
  };
  // A missing session turns tone, text and link together, from a report on the drawer to an offer
  // to open it.
  return (
    <>
      <section
        aria-label="Cash drawer"
        className={`flex flex-wrap items-center gap-3 rounded-2xl p-4 ${session ? TONES.success : TONES.warning}`}
      >
        <IconBadge icon="cash" tone={session ? "success" : "warning"} />
        <div className="min-w-0 flex-1 basis-56">
          <p className="font-bold">
            {session
              ? `Cash drawer is OPEN (since ${clock(session.opened_at)})`
              : "No open cash drawer session"}
          </p>
          <p className="text-sm">
            {session
              ? `Opening float: ${money(session.opening_float)}`
              : "Open the drawer float before accepting cash payments on this shift."}
          </p>
        </div>
        <GoTo to="/cash">{session ? "Open Cash / Z-Report" : "Open Cash Drawer"}</GoTo>
        <GoTo to="/payments">Open Payments</GoTo>
      </section>
      <Summary
        id="cashier-summary"
        title="Cashier Settlement Summary"
        stats={[
          {
            label: "Unpaid Open Orders",
            value: unpaidOpenOrders.length,
            sub: `${money(figures.openBalance)} open balance`,
            icon: "orders",
            tone: unpaidOpenOrders.length ? "primary" : "neutral",
            to: "/payments",
          },
          {
            label: "Bills Requested",
            value: billRequests,
            sub: billRequests ? "Guests waiting to pay now" : "No tables waiting for bill",
            icon: "receipt",
            tone: billRequests ? "warning" : "success",
            to: "/payments",
          },
          {
            label: "Settled Today",
            value: paid.orders,
            sub: `${money(paid.total)} collected today`,
            icon: "payments",
            tone: "success",
            to: "/payments",
          },
        ]}
      />
      <Ways
        ways={[
          { to: "/payments", icon: "payments", label: "Open Cash / Payments" },
          { to: "/pos", icon: "orders", label: "Counter Order (POS)" },
          { to: "/cash", icon: "cash", label: "Cash Drawer" },
        ]}
      />
      <Entries
        id="cashier-orders"
        title="Unpaid Open Orders"
        count={queue.length}
        entries={queue.slice(0, 12).map(entry)}
        empty="All bills are settled — zero unpaid open orders right now."
      />
      <HandOver />
    </>
  );
}

/**
 * Works from the figures alone and has no list of entries. Free, occupied and cleaning come out of
 * one calculation in figuresOf, so they describe the same set of tables.
 */
export function ReceptionView() {
  // arriving reaches from 60 minutes late to 90 minutes ahead. The "90m" on the card is written
  // out, so it has to follow ARRIVAL_MINUTES when that changes.
  const { bookings, arriving, waiting, free, occupied, cleaning } = useToday().figures;
  // Tone and text of the waitlist depend on parties, while the line below gives guests: 2 parties
  // of 3 and 4 show 2 above "7 guests waiting".
  return (
    <>
      <Summary
        id="reception-summary"
        title="Reception & Host Desk"
        stats={[
          {
            label: "Confirmed Bookings Today",
            value: bookings.length,
            sub: `${arriving} arriving within 90m`,
            icon: "bookings",
            tone: "loyalty",
            to: "/bookings",
          },
          {
            label: "Waitlist Now",
            value: waiting.parties,
            sub: waiting.parties
              ? `${waiting.guests} ${plural(waiting.guests, "guest")} waiting`
              : "Nobody waiting at the door",
            icon: "guests",
            tone: waiting.parties ? "warning" : "success",
            to: "/guests?tab=waitlist",
          },
          {
            label: "Free Tables",
            value: free,
            sub: `${occupied} occupied · ${cleaning} cleaning`,
            icon: "tables",
            tone: "success",
            to: "/floor",
          },
        ]}
      />
      <Ways
        ways={[
          { to: "/bookings", icon: "bookings", label: "Open Bookings" },
          { to: "/entry-register", icon: "register", label: "Door Entry Register" },
          { to: "/floor", icon: "tables", label: "Floor Plan" },
        ]}
      />
    </>
  );
}

export function ValetView() {
  // The figures hold no cars, so this view asks for them itself, by restaurant.
  const activeValet = useActiveValet(useToday().restaurant.id);
  // A car counts as called by its status or by its request time, and once if it has both.
  const calls = activeValet.filter(
    (car) => car.status === "retrieval_requested" || car.retrieval_requested_at,
  ).length;
  // Parked Vehicles takes in the called cars too: 9 active ones with 2 called show 2 and 9.
  return (
    <>
      <Summary
        id="valet-summary"
        title="Valet Station Summary"
        stats={[
          {
            label: "Retrieval Calls",
            value: calls,
            sub: "Guests waiting for car bring-up",
            icon: "bell",
            tone: calls ? "warning" : "success",
            to: "/valet",
          },
          {
            label: "Parked Vehicles",
            value: activeValet.length,
            sub: "Active valet tags on site",
            icon: "valet",
            tone: "active",
            to: "/valet",
          },
        ]}
      />
      <Ways ways={[{ to: "/valet", icon: "valet", label: "Open Valet Station" }]} />
    </>
  );
}
