/*
 * Turns a status string into a chip whose tone, icon and short label all come from
 * valetStatusMeta.
 */
import { Icon } from "../../core/ui/Icon";
import { valetStatusMeta } from "../../core/valet/statuses";

export function ValetStatusChip({ status }: { status: string }) {
  const { tone, icon, shortLabel } = valetStatusMeta(status);
  return (
    <span data-meaning="car" className={`chip tone-${tone} whitespace-nowrap`}>
      <Icon name={icon} size={14} /> {shortLabel}
    </span>
  );
}
