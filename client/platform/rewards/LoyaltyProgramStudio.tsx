/*
 * Holds the loyalty studio together: it owns the chosen tab, the draft in the designer and the
 * state of the quick editor, and loads the restaurants that its panels share. Panels don't talk to
 * each other but call back here, and a design from the directory or a template goes through
 * openDesigner. The quick editor stands outside the tabs and saves apart from the draft.
 */
import { useState } from "react";
import { Tabs } from "../../core/ui/Tabs";
import type { PlatformRewardProgram } from "../../marketing";
import {
  type Design,
  designFromTemplate,
  designOf,
  EMPTY_DESIGN,
  newDesign,
  type TemplateId,
} from "./designer";
import { NetworkGuests } from "./NetworkGuests";
import { ProgramDesigner } from "./ProgramDesigner";
import { ProgramDirectory } from "./ProgramDirectory";
import { useAllRestaurants } from "./queries";
import { RewardModeMatrix } from "./RewardModeMatrix";
import { RewardProgramEditor } from "./RewardProgramEditor";
import type { ProgramScope } from "./reward-program";

/**
 * The ids are the single source for the tab's type and the test ids. A new entry also needs its
 * own condition in the markup, or its tab would show no panel.
 */
const TABS = [
  { id: "directory", label: "📋 All Loyalty Programs (3 Tiers)" },
  { id: "designer", label: "🎨 Program Designer Menu" },
  { id: "restaurants", label: "🏪 Restaurant Settings & Mode Matrix" },
  { id: "guests", label: "👥 Public Guest Identity Directory" },
] as const;

/** Where the platform's operators look after loyalty at all restaurants. */
export function LoyaltyProgramStudio() {
  // Empty until loaded; the directory, the designer, the matrix and the quick editor all get this
  // one list.
  const { data: restaurants = [] } = useAllRestaurants();
  // The directory is also the place to which the designer returns when it is left. That tab shows
  // the matrix and the guests below the programs, while the other two tabs show one of these each.
  const [tab, setTab] = useState<(typeof TABS)[number]["id"]>("directory");
  // Kept here, so that a look at another tab loses nothing.
  const [design, setDesign] = useState<Design>(EMPTY_DESIGN);
  // Null makes a new one, undefined means that the quick editor is closed.
  const [edited, edit] = useState<PlatformRewardProgram | null>();

  // Replaces the whole draft and brings the designer to the front. Changes typed before are gone
  // then, whereas merely switching tabs keeps them. For a template the designer is open already,
  // so just the draft changes.
  function openDesigner(next: Design) {
    setDesign(next);
    setTab("designer");
  }
  // Turns a stored program into a draft first, as the designer works on a Design and not on a
  // database row.
  const loadProgramIntoDesigner = (program: PlatformRewardProgram) =>
    openDesigner(designOf(program));
  // The restaurants go along because a new design is made for a scope and the restaurants at hand.
  // The header's button starts with "global"; the directory passes a scope of its own.
  const designNew = (scope: ProgramScope) => openDesigner(newDesign(scope, restaurants));

  return (
    <div className="grid grid-cols-1 gap-5">
      <header className="card flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-96">
          <h2 className="kv-section-title flex flex-wrap items-center gap-2">
            🌐 Platform Admin 3-Tier Loyalty Program Studio & Designer
            <span className="chip tone-loyalty">Single · Group · Global</span>
          </h2>
          <p className="text-muted text-sm">
            Design and manage 1) <strong>Single-Restaurant Programs</strong>, 2){" "}
            <strong>Multi-Restaurant Group Programs</strong>, and 3){" "}
            <strong>Platform Global Programs</strong>. Each restaurant can choose in its Settings
            which program tier to follow.
          </p>
        </div>
        <button type="button" className="btn" onClick={() => designNew("global")}>
          🎨 Open Program Designer
        </button>
        <button
          type="button"
          className="btn btn-primary"
          data-testid="new-global-reward-btn"
          onClick={() => edit(null)}
        >
          ＋ Quick New Program
        </button>
      </header>
      <Tabs
        label="Loyalty studio"
        isSmall
        tabs={TABS.map((entry) => ({ ...entry, testId: `loyalty-studio-tab-${entry.id}` }))}
        value={tab}
        onChange={setTab}
      />
      {tab === "directory" && (
        <ProgramDirectory
          restaurants={restaurants}
          onDesignNew={designNew}
          onDesign={loadProgramIntoDesigner}
          onQuickEdit={edit}
        />
      )}
      {tab === "designer" && (
        <ProgramDesigner
          design={design}
          onChange={setDesign}
          onTemplate={(id: TemplateId) => openDesigner(designFromTemplate(id, restaurants))}
          restaurants={restaurants}
          onLeave={() => setTab("directory")}
        />
      )}
      {(tab === "directory" || tab === "restaurants") && (
        <RewardModeMatrix restaurants={restaurants} />
      )}
      {(tab === "directory" || tab === "guests") && <NetworkGuests />}
      {edited !== undefined && (
        <RewardProgramEditor
          program={edited}
          restaurants={restaurants}
          onClose={() => edit(undefined)}
        />
      )}
    </div>
  );
}
