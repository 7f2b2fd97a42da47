/*
 * Lists a brand's procedures with filters, as collapsible groups or as cards, and shows the
 * selected one in full. `FranchiseSopsModule` holds the filters, the selection and the editor's
 * state, while `SopDetail` does the signing and the attaching of files. Both work from the
 * procedures and sign-offs passed in and keep no copy: a write goes to the database, and
 * `onRefresh` is there to bring the new rows back through the props. The mode decides what is
 * offered: editing and uploading to head office, signing to an outlet.
 */
import { useState } from "react";
import { sayOnce } from "../../core/backend/write";
import { saveForm } from "../../core/forms/row-form";
import type { Restaurant } from "../../core/session/app-context";
import { formatShortDate } from "../../core/short-date";
import { notify } from "../../core/toast";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ExpandableListRow } from "../../core/ui/ExpandableListRow";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { PlusSign } from "../../core/ui/PlusSign";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { StatTile } from "../../core/ui/StatTile";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode, type ViewMode } from "../../core/ui/view-mode";
import { Attachments } from "../Attachments";
import type { FranchiseConsoleData } from "../console/data";
import { done, useWrite } from "../console/use-write";
import { FilePicker } from "../FilePicker";
import { attachmentsOf, uploadAll } from "../media";
import { SOP_FILES, SopEditor } from "./SopEditor";
import { SOP_CATEGORIES, type Sop, sopCategoryOf, stepsOf } from "./sop";

/**
 * Also the props of `SopDetail`, and spread into `SopEditor`, so a new field reaches all three.
 * The optional lists count as empty when absent.
 */
export type SopInputs = {
  mode: "hq" | "outlet";
  franchisorId: string;
  /**
   * A sign-off is recorded for this outlet; without it, signing does nothing.
   */
  outlet?: Restaurant;
  /**
   * Used to show the code of the outlet where somebody signed.
   */
  outlets?: Restaurant[];
  sops: Sop[];
  /**
   * Counted and listed as given, without a filter by outlet, so the caller decides whose sign-offs
   * appear.
   */
  sopAcknowledgments: FranchiseConsoleData["sopAcknowledgments"];
  menuItems?: FranchiseConsoleData["items"];
  catalog?: FranchiseConsoleData["catalog"];
  defaultStaffName?: string;
  defaultStaffRole?: string;
  userId?: string;
  onRefresh: () => Promise<void>;
  /**
   * When given, it overrides the view chosen here and hides the toggle.
   */
  viewMode?: ViewMode;
};

/** The brand's procedures: head office writes them, crews read and sign each version. */
export function FranchiseSopsModule(inputs: SopInputs) {
  const { mode, sops, sopAcknowledgments: signed, catalog = [], menuItems = [] } = inputs;
  // Called even when the caller sets the view, because hooks have to run in the same order on
  // every render.
  const [ownMode, setOwnMode] = useViewMode("franchise-portal");
  const viewMode = inputs.viewMode ?? ownMode;
  const rows = useRowExpansion();
  // "ALL" stands beside the ids from `SOP_CATEGORIES` and turns the category filter off.
  const [category, setCategory] = useState("ALL");
  const [search, setSearch] = useState("");
  // Keeps the id and not the row, so that after a refresh the detail shows the row as it is now.
  // Empty until somebody picks one.
  const [selectedId, setSelectedId] = useState("");
  /** Null writes a new one. */
  const [edited, setEdited] = useState<Sop | null | undefined>();
  const isHq = mode === "hq";
  const wanted = search.trim().toLowerCase();
  // Head office sees inactive procedures too, an outlet only active ones. The search text may
  // occur in the title, the code or the summary: " FRY " is trimmed and lowercased to "fry" and
  // finds "Fryer cleaning". An empty search is contained in every text and so hides nothing.
  const visible = sops.filter(
    (sop) =>
      (isHq || sop.active) &&
      (category === "ALL" || sop.category === category) &&
      [sop.title, sop.code, sop.summary ?? ""].some((text) => text.toLowerCase().includes(wanted)),
  );
  // When the filters hide the selected procedure, or none was picked, the first visible one takes
  // its place. `selectedId` isn't changed by that, so widening the filters brings the earlier
  // choice back. Undefined only when nothing is visible.
  const selected = visible.find(({ id }) => id === selectedId) ?? visible[0];
  // Built from `visible`, so search and category narrow the groups as well. They keep the order of
  // `SOP_CATEGORIES`, and empty ones are dropped so that no bare headings show.
  const groups = SOP_CATEGORIES.map((group) => ({
    ...group,
    sops: visible.filter((sop) => sop.category === group.id),
  })).filter((group) => group.sops.length > 0);
  // Gets the ids of the groups on screen only, so "all expanded" and "all collapsed" refer to what
  // can be seen.
  const folding = useCollapsibleGroups(groups.map(({ id }) => id));

  // Counts sign-offs of the current version only. Two signatures on "1.0" count for nothing once
  // the procedure is at "1.1", and the chip goes back to pending. One signature is enough for the
  // green chip; the number says how many there are.
  const status = (sop: Sop) => {
    const count = signed.filter(
      ({ sop_id, acknowledged_version }) =>
        sop_id === sop.id && acknowledged_version === sop.version,
    ).length;
    return count > 0 ? (
      <span className="chip tone-success">{`✓ ${count} Signed`}</span>
    ) : (
      <span className="chip tone-warning">Pending Sign-off</span>
    );
  };
  // Chips for what belongs to a procedure. A linked id that isn't in the given catalog or menu
  // simply shows no chip, so leaving those lists out does no harm. A dish is named by its item
  // number where it has one.
  const links = (sop: Sop) => {
    const sku = catalog.find(({ id }) => id === sop.linked_catalog_item_id);
    const dish = menuItems.find(({ id }) => id === sop.linked_menu_item_id);
    const files = attachmentsOf(sop.attachments).length;
    return (
      <>
        {files > 0 && <span className="chip">{files === 1 ? "📎 1 Doc" : `📎 ${files} Docs`}</span>}
        {sku && <span className="chip">{`🏗️ ${sku.sku}`}</span>}
        {dish && <span className="chip">{`🍔 ${dish.item_number || dish.name}`}</span>}
      </>
    );
  };
  // The key gives each procedure a fresh `SopDetail`; without it, a name typed for one would still
  // stand in the field of the next. Both views below place this same element.
  const detail = selected && (
    <SopDetail key={selected.id} {...inputs} sop={selected} onEdit={() => setEdited(selected)} />
  );

  // The tiles and the "All SOPs" button count everything passed in, whatever the filters say. The
  // editor at the end opens for anything but undefined, because null already means a new
  // procedure; closing it sets undefined again.
  return (
    <section className="grid grid-cols-1 gap-4">
      <div className="grid grid-cols-2 gap-3 max-md:order-last lg:grid-cols-4">
        <StatTile
          label="Published Brand SOPs"
          value={String(sops.length)}
          hint="Food prep, equipment, HACCP & service"
        />
        <StatTile
          label="Uploaded Manuals & PDFs"
          value={String(
            sops.reduce((sum, { attachments }) => sum + attachmentsOf(attachments).length, 0),
          )}
          hint="Downloadable spec cards & checklists"
        />
        <StatTile
          label="Equipment-Linked SOPs"
          value={String(sops.filter(({ linked_catalog_item_id }) => linked_catalog_item_id).length)}
          hint="Fryers, POS kits & kitchen machinery"
        />
        <StatTile
          label={isHq ? "Network Staff Sign-Offs" : "Outlet SOP Sign-Offs"}
          value={String(signed.length)}
          hint={isHq ? "Versioned acknowledgments across stores" : "Recorded at this outlet"}
        />
      </div>
      <div className="flex flex-wrap items-center gap-2">
        <SegmentedButtons
          label="SOP categories"
          value={category}
          onChange={setCategory}
          options={[
            { value: "ALL", label: `All SOPs (${sops.length})` },
            ...SOP_CATEGORIES.map(({ id, icon, label }) => ({
              value: id as string,
              label: `${icon} ${label}`,
            })),
          ]}
        />
        <input
          type="search"
          className="input w-auto"
          aria-label="Search SOPs"
          placeholder="🔍 Search SOPs…"
          value={search}
          onChange={(event) => setSearch(event.target.value)}
        />
        {viewMode === "list" && groups.length > 0 && (
          <ExpandCollapseAllButtons
            allExpanded={folding.allExpanded}
            allCollapsed={folding.allCollapsed}
            onExpandAll={folding.expandAll}
            onCollapseAll={folding.collapseAll}
            label="SOP categories"
          />
        )}
        {!inputs.viewMode && (
          <ViewModeToggle
            value={viewMode}
            onChange={setOwnMode}
            preferenceKey="franchise-portal"
            label="SOPs"
          />
        )}
        {isHq && (
          <button type="button" className="btn btn-primary ms-auto" onClick={() => setEdited(null)}>
            <PlusSign /> Create SOP &amp; Upload Documents
          </button>
        )}
      </div>
      {visible.length === 0 && (
        <EmptyState
          icon="📋"
          title="No SOPs match your filter"
          hint={
            isHq
              ? "Create your first Standard Operating Procedure and upload PDF manuals or kitchen build cards."
              : "Brand HQ published procedures and manuals appear here."
          }
        />
      )}
      {viewMode === "list" ? (
        <>
          {groups.map(({ id, icon, label, sops: inGroup }) => (
            <CollapsibleSection
              key={id}
              title={`${icon} ${label}`}
              count={inGroup.length}
              accentColor="#4f46e5"
              open={folding.isOpen(id)}
              onToggle={() => folding.toggle(id)}
              bodyClassName="kv-list grid-cols-1 px-3 pb-3"
            >
              {inGroup.map((sop) => (
                <ExpandableListRow
                  key={sop.id}
                  accentColor={sop === selected ? "#4f46e5" : undefined}
                  open={rows.isExpanded(sop.id)}
                  onToggle={() => rows.toggleRow(sop.id)}
                  toggleLabel={`Toggle details for ${sop.code}`}
                  summary={
                    <span className="flex flex-wrap items-center gap-2">
                      <span className="badge" translate="no">
                        {sop.code}
                      </span>
                      <span className="text-muted text-sm">{`v${sop.version}`}</span>
                      <strong translate="no">{sop.title}</strong>
                      {status(sop)}
                    </span>
                  }
                  actions={
                    <>
                      <button
                        type="button"
                        className="btn btn-sm"
                        onClick={() => setSelectedId(sop.id)}
                      >
                        {sop === selected ? "📖 Reading Below" : "📖 Read / Sign Off"}
                      </button>
                      {isHq && (
                        <button type="button" className="btn btn-sm" onClick={() => setEdited(sop)}>
                          ✏️ Edit
                        </button>
                      )}
                    </>
                  }
                >
                  {sop.summary && <p translate="no">{sop.summary}</p>}
                  {sop.critical_limits && (
                    <p className="text-danger">{`🚨 CCP: ${sop.critical_limits}`}</p>
                  )}
                  <p className="flex flex-wrap gap-2 text-sm">
                    {sop.target_roles?.length
                      ? `Roles: ${sop.target_roles.join(", ").toUpperCase()}`
                      : "Roles: all"}
                    {links(sop)}
                  </p>
                </ExpandableListRow>
              ))}
            </CollapsibleSection>
          ))}
          {detail}
        </>
      ) : (
        <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[1fr_2fr]">
          <div className="grid gap-3">
            {visible.map((sop) => {
              // The cards aren't grouped, so each one carries its category as a chip, where the
              // list has it in the heading.
              const { icon, label, tone } = sopCategoryOf(sop.category);
              return (
                <button
                  key={sop.id}
                  type="button"
                  aria-pressed={sop === selected}
                  className={`card grid gap-2 p-3 text-start ${sop === selected ? "ring-2 ring-brand" : ""}`}
                  onClick={() => setSelectedId(sop.id)}
                >
                  <span className="flex flex-wrap items-center gap-2">
                    <span className="badge" translate="no">
                      {sop.code}
                    </span>
                    <span className={`chip ${tone}`}>{`${icon} ${label}`}</span>
                    <span className="text-muted text-sm">{`v${sop.version}`}</span>
                  </span>
                  <strong translate="no">{sop.title}</strong>
                  <span className="line-clamp-2 text-sm" translate="no">
                    {sop.summary}
                  </span>
                  <span className="flex flex-wrap gap-2">
                    {links(sop)}
                    {status(sop)}
                  </span>
                </button>
              );
            })}
          </div>
          {detail}
        </div>
      )}
      {edited !== undefined && (
        <SopEditor {...inputs} sop={edited} onClose={() => setEdited(undefined)} />
      )}
    </section>
  );
}

/**
 * One procedure in full. Head office gets the edit and upload buttons and the list of who signed;
 * an outlet gets the sign-off form with the signatures below it.
 */
function SopDetail(props: SopInputs & { sop: Sop; onEdit: () => void }) {
  const { mode, sop, franchisorId, outlet, outlets = [], sopAcknowledgments, onRefresh } = props;
  const { defaultStaffName = "", defaultStaffRole, userId, onEdit } = props;
  // One busy flag serves signing and uploading. They don't get in each other's way, since a mode
  // shows only one of the two.
  const { isBusy, write } = useWrite(onRefresh);
  const [typed, setTyped] = useState("");
  // The default name stands until something is typed. It is read on each render and not copied
  // into the state, so a name that arrives late still appears.
  const signer = typed || defaultStaffName;
  const isHq = mode === "hq";
  // Steps and attachments are read through helpers that give arrays, so the markup below can count
  // and map them directly.
  const steps = stepsOf(sop.steps);
  const files = attachmentsOf(sop.attachments);
  // Sign-offs of every version, unlike the chip in the list, which counts the current one. Each
  // entry therefore prints the version that was signed.
  const signed = sopAcknowledgments.filter(({ sop_id }) => sop_id === sop.id);

  // Records that a named person has read the current version at this outlet. The name comes from
  // the field, as several people may sign from one login; `userId` only notes the account, and may
  // be null.
  async function signOffSop() {
    if (!outlet) return;
    // Trimmed before it is stored, because the name is part of what tells two sign-offs apart:
    // with and without a trailing space would be two people.
    const name = signer.trim();
    // Refused before `write` starts, so a missing name sends nothing.
    if (!name) return notify("Enter your full name to sign off on this SOP", "err");
    await write(async () => {
      // The last argument lists the columns that make a sign-off the same one: procedure, outlet,
      // name and version. The same person can thus sign again when the version changes, say from
      // "1.0" to "1.1". The time and the role aren't among them. A procedure without a version is
      // signed as "1.0", and a signer without a role as "staff".
      await done(
        sayOnce(
          "franchise_sop_acknowledgments",
          {
            sop_id: sop.id,
            franchisor_id: franchisorId,
            outlet_id: outlet.id,
            user_id: userId ?? null,
            staff_name: name,
            staff_role: defaultStaffRole || "staff",
            acknowledged_version: sop.version || "1.0",
            acknowledged_at: new Date().toISOString(),
          },
          "sop_id,outlet_id,staff_name,acknowledged_version",
        ),
      );
      // Reached only when the awaited call above didn't throw, so the words of success can't
      // follow a failure; the text for that case is the second argument of `write`.
      return `✓ Signed off on ${sop.code} (v${sop.version})`;
    }, "Could not record SOP acknowledgment");
  }

  // Adds files to the procedure without opening the editor. Upload and save run inside one
  // `write`, so the picker stays busy through both and a failure in either gets the same
  // treatment.
  const attachSopDocuments = (picked: File[]) =>
    write(async () => {
      // The upload has to come first: the row stores what `uploadAll` returns, and a rejected
      // upload leaves the row untouched.
      const stored = await uploadAll(franchisorId, "sop-docs", picked);
      // The column holds the whole list, so the files already there must be written along with the
      // new ones. Two attached and one picked make three, with the old ones first; `stored` alone
      // would drop the two.
      const row = { attachments: [...files, ...stored], updated_at: new Date().toISOString() };
      // `shown` has only the attachments, the one column this action edits, as they were before
      // the upload. `opened` is the procedure as it was read.
      const form = { row, shown: { attachments: files }, opened: sop };
      // Awaited so that a failed save rejects here and the message about attached files isn't
      // returned.
      await done(saveForm("franchise_sops", { id: sop.id }, form));
      return `Attached ${stored.length} document(s) to ${sop.code}`;
    }, "Could not attach document");

  // Critical limits, text and steps are left out when empty, while the documents section stays and
  // says that there are none, since head office uploads from there. Stored texts carry
  // `translate="no"` so that a browser's translation leaves the brand's wording alone.
  return (
    <article className="card grid grid-cols-1 gap-4 p-4">
      <header className="flex flex-wrap items-start gap-3">
        <div className="min-w-0 flex-1 basis-64">
          <p className="flex flex-wrap items-center gap-2 text-muted text-sm">
            <span className="badge" translate="no">
              {sop.code}
            </span>
            {`Version ${sop.version}`}
            <span>{`Updated ${formatShortDate(sop.updated_at)}`}</span>
          </p>
          <h3 className="font-bold text-lg" translate="no">
            {sop.title}
          </h3>
          <p className="text-sm">
            {`Target Roles: ${sop.target_roles?.join(", ").toUpperCase() || "all"}`}
          </p>
        </div>
        {isHq && (
          <button type="button" className="btn btn-sm" onClick={onEdit}>
            ✏️ Edit SOP &amp; Steps
          </button>
        )}
      </header>
      {sop.critical_limits && (
        <div className="tone-danger rounded-xl p-3">
          <strong className="block">
            🚨 Critical Control Limits &amp; Safety Thresholds (CCP)
          </strong>
          <span translate="no">{sop.critical_limits}</span>
        </div>
      )}
      {sop.content_markdown && (
        <p className="whitespace-pre-line" translate="no">
          {sop.content_markdown}
        </p>
      )}
      <section className="grid gap-2">
        <div className="flex flex-wrap items-center justify-between gap-2">
          <h4 className="font-semibold">
            {`📎 Uploaded Reference Documents, PDFs & Manuals (${files.length})`}
          </h4>
          {isHq && (
            <FilePicker
              label="📤 Upload Document"
              busyLabel="Uploading…"
              isBusy={isBusy}
              accept={SOP_FILES}
              isMultiple
              onPick={attachSopDocuments}
            />
          )}
        </div>
        {files.length === 0 && (
          <p className="text-muted text-sm">
            {isHq
              ? 'No reference files attached yet. Click "Upload Document" to attach PDF build cards, equipment manuals, or hygiene logs.'
              : "No reference files attached yet."}
          </p>
        )}
        <Attachments files={files} />
      </section>
      {steps.length > 0 && (
        <section className="grid gap-2">
          <h4 className="font-semibold">{`🔢 Standard Operating Steps (${steps.length})`}</h4>
          <ol className="grid gap-2">
            {steps.map((step) => (
              <li key={step.step_no} className="flex gap-3 rounded-xl bg-sunk p-3">
                <strong className="text-xl">{step.step_no}</strong>
                <div>
                  <p className="flex flex-wrap items-center gap-2">
                    <strong translate="no">{step.title}</strong>
                    {step.is_ccp && <span className="chip tone-danger">⚠️ CCP</span>}
                    {step.target_temp_or_metric && (
                      <span className="chip tone-info" translate="no">
                        {step.target_temp_or_metric}
                      </span>
                    )}
                  </p>
                  <p translate="no">{step.instruction}</p>
                </div>
              </li>
            ))}
          </ol>
        </section>
      )}
      {isHq ? (
        <section className="grid gap-1">
          <h4 className="font-semibold">
            {`📊 Outlet Crew Acknowledgments for ${sop.code} (v${sop.version})`}
          </h4>
          {signed.length === 0 && (
            <p className="text-muted text-sm">
              No outlet crew sign-offs recorded yet for this SOP.
            </p>
          )}
          {signed.map((one) => (
            <p key={one.id} className="flex flex-wrap justify-between gap-2 text-sm">
              <span translate="no">
                {`${one.staff_name} · ${outlets.find(({ id }) => id === one.outlet_id)?.franchise_code ?? "Outlet"} (${one.staff_role || "staff"})`}
              </span>
              {`v${one.acknowledged_version} · ${formatShortDate(one.acknowledged_at)}`}
            </p>
          ))}
        </section>
      ) : (
        <section className="grid gap-2 rounded-xl bg-sunk p-3">
          <h4 className="font-semibold">
            {`✍️ Crew Read & Understand Sign-Off (Version ${sop.version})`}
          </h4>
          <div className="flex flex-wrap gap-2">
            <input
              className="input min-w-0 flex-1 basis-52"
              aria-label="Your name"
              placeholder="Your Full Name & Designation…"
              value={signer}
              onChange={(event) => setTyped(event.target.value)}
            />
            <button
              type="button"
              className="btn btn-success btn-op"
              disabled={isBusy}
              onClick={signOffSop}
            >
              {isBusy ? "Recording…" : `✓ Acknowledge SOP v${sop.version}`}
            </button>
          </div>
          {signed.map((one) => (
            <p key={one.id} className="text-sm">
              {`✓ ${one.staff_name} (${one.staff_role || "staff"}) signed v${one.acknowledged_version} on ${formatShortDate(one.acknowledged_at)}`}
            </p>
          ))}
        </section>
      )}
    </article>
  );
}
