/*
 * Shows the optional part of the check-in form: make, model, colour, proof photos and videos,
 * condition presets and notes. It keeps none of these values itself. Each input reports a partial
 * change through set, and each change to the files hands a complete new list to onFiles, so the
 * parent's draft and file list come back as props and redraw the controls. Preview is the one
 * piece with state of its own, a temporary browser address for the file it shows.
 */
import { useEffect, useId, useState } from "react";
import { ChooseFile } from "../../core/files/ChooseFile";
import { Field } from "../../core/forms/Field";
import { CAR_COLOURS } from "../car-colours";
import type { CheckInDraft } from "./draft";
import { CAR_MAKES, UNDAMAGED, VEHICLE_CONDITION_PRESETS } from "./vocabulary";

type Props = {
  draft: CheckInDraft;
  /**
   * Takes just the fields that change; the parent merges them into the draft.
   */
  set: (change: Partial<CheckInDraft>) => void;
  files: readonly File[];
  /**
   * Receives the whole new list, not the added files. Both choosers append to the same list, so
   * photos and videos share one numbering, and removal compares File objects by identity, so two
   * files with equal names stay distinct.
   */
  onFiles: (files: File[]) => void;
};

/** What proves next week how the car came. */
export function CarDetails({ draft, set, files, onFiles }: Props) {
  // Ties the make input to its datalist with an id that is unique on the page. The list only
  // suggests: a make outside CAR_MAKES can still be typed, and then no brand button is pressed.
  const makes = useId();
  const { make, model, colour, conditions, notes } = draft;
  // Builds a new array instead of changing the old one, because the draft is React state. With
  // ["A", "B"], toggling "B" gives ["A"], and toggling "C" gives ["A", "B", "C"], so notes stay in
  // the order they were chosen.
  const toggle = (note: string) =>
    set({
      conditions: conditions.includes(note)
        ? conditions.filter((known) => known !== note)
        : [...conditions, note],
    });

  return (
    <div className="grid gap-4 rounded-xl bg-sunk p-3">
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="grid content-start gap-2">
          <Field
            label="Car Make / Brand"
            list={makes}
            maxLength={60}
            placeholder="e.g. Volvo"
            value={make}
            onChange={(event) => set({ make: event.target.value })}
          />
          <datalist id={makes}>
            {CAR_MAKES.map((name) => (
              <option key={name} value={name} />
            ))}
          </datalist>
          <div className="kv-pill-rail items-center">
            <span className="shrink-0 text-muted text-sm">Brands:</span>
            {CAR_MAKES.slice(0, 8).map((name) => (
              <button
                key={name}
                type="button"
                translate="no"
                className={`btn btn-sm shrink-0 ${make === name ? "btn-primary" : ""}`}
                aria-pressed={make === name}
                onClick={() => set({ make: name })}
              >
                {name}
              </button>
            ))}
          </div>
        </div>
        <Field
          label="Model"
          maxLength={60}
          placeholder="e.g. XC60"
          value={model}
          onChange={(event) => set({ model: event.target.value })}
        />
      </div>

      <div className="grid gap-2">
        <p className="font-semibold text-sm">Exterior Color: {colour}</p>
        <div className="flex flex-wrap items-center gap-2">
          {CAR_COLOURS.map(({ name, hex, isBordered }) => (
            <button
              key={name}
              type="button"
              title={name}
              aria-label={name}
              aria-pressed={colour === name}
              className={`size-11 rounded-full ${isBordered ? "border-2 border-line" : ""} ${colour === name ? "outline-3 outline-brand outline-offset-2" : ""}`}
              style={{ backgroundColor: hex }}
              onClick={() => set({ colour: name })}
            />
          ))}
          <input
            className="input w-32"
            aria-label="Custom color"
            placeholder="Custom..."
            maxLength={40}
            value={colour}
            onChange={(event) => set({ colour: event.target.value })}
          />
        </div>
      </div>

      <div className="grid gap-2">
        <p className="font-semibold text-sm">📷 Walkaround Condition Proof (Photos & Video)</p>
        <div className="flex flex-wrap gap-2">
          <ChooseFile
            accept="image/*"
            multiple
            takesPhoto
            onChoose={(more) => onFiles([...files, ...more])}
          >
            📸 Add Photos
          </ChooseFile>
          <ChooseFile
            accept="video/*"
            multiple
            takesPhoto
            onChoose={(more) => onFiles([...files, ...more])}
          >
            📹 Add Video
          </ChooseFile>
        </div>
        {files.length > 0 && (
          <ul className="flex flex-wrap gap-2">
            {files.map((file, place) => (
              <Preview
                // biome-ignore lint/suspicious/noArrayIndexKey: two photos can be alike in everything else
                key={`${file.name}${file.lastModified}${place}`}
                file={file}
                label={`Proof ${place + 1}`}
                onRemove={() => onFiles(files.filter((known) => known !== file))}
              />
            ))}
          </ul>
        )}
      </div>

      <div className="flex flex-wrap gap-2">
        {VEHICLE_CONDITION_PRESETS.map((note) => {
          // The draft's conditions are the single source for whether a preset is on, so a draft
          // read back after a reload shows the same presets pressed.
          const isChosen = conditions.includes(note);
          // Only a chosen preset gets the tone. UNDAMAGED turns to the success tone and any other
          // preset to the danger tone.
          const tone = note === UNDAMAGED ? "tone-success" : "tone-danger";
          return (
            <button
              key={note}
              type="button"
              className={`btn btn-sm ${isChosen ? tone : ""}`}
              aria-pressed={isChosen}
              onClick={() => toggle(note)}
            >
              {isChosen ? "✓" : "+"} {note}
            </button>
          );
        })}
      </div>
      <textarea
        className="input"
        rows={2}
        maxLength={1000}
        aria-label="Inspection notes"
        placeholder="Optional inspection notes..."
        value={notes}
        onChange={(event) => set({ notes: event.target.value })}
      />
    </div>
  );
}

type PreviewProps = { file: File; label: string; onRemove: () => void };

/**
 * Shows one file as a thumbnail, as a video or an image according to its MIME type. The list key
 * contains the position, so removing an earlier file changes the keys of those after it: they
 * mount again and make new addresses, while the cleanup releases the old ones.
 */
function Preview({ file, label, onRemove }: PreviewProps) {
  // Empty until the effect has run. The markup tests for this, so no image or video is rendered
  // with an empty src on the first pass.
  const [address, setAddress] = useState("");
  // Creating the address is a side effect that needs a matching release, so it happens here and
  // not during rendering.
  useEffect(() => {
    const shown = URL.createObjectURL(file);
    setAddress(shown);
    // An object URL holds on to the file's data until it is revoked or the page goes away. The
    // cleanup closes over its own address, so a change of file releases the old one and not the
    // new one.
    return () => URL.revokeObjectURL(shown);
  }, [file]);
  return (
    <li className="relative size-20 overflow-hidden rounded-lg border border-line bg-black">
      {address &&
        (file.type.startsWith("video/") ? (
          <video
            src={address}
            aria-label={label}
            muted
            playsInline
            className="size-full object-cover"
          />
        ) : (
          <img src={address} alt={label} className="size-full object-cover" />
        ))}
      <button
        type="button"
        className="absolute top-0 right-0 grid size-9 place-items-center rounded-bl-lg bg-black/70 text-lg text-white"
        aria-label={`Remove ${label}`}
        onClick={onRemove}
      >
        ×
      </button>
    </li>
  );
}
