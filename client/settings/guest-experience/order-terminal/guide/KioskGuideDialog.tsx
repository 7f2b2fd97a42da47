/*
 * Shows managers an illustrated explanation of the self-service order terminal inside the shared
 * Modal. The dialog keeps no state: its parent decides whether it is open, and each way of closing
 * reports back through one callback. The content lives in a separate inner component, so that its
 * focus effect is tied to the mounting of the content and not to the wrapper. The wording of the
 * cards comes from two constant lists that are mapped into grids, with the drawings placed between
 * them. The same English phrases are the keys of the texts files beside this one, so a change of
 * wording here needs the same change there.
 */
import { type ReactNode, useEffect, useRef } from "react";
import { Modal } from "../../../../core/ui/Modal";
import { JourneyComic } from "./JourneyComic";
import { RestaurantScene } from "./RestaurantScene";

/**
 * The parent owns the open state. Calling onClose only asks for closing, and the dialog stays up
 * until the parent passes open as false.
 */
type Props = { open: boolean; onClose: () => void };

/**
 * Text is a ReactNode because the phrases carry strong tags. Each tag cuts its sentence into
 * separate strings: the first step falls into "Guest chooses", the bold choices and ", browses big
 * dish photos, and picks extras. Zero account sign-up!". JSX folds the line break after "big dish"
 * into one space, which is why the texts files hold that phrase on a single line. Titles serve as
 * React keys and must stay unique. Their numbers are typed by hand, so moving a step means
 * renumbering it, and a fifth one would also outgrow the "4-Step" heading and the four-column
 * grid.
 */
const STEPS: readonly { title: string; text: ReactNode }[] = [
  {
    title: "1. Tap & Customize",
    text: (
      <>
        Guest chooses <strong>Eat In</strong> or <strong>Take Away</strong>, browses big dish
        photos, and picks extras. Zero account sign-up!
      </>
    ),
  },
  {
    title: "2. Instant Payment",
    text: (
      <>
        Guest pays right on the screen via <strong>UPI QR</strong> or <strong>Card</strong>. Only if
        SMS receipt is enabled does it ask for a mobile number.
      </>
    ),
  },
  {
    title: "3. Pickup Number #42",
    text: (
      <>
        The big order number is <strong>always shown on screen</strong> — plus printed on your
        assigned printer and/or texted via SMS!
      </>
    ),
  },
  {
    title: "4. Staff PIN Lock 🔒",
    text: (
      <>
        Guests cannot leave Kiosk Mode. Staff tap the small <strong>top-left 🔒 lock</strong> and
        enter <strong>any active staff PIN</strong> to exit.
      </>
    ),
  },
];

/**
 * Tone is a whole class name that is put after "chip" in the markup, so the printer card ends up
 * with "chip justify-self-start tone-info". It sets the look alone, while the chip field holds the
 * word that is read: both optional channels say "Optional" and still differ in tone. Titles are
 * the React keys here too and may not repeat.
 */
const DELIVERIES = [
  {
    title: "🖥️ On-Screen Number",
    chip: "Always On",
    tone: "tone-success",
    text: "Every paid order displays a giant pickup number & itemized summary before auto-resetting for the next guest.",
  },
  {
    title: "🖨️ Assigned Printer",
    chip: "Optional",
    tone: "tone-info",
    text: "Automatically prints a paper number token & thermal receipt on the LAN/Wi-Fi or USB printer assigned to this terminal.",
  },
  {
    title: "📱 SMS Receipt",
    chip: "Optional",
    tone: "tone-loyalty",
    text: "Texts the guest's pickup number and paid total via your configured SMS gateway so they can step away while waiting.",
  },
];

/** What an order terminal is, for managers who wonder whether to have one. */
export function KioskGuideDialog({ open, onClose }: Props) {
  // The same onClose goes to Modal and to the "Got it" button, so both ways out end in the
  // parent's handler and no second closing path has to be kept in step. The guide takes no props,
  // because nothing in it depends on the restaurant or its settings.
  return (
    <Modal
      open={open}
      onClose={onClose}
      wide
      title="How Self-Service Order Terminal Mode Works"
      closeLabel="Close Order Terminal visual guide"
      footer={
        <div className="flex justify-end">
          <button type="button" className="btn btn-primary" onClick={onClose}>
            Got it
          </button>
        </div>
      }
    >
      <Guide />
    </Modal>
  );
}

/**
 * Renders the guide's fixed content and moves the keyboard focus when it mounts. It has to be
 * rendered somewhere inside a dialog element for the focus step to find its target; anywhere else
 * it still draws, but leaves the focus alone.
 */
function Guide() {
  // Gives the effect a starting point in the DOM. It is null during the first render and filled by
  // the time effects run.
  const top = useRef<HTMLDivElement>(null);
  // Climbs from the content to the enclosing dialog element and focuses the first button in
  // document order, which need not be "Got it". Each step is optional, so a missing dialog or
  // button means that nothing happens. The empty dependency list ties this to mounting: a
  // re-render does not pull the focus back from where the user has moved it. React runs a child's
  // effects before its parent's, so a useEffect in Modal that sets the focus as it mounts would
  // have the last word. The arrow returns undefined, hence there is no cleanup.
  useEffect(() => top.current?.closest("dialog")?.querySelector("button")?.focus(), []);

  // The ref sits on the outermost element, but any element inside the dialog would do, since the
  // search goes upwards. The drawing shows trays 41 and 42 and the third step speaks of #42, so
  // the example number should be changed in both places together.
  return (
    <div ref={top} data-testid="order-terminal-info-modal" className="grid gap-6 py-2">
      <section className="grid items-center gap-4 md:grid-cols-2">
        <RestaurantScene />
        <div className="grid gap-3">
          <span className="chip tone-primary justify-self-start">Visual Guide</span>
          <h3 className="font-extrabold text-lg">
            Eliminate the ordering counter — let guests order, pay & pick up themselves
          </h3>
          <p className="text-sm">
            Like the self-order kiosks of quick-service chains: any iPad, Android tablet, or
            touchscreen PC converts into a dedicated fullscreen guest terminal. No cashier line, no
            order-taking mistakes, and 100% upfront payment before the kitchen cooks.
          </p>
          <div className="flex flex-wrap gap-2">
            <span className="chip tone-success">No Guest Login Needed</span>
            <span className="chip tone-primary">Instant KDS Ticket</span>
            <span className="chip tone-warning">Staff PIN Protected</span>
          </div>
        </div>
      </section>
      <section className="grid gap-3">
        <div>
          <h3 className="font-bold">4-Step Guest & Staff Journey</h3>
          <p className="text-muted text-sm">Average checkout under 35 seconds</p>
        </div>
        <JourneyComic />
        <div className="grid gap-3 sm:grid-cols-2 lg:grid-cols-4">
          {STEPS.map(({ title, text }) => (
            <div key={title} className="rounded-xl bg-sunk p-3 text-sm">
              <h4 className="font-bold">{title}</h4>
              <p>{text}</p>
            </div>
          ))}
        </div>
      </section>
      <section className="grid gap-3">
        <h3 className="font-bold">How Guests Receive Their Order Number & Receipt</h3>
        <div className="grid gap-3 md:grid-cols-3">
          {DELIVERIES.map(({ title, chip, tone, text }) => (
            <div key={title} className="grid content-start gap-2 rounded-xl bg-sunk p-3 text-sm">
              <h4 className="font-bold">{title}</h4>
              <span className={`chip justify-self-start ${tone}`}>{chip}</span>
              <p>{text}</p>
            </div>
          ))}
        </div>
      </section>
    </div>
  );
}
