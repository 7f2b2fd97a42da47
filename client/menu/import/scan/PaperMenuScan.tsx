/*
 * Lets the owner collect photos or a PDF of a printed menu, start reading them and follow the
 * progress. The pages, the running scan and its controls live in the MenuScan passed in as a prop,
 * so this component keeps no scan state of its own. Availability of the AI decides the layout: the
 * choosers, the page cards, the start button and the progress panel appear when it is available,
 * while the explanation above them stays either way. Chosen files go to onPages and then into the
 * scan. From there they return as cards, which can be removed until a scan runs.
 */
import { useEffect, useState } from "react";
import { Link } from "react-router";
import { AI_SETTINGS_PATH, AiSetupNotice, getTextAiSummary, useAiAvailability } from "../../../ai";
import { ChooseFile } from "../../../core/files/ChooseFile";
import { type Restaurant, useApp } from "../../../core/session/app-context";
import { ScanProgressPanel } from "./ScanProgressPanel";
import { MAX_SCAN_PAGES } from "./scan-menu";
import type { MenuScan } from "./use-menu-scan";

/**
 * onPages runs on each choice of files, before they are added to the scan. onOpenSettings runs
 * beside the navigation when a link to the AI settings is clicked.
 */
type Props = {
  restaurant: Restaurant;
  scan: MenuScan;
  onPages: () => void;
  onOpenSettings: () => void;
};

export function PaperMenuScan({ restaurant, scan, onPages, onOpenSettings }: Props) {
  const availability = useAiAvailability(restaurant);
  const { pages, progress } = scan;
  // Progress is null while no scan runs, and a scan at 0 percent is still a scan. Hence the
  // comparison with null. It locks the choosers, the start button and the removal of pages.
  const isScanning = progress !== null;
  // A full list disables both choosers, and removing a page opens them again. The check runs
  // before choosing: with 5 of 6 pages taken, a choice of several files is still handed whole to
  // scan.addPages.
  const isFull = pages.length >= MAX_SCAN_PAGES;

  // Shared by the camera button and the upload button, so that both lock together and report files
  // the same way.
  const choosing = {
    disabled: isScanning || isFull,
    // The parent hears of the choice first, then the scan receives the files.
    onChoose(files: File[]) {
      onPages();
      scan.addPages(files);
    },
  };

  return (
    <div className="grid grid-cols-1 gap-3">
      <section className="grid gap-2 rounded-2xl bg-sunk p-4">
        <div className="flex flex-wrap items-center justify-between gap-2">
          <h3 className="font-bold">
            Snap photos of your printed paper menu (up to {MAX_SCAN_PAGES} pages)
          </h3>
          {availability.available && (
            <ScannerLink restaurant={restaurant} onOpenSettings={onOpenSettings} />
          )}
        </div>
        <p className="text-sm">
          Your configured online AI Vision model (from{" "}
          <Link
            to={AI_SETTINGS_PATH}
            className="font-semibold text-brand-text underline"
            onClick={onOpenSettings}
          >
            Settings → AI assistant
          </Link>
          ) reads dishes, categories, prices, and colour-coded dietary symbols automatically:
        </p>
        <p className="flex flex-wrap gap-2">
          <span className="chip">🟢 Veg (Green)</span>
          <span className="chip">🔴 Non-Veg (Red)</span>
          <span className="chip">🟡 Egg (Yellow)</span>
          <span className="chip">✨ Optional AI food photos after import</span>
        </p>
      </section>
      <AiSetupNotice
        availability={availability}
        label="AI paper menu scanner is not configured yet"
      />
      {availability.available && (
        <>
          <div className="flex flex-wrap gap-2">
            <ChooseFile {...choosing} accept="image/*" takesPhoto>
              📷 {pages.length > 0 ? "Snap Another Page" : "Take Photo of Menu"}
            </ChooseFile>
            <ChooseFile {...choosing} accept="image/*,application/pdf,.pdf" multiple>
              📁 Upload Photos / PDF (max {MAX_SCAN_PAGES})
            </ChooseFile>
          </div>
          {pages.length > 0 && (
            <>
              <ol className="flex flex-wrap gap-2">
                {pages.map((page, place) => (
                  <PageCard
                    // biome-ignore lint/suspicious/noArrayIndexKey: the same photo may be chosen twice
                    key={`${page.name} ${page.lastModified} ${place}`}
                    page={page}
                    number={place + 1}
                    onRemove={isScanning ? undefined : () => scan.removePage(page)}
                  />
                ))}
              </ol>
              <button
                type="button"
                className="btn btn-primary"
                disabled={isScanning}
                aria-busy={isScanning}
                onClick={scan.scan}
              >
                {progress
                  ? `Analyzing & researching menu (${progress.percent}%)…`
                  : `Analyze ${pages.length} Page${pages.length === 1 ? "" : "s"}, Research & Build Menu`}
              </button>
            </>
          )}
          {progress && (
            <ScanProgressPanel
              progress={progress}
              isStopping={scan.isStopping}
              onStop={scan.stop}
            />
          )}
        </>
      )}
    </div>
  );
}

/**
 * Shows which vision model would read the menu and leads to the place where it is changed. It is
 * rendered only when the AI is available.
 */
function ScannerLink({ restaurant, onOpenSettings }: Pick<Props, "restaurant" | "onOpenSettings">) {
  const { session } = useApp();
  const { mode, providerName, visionModel } = getTextAiSummary(restaurant, session?.user.id);
  // The model follows in brackets when there is one, and an empty visionModel leaves the
  // provider's name alone. In managed mode this text isn't used, as the link then says "Managed
  // AI".
  const own = `${providerName}${visionModel && ` (${visionModel})`}`;
  return (
    <Link to={AI_SETTINGS_PATH} className="btn btn-sm" onClick={onOpenSettings}>
      🤖 Vision Scanner: {mode === "managed" ? "Managed AI" : own} · Change →
    </Link>
  );
}

/**
 * The number is the page's place in the list, counted from 1, so it shifts when an earlier page is
 * removed. Without onRemove the remove button stays visible but disabled, as during a scan.
 */
type CardProps = { page: File; number: number; onRemove?: () => void };

function PageCard({ page, number, onRemove }: CardProps) {
  // Undefined means that the document icon is shown: before the effect has run, for a PDF, or
  // after the browser failed to draw the photo.
  const [preview, setPreview] = useState<string>();
  useEffect(() => {
    if (!page.type.startsWith("image/")) return;
    // An object URL keeps the file's data reachable until it is revoked. The cleanup therefore
    // revokes it when the page changes or the card goes away, or else each removed photo would
    // stay in memory.
    const address = URL.createObjectURL(page);
    setPreview(address);
    return () => URL.revokeObjectURL(address);
  }, [page]);
  return (
    <li className="relative grid w-24 justify-items-center gap-1 rounded-xl bg-sunk p-1 text-sm">
      {preview ? (
        <img
          src={preview}
          alt=""
          className="h-24 w-full rounded-lg object-cover"
          // Not every browser shows every photo that can be read.
          onError={() => setPreview(undefined)}
        />
      ) : (
        <span className="grid h-24 place-items-center text-4xl">📄</span>
      )}
      Page {number}
      <button
        type="button"
        aria-label={`Remove page ${number}`}
        className="absolute -end-1 -top-1 grid size-7 place-items-center rounded-full bg-black/70 text-white after:absolute after:-inset-2 disabled:opacity-40"
        disabled={!onRemove}
        onClick={onRemove}
      >
        ×
      </button>
    </li>
  );
}
