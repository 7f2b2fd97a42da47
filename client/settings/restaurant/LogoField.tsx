/*
 * Lets a logo be chosen, checked, shrunk and passed on as a data URL. The visible button opens a
 * hidden file input; the chosen file goes through read, which reports to the parent by callbacks.
 * The parent owns the logo and the reading flag, so this component keeps just a reference to the
 * input.
 */
import { useRef } from "react";
import { imageFileToDataUrl } from "../../core/files/pictures";

/**
 * Applies to the chosen file before shrinking. Exactly 5,242,880 bytes still passes.
 */
const MAX_LOGO_BYTES = 5 * 1024 * 1024;

type Props = {
  logo: string | undefined;
  isReading: boolean;
  onReading: (isReading: boolean) => void;
  /**
   * Undefined removes the logo.
   */
  onChange: (logo: string | undefined) => void;
  onRefused: (reason: string) => void;
};

export function LogoField({ logo, isReading, onReading, onChange, onRefused }: Props) {
  const chooser = useRef<HTMLInputElement>(null);

  // Either a new logo or a refusal is reported, and a refusal leaves the current logo in place.
  async function read(file: File) {
    onReading(true);
    try {
      // The input's accept attribute is a hint to the file dialog, so the type is checked again. A
      // file whose type the browser can't tell has an empty one and is refused too. Both checks
      // come before the costly decoding.
      if (!file.type.startsWith("image/")) {
        onRefused("Please choose an image file (PNG, JPG, WebP…).");
      } else if (file.size > MAX_LOGO_BYTES) {
        onRefused("That image is larger than 5 MB — please pick a smaller logo.");
      } else onChange(await imageFileToDataUrl(file, 512));
    } catch {
      onRefused("Could not read that image. Try a PNG or JPG.");
    } finally {
      // Runs after refusals and failures as well; otherwise the button would stay disabled on
      // "Processing…".
      onReading(false);
    }
  }

  return (
    <section className="grid gap-3">
      <div>
        <h4 className="font-bold">🖼️ Restaurant logo</h4>
        <p className="text-muted text-sm">
          Shown in the app sidebar & top bar, and at the top of the guest QR menu. Large images are
          automatically shrunk to 512px.
        </p>
      </div>
      <div className="flex flex-wrap items-center gap-4">
        <span className="grid size-24 place-items-center overflow-hidden rounded-2xl border border-line-strong bg-white text-5xl">
          {logo ? (
            <img
              src={logo}
              alt="Restaurant logo preview"
              className="size-full object-contain p-1"
            />
          ) : (
            "🍽️"
          )}
        </span>
        <div className="grid gap-2">
          <div className="flex flex-wrap gap-2">
            <input
              ref={chooser}
              type="file"
              accept="image/*"
              aria-label="Upload restaurant logo"
              className="sr-only"
              tabIndex={-1}
              onChange={(event) => {
                // The file must be taken before the value is cleared, because clearing empties the
                // input's file list. The File object itself stays usable.
                const file = event.target.files?.[0];
                // The same file can be chosen again.
                event.target.value = "";
                // Cancelling the dialog can leave no file, and then nothing is reported.
                if (file) read(file);
              }}
            />
            <button
              type="button"
              className="btn"
              disabled={isReading}
              onClick={() => chooser.current?.click()}
            >
              {isReading ? "Processing…" : `⬆️ ${logo ? "Replace logo" : "Upload logo"}`}
            </button>
            {logo && (
              <button type="button" className="btn" onClick={() => onChange(undefined)}>
                Remove logo
              </button>
            )}
          </div>
          <p className="text-muted text-sm">PNG or JPG, up to 5 MB.</p>
        </div>
      </div>
    </section>
  );
}
