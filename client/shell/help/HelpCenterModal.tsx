/*
 * Runs the help window: it picks the guide to begin with, filters the list by what is typed, and
 * decides whether a page may be opened from a guide. The outer component holds what must survive a
 * change of guide, namely the last one read and a refusal; HelpCenter holds the search text and
 * the choice. A choice travels from the list to HelpCenter, on to the reader, and through onRead
 * back to the outer component. Requests to open a page come up through openPage, which either
 * navigates or raises the permission dialog.
 */
import { useEffect, useRef, useState } from "react";
import { useLocation, useNavigate } from "react-router";
import { useApp } from "../../core/session/app-context";
import type { Permission } from "../../core/session/permissions";
import { Icon } from "../../core/ui/Icon";
import { Modal } from "../../core/ui/Modal";
import { withRestaurantParam } from "../../settings";
import type { ToolProps } from "../tools";
import { GuideList } from "./GuideList";
import { GuideReader } from "./GuideReader";
import { HELP_GUIDES, helpGuideForPath } from "./guides";
import type { HelpGuide } from "./help-guide";
import { useHelpLanguage } from "./help-language";
import { findHelpGuides } from "./search";

/**
 * The label is used only to name the page in a refusal. Without a perm the page opens unchecked.
 */
export type OpenPage = (path: string, label: string, perm?: Permission) => void;
type Refusal = { label: string; perm: Permission };

/** Guides for people who have never seen the system. `details` may name one; else it opens with the page's own. */
export function HelpCenterModal({ open, onClose, details }: ToolProps) {
  const { pathname, search } = useLocation();
  const navigate = useNavigate();
  const mayOpen = useMayOpen();
  const say = useHelpLanguage();
  const [refusal, setRefusal] = useState<Refusal | null>(null);
  // A ref, because noting what was read needs no new render. It lives out here so that it is still
  // there when HelpCenter is mounted anew. The tuple type of HELP_GUIDES guarantees the first
  // entry.
  const lastRead = useRef<HelpGuide>(HELP_GUIDES[0]);
  const pageGuide = helpGuideForPath(pathname);
  // A named guide wins over the page's own, and an unknown id falls back to the page. With details
  // "ai" on /kds the window begins with the AI guide, while pageGuide is still "kds" and is marked
  // so in the list. If neither is found this is undefined, and the last guide read is used.
  const wanted = HELP_GUIDES.find(({ id }) => id === details) ?? pageGuide;

  const openPage: OpenPage = (path, label, perm) => {
    // A refusal returns before onClose, so the help stays open behind the dialog and the reader
    // keeps their place.
    if (perm && !mayOpen(perm)) {
      setRefusal({ label, perm });
      return;
    }
    onClose();
    // Whoever sets up another of their restaurants stays with it.
    const restaurant =
      path.startsWith("/settings") && new URLSearchParams(search).get("restaurant");
    // The value may be false for a path outside the settings, null when the address names no
    // restaurant, or an empty string; all three become null. With ?restaurant=r2 in the address,
    // /settings/setup is given "r2" and /menu is given null.
    navigate(withRestaurantParam(path, restaurant || null));
  };

  // The key on HelpCenter makes it start over when the wanted guide changes, for HelpCenter reads
  // first only when it mounts. Without the key, moving to another page would leave the old guide
  // selected. The permission dialog stands beside the help window, not within it.
  return (
    <>
      <Modal open={open} onClose={onClose} wide title={say("Help & Page Guide")}>
        <HelpCenter
          key={wanted?.id}
          pageGuide={pageGuide}
          first={wanted ?? lastRead.current}
          onRead={(guide) => {
            lastRead.current = guide;
          }}
          openPage={openPage}
        />
      </Modal>
      <PermissionRequired refusal={refusal} onClose={() => setRefusal(null)} />
    </>
  );
}

/**
 * Gives back a test rather than an answer, so that one call of the hook serves a whole list of
 * guides or links. No perm means open to everybody, and platform admins pass before the role's own
 * rights are asked.
 */
export function useMayOpen() {
  const { can, isPlatformAdmin } = useApp();
  return (perm?: Permission) => !perm || isPlatformAdmin || can(perm);
}

type HelpCenterProps = {
  pageGuide: HelpGuide | undefined;
  /**
   * Counts as the starting choice only; a later change of this prop has no effect until the
   * component is mounted again.
   */
  first: HelpGuide;
  onRead: (guide: HelpGuide) => void;
  openPage: OpenPage;
};

function HelpCenter({ pageGuide, first, onRead, openPage }: HelpCenterProps) {
  const [typed, setTyped] = useState("");
  // Holds what was chosen, which may differ from what is shown while a search hides it. The two
  // are kept apart so that a search doesn't lose the choice.
  const [selected, setSelected] = useState(first);
  const reader = useRef<HTMLDivElement>(null);
  const say = useHelpLanguage();
  const mayOpen = useMayOpen();
  // The console is nothing that a restaurant's people could ever be allowed to open.
  const found = findHelpGuides(typed, pageGuide, say).filter(
    ({ perm }) => perm !== "platform" || mayOpen(perm),
  );
  // If the search leaves out the chosen guide, the first hit is shown, and if nothing is found,
  // the first guide of all. Say "cash" is selected and only "valet" matches: "valet" is shown, and
  // "cash" returns as soon as found contains it again. The effect below follows selected, so a
  // guide that was merely shown by a search isn't noted as the last one read.
  const shown = found.includes(selected) ? selected : (found[0] ?? HELP_GUIDES[0]);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only the choice counts, not who is told of it.
  useEffect(() => onRead(selected), [selected]);

  // Scrolling is done here and not in an effect on the choice, so pressing the guide that is
  // already selected also takes the reader back to its beginning.
  function select(guide: HelpGuide) {
    setSelected(guide);
    // Side by side the reader begins at its top; on a phone it lies below the list.
    reader.current?.scrollTo(0, 0);
    // 768 pixels is Tailwind's default md breakpoint, where the md: classes below put list and
    // reader side by side. The two must change together.
    if (window.innerWidth < 768) reader.current?.scrollIntoView({ block: "start" });
  }

  // From md up the height is fixed and the lower row may shrink to zero, which lets list and
  // reader scroll each for itself. The min-h-0 on the inner boxes is part of this: without it they
  // would grow with their content.
  return (
    <div className="grid gap-3 md:h-[min(76dvh,46rem)] md:grid-rows-[auto_minmax(0,1fr)]">
      <search className="flex flex-wrap items-center gap-2">
        <label className="relative block min-w-0 flex-1 basis-72">
          <Icon name="search" className="absolute top-1/2 left-3 -translate-y-1/2 text-muted" />
          <input
            type="search"
            className="input ps-11 text-ellipsis"
            aria-label={say("Search help guides")}
            placeholder={say(
              "Search guides (e.g. AI features, API key, Gemini, valet, happy hour, KDS)…",
            )}
            autoComplete="off"
            autoCorrect="off"
            autoCapitalize="none"
            spellCheck={false}
            value={typed}
            onChange={(event) => setTyped(event.target.value)}
          />
        </label>
        {pageGuide && (
          <span className="chip tone-info whitespace-normal">
            <Icon name="info" size={14} /> {say("Matched to current page:")} {say(pageGuide.title)}
          </span>
        )}
      </search>
      <div className="grid min-h-0 gap-4 md:grid-cols-[1fr_2fr]">
        {/* On a phone the page's guide comes first, and the list only before it when one searches. */}
        <div className={`grid min-h-0 ${typed ? "" : "max-md:order-last"}`}>
          {!typed && <h3 className="mb-1 font-bold text-lg md:hidden">{say("More guides")}</h3>}
          <GuideList
            guides={found}
            shown={shown}
            pageGuide={pageGuide}
            typed={typed}
            onSelect={select}
          />
        </div>
        <div
          ref={reader}
          // biome-ignore lint/a11y/noNoninteractiveTabindex: the arrow keys scroll it
          tabIndex={0}
          className="min-h-0 min-w-0 scroll-mt-2 md:overflow-y-auto md:overscroll-contain md:pe-1"
        >
          <GuideReader guide={shown} openPage={openPage} />
        </div>
      </div>
    </div>
  );
}

/**
 * Tells which permission was lacking and for which page. The text is built even while refusal is
 * null and the dialog is closed, hence the optional chaining.
 */
function PermissionRequired({
  refusal,
  onClose,
}: {
  refusal: Refusal | null;
  onClose: () => void;
}) {
  // May be absent, in which case the text says "NONE"; otherwise the role is shown in capitals,
  // "waiter" as "WAITER".
  const { role } = useApp();
  return (
    <Modal
      open={refusal !== null}
      onClose={onClose}
      title="Permission required"
      footer={
        <button type="button" className="btn btn-primary w-full" onClick={onClose}>
          Understood
        </button>
      }
    >
      <div className="grid gap-3">
        <p>
          Your current role ({role?.toUpperCase() ?? "NONE"}) does not include the{" "}
          <code>{refusal?.perm}</code> permission needed to open <strong>{refusal?.label}</strong>.
        </p>
        <p className="text-muted">
          Ask a restaurant owner or manager to grant access in Settings → Staff &amp; Access → Role
          permissions or on your profile in Staff.
        </p>
      </div>
    </Modal>
  );
}
