/*
 * Shows a payment code as a picture, from the gateway's image or drawn from a link, with an
 * optional full-screen view. When the picture has loaded, its proportions tell whether it is a
 * tall poster, and that verdict decides whether it is cropped to the code. The small view keeps
 * the state and hands the finished verdict to the full-screen one, which always crops a poster.
 * Both views measure the window anew as it changes size.
 */
import { type CSSProperties, useEffect, useState } from "react";
import { useCloseOnBack } from "../ui/back-button";
import { useQrImage } from "../ui/qr-image";

type Props = {
  /** A code that a payment gateway has drawn; it goes before all others. */
  gatewayImage?: string | null;
  /** A link to draw as a code: a UPI payment link or a checkout page. */
  encodableUri?: string | null;
  audience?: "staff" | "guest";
  merchantName?: string;
  formattedAmount?: string;
  /** In pixels. */
  maxSize?: number;
  isDemoMode?: boolean;
  /** In a demo, a tap on the code stands for the guest who scans it and pays. */
  onDemoSimulateClick?: () => void;
  allowFullscreen?: boolean;
};

/** The code that a guest scans to pay; nothing while there is none. */
export function PaymentQrDisplay({
  gatewayImage,
  encodableUri,
  audience = "staff",
  merchantName,
  formattedAmount,
  maxSize = 276,
  isDemoMode = false,
  onDemoSimulateClick,
  allowFullscreen = true,
}: Props) {
  // Hooks must run in every render, so the choice between the two sources lies in the argument and
  // not in a condition around the call.
  const drawn = useQrImage(gatewayImage ? "" : (encodableUri ?? ""), { width: 640, margin: 2 });
  const image = gatewayImage || drawn;
  const [isFullscreen, setIsFullscreen] = useState(false);
  // The verdict is kept with the picture it belongs to, so that one about the previous code is
  // never applied to the next.
  const [measured, setMeasured] = useState({ image: "", isPoster: false });
  // Holds the picture that is shown whole, not a yes or no: when a new code arrives, it starts
  // cropped again.
  const [wholePoster, setWholePoster] = useState("");
  const size = useWindowSize(() => fitQrSize(maxSize));
  // Has to stay below the hooks: returning before them would change their number between renders,
  // which React doesn't allow.
  if (!image) return null;

  // Until this very picture has been measured, its address has to do as a guess; afterwards only
  // its shape counts.
  const isPoster = measured.image === image ? measured.isPoster : POSTER_ADDRESS.test(image);
  const isWhole = isPoster && wholePoster === image;

  // Goes before enlarging when the code is tapped. Without it, a tap enlarges the code, except on
  // a whole poster, which then is no button.
  const simulate = isDemoMode ? onDemoSimulateClick : undefined;
  const enlarge = allowFullscreen ? () => setIsFullscreen(true) : undefined;
  const hint = isDemoMode
    ? "Demo mode: tap to simulate customer scan"
    : "Tap to enlarge fullscreen for easy phone-to-phone scan";

  return (
    <div className="flex flex-col items-center gap-2">
      <QrButton
        image={image}
        size={size}
        part={isWhole ? "poster" : isPoster ? "cut-out" : "code"}
        onClick={simulate ?? (isWhole ? undefined : enlarge)}
        onMeasured={(isPoster) => setMeasured({ image, isPoster })}
        hint={hint}
      />
      <div className="flex flex-wrap justify-center gap-2">
        {enlarge && (
          <button type="button" className="btn btn-sm btn-ghost" onClick={enlarge}>
            {audience === "staff" ? "Fullscreen Scan" : "Enlarge QR"}
          </button>
        )}
        {isPoster && (
          <button
            type="button"
            className="btn btn-sm btn-ghost"
            onClick={() => setWholePoster(isWhole ? "" : image)}
          >
            {isWhole ? "Zoom QR only" : "Full poster"}
          </button>
        )}
      </div>
      {isFullscreen && (
        <FullscreenQr
          image={image}
          part={isPoster ? "cut-out" : "code"}
          merchantName={merchantName}
          formattedAmount={formattedAmount}
          onScan={simulate}
          onClose={() => setIsFullscreen(false)}
        />
      )}
    </div>
  );
}

/** From here come posters: the code stands alone from the first moment on, before the picture is there to be measured. */
const POSTER_ADDRESS = /^https?:\/\/([\w-]+\.)*(razorpay\.com|rzp\.io)\//i;

/**
 * `code` fits the picture into a square, `poster` shows it whole, and `cut-out` makes it larger
 * than its square and lets the edges hide the rest: at a size of 200 the picture is about 316
 * pixels wide.
 */
type Part = "code" | "cut-out" | "poster";

/** Some gateways send a tall poster. Cameras find the code on it sooner when it stands alone. */
const CODE_ON_POSTER: CSSProperties = {
  position: "absolute",
  top: "50%",
  left: "50%",
  width: "157.85%",
  maxWidth: "none",
  height: "auto",
  transform: "translate(-49.78%, -51.55%)",
};

type QrButtonProps = {
  image: string;
  part: Part;
  size: number;
  hint: string;
  onClick?: () => void;
  onMeasured?: (isPoster: boolean) => void;
};

/**
 * Becomes a button only where a tap does something. On loading it reports a poster if the height
 * is more than 1.55 times the width: 1600 by 1000 is one, 1500 by 1000 is not. A width of 0 is
 * taken as 1, so that nothing is divided by zero.
 */
function QrButton({ image, part, size, hint, onClick, onMeasured }: QrButtonProps) {
  const isWhole = part === "poster";
  const code = (
    <span
      className="relative block overflow-hidden rounded-lg bg-white"
      style={isWhole ? { width: size, minHeight: size } : { width: size, height: size }}
    >
      <img
        src={image}
        alt="Payment QR Code"
        draggable={false}
        className={
          isWhole
            ? "max-h-[68vh] w-full object-contain"
            : "size-full object-contain [image-rendering:pixelated]"
        }
        style={part === "cut-out" ? CODE_ON_POSTER : undefined}
        onLoad={({ currentTarget: { naturalHeight, naturalWidth } }) =>
          onMeasured?.(naturalHeight / Math.max(1, naturalWidth) > 1.55)
        }
      />
    </span>
  );
  if (!onClick) return code;
  return (
    <button type="button" title={hint} onClick={onClick}>
      {code}
    </button>
  );
}

type FullscreenProps = {
  image: string;
  part: Part;
  merchantName?: string;
  formattedAmount?: string;
  onScan?: () => void;
  /**
   * Called by the exit button, by a tap on the bare background, and after Escape through the
   * dialog's own close event. The parent then takes the dialog out of the page.
   */
  onClose: () => void;
};

/** White to the edges, so that a guest's camera finds the code at once. */
function FullscreenQr({
  image,
  part,
  merchantName,
  formattedAmount,
  onScan,
  onClose,
}: FullscreenProps) {
  // Leaves room for the margins and the text, between 260 and 360 pixels: a window of 390 by 844
  // gives 350, one of 1280 by 800 gives 360. It can read `window` unchecked, because this view
  // appears only after a tap.
  const size = useWindowSize(() =>
    Math.min(Math.max(260, Math.min(window.innerWidth - 40, window.innerHeight - 210)), 360),
  );
  useCloseOnBack(true, onClose);
  return (
    <dialog
      ref={(dialog) => {
        // An inline ref can be called again after a later render, so a dialog that is already open
        // is left alone.
        if (dialog && !dialog.open) dialog.showModal();
      }}
      aria-label="Fullscreen Payment QR"
      className="h-dvh max-h-none w-dvw max-w-none rounded-none bg-white text-slate-900"
      onClose={onClose}
    >
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: Escape closes a dialog without our help */}
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the button below does the same */}
      <div
        className="grid h-full place-items-center"
        onClick={(event) => event.target === event.currentTarget && onClose()}
      >
        <div className="flex flex-col items-center gap-3 p-4 text-center">
          {merchantName && <p className="font-bold text-xl">{merchantName}</p>}
          {formattedAmount && <p className="font-bold text-3xl">{formattedAmount}</p>}
          <QrButton
            image={image}
            part={part}
            size={size}
            onClick={onScan}
            hint={
              onScan
                ? "Demo mode: tap to simulate customer scan"
                : "Scan with customer phone camera or UPI app"
            }
          />
          <p className="flex items-center gap-2 text-sm">
            <span className="pulse-soft size-2 rounded-full bg-emerald-600" />
            Hold steady for guest phone to scan — closes automatically when paid
          </p>
          <button
            type="button"
            className="btn border-slate-300 bg-slate-100 text-slate-900"
            onClick={onClose}
          >
            ✕ Exit Fullscreen
          </button>
        </div>
      </div>
    </dialog>
  );
}

/**
 * Leaves 84 pixels beside the code but doesn't shrink it below 216, unless less was asked for.
 * With 276 wanted, a window 390 wide gives 276, one of 320 gives 236 and one of 280 gives 216.
 * Where there is no window, as on a server, the wanted size stands.
 */
export function fitQrSize(size: number): number {
  if (typeof window === "undefined") return size;
  return Math.min(size, Math.max(216, window.innerWidth - 84));
}

/**
 * The stored number is never read: its change only causes a render, in which `measure` runs with
 * the current props.
 */
function useWindowSize(measure: () => number): number {
  const [, setWidth] = useState(0);
  useEffect(() => {
    // Both sides go into one number, so that a change of either is noticed: 390 by 844 gives
    // 3900844, and turned on its side 8440390.
    const update = () => setWidth(window.innerWidth * 10_000 + window.innerHeight);
    window.addEventListener("resize", update);
    return () => window.removeEventListener("resize", update);
  }, []);
  return measure();
}
