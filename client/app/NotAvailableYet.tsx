/*
 * Tells that a page is missing and offers links to the daily screens that this person may open.
 * The links come from a fixed list, sifted by permission and by the kind of restaurant; if none
 * remains, only the notice is shown.
 */
import { Link } from "react-router";
import { useOptionalApp } from "../core/session/app-context";
import type { Permission } from "../core/session/permissions";
import { EmptyState } from "../core/ui/EmptyState";

/**
 * `atHeadOffice` marks what a head office may open too; the other entries are for outlets only.
 */
const DAILY_WORK: { to: string; label: string; perm: Permission; atHeadOffice?: boolean }[] = [
  { to: "/floor", label: "Tables", perm: "pos" },
  { to: "/pos", label: "Orders", perm: "pos" },
  { to: "/kds", label: "Kitchen", perm: "kds" },
  { to: "/menu", label: "Menu", perm: "menu", atHeadOffice: true },
];

/** Some people's first page is not built yet: from here they are at work in one tap. */
export function NotAvailableYet() {
  // May be absent, as the page can also stand outside a session; no links are offered then.
  const app = useOptionalApp();
  const isHeadOffice = app?.restaurant?.account_type === "franchise_company";
  // Someone with `pos` and `menu` gets Tables, Orders and Menu in an outlet, but only Menu at a
  // head office.
  const ways = DAILY_WORK.filter(
    ({ perm, atHeadOffice }) => app?.restaurant && app.can(perm) && (atHeadOffice || !isHeadOffice),
  );
  return (
    <EmptyState
      icon="🚧"
      title="Not available yet"
      hint="This area isn't part of the installed version. Everything else works as usual."
      action={
        ways.length > 0 && (
          <div className="flex flex-wrap justify-center gap-2">
            {ways.map(({ to, label }) => (
              <Link key={to} to={to} className="btn btn-ghost">
                {label}
              </Link>
            ))}
          </div>
        )
      }
    />
  );
}
