import { useCallback, useMemo, useRef, useState } from "react";
import { floorCanvasBounds } from "../layout/placement";
import type { Floor } from "./selection";

export type Paper = "blueprint" | "dots" | "none";
export type StudioView = ReturnType<typeof useStudioView>;

const LEAST = 0.28;
const MOST = 1.6;
const inHundredths = (value: number) => Math.round(value * 100) / 100;

/** The whole canvas across the viewport, but never too small to read. */
export const fitScale = (viewportWidth: number, canvasWidth: number) => {
  const scale = Math.max(280, viewportWidth - 56) / canvasWidth;
  return Math.round(Math.min(1, Math.max(LEAST, scale)) * 1000) / 1000;
};

/** How the drawing board is looked at: nothing of it is stored. */
export function useStudioView({ tables, elements }: Floor) {
  const [chosenZoom, setZoom] = useState<"fit" | number>("fit");
  const [viewportWidth, setViewportWidth] = useState(960);
  const [snapStep, setSnapStep] = useState(5);
  const [paper, setPaper] = useState<Paper>("blueprint");
  const [isAdding, setIsAdding] = useState(false);

  const size = useMemo(() => {
    const { width, height } = floorCanvasBounds(tables, elements);
    return { width: Math.max(900, width + 60), height: Math.max(600, height + 60) };
  }, [tables, elements]);
  const zoom = chosenZoom === "fit" ? fitScale(viewportWidth, size.width) : chosenZoom;

  // Written by itself: the board isn't drawn anew whenever the pointer moves.
  const readout = useRef<HTMLOutputElement>(null);
  const showPointer = useCallback((point: { x: number; y: number } | null) => {
    if (!readout.current) return;
    const place = (value: number) => Math.max(0, Math.round(value));
    readout.current.textContent = point ? `XY: ${place(point.x)}, ${place(point.y)}` : "XY: —, —";
  }, []);

  return {
    size,
    zoom,
    percent: Math.round(zoom * 100),
    isFitting: chosenZoom === "fit",
    fit: () => setZoom("fit"),
    showFull: () => setZoom(1),
    zoomOut: () => setZoom(Math.max(LEAST, inHundredths(zoom - 0.15))),
    zoomIn: () => setZoom(Math.min(MOST, inHundredths(zoom + 0.15))),
    onViewport: setViewportWidth,
    snapStep,
    setSnapStep,
    paper,
    setPaper,
    /** Every press adds to the selection. */
    isAdding,
    setIsAdding,
    readout,
    showPointer,
  };
}
