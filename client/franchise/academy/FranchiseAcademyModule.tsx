/*
 * Filters the given courses by audience and track, then shows them as cards, as foldable groups
 * or, for head office, as a table of crew results. The rows arrive as inputs and are never fetched
 * or changed here; child components receive onRefresh along with the other inputs. Local state
 * picks one of two screens: a launched course takes over the whole view, otherwise the tiles and
 * lists appear. The editor sits beside either screen, so it can open from a card, from the create
 * button or from within a running course.
 */
import { useState } from "react";
import type { Restaurant } from "../../core/session/app-context";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ExpandCollapseAllButtons } from "../../core/ui/ExpandCollapseAllButtons";
import { PlusSign } from "../../core/ui/PlusSign";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { SegmentedButtons } from "../../core/ui/SegmentedButtons";
import { StatTile } from "../../core/ui/StatTile";
import { ViewModeToggle } from "../../core/ui/ViewModeToggle";
import { useViewMode, type ViewMode } from "../../core/ui/view-mode";
import { ConsoleRecord } from "../console/ConsoleRecord";
import type { Course, FranchiseConsoleData } from "../console/data";
import { WideTable } from "../console/WideTable";
import { outletLabel } from "../outlets/terms";
import { CourseEditor } from "./CourseEditor";
import { CoursePlayer } from "./CoursePlayer";
import { ACADEMY_COURSE_CATEGORIES, questionsOf } from "./course";

/**
 * Shared by the module, the certification table, the player and the editor, since the whole object
 * is spread into each of them. Adding or renaming a field therefore reaches all four. The optional
 * lists may be left out: catalog, menuItems and outlets fall back to empty arrays where they are
 * read here.
 */
export type AcademyInputs = {
  mode: "hq" | "outlet";
  franchisorId: string;
  outlet?: Restaurant;
  outlets?: Restaurant[];
  courses: Course[];
  progressRows: FranchiseConsoleData["courseProgress"];
  sops?: FranchiseConsoleData["sops"];
  menuItems?: FranchiseConsoleData["items"];
  catalog?: FranchiseConsoleData["catalog"];
  defaultStaffName?: string;
  defaultStaffRole?: string;
  userId?: string;
  /**
   * Handed down with the spread inputs; nothing in this module calls it directly.
   */
  onRefresh: () => Promise<void>;
  /**
   * When set, it overrides the module's own preference and hides the toggle, so the caller has to
   * offer the switch itself.
   */
  viewMode?: ViewMode;
};

/** The brand's courses: head office writes them, crews take them, and everybody sees who passed. */
export function FranchiseAcademyModule(inputs: AcademyInputs) {
  const { mode, courses, progressRows, catalog = [], menuItems = [] } = inputs;
  // Called even when the caller supplies a view mode, because React hooks must run on each render
  // in the same order.
  const [ownMode, setOwnMode] = useViewMode("franchise-portal");
  const viewMode = inputs.viewMode ?? ownMode;
  const rows = useRowExpansion();
  // Only head office gets the buttons that change this, so an outlet stays on the course list.
  const [shown, setShown] = useState<"courses" | "matrix">("courses");
  // Holds either "all" or a category id. It narrows the course lists only; the tiles and the
  // certification table ignore it.
  const [track, setTrack] = useState("all");
  // Keeps the id and not the course object, so the player gets the current version from the
  // courses input after a refresh.
  const [openId, setOpenId] = useState("");
  /** Null writes a new course. */
  const [edited, setEdited] = useState<Course | null | undefined>();
  const isHq = mode === "hq";
  // Head office also sees inactive courses, while an outlet sees active ones only. The track test
  // applies to both: with one inactive and two active courses in a track, head office gets three
  // and an outlet gets two.
  const visible = courses.filter(
    ({ active, category }) => (isHq || active) && (track === "all" || category === track),
  );
  // Groups follow the order of the category constant, not the order of the courses. Categories
  // left without a visible course are dropped, so the list view has no empty sections, and picking
  // one track leaves one group at most.
  const groups = ACADEMY_COURSE_CATEGORIES.map((category) => ({
    ...category,
    courses: visible.filter((course) => course.category === category.id),
  })).filter((group) => group.courses.length > 0);
  // Folding works on the ids of the groups now on screen, so it has to come after the filtering
  // above.
  const folding = useCollapsibleGroups(groups.map(({ id }) => id));
  // Counts progress rows, not people: someone certified in two courses adds two. The tile shows
  // this total, and each card narrows it to its own course.
  const certified = progressRows.filter(({ status }) => status === "certified");
  // Searches the full list and not the filtered one, so a course that turns inactive during a
  // refresh stays open for the person taking it. If the course vanishes from the input, the lookup
  // finds nothing and the lists return.
  const open = courses.find(({ id }) => id === openId);
  // Undefined means closed, null a blank form, and a course means editing that one; a plain
  // truthiness test would lose the null case. It is built once because both return paths below
  // render it.
  const editor = edited !== undefined && (
    <CourseEditor {...inputs} course={edited} onClose={() => setEdited(undefined)} />
  );

  // This early return must stay below the hooks, or their order would change when a course opens.
  // The component stays mounted meanwhile, so the chosen track and expanded rows are still there
  // on the way back. The key on the player gives each course fresh state.
  if (open) {
    return (
      <>
        <CoursePlayer
          {...inputs}
          key={open.id}
          course={open}
          onBack={() => setOpenId("")}
          onEdit={isHq ? () => setEdited(open) : undefined}
        />
        {editor}
      </>
    );
  }

  // Builds one record for both layouts. Expansion is kept by course id, so a card opened in the
  // grid is still open after switching to the list.
  const card = (course: Course) => {
    // Counted within the progress rows supplied, so the number covers one outlet when the caller
    // loads just that outlet's rows.
    const passed = certified.filter(({ course_id }) => course_id === course.id).length;
    // Both links are optional. A lookup without a match gives undefined and its chip is left out,
    // which is also what happens to the dish when a caller passes no menu items.
    const sku = catalog.find(({ id }) => id === course.linked_catalog_item_id);
    const dish = menuItems.find(({ id }) => id === course.linked_menu_item_id);
    const lessons = course.lessons.length;
    // An unknown category borrows the first entry's icon, label and tone, so the chip below can
    // read them without a check.
    const category =
      ACADEMY_COURSE_CATEGORIES.find(({ id }) => id === course.category) ??
      ACADEMY_COURSE_CATEGORIES[0];
    // The category chip appears only on cards, as the list already names the category in the
    // section heading. Roles are joined and put in capitals, so cook and cashier read "COOK,
    // CASHIER", and a course with no target roles shows "all".
    return (
      <ConsoleRecord
        key={course.id}
        viewMode={viewMode}
        accent={course.is_mandatory ? "#e11d48" : "#4f46e5"}
        toggleLabel={`Toggle details for ${course.code}`}
        open={rows.isExpanded(course.id)}
        onToggle={() => rows.toggleRow(course.id)}
        summary={
          <>
            <span className="flex flex-wrap items-center gap-2">
              <span aria-hidden>{course.thumbnail_emoji || "🎓"}</span>
              <span className="badge" translate="no">
                {course.code}
              </span>
              <strong translate="no">{course.title}</strong>
              {viewMode === "cards" && (
                <span
                  className={`chip ${category.tone}`}
                >{`${category.icon} ${category.label}`}</span>
              )}
              {course.is_mandatory && <span className="chip tone-danger">Mandatory</span>}
            </span>
            <span className="flex flex-wrap gap-x-3 text-muted text-sm">
              <span>{lessons === 1 ? "🎬 1 Lesson" : `🎬 ${lessons} Lessons`}</span>
              <span>{`⏱️ ${course.estimated_minutes} min`}</span>
              <span>{`🏆 ${passed} Certified`}</span>
            </span>
          </>
        }
        actions={
          <>
            <button
              type="button"
              className="btn btn-sm btn-primary"
              onClick={() => setOpenId(course.id)}
            >
              ▶️ Launch Interactive Course
            </button>
            {isHq && (
              <button type="button" className="btn btn-sm" onClick={() => setEdited(course)}>
                ✏️ Edit
              </button>
            )}
          </>
        }
      >
        {course.description && <p translate="no">{course.description}</p>}
        <p className="flex flex-wrap gap-2 text-sm">
          <span className="chip">
            {`📝 ${questionsOf(course.quiz_questions).length} Quiz Qs (Pass ${course.passing_score}%)`}
          </span>
          <span className="chip">
            {`Roles: ${course.target_roles.join(", ").toUpperCase() || "all"}`}
          </span>
          {sku && <span className="chip">{`🏗️ ${sku.sku}`}</span>}
          {dish && <span className="chip">{`🍔 ${dish.item_number || dish.name}`}</span>}
        </p>
      </ConsoleRecord>
    );
  };

  // The tiles describe everything supplied, inactive courses included, so they do not move when
  // the track changes. The module tile adds up lessons: courses with 3, 0 and 2 lessons give 5.
  return (
    <section className="grid grid-cols-1 gap-4">
      <div className="grid grid-cols-2 gap-3 max-md:order-last lg:grid-cols-4">
        <StatTile
          label="Interactive Courses"
          value={String(courses.length)}
          hint="Food prep, fryers/equipment & POS"
        />
        <StatTile
          label="Video & Practice Modules"
          value={String(courses.reduce((sum, { lessons }) => sum + lessons.length, 0))}
          hint="Embedded video + station checkpoints"
        />
        <StatTile
          label="Certified Crew Badges"
          value={String(certified.length)}
          hint={isHq ? "Verified across all outlets" : "Earned at this outlet"}
        />
        <StatTile
          label="Mandatory Tracks"
          value={String(courses.filter(({ is_mandatory }) => is_mandatory).length)}
          hint="Required for kitchen & shift sign-off"
        />
      </div>
      <div className="flex flex-wrap items-center gap-2">
        {isHq && (
          <SegmentedButtons
            label="Academy views"
            value={shown}
            onChange={setShown}
            options={[
              { value: "courses", label: `🎓 Courses (${courses.length})` },
              { value: "matrix", label: `📊 Crew Certifications (${progressRows.length})` },
            ]}
          />
        )}
        {!inputs.viewMode && (
          <ViewModeToggle
            value={viewMode}
            onChange={setOwnMode}
            preferenceKey="franchise-portal"
            label="Courses"
          />
        )}
        {isHq && (
          <button type="button" className="btn btn-primary ms-auto" onClick={() => setEdited(null)}>
            <PlusSign /> Create Video Course &amp; Quiz
          </button>
        )}
      </div>
      {shown === "matrix" ? (
        <CertificationMatrix {...inputs} />
      ) : (
        <>
          <div className="flex flex-wrap items-center gap-2">
            <SegmentedButtons
              label="Course tracks"
              value={track}
              onChange={setTrack}
              options={[
                { value: "all", label: "All Tracks" },
                ...ACADEMY_COURSE_CATEGORIES.map(({ id, icon, label }) => ({
                  value: id as string,
                  label: `${icon} ${label}`,
                })),
              ]}
            />
            {viewMode === "list" && groups.length > 0 && (
              <ExpandCollapseAllButtons
                allExpanded={folding.allExpanded}
                allCollapsed={folding.allCollapsed}
                onExpandAll={folding.expandAll}
                onCollapseAll={folding.collapseAll}
                label="course tracks"
              />
            )}
          </div>
          {visible.length === 0 && (
            <EmptyState
              icon="🎓"
              title="No interactive courses in this track"
              hint={
                isHq
                  ? 'Click "Create Video Course & Quiz" to upload cooking or equipment training videos.'
                  : "Brand HQ courses appear here."
              }
            />
          )}
          {viewMode === "list" ? (
            groups.map(({ id, icon, label, courses: inGroup }) => (
              <CollapsibleSection
                key={id}
                title={`${icon} ${label}`}
                count={inGroup.length}
                accentColor="#4f46e5"
                open={folding.isOpen(id)}
                onToggle={() => folding.toggle(id)}
                bodyClassName="kv-list grid-cols-1 px-3 pb-3"
              >
                {inGroup.map(card)}
              </CollapsibleSection>
            ))
          ) : (
            <div className="grid gap-3 sm:grid-cols-2 xl:grid-cols-3">{visible.map(card)}</div>
          )}
        </>
      )}
      {editor}
    </section>
  );
}

/**
 * Shows one table row for each progress row, in the order given, and resolves outlet and course
 * names from the other inputs. No filter applies, so unfinished attempts appear next to
 * certificates.
 */
function CertificationMatrix({ progressRows, outlets = [], courses }: AcademyInputs) {
  if (progressRows.length === 0) {
    return (
      <EmptyState
        icon="📊"
        title="No crew enrollments yet"
        hint="As outlet cooks, cashiers, and managers take interactive courses, their scores & certificates appear here."
      />
    );
  }
  return (
    <WideTable
      label="Certification Status"
      columns={[
        "Staff Member",
        "Outlet",
        "Course",
        "Checkpoints",
        "Quiz Score",
        "Certification Status",
      ]}
      className="card p-4"
    >
      {progressRows.map((row) => {
        // A row whose outlet is not in the list is labelled "HQ / Preview"; that includes all rows
        // when no outlets are passed.
        const outlet = outlets.find(({ id }) => id === row.outlet_id);
        // A progress row can outlast its course in the input. The course cell is then blank, but
        // the score and status still show.
        const course = courses.find(({ id }) => id === row.course_id);
        // The score is compared with null and not tested for truth, so a real 0 reads "0%" and
        // only an untaken quiz shows the dash. Any status other than "certified" reads as in
        // progress.
        return (
          <tr key={row.id} className="border-line border-t">
            <td className="p-2" translate="no">
              {`${row.staff_name} (${row.staff_role || "staff"})`}
            </td>
            <td className="p-2">{outlet ? outletLabel(outlet) : "HQ / Preview"}</td>
            <td className="p-2" translate="no">
              {course && `${course.code} ${course.title}`}
            </td>
            <td className="p-2">
              {`${row.completed_lesson_ids.length} lessons · ${row.checked_step_ids.length} steps`}
            </td>
            <td className="p-2">{row.quiz_score === null ? "—" : `${row.quiz_score}%`}</td>
            <td className="p-2">
              {row.status === "certified" ? (
                <span className="chip tone-success">
                  {`🏆 ${row.certificate_code || "Certified"}`}
                </span>
              ) : (
                <span className="chip tone-warning">In Progress</span>
              )}
            </td>
          </tr>
        );
      })}
    </WideTable>
  );
}
