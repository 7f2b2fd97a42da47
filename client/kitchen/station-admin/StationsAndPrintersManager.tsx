/*
 * Shows the kitchen stations and printers of one restaurant and lets a user add, edit and delete
 * them, and test a printer. The records come from query hooks, while local state holds which
 * editor, test slip, question or message is on screen. A deletion goes from a card to a question,
 * then to the write, and ends in a failure message or in a success message with a notice naming
 * the changed tables. The editors do their work themselves and report a save through onSaved,
 * which closes them and gives the same kind of notice.
 */
import { type ReactNode, useState } from "react";
import { useRecordsChanged } from "../../core/records/changes";
import { usePrinters, useStations } from "../../core/records/stations";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { Modal } from "../../core/ui/Modal";
import { assignedNames, type Printer, type Station } from "../stations";
import { PrinterCard } from "./PrinterCard";
import { PrinterEditor } from "./PrinterEditor";
import { PrinterTestSlip } from "./PrinterTestSlip";
import { deletePrinter, deleteStation, useDevices, useRoutedDishes } from "./queries";
import { StationCard } from "./StationCard";
import { StationEditor } from "./StationEditor";
import { countDishesByStation } from "./station-form";

/**
 * A message without isFailure counts as a success.
 */
type Message = { text: string; isFailure?: boolean };
/**
 * onYes carries the whole deletion with its record, so the dialog needs to know nothing about
 * stations or printers.
 */
type Question = { text: string; onYes: () => Promise<void> };

export function StationsAndPrintersManager({ restaurantId }: { restaurantId: string }) {
  const stations = useStations(restaurantId);
  const printers = usePrinters(restaurantId);
  const devices = useDevices(restaurantId);
  // The keys are lower-case codes, and a station without dishes has no entry. Each lookup must
  // therefore lower the code first and fall back to 0.
  const dishCounts = countDishesByStation(useRoutedDishes(restaurantId));
  const changed = useRecordsChanged();

  // There is one message at a time: a new one replaces the last, which otherwise stays until it is
  // dismissed.
  const [message, setMessage] = useState<Message | null>(null);
  const [question, setQuestion] = useState<Question | null>(null);
  // Null edits a new record, undefined means that the editor is closed.
  const [editedStation, editStation] = useState<Station | null>();
  // This has the same three states as editedStation. The editor is shown by a comparison with
  // undefined, because a plain truth test would keep it closed for a new printer.
  const [editedPrinter, editPrinter] = useState<Printer | null>();
  // Null is enough for closed here, as a test needs a printer that exists.
  const [testedPrinter, testPrinter] = useState<Printer | null>(null);

  // Warns when dishes would lose their station. With the code "Grill" and two dishes counted under
  // "grill", the lookup gives 2 and the question names that number; with 0 it is a plain question.
  function askToDeleteStation(station: Station) {
    const dishes = dishCounts.get(station.code.toLowerCase()) ?? 0;
    const text =
      dishes > 0
        ? `Notice: ${dishes} menu item(s) are routed to station "${station.name}". If deleted, these items will route to default "kitchen". Proceed with deletion?`
        : `Delete kitchen station "${station.name}" permanently?`;
    // deleteStation returns null on success and a text on failure. The early return keeps a failed
    // deletion from being announced as done.
    const onYes = async () => {
      const failure = await deleteStation(station);
      if (failure) return report("station", failure);
      showToast("Kitchen station removed");
      setMessage({ text: "Kitchen station removed and routing refreshed." });
      // menu_items is named as well, because the dish counts on the cards are read from that
      // table.
      changed("kitchen_stations", "menu_items");
    };
    // Nothing is deleted yet: this only opens the dialog, whose Delete button runs onYes.
    setQuestion({ text, onYes });
  }

  // Follows the same path as a station, without a dish count, since dishes are routed to stations
  // and not to printers. A station may keep the id of a removed printer in its list; assignedNames
  // leaves such an id out.
  function askToRemovePrinter(printer: Printer) {
    const onYes = async () => {
      const failure = await deletePrinter(printer);
      if (failure) return report("printer", failure);
      showToast("Printer removed");
      setMessage({ text: "Thermal printer removed." });
      changed("printers");
    };
    setQuestion({ text: `Remove printer "${printer.name}"?`, onYes });
  }

  // Both deletions end here when they fail. The toast gives the bare reason, and the banner also
  // says what could not be removed.
  function report(what: string, failure: string) {
    showToast(`Failed: ${failure}`, "err");
    setMessage({ text: `Could not remove ${what}: ${failure}`, isFailure: true });
  }

  return (
    <div className="grid gap-6">
      {message && <Banner message={message} onDismiss={() => setMessage(null)} />}
      <Section
        icon="kitchen"
        title={`Kitchen Stations (${stations.length})`}
        explanation="Configure prep stations (Grill, Bar, Pizza, Pantry, etc.) with dedicated routing, printers, and screen views."
        addLabel="Add kitchen station"
        onAdd={() => editStation(null)}
        emptyText="No kitchen stations defined yet. Add your first prep station above."
      >
        {stations.map((station) => (
          <StationCard
            key={station.id}
            station={station}
            dishCount={dishCounts.get(station.code.toLowerCase()) ?? 0}
            printerNames={assignedNames(printers, station.assigned_printer_ids)}
            deviceNames={assignedNames(devices, station.assigned_device_ids)}
            onEdit={() => editStation(station)}
            onDelete={() => askToDeleteStation(station)}
          />
        ))}
      </Section>
      <Section
        icon="printer"
        title={`Thermal Printers & Hardware (${printers.length})`}
        explanation="Network IP, Bluetooth, or USB ESC/POS thermal ticket printers assigned to stations for automatic order chits."
        addLabel="Add thermal printer"
        onAdd={() => editPrinter(null)}
        emptyText="No thermal ticket printers registered. Add your network or receipt printer to assign it to a kitchen station."
      >
        {printers.map((printer) => (
          <PrinterCard
            key={printer.id}
            printer={printer}
            stations={stations}
            onTest={() => testPrinter(printer)}
            onEdit={() => editPrinter(printer)}
            onRemove={() => askToRemovePrinter(printer)}
          />
        ))}
      </Section>

      {editedStation !== undefined && (
        <StationEditor
          restaurantId={restaurantId}
          station={editedStation}
          printers={printers}
          devices={devices}
          onClose={() => editStation(undefined)}
          onSaved={(name) => {
            // Undefined closes the editor; null would show it again for a new station.
            editStation(undefined);
            setMessage({ text: `Saved kitchen station "${name}".` });
            changed("kitchen_stations", "menu_items");
          }}
        />
      )}
      {editedPrinter !== undefined && (
        <PrinterEditor
          restaurantId={restaurantId}
          printer={editedPrinter}
          onClose={() => editPrinter(undefined)}
          onSaved={(name) => {
            // As with stations, the editor closes before the message is set, so the banner is not
            // behind an open form.
            editPrinter(undefined);
            setMessage({ text: `Saved thermal printer "${name}".` });
            changed("printers");
          }}
        />
      )}
      {testedPrinter && (
        <PrinterTestSlip printer={testedPrinter} onClose={() => testPrinter(null)} />
      )}
      {question && <ConfirmDialog {...question} onClose={() => setQuestion(null)} />}
    </div>
  );
}

/**
 * The role decides how a screen reader speaks the text: an alert interrupts, a status waits for a
 * pause.
 */
function Banner({ message, onDismiss }: { message: Message; onDismiss: () => void }) {
  const { text, isFailure } = message;
  return (
    <div
      role={isFailure ? "alert" : "status"}
      className={`flex items-center gap-3 rounded-xl px-4 py-2 font-semibold ${isFailure ? "tone-danger" : "tone-success"}`}
    >
      <Icon name={isFailure ? "error" : "check"} />
      <span className="min-w-0 flex-1">{text}</span>
      <button type="button" className="btn btn-ghost px-3" onClick={onDismiss}>
        <Icon name="close" size={18} label="Dismiss message" />
      </button>
    </div>
  );
}

type SectionProps = {
  icon: string;
  title: string;
  explanation: string;
  addLabel: string;
  onAdd: () => void;
  emptyText: string;
  /**
   * This must be an array, because Section reads its length to choose between the grid and the
   * empty text. The callers pass the result of a single map, so no records means length 0.
   */
  children: ReactNode[];
};

function Section({ icon, title, explanation, addLabel, onAdd, emptyText, children }: SectionProps) {
  return (
    <section className="grid gap-3">
      <header className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-[1_1_20rem]">
          <h2 className="kv-section-title flex items-center gap-2">
            <Icon name={icon} /> {title}
          </h2>
          <p className="text-muted">{explanation}</p>
        </div>
        <button type="button" className="btn btn-primary" onClick={onAdd}>
          <Icon name="plus" size={18} /> {addLabel}
        </button>
      </header>
      {children.length === 0 ? (
        <p className="rounded-2xl border-2 border-line border-dashed px-4 py-8 text-center text-muted">
          {emptyText}
        </p>
      ) : (
        <div className="grid grid-cols-[repeat(auto-fill,minmax(min(100%,18.5rem),1fr))] gap-3">
          {children}
        </div>
      )}
    </section>
  );
}

function ConfirmDialog({ text, onYes, onClose }: Question & { onClose: () => void }) {
  return (
    <Modal
      open
      onClose={onClose}
      title="Please confirm"
      footer={
        <div className="flex justify-end gap-2">
          <button type="button" className="btn" onClick={onClose}>
            Cancel
          </button>
          <button
            type="button"
            className="btn btn-danger"
            onClick={() => {
              // Closing first takes the button away before the write begins, so a second click
              // can't start the deletion again. The outcome then appears as a toast and a banner,
              // not in the dialog.
              onClose();
              onYes();
            }}
          >
            Delete
          </button>
        </div>
      }
    >
      <p>{text}</p>
    </Modal>
  );
}
