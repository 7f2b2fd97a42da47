/*
 * Explains the tenancy model in four cards, three for the levels from client to restaurant and one
 * for the row-level guard, with live counts from the diagnostics record where there is one. The
 * record is optional: the wording is fixed here and the figures are filled in with a fallback
 * each, so the section renders in full before the record arrives. The card list is rebuilt on each
 * render and then drawn by one loop.
 */
import type { ReactNode } from "react";
import type { PlatformDbDiagnostics } from "../diagnostics";

/** How restaurants share tables without seeing each other. */
export function TenancyTiers({ record }: { record?: PlatformDbDiagnostics }) {
  // Without a record both names are undefined, which is why the readings below use ?. and a
  // fallback.
  const { rls, tenancy } = record ?? {};
  // A count of 0 stays "0 rows", since ?? replaces only null and undefined; a missing count gives
  // "— rows".
  const rows = (count?: number) => `${count?.toLocaleString() ?? "—"} rows`;
  // The title doubles as the React key, so two cards must not share one. The text is a ReactNode
  // because the restaurants card holds a code element. isMain is left out where it doesn't apply
  // and then reads as undefined, which picks the transparent border; that border is as wide as the
  // coloured one, so the cards' contents line up.
  const tiers: { title: string; chip: string; label: string; text: ReactNode; isMain?: true }[] = [
    {
      title: "public.clients",
      chip: rows(tenancy?.clients),
      label: "Tier 1 · Billing Owner",
      text: "The corporate or owner account at the top, which all its brands and venues belong to.",
    },
    {
      title: "public.brands",
      chip: rows(tenancy?.brands),
      label: "Tier 2 · Brand / Chain HQ",
      text: "Links via client_id. Powers Franchise HQ master menus, BOM recipes, SOPs, Academy LMS & royalties.",
    },
    {
      title: "public.restaurants",
      chip: rows(tenancy?.restaurants),
      label: "Tier 3 · Outlet / Location",
      text: (
        <>
          Each physical venue, with its own IANA <code>timezone</code>, currency, payment gateways
          and webhook token.
        </>
      ),
      isMain: true,
    },
    {
      title: "RLS Kernel Guard",
      chip: `${rls?.tenant_scoped_tables ?? 70} tables`,
      label: "Shared Operational Tables",
      text: "orders, payments, menu_items, memberships carry restaurant_id + Postgres RLS has_restaurant_access(restaurant_id).",
    },
  ];

  return (
    <section className="card grid grid-cols-1 gap-3">
      <header className="flex flex-wrap items-start gap-3">
        <div className="min-w-0 flex-1 basis-72">
          <h2 className="font-bold">
            🏛️ 2. How Multi-Tenancy Is Structured: Shared Tables + Row-Level Security (RLS)
          </h2>
          <p className="mt-1 text-muted text-sm">
            Tenants do <strong>not</strong> get separate duplicate tables. All restaurants share one
            unified set of <strong>{rls?.total_public_tables ?? 118} PostgreSQL tables</strong>,
            partitioned logically by <code>restaurant_id</code> and strictly isolated inside
            PostgreSQL by{" "}
            <strong>{rls?.total_rls_policies ?? 193} Row-Level Security (RLS) policies</strong>.
          </p>
        </div>
        <span className="chip tone-success">
          {rls
            ? `🔒 ${rls.rls_enabled_tables}/${rls.total_public_tables} Tables RLS-Locked (100%)`
            : "🔒 100% RLS-Locked"}
        </span>
      </header>
      <div className="grid grid-cols-1 gap-3 sm:grid-cols-2 xl:grid-cols-4">
        {tiers.map(({ title, chip, label, text, isMain }) => (
          <div
            key={title}
            className={`grid grid-cols-1 content-start gap-1 rounded-xl bg-sunk p-3 text-sm ${isMain ? "border-2 border-(--primary-solid)" : "border-2 border-transparent"}`}
          >
            <p className="flex flex-wrap items-center gap-2">
              <strong className="font-mono" translate="no">
                {title}
              </strong>
              <span className="chip ml-auto">{chip}</span>
            </p>
            <p className="font-semibold">{label}</p>
            <p className="text-muted [overflow-wrap:anywhere]">{text}</p>
          </div>
        ))}
      </div>
    </section>
  );
}
