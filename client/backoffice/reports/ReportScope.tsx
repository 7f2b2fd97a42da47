/*
 * States what the report's figures cover, in a panel that can be folded: the range and channel
 * stay visible in the summary, while counts, time zone and margin assumptions fold away. It
 * computes no sales figures itself; the counts arrive as props and the zone texts are derived from
 * the restaurant's time zone.
 */
import { useState } from "react";
import { counted } from "../../core/counted";
import type { Restaurant } from "../../core/session/app-context";
import { shortZoneName, utcOffsetLabel } from "../../core/venue-time";
import { channelLabel, type ReportChannel } from "./channels";
import type { ReportRange } from "./queries";

type Props = {
  restaurant: Restaurant;
  range: ReportRange;
  channel: ReportChannel;
  paidOrders: number;
  portions: number;
  recipes: number;
  stockItems: number;
  hasCostData: boolean;
};

/** Which orders the figures count, and which not. */
export function ReportScope(props: Props) {
  const { restaurant, range, channel, hasCostData } = props;
  const { timezone: zone } = restaurant;
  // Cuts the seconds off, so "05:00:00" becomes "05:00"; a missing or empty start counts as
  // midnight and gives "00:00".
  const dayStart = (restaurant.business_day_start || "00:00:00").slice(0, 5);
  // Measured once, when the component is first rendered: the panel starts open from 640 pixels,
  // Tailwind's default `sm` width, at which the chip in the summary is hidden too. Resizing later
  // doesn't change the value.
  const [opensWide] = useState(() => window.innerWidth >= 640);
  return (
    <section aria-label="Report scope, source figures, and assumptions">
      <details className="card px-4 py-3 text-sm" open={opensWide}>
        <summary className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <span>
            <b>Date range:</b> {range.from} to {range.to} · <b>Filter:</b> {channelLabel(channel)}
          </span>
          <span className="chip sm:hidden">Assumptions & details ▾</span>
        </summary>
        <p className="mt-2 text-muted">
          <b>Source figures:</b> {counted(props.paidOrders, "paid order")},{" "}
          {counted(props.portions, "item portion")}, {counted(props.recipes, "recipe link")},{" "}
          {counted(props.stockItems, "stock item")}
        </p>
        <p className="mt-1 text-muted">
          <b>Assumptions & timezone:</b> Grouped in {zone} ({shortZoneName(zone)},{" "}
          {utcOffsetLabel(zone)}); each business day runs {dayStart} → {dayStart}. Counts only
          closed <code>paid</code> orders and excludes voided item lines.{" "}
          {hasCostData
            ? "Item ingredient margin uses configured recipe/BOM ingredient costs (excludes labour and overhead)."
            : "Item figures show Gross Revenue only — recipe ingredient costs are required to compute margin."}
        </p>
      </details>
    </section>
  );
}
