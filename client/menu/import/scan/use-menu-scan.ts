/*
 * Holds the photographed pages and runs the scan that turns them into menu rows. Pages gather in
 * state, scan() hands them to scanPaperMenu together with a tracker that feeds the progress state,
 * and the outcome goes to onEnd. Stopping works through a ref that the running scan asks about,
 * and a second ref keeps the scan memory from one attempt to the next.
 */
import { useEffect, useRef, useState } from "react";
import { fileToAiAttachment, runAiTask } from "../../../ai";
import type { Restaurant } from "../../../core/session/app-context";
import { showToast } from "../../../core/toast";
import type { MenuCategory } from "../../menu-data";
import { MAX_SCAN_PAGES, newScanMemory, type ScanResult, scanPaperMenu } from "./scan-menu";
import { type MenuScanProgress, trackScan } from "./scan-progress";

type Options = {
  restaurant: Restaurant;
  categories: readonly MenuCategory[];
  /** Called when a scan begins. */
  onStart: () => void;
  /**
   * Runs for a failed or stopped scan too; a failure arrives as a result with no rows and an error
   * message.
   */
  onEnd: (result: ScanResult) => void;
};

/** The chosen pages, and the scan that reads them. It goes on while the dialog is closed. */
export function useMenuScan({ restaurant, categories, onStart, onEnd }: Options) {
  const [pages, setPages] = useState<readonly File[]>([]);
  // Null means that no scan is running, which is also what lets scan() start.
  const [progress, setProgress] = useState<MenuScanProgress | null>(null);
  const [isStopping, setIsStopping] = useState(false);
  // A ref, because the running scan keeps the closure of the render it began in and would never
  // see a changed state value.
  const isStopped = useRef(false);
  // Outlives a single scan, so that a repeat after an error or a stop is given what was already
  // gathered.
  const memory = useRef(newScanMemory());
  // Nobody would see what a scan finds after its screen is gone.
  useEffect(() => {
    // Strict Mode runs the cleanup and then the effect again on mounting; without this the ref
    // would stay true.
    isStopped.current = false;
    return () => {
      isStopped.current = true;
    };
  }, []);

  function addPages(files: readonly File[]) {
    // Too many files bring a message but are not refused as a whole: the first ones still fill the
    // places that are left.
    if (pages.length + files.length > MAX_SCAN_PAGES) {
      showToast(`Up to ${MAX_SCAN_PAGES} menu pages can be scanned in one batch`, "err");
    }
    setPages([...pages, ...files].slice(0, MAX_SCAN_PAGES));
  }

  async function scan() {
    if (pages.length === 0 || progress) return;
    isStopped.current = false;
    onStart();
    const tracker = trackScan(pages.length, setProgress);
    const ticker = setInterval(tracker.tick, 400);
    const result = await scanPaperMenu({
      pages,
      memory: memory.current,
      currency: restaurant.currency,
      restaurantName: restaurant.name,
      existingCategories: categories.map(({ name }) => name),
      ask: (task, input) => runAiTask({ restaurantId: restaurant.id, task, input }),
      prepare: fileToAiAttachment,
      tracker,
      isStopped: () => isStopped.current,
    }).catch(
      ({ message }: Error): ScanResult => ({
        rows: [],
        hasPhotosOnMenu: false,
        error: { message: message || "Could not read the menu file." },
      }),
    );
    // Reached after a failure as well, because the catch above turns a rejection into a result.
    clearInterval(ticker);
    // Whoever scans again after a whole scan wants the pages read anew.
    const isWhole = pages.every((page) => memory.current.pages.has(page));
    // The memory is kept when a page is missing from it, an error came back or the scan was
    // stopped.
    if (isWhole && !result.error && !isStopped.current) memory.current = newScanMemory();
    setProgress(null);
    setIsStopping(false);
    onEnd(result);
  }

  return {
    pages,
    progress,
    isStopping,
    addPages,
    // Compares File objects, not names, so two photos with the same file name stay separate.
    removePage: (page: File) => setPages(pages.filter((chosen) => chosen !== page)),
    clear() {
      setPages([]);
      memory.current = newScanMemory();
    },
    scan,
    /** The request under way still counts. */
    stop() {
      // With no scan running only the ref changes, and the next scan() resets it.
      isStopped.current = true;
      setIsStopping(progress !== null);
    },
  };
}
export type MenuScan = ReturnType<typeof useMenuScan>;
