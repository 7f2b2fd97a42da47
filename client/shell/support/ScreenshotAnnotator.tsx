/*
 * Shows a screenshot in a dialog, either just to look at or with pens to draw on it. Without a
 * save callback, or when read-only, it is a plain image with a link to the stored one. Otherwise
 * the picture is drawn on a canvas, pointer events add strokes, and saving uploads the canvas as a
 * new JPEG that keeps the old attachment's id. The canvas itself is the only record of the
 * strokes, so whatever reloads or resizes it erases them.
 */
import { type PointerEvent, useCallback, useRef, useState } from "react";
import { showToast } from "../../core/toast";
import { Icon } from "../../core/ui/Icon";
import { Modal } from "../../core/ui/Modal";
import { uploadSupportAttachment } from "./attachments";
import type { SupportAttachment } from "./records";

/**
 * The colour also serves as list key and marks the chosen pen, so it must be unique. The first
 * entry is the pen at the start.
 */
const PENS = [
  { name: "Red pen", colour: "#ef4444" },
  { name: "Amber pen", colour: "#eab308" },
  { name: "Green pen", colour: "#22c55e" },
] as const;

type Props = {
  attachment: SupportAttachment | null;
  open: boolean;
  userId?: string;
  readOnly?: boolean;
  onClose: () => void;
  onSave?: (changed: SupportAttachment) => void;
};

/** Shows a screenshot, and lets its owner point at what is wrong. */
export function ScreenshotAnnotator(props: Props) {
  const { attachment, open, readOnly = false, onClose, onSave } = props;
  // Kept here and not in the drawing dialog, which is remounted for each picture and would forget
  // the chosen pen.
  const [pen, setPen] = useState<string>(PENS[0].colour);
  // Has to follow the hook above: React needs the same hooks in each render, with or without an
  // attachment.
  if (!attachment) return null;
  const source = attachment.data_url || attachment.url;
  if (readOnly || !onSave) {
    // Browsers open no data address in a tab, so the link leads to the stored picture where there is one.
    const original = attachment.url.startsWith("data:") ? null : attachment.url;
    const footer = (
      <>
        {original && (
          <a className="btn" href={original} target="_blank" rel="noreferrer noopener">
            <Icon name="external" /> Open original
          </a>
        )}
        <button type="button" className="btn btn-primary" onClick={onClose}>
          Close
        </button>
      </>
    );
    return (
      <Modal
        open={open}
        onClose={onClose}
        title={`Screenshot · ${attachment.name}`}
        wide
        sheet
        footer={footer}
      >
        <img src={source} alt={attachment.name} className="mx-auto max-h-[66vh] object-contain" />
      </Modal>
    );
  }
  // The key changes with the picture and with opening or closing, so React mounts a fresh dialog:
  // strokes, hasMarks and isSaving of the last session are gone.
  return (
    <DrawingDialog
      key={`${attachment.id} ${open}`}
      {...props}
      attachment={attachment}
      onSave={onSave}
      source={source}
      pen={pen}
      onPen={setPen}
    />
  );
}

/**
 * Narrows the two props that the caller has already checked, so the dialog needs no null checks
 * for them.
 */
type DrawingProps = Props & {
  attachment: SupportAttachment;
  onSave: (changed: SupportAttachment) => void;
  source: string;
  pen: string;
  onPen: (colour: string) => void;
};

function DrawingDialog(props: DrawingProps) {
  const { attachment, open, userId, onClose, onSave, source, pen, onPen } = props;
  const canvas = useRef<HTMLCanvasElement | null>(null);
  // The loaded picture, kept so that clearing the markup can redraw it without loading it again.
  const image = useRef<HTMLImageElement | null>(null);
  // A ref, because pointer moves must see the change at once and nothing on screen depends on it.
  const isDrawing = useRef(false);
  const [hasMarks, setHasMarks] = useState(false);
  const [isSaving, setIsSaving] = useState(false);

  // Serves the first drawing and "Clear markup" alike. Setting a canvas's width or height empties
  // it and resets its context, which is what removes the strokes. A picture that reports no size
  // of its own gets 960 by 600.
  const drawSource = useCallback(() => {
    const surface = canvas.current;
    if (!surface || !image.current) return;
    surface.width = image.current.naturalWidth || 960;
    surface.height = image.current.naturalHeight || 600;
    surface.getContext("2d")?.drawImage(image.current, 0, 0, surface.width, surface.height);
    setHasMarks(false);
  }, []);
  // A callback ref, run with the canvas when it is attached and with null when it goes. It must
  // stay the same function between renders: with a new one React would attach it again, and the
  // reload would wipe the strokes as soon as hasMarks changes.
  const load = useCallback(
    (surface: HTMLCanvasElement | null) => {
      canvas.current = surface;
      if (!surface) return;
      const picture = new Image();
      // Must be set before src. A picture of another origin loaded without it would taint the
      // canvas, and toBlob in save would throw.
      picture.crossOrigin = "anonymous";
      picture.onload = () => {
        image.current = picture;
        drawSource();
      };
      picture.src = source;
    },
    [source, drawSource],
  );

  // Turns window coordinates into canvas pixels, since the layout may show the canvas smaller than
  // it is. With 960 pixels shown 480 wide, a pointer 120 from the left edge gives 120 * 960 / 480
  // = 240.
  function pointOf({ clientX, clientY, currentTarget }: PointerEvent<HTMLCanvasElement>) {
    const box = currentTarget.getBoundingClientRect();
    return [
      ((clientX - box.left) * currentTarget.width) / box.width,
      ((clientY - box.top) * currentTarget.height) / box.height,
    ] as const;
  }
  function begin(event: PointerEvent<HTMLCanvasElement>) {
    const surface = event.currentTarget;
    const context = surface.getContext("2d");
    if (!context) return;
    // Keeps the move and up events coming to the canvas when the pointer leaves it in the middle
    // of a stroke.
    surface.setPointerCapture(event.pointerId);
    isDrawing.current = true;
    context.strokeStyle = pen;
    // Grows with the picture so that strokes stay visible when it is scaled down: 1360 wide gives
    // 8, 960 gives 5, and small ones stay at 4.
    context.lineWidth = Math.max(4, Math.round(surface.width / 180));
    context.lineCap = "round";
    context.lineJoin = "round";
    // Starts a new path; otherwise the next stroke call would paint the earlier lines again in the
    // current colour.
    context.beginPath();
    context.moveTo(...pointOf(event));
  }
  function extend(event: PointerEvent<HTMLCanvasElement>) {
    const context = isDrawing.current && event.currentTarget.getContext("2d");
    if (!context) return;
    context.lineTo(...pointOf(event));
    context.stroke();
    // Set by a move, not by the press, so a mere click doesn't offer saving or clearing.
    setHasMarks(true);
  }
  const end = () => {
    isDrawing.current = false;
  };

  async function save() {
    const surface = canvas.current;
    if (!surface) return;
    setIsSaving(true);
    try {
      const picture = await new Promise<Blob | null>((resolve) =>
        surface.toBlob(resolve, "image/jpeg", 0.9),
      );
      // toBlob reports a failed encoding as null and not as an error; throwing brings it to the
      // toast below.
      if (!picture) throw new Error("Could not save annotated screenshot");
      const { name, source: origin } = attachment;
      const { width, height } = surface;
      const stored = { name, source: origin, userId, width, height };
      // The id comes after the spread to override the new upload's id. The caller finds the
      // attachment to replace by it, and with a fresh id nothing would match.
      onSave({ ...(await uploadSupportAttachment(picture, stored)), id: attachment.id });
      onClose();
    } catch (failure) {
      showToast(failure instanceof Error ? failure.message : String(failure), "err");
    } finally {
      setIsSaving(false);
    }
  }

  const footer = (
    <div className="flex w-full flex-wrap items-center gap-2">
      {PENS.map(({ name, colour }) => (
        <button
          key={colour}
          type="button"
          className={`btn btn-sm ${pen === colour ? "tone-primary" : "btn-ghost"}`}
          aria-pressed={pen === colour}
          onClick={() => onPen(colour)}
        >
          <span className="size-3 rounded-full" style={{ background: colour }} /> {name}
        </button>
      ))}
      {hasMarks && (
        <button type="button" className="btn btn-sm btn-ghost" onClick={drawSource}>
          <Icon name="undo" /> Clear markup
        </button>
      )}
      <span className="ml-auto flex gap-2">
        <button type="button" className="btn" onClick={onClose}>
          Close
        </button>
        {hasMarks && (
          <button type="button" className="btn btn-primary" disabled={isSaving} onClick={save}>
            {isSaving ? "Saving…" : "Save markup"}
          </button>
        )}
      </span>
    </div>
  );

  // The canvas needs "touch-none": otherwise a finger's drag would scroll the page and the browser
  // would cancel the stroke.
  return (
    <Modal
      open={open}
      onClose={onClose}
      title="Preview & Highlight Issue"
      wide
      sheet
      footer={footer}
    >
      <p className="mb-2 text-muted text-sm">
        Drag directly on the image below to circle or point at what went wrong.
      </p>
      <canvas
        ref={load}
        aria-label={attachment.name}
        className="mx-auto max-h-[60vh] max-w-full touch-none rounded border border-line"
        onPointerDown={begin}
        onPointerMove={extend}
        onPointerUp={end}
        onPointerCancel={end}
      />
    </Modal>
  );
}
