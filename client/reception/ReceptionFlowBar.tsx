/*
 * Shows the host's desk as a row of numbered steps and marks the one that is open. Permissions,
 * the dine-in and valet workflows and the state of the entry register module decide which steps
 * appear. The current step comes from the caller or else from the address. A click goes to another
 * page, or only changes the tab when the guests' screen has passed a callback. Where the policy
 * makes bookings unavailable, a banner stands above the steps that depend on them.
 */
import { Fragment } from "react";
import { useLocation, useNavigate } from "react-router";
import { useApp, useRestaurant } from "../core/session/app-context";
import { resolveHqPolicy } from "../core/session/hq-policy";
import { useIsModuleOpen } from "../core/session/platform-status";
import { centreInRail } from "../core/ui/centre-in-rail";
import { Icon } from "../core/ui/Icon";
import {
  isStepEnabled,
  useServiceWorkflows,
  valetWorkflowSummary,
} from "../core/workflows/journeys";
import { HqPolicyBanner } from "../franchise";

/**
 * The order here is the order on screen. `as const` keeps the ids as literals, from which `StepId`
 * is made, so a new step doesn't compile until `isShown` has a rule for it.
 */
const STEPS = [
  {
    id: "register",
    icon: "register",
    short: "Register",
    label: "Door Register",
    to: "/entry-register",
  },
  {
    id: "waitlist",
    icon: "clock",
    short: "Waitlist",
    label: "Walk-in Waitlist",
    to: "/guests?tab=waitlist",
  },
  { id: "bookings", icon: "bookings", short: "Bookings", label: "Table Bookings", to: "/bookings" },
  { id: "valet", icon: "valet", short: "Valet Parking", label: "Valet Parking", to: "/valet" },
  { id: "all_guests", icon: "guests", short: "Guests", label: "All Guests", to: "/guests" },
] as const;
type StepId = (typeof STEPS)[number]["id"];

type Props = {
  /**
   * Wins over the address when given.
   */
  activeSubTab?: StepId;
  /** On the guests' own screen, whose tabs change in place. */
  onSelectGuestsTab?: (tab: "waitlist" | "all") => void;
};

/** The steps of the host's desk, as far as this restaurant runs them and this person may open them. */
export function ReceptionFlowBar({ activeSubTab, onSelectGuestsTab }: Props) {
  const restaurant = useRestaurant();
  const navigate = useNavigate();
  const { pathname, search } = useLocation();
  const workflows = useServiceWorkflows(restaurant);
  // These are steps of the dine-in workflow, such as "arrival" and "seating", not the ids of
  // `STEPS`.
  const isOn = (step: string) => isStepEnabled(workflows, "dine_in", step);
  const takesWalkIns = useIsModuleOpen("entry_register");
  const { can, restaurants } = useApp();
  const knowsGuests = can("guests");
  // The register needs the arrival step and its module, while either arrival or seating is enough
  // for the waitlist. Bookings and the guest list depend on the permission alone.
  const isShown: Record<StepId, boolean> = {
    register: knowsGuests && isOn("arrival") && takesWalkIns,
    waitlist: knowsGuests && (isOn("arrival") || isOn("seating")),
    bookings: knowsGuests,
    valet: can("valet") && valetWorkflowSummary(workflows).enabled,
    all_guests: knowsGuests,
  };
  // Numbers on the buttons come from the place in this filtered list, so hiding a step leaves no
  // gap: without valet parking, All Guests is 4 instead of 5.
  const steps = STEPS.filter(({ id }) => isShown[id]);
  // This may be a step that is hidden. Then no button is marked, but the banner is still decided
  // by it.
  const active = activeSubTab ?? stepAt(pathname, search);

  function open({ id, to }: (typeof STEPS)[number]) {
    // Waitlist and All Guests are two tabs of one screen; the other steps have no tab and always
    // navigate.
    const tab = id === "waitlist" ? "waitlist" : id === "all_guests" ? "all" : undefined;
    // Both conditions matter: without the callback nobody could change the tab, and away from
    // `/guests` the screen has to be opened first.
    if (tab && onSelectGuestsTab && pathname.startsWith("/guests")) onSelectGuestsTab(tab);
    else navigate(to);
  }

  // Daily work goes on under every other rule.
  const isClosed =
    ["register", "waitlist", "bookings"].includes(active) &&
    resolveHqPolicy(restaurant, restaurants, "bookings").state === "unavailable";

  // Both layouts are always rendered and CSS shows one: a rail below `xl`, where the active button
  // is also centred, and a row from `xl` on. The row shows its icons and chevrons only when the
  // bar itself is at least 75rem wide. A change to the buttons usually belongs in both.
  return (
    <nav aria-label="Reception" data-testid="reception-flow-bar" className="no-print @container">
      {isClosed && <HqPolicyBanner policyKey="bookings" className="mb-3" />}
      <div className="kv-pill-rail xl:hidden">
        {steps.map((step, index) => (
          <button
            key={step.id}
            ref={step.id === active ? centreInRail : undefined}
            type="button"
            className={`btn btn-sm shrink-0 ${step.id === active ? "btn-primary" : ""}`}
            aria-current={step.id === active ? "page" : undefined}
            title={`${index + 1}. ${step.label}`}
            onClick={() => open(step)}
          >
            <Icon name={step.icon} size={16} /> {step.short}
          </button>
        ))}
      </div>
      <div className="flex items-center gap-1 whitespace-nowrap max-xl:hidden">
        <span className="flex items-center gap-1.5 pe-2 font-bold text-muted text-sm">
          <Icon name="workflow" size={16} /> Reception
        </span>
        {steps.map((step, index) => (
          <Fragment key={step.id}>
            {index > 0 && (
              <span className="hidden @min-[75rem]:inline">
                <Icon name="chevron-right" size={14} />
              </span>
            )}
            <button
              type="button"
              className={`btn btn-sm px-2.5 ${step.id === active ? "btn-primary" : "btn-ghost"}`}
              aria-current={step.id === active ? "page" : undefined}
              onClick={() => open(step)}
            >
              <span className="grid size-5 place-items-center rounded-full border border-current text-xs">
                {index + 1}
              </span>
              <span className="hidden @min-[75rem]:inline">
                <Icon name={step.icon} size={16} />
              </span>
              {step.label}
            </button>
          </Fragment>
        ))}
        <span className="mx-1 h-6 w-px bg-line" />
        <button
          type="button"
          className="btn btn-sm tone-success"
          title="Jump to Dining Floor Plan"
          onClick={() => navigate("/floor")}
        >
          <Icon name="tables" size={16} /> Floor Plan <Icon name="arrow-right" size={14} />
        </button>
      </div>
    </nav>
  );
}

/**
 * Both guest tabs share a path, so the query has to tell them apart.
 */
function stepAt(pathname: string, search: string): StepId {
  if (pathname.startsWith("/entry-register")) return "register";
  if (pathname.startsWith("/bookings")) return "bookings";
  if (pathname.startsWith("/valet")) return "valet";
  // Any other path ends here too, and counts as All Guests unless its query names the waitlist.
  return search.includes("tab=waitlist") ? "waitlist" : "all_guests";
}
