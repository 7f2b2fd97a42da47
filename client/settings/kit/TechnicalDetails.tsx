/*
 * Wraps its children in a native `details` element marked as being for technical staff. The
 * browser does the folding and reports it through the toggle event, which copies the result into
 * state, so that the chevron and the word "Show" or "Hide" keep up.
 */
import { type ReactNode, useState } from "react";
import { Chevron } from "../../core/ui/Chevron";
import { Icon } from "../../core/ui/Icon";
import type { IconName } from "../../core/ui/icon-paths";

type Props = {
  title: string;
  description?: string;
  /**
   * Rendered even while folded, so fields inside keep their state when the block is closed and
   * opened again.
   */
  children: ReactNode;
  icon?: IconName;
  /**
   * Read only on the first render; changing it later neither opens nor closes the block.
   */
  defaultOpen?: boolean;
};

/** Folded away: most owners never need what is inside. */
export function TechnicalDetails(props: Props) {
  const { title, description, children, icon = "settings", defaultOpen = false } = props;
  const [isOpen, setIsOpen] = useState(defaultOpen);
  return (
    <details
      className="rounded-2xl border border-line-strong border-dashed"
      open={isOpen}
      onToggle={(event) => setIsOpen(event.currentTarget.open)}
    >
      <summary className="focus-ring flex min-h-14 cursor-pointer items-center gap-3 rounded-2xl p-3">
        <Chevron open={isOpen} />
        <span className="grid size-10 shrink-0 place-items-center rounded-xl tone-neutral">
          <Icon name={icon} />
        </span>
        <span className="min-w-0 flex-1">
          <span className="flex flex-wrap items-center gap-2 font-bold">
            {title} <span className="chip tone-neutral">For technical staff</span>
          </span>
          {description && <span className="block text-muted text-sm">{description}</span>}
        </span>
        <span className="text-muted text-sm max-md:hidden">{isOpen ? "Hide" : "Show"}</span>
      </summary>
      <div className="grid gap-4 p-4 pt-1">{children}</div>
    </details>
  );
}
