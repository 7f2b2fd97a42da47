/*
 * Lets the user pick or drop a picture, frame it by pan, zoom and quarter turns, and hands the
 * result over as a PNG data URL with its size. The file is read into a data URL, usePicture turns
 * that into a loaded image, and an effect redraws the canvas from this image whenever a setting
 * changes. What is inserted is the canvas itself, so the preview and the result are the same
 * pixels, print filter included. The settings live outside the dialog's content and last as long
 * as the component stays mounted, even while the dialog is closed.
 */
import { type ChangeEvent, type PointerEvent, useEffect, useId, useRef, useState } from "react";
import { showToast } from "../../../../core/toast";
import { Modal } from "../../../../core/ui/Modal";
import { SegmentedButtons } from "../../../../core/ui/SegmentedButtons";
import { applyPrintFilter, type PrintFilter } from "../../../../receipts";
import { type AspectPreset, cropSize, fitFactor } from "./crop";

type Props = {
  open: boolean;
  onClose: () => void;
  /**
   * The size is that of the cropped canvas in pixels, not of the file that was picked.
   */
  onCropComplete: (picture: string, width: number, height: number) => void;
  initialImageSrc?: string;
};

/**
 * The values are keys of the sizes in crop.ts, except "free", which takes its proportions from the
 * picture.
 */
const PRESETS: { value: AspectPreset; label: string }[] = [
  { value: "1:1", label: "1:1 Stamp" },
  { value: "2:1", label: "2:1 Wide" },
  { value: "3:1", label: "3:1 Banner" },
  { value: "free", label: "Auto / Free" },
];
const FILTERS: { value: PrintFilter; label: string; note?: string }[] = [
  {
    value: "thermal_1bit",
    label: "1-Bit Thermal Threshold",
    note: " (Black & White high contrast, realistic receipt print)",
  },
  { value: "grayscale", label: "Grayscale (Smooth gray shades for digital slips)" },
  { value: "none", label: "Full Color (Original image for A4 & Web)" },
];
/**
 * That is 5,242,880 bytes. A file of exactly this size still passes.
 */
const MAX_BYTES = 5 * 1024 * 1024;
/**
 * Shared by the first render and both resets, so it must not be changed in place. Pan is replaced
 * by a new object instead.
 */
const START = { x: 0, y: 0 };

/** Frames a picture for the receipt and shows how it will print. */
export function ReceiptLogoCropper({ open, onClose, onCropComplete, initialImageSrc }: Props) {
  const [source, setSource] = useState(initialImageSrc ?? "");
  // Remembers which prop the source was last taken from. Comparing with it while rendering lets a
  // new initial picture replace the source before anything is painted, while a picture the user
  // picked stays until the prop really changes.
  const [given, setGiven] = useState(initialImageSrc);
  if (given !== initialImageSrc) {
    setGiven(initialImageSrc);
    setSource(initialImageSrc ?? "");
  }
  const [zoom, setZoom] = useState(1);
  const [preset, setPreset] = useState<AspectPreset>("1:1");
  const [filter, setFilter] = useState<PrintFilter>("thermal_1bit");
  // Keeps its value while another filter is chosen, though its slider shows only for the 1-bit
  // one.
  const [threshold, setThreshold] = useState(135);
  const [rotation, setRotation] = useState(0);
  const [pan, setPan] = useState(START);
  // The pointer's position minus the pan at the moment of grabbing; undefined while nothing is
  // dragged. It is a ref because changing it needs no new render.
  const grabbed = useRef<{ x: number; y: number }>(undefined);
  // The dialog shows its content a moment after it opens, which is when there is something to draw on.
  const [surface, setSurface] = useState<HTMLCanvasElement | null>(null);
  // The input sits outside the part that depends on a picture, so both the drop area and "Change
  // Picture" can open it.
  const filePicker = useRef<HTMLInputElement>(null);
  // Radio buttons group by name across the page, so two croppers with a fixed name would share one
  // choice.
  const filterName = useId();
  const picture = usePicture(source);

  // Starts from the untouched image on each run, so filters and turns don't pile up on earlier
  // results.
  useEffect(() => {
    const context = surface?.getContext("2d", { willReadFrequently: true });
    if (!surface || !context || !picture) return;
    const { naturalWidth, naturalHeight } = picture;
    const { width, height } = cropSize(preset, naturalWidth, naturalHeight);
    // Setting the size also clears the canvas and resets its context, so it has to come before any
    // drawing.
    surface.width = width;
    surface.height = height;
    // Transparent parts of the picture, and space it leaves free when zoomed out or panned, come
    // out white.
    context.fillStyle = "#ffffff";
    context.fillRect(0, 0, width, height);
    context.save();
    // The last transform set acts first: the picture is scaled, then turned, then moved. Pan
    // therefore stays in canvas pixels along the screen's axes, whatever the zoom or rotation.
    context.translate(width / 2 + pan.x, height / 2 + pan.y);
    context.rotate((rotation * Math.PI) / 180);
    context.scale(zoom, zoom);
    // At zoom 1 the picture covers the frame and the excess is cut off. In the 2:1 frame of 360 ×
    // 180, a picture of 1000 × 1000 gets the factor 0.36 and is drawn 360 × 360, losing 90 pixels
    // at the top and at the bottom.
    const factor = fitFactor(width, height, naturalWidth, naturalHeight);
    const [drawnWidth, drawnHeight] = [naturalWidth * factor, naturalHeight * factor];
    // Drawn around the origin, which now lies in the middle of the canvas, so that turning and
    // zooming keep to the picture's centre.
    context.drawImage(picture, -drawnWidth / 2, -drawnHeight / 2, drawnWidth, drawnHeight);
    context.restore();
    // Comes last because it works on the finished pixels, the white ground included.
    applyPrintFilter(context, width, height, filter, threshold);
  }, [surface, picture, zoom, preset, filter, threshold, rotation, pan]);

  // Does nothing without a file, as when the file dialog is cancelled or something other than a
  // file is dropped.
  async function pick(file: File | undefined) {
    if (!file) return;
    if (file.size > MAX_BYTES) return showToast("This picture is larger than 5 MB", "err");
    const reader = new FileReader();
    // The framing is reset only once the file has been read, together with the new source. Aspect
    // ratio, filter and threshold carry over to the next picture.
    reader.onload = () => {
      setSource(String(reader.result));
      setZoom(1);
      setPan(START);
      setRotation(0);
    };
    reader.readAsDataURL(file);
  }
  const pickFile = (event: ChangeEvent<HTMLInputElement>) => {
    // The file is taken from the list before the input is cleared, since clearing empties the
    // list.
    pick(event.target.files?.[0]);
    // The same file can be picked again.
    event.target.value = "";
  };

  function insert() {
    if (!surface) return;
    // Hands over the picture before closing. PNG is lossless, so the hard edges of the 1-bit
    // filter survive.
    onCropComplete(surface.toDataURL("image/png"), surface.width, surface.height);
    onClose();
  }
  const pointerOf = ({ clientX: x, clientY: y }: PointerEvent) => ({ x, y });

  return (
    <Modal
      wide
      open={open}
      onClose={onClose}
      title="🖼️ Upload & Crop Receipt Logo / Picture"
      footer={
        <div className="flex flex-wrap justify-end gap-2">
          <button type="button" className="btn" onClick={onClose}>
            Cancel
          </button>
          <button type="button" className="btn btn-primary" disabled={!source} onClick={insert}>
            ✓ Insert into Receipt Canvas
          </button>
        </div>
      }
    >
      <p className="mb-3 text-muted text-sm">
        Crop, resize, and preview high-contrast 1-bit thermal print output for receipts.
      </p>
      <input
        ref={filePicker}
        type="file"
        accept="image/*"
        aria-label="Picture"
        className="hidden"
        onChange={pickFile}
      />
      {source ? (
        <div className="grid gap-4 md:grid-cols-2">
          <div className="grid content-start justify-items-center gap-2">
            <div className="relative rounded-lg border border-line bg-white p-1">
              <canvas
                ref={setSurface}
                className="max-h-[300px] max-w-full cursor-grab touch-none"
                onPointerDown={(event) => {
                  const { x, y } = pointerOf(event);
                  // Moving subtracts this offset from the pointer, so the picture doesn't jump
                  // when it is grabbed again. With a pan of 10 and the pointer at 200 the offset
                  // is 190, and moving to 230 gives a pan of 40.
                  grabbed.current = { x: x - pan.x, y: y - pan.y };
                  // With the pointer captured, the drag goes on and ends properly even outside the
                  // canvas.
                  event.currentTarget.setPointerCapture(event.pointerId);
                }}
                onPointerMove={(event) => {
                  // Moves also arrive while the mouse merely hovers, with no button pressed.
                  if (!grabbed.current) return;
                  const { x, y } = pointerOf(event);
                  setPan({ x: x - grabbed.current.x, y: y - grabbed.current.y });
                }}
                onPointerUp={() => {
                  grabbed.current = undefined;
                }}
                onPointerCancel={() => {
                  // The browser may take the pointer away without an up event. Without this the
                  // picture would go on following it.
                  grabbed.current = undefined;
                }}
              />
              <span className="pointer-events-none absolute right-2 bottom-2 rounded bg-black/70 px-1.5 py-0.5 text-white text-xs">
                Drag to pan
              </span>
            </div>
            <div className="flex flex-wrap justify-center gap-2">
              <button
                type="button"
                className="btn btn-sm"
                onClick={() => filePicker.current?.click()}
              >
                Change Picture
              </button>
              <button
                type="button"
                className="btn btn-sm"
                onClick={() => setRotation((rotation + 90) % 360)}
              >
                🔄 Rotate 90°
              </button>
              <button
                type="button"
                className="btn btn-sm"
                onClick={() => {
                  // Only zoom and pan go back; the rotation stays.
                  setZoom(1);
                  setPan(START);
                }}
              >
                Reset
              </button>
            </div>
          </div>
          <div className="grid content-start gap-4">
            <div className="grid gap-1">
              <p className="font-semibold text-sm">Aspect Ratio Preset</p>
              <SegmentedButtons
                label="Aspect Ratio Preset"
                options={PRESETS}
                value={preset}
                onChange={setPreset}
              />
            </div>
            <label className="label">
              Zoom Scale {zoom.toFixed(1)}x
              <input
                type="range"
                min={0.5}
                max={2.5}
                step={0.05}
                value={zoom}
                onChange={(event) => setZoom(Number(event.target.value))}
              />
            </label>
            <fieldset className="grid gap-2 text-sm">
              <legend className="mb-1 font-semibold">Thermal Print Simulation Mode</legend>
              {FILTERS.map(({ value, label, note }) => (
                <label key={value} className="flex gap-2">
                  <input
                    type="radio"
                    name={filterName}
                    checked={filter === value}
                    onChange={() => setFilter(value)}
                  />
                  <span>
                    {label}
                    {note && <span className="text-muted">{note}</span>}
                  </span>
                </label>
              ))}
            </fieldset>
            {filter === "thermal_1bit" && (
              <label className="label">
                Thermal B&W Darkness Threshold {threshold}
                <input
                  type="range"
                  min={50}
                  max={220}
                  step={5}
                  value={threshold}
                  onChange={(event) => setThreshold(Number(event.target.value))}
                />
                <span className="font-normal text-muted text-xs">
                  Slide left for lighter output, right to burn darker lines.
                </span>
              </label>
            )}
          </div>
        </div>
      ) : (
        <button
          type="button"
          className="grid w-full justify-items-center gap-1 rounded-2xl border-2 border-line border-dashed p-10 text-center hover:bg-sunk"
          onClick={() => filePicker.current?.click()}
          onDragOver={(event) => event.preventDefault()}
          onDrop={(event) => {
            // Keeps the browser from opening the dropped file in place of the app. The handler for
            // dragover is needed as well, since without it no drop is allowed here.
            event.preventDefault();
            pick(event.dataTransfer.files[0]);
          }}
        >
          <span className="text-4xl">📤</span>
          <strong>Click to browse or drop restaurant logo / picture</strong>
          <span className="text-muted text-sm">PNG, JPG, SVG, WebP up to 5MB</span>
        </button>
      )}
    </Modal>
  );
}

/** Loaded once: redrawing for every step of a pan would otherwise race with itself. */
function usePicture(source: string) {
  // Holds the last picture that finished loading, so the earlier one stays on the canvas until the
  // next is ready.
  const [picture, setPicture] = useState<HTMLImageElement>();
  useEffect(() => {
    if (!source) return;
    let isCurrent = true;
    const image = new Image();
    // A picture from another origin would otherwise taint the canvas, and both reading its pixels
    // and toDataURL would throw.
    image.crossOrigin = "anonymous";
    // A slow picture that loads after the source has changed is ignored, so it can't replace the
    // newer one.
    image.onload = () => isCurrent && setPicture(image);
    image.src = source;
    return () => {
      isCurrent = false;
    };
  }, [source]);
  return picture;
}
