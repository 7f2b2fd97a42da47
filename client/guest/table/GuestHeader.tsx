/*
 * Draws the bar that stays at the top of the guest page, with the restaurant, the table, the
 * clock, the language choice and the buttons to refresh and to call a waiter. It holds no state:
 * the data comes from the table state and both buttons only call back to the parent. An error is
 * shown inside the same sticky element, so it remains in view while the guest scrolls.
 */
import { LanguageSelector } from "../../core/language/LanguageSelector";
import { Icon } from "../../core/ui/Icon";
import type { TableState } from "./queries";

type Props = {
  state: TableState;
  logo?: string;
  /**
   * This and the text colour are set as inline styles, because they are values known only at run
   * time. They have to contrast with each other.
   */
  background: string;
  text: string;
  error: string | null;
  onRefresh: () => void;
  onCallWaiter: () => void;
};

/**
 * The bar has a fixed height of h-15. The sticky category rail in MenuTab sits at top-15 to meet
 * its lower edge, so change the two together.
 */
export function GuestHeader(props: Props) {
  const { state, logo, background, text, error, onRefresh, onCallWaiter } = props;
  const { restaurant, table, clock } = state;
  return (
    <header className="sticky top-0 z-20">
      <div style={{ background, color: text }}>
        <div className="mx-auto flex h-15 max-w-3xl items-center gap-2.5 ps-3 pe-1.5">
          {logo && (
            <img
              src={logo}
              alt={`${restaurant.name} logo`}
              className="size-11 shrink-0 rounded-xl bg-white object-contain"
            />
          )}
          <div className="min-w-0 flex-1">
            <h1 className="line-clamp-2 text-wrap font-extrabold text-base leading-[1.1] sm:text-lg">
              {restaurant.name}
            </h1>
            <p className="truncate text-sm leading-tight">
              Table {table.label} · {clock}
            </p>
          </div>
          <LanguageSelector className="max-sm:[&>button]:w-8" />
          <button type="button" className="grid size-11 place-items-center" onClick={onRefresh}>
            <Icon name="refresh" label="Refresh" />
          </button>
          <button
            type="button"
            className="grid h-13 place-items-center content-center gap-0.5 rounded-xl bg-surface px-2 font-semibold text-ink text-xs"
            onClick={onCallWaiter}
          >
            <Icon name="bell" size={22} />
            Call waiter
          </button>
        </div>
      </div>
      {error && (
        <p role="alert" className="tone-danger px-4 py-3 font-semibold">
          {error}
        </p>
      )}
    </header>
  );
}
