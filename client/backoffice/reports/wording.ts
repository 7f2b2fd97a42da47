import { formatVenueDateTime } from "../../core/venue-time";

export const sharePercent = (part: number, whole: number) => Math.round((part / whole) * 100);

/** `Mon 3 Mar`, whatever the device's zone. */
export const formatReportDayLabel = (date: string) =>
  formatVenueDateTime(`${date}T12:00:00Z`, "UTC", "EEE d MMM");
