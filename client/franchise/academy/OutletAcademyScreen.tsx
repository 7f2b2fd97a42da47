/*
 * Chooses what an outlet sees for training, manuals and equipment. The session's restaurant is
 * checked first: head office is redirected, a standalone venue gets a notice with the assistant,
 * and a linked outlet goes on to the tabbed page. That page loads its data in one query and hands
 * slices of it to the three tab modules, along with shared identity details and a refresh
 * callback. The open tab lives in state and is mirrored to the address, which can also carry a
 * machine's tag.
 */
import { useQuery, useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { Navigate, useSearchParams } from "react-router";
import type { Database } from "../../../backend/schema";
import { allRows, rowsOrThrow } from "../../core/backend/rows";
import { supabase } from "../../core/backend/supabase";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { ErrorState } from "../../core/ui/ErrorState";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { useViewMode } from "../../core/ui/view-mode";
import { type Course, isHeadOffice } from "../console/data";
import { machineStatusOf } from "../equipment/equipment";
import { FranchiseEquipmentAndAmc } from "../equipment/FranchiseEquipmentAndAmc";
import { outletLabel } from "../outlets/terms";
import { FranchiseSopsModule } from "../sops/FranchiseSopsModule";
import { SopAssistant } from "../standards/SopAssistant";
import { FranchiseAcademyModule } from "./FranchiseAcademyModule";

type Asset = Database["public"]["Tables"]["franchise_store_assets"]["Row"];

/** Where an outlet's crew learns, signs procedures, and lands from a machine's sticker. */
export function OutletAcademyScreen() {
  const { restaurant } = useApp();
  if (!restaurant) return null;
  // Tested before the parent link, so head office never falls through to the standalone notice.
  // Replacing the history entry keeps the Back button from landing here and being redirected
  // again.
  if (isHeadOffice(restaurant)) return <Navigate to="/franchise?tab=academy" replace />;
  const franchisorId = restaurant.parent_franchise_id;
  if (!franchisorId) {
    return (
      <div className="scroll-y grid h-full auto-rows-max grid-cols-1 gap-4 p-4 lg:p-6">
        <div className="card p-6 text-center">
          <p className="text-4xl">🎓</p>
          <h1 className="font-bold text-xl">Brand Academy &amp; SOP Vault</h1>
          <p className="text-muted">
            This venue is a standalone restaurant not linked to a Franchise HQ. Franchise outlets
            automatically receive interactive video training courses and SOP manuals here.
          </p>
        </div>
        <SopAssistant restaurant={restaurant} />
      </div>
    );
  }
  // The key remounts the page when the session moves to another outlet, so the tab is read afresh
  // from the address and no state carries over.
  return <Academy key={restaurant.id} outlet={restaurant} franchisorId={franchisorId} />;
}

/**
 * Runs six reads at once, so the wait is that of the slowest one. A rejection in any of them fails
 * the whole load, and no tab gets partial data. Progress, acknowledgments and assets are limited
 * to the outlet; manuals, courses and catalog belong to the brand. Ordering by id last settles
 * ties between rows with the same timestamp.
 */
async function loadAcademy(outletId: string, franchisorId: string) {
  const [sops, acks, courses, progress, catalog, assets] = await Promise.all([
    supabase
      .from("franchise_sops")
      .select("*")
      .eq("franchisor_id", franchisorId)
      .order("category")
      .order("code"),
    // One for each of the staff and each manual.
    allRows(
      supabase
        .from("franchise_sop_acknowledgments")
        .select("*")
        .eq("outlet_id", outletId)
        .order("acknowledged_at", { ascending: false })
        .order("id"),
    ),
    supabase
      .from("franchise_courses")
      .select("*, lessons:franchise_course_lessons(*)")
      .eq("franchisor_id", franchisorId)
      .order("is_mandatory", { ascending: false })
      .order("code"),
    allRows(
      supabase
        .from("franchise_course_progress")
        .select("*")
        .eq("outlet_id", outletId)
        .order("updated_at", { ascending: false })
        .order("id"),
    ),
    allRows(
      supabase
        .from("franchise_catalog_items")
        .select("*")
        .eq("franchisor_id", franchisorId)
        .order("id"),
    ),
    supabase.from("franchise_store_assets").select("*").eq("outlet_id", outletId),
  ]);
  // The Supabase client reports a failed query in its result instead of rejecting, so the plain
  // queries are unwrapped here. The cast is not checked at run time: the select must keep
  // embedding lessons under that name, because the course cards read their length.
  return {
    sops: rowsOrThrow(sops),
    acks,
    courses: rowsOrThrow(courses) as Course[],
    progress,
    catalog,
    assets: rowsOrThrow(assets),
  };
}

function Academy({ outlet, franchisorId }: { outlet: Restaurant; franchisorId: string }) {
  const { session, profile, role, can } = useApp();
  const [viewMode] = useViewMode("franchise-portal");
  const cache = useQueryClient();
  const [query, setQuery] = useSearchParams();
  // Read from the address on first render only. A missing or unknown tab falls back to courses.
  const [tab, setTab] = useState(
    ["sops", "equipment"].find((one) => one === query.get("tab")) ?? "courses",
  );
  // Both ids are in the key, so each outlet has its own cache entry.
  const { data, error, refetch } = useQuery({
    queryKey: ["outlet_academy_and_sops", outlet.id, franchisorId],
    queryFn: () => loadAcademy(outlet.id, franchisorId),
  });
  // Tags are compared in lower case and the address value is trimmed, so " FRY-01 " finds
  // "fry-01". Without the parameter the tag is undefined, which equals no asset's tag, and no
  // banner shows.
  const tag = query.get("asset")?.trim().toLowerCase();
  const asset = data?.assets.find(({ asset_tag }) => asset_tag.toLowerCase() === tag);
  // Common inputs for all three tabs. The name falls from the profile to the part of the email
  // before the @ sign, then to a fixed label; using || also skips a blank name.
  const shared = {
    mode: "outlet" as const,
    franchisorId,
    outlet,
    defaultStaffName: profile?.full_name || session?.user.email?.split("@")[0] || "Crew Member",
    defaultStaffRole: role ?? "staff",
    userId: session?.user.id,
    // Keys match by prefix, so the first call covers every outlet's entry. Each await lasts until
    // active queries have refetched, so a caller that awaits this continues after the new data has
    // arrived.
    async onRefresh() {
      await cache.invalidateQueries({ queryKey: ["outlet_academy_and_sops"] });
      await cache.invalidateQueries({ queryKey: ["franchise_console_v2"] });
    },
  };

  // Error and loading messages need data to be absent, so a failed refetch leaves the loaded tabs
  // on screen. The assistant is outside those checks and shows while loading.
  return (
    <div className="scroll-y grid h-full auto-rows-max grid-cols-1 content-start gap-4 p-4 lg:p-6">
      {asset && (
        <EquipmentBanner
          asset={asset}
          onOpen={() => {
            // State switches the tab, as the address is not read again for it. Setting the query
            // replaces all parameters, so the asset tag goes and the banner closes.
            setTab("equipment");
            setQuery({ tab: "equipment" }, { replace: true });
          }}
        />
      )}
      <header className="card grid gap-3 p-4">
        <p className="flex flex-wrap items-center gap-2 text-sm">
          <span className="chip tone-loyalty">🎓 Crew Learning &amp; SOP Portal</span>
          <span translate="no">{outletLabel(outlet)}</span>
        </p>
        <h1 className="font-bold text-xl">
          Interactive Culinary &amp; Equipment Academy + Brand SOP Manuals
        </h1>
        <p className="text-muted text-sm max-md:hidden">
          Watch step-by-step dish &amp; equipment videos, check off hands-on station practice, pass
          quizzes for station badges, and review official SOP PDFs.
        </p>
        <SegmentedButtons
          label="Academy"
          value={tab}
          onChange={(next) => {
            setTab(next);
            // Keeps a reload on the same tab without adding a history entry for each switch. Any
            // asset tag is dropped here too.
            setQuery({ tab: next }, { replace: true });
          }}
          options={[
            {
              value: "courses",
              label: data
                ? `🎓 Interactive Video Courses (${data.courses.length})`
                : "🎓 Interactive Video Courses",
            },
            {
              value: "sops",
              label: data ? `📋 SOPs & Manuals (${data.sops.length})` : "📋 SOPs & Manuals",
            },
            {
              value: "equipment",
              label: data ? `🔧 Equipment (${data.assets.length})` : "🔧 Equipment",
            },
          ]}
        />
      </header>
      {tab !== "equipment" && <SopAssistant restaurant={outlet} />}
      {!data && error && <ErrorState error={error} onRetry={refetch} />}
      {!data && !error && (
        <p className="text-muted">Loading interactive training courses &amp; SOP manuals…</p>
      )}
      {data && tab === "courses" && (
        <FranchiseAcademyModule
          {...shared}
          courses={data.courses}
          progressRows={data.progress}
          sops={data.sops}
          catalog={data.catalog}
        />
      )}
      {data && tab === "sops" && (
        <FranchiseSopsModule
          {...shared}
          sops={data.sops}
          sopAcknowledgments={data.acks}
          catalog={data.catalog}
        />
      )}
      {data && tab === "equipment" && (
        <FranchiseEquipmentAndAmc
          {...shared}
          outlets={[outlet]}
          storeAssets={data.assets}
          sops={data.sops}
          courses={data.courses}
          catalog={data.catalog}
          staffName={shared.defaultStaffName}
          viewMode={viewMode}
          canRegister={can("franchise_supply")}
        />
      )}
    </div>
  );
}

/**
 * Underscores in the status become spaces and the text is put in capitals, so a value like a_b
 * reads "A B". A missing service date or provider gets a fixed label, and a missing model number
 * drops its brackets.
 */
const EquipmentBanner = ({ asset, onOpen }: { asset: Asset; onOpen: () => void }) => (
  <section className="card tone-info flex flex-wrap items-center gap-3 p-4">
    <div className="min-w-0 flex-1 basis-64">
      <p className="flex flex-wrap gap-3 text-sm">
        <span translate="no">{`QR TAG: ${asset.asset_tag}`}</span>
        <span>{`Status: ${machineStatusOf(asset).replaceAll("_", " ").toUpperCase()}`}</span>
      </p>
      <strong translate="no">
        {`🔧 ${asset.equipment_name}${asset.model_number ? ` (${asset.model_number})` : ""}`}
      </strong>
      <p className="text-sm">
        {`Next AMC Due: ${asset.next_service_due ?? "Scheduled"} · Provider: ${asset.amc_provider ?? "HQ Authorized Tech"}`}
      </p>
    </div>
    <button type="button" className="btn" onClick={onOpen}>
      🔧 Log Boil-Out / Report Breakdown →
    </button>
  </section>
);
