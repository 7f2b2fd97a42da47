/*
 * Holds the whole editing state of the receipt designer and returns it, with the actions that
 * change it, as one object. A template comes from the props, the stored settings or the default,
 * is copied, and from then on changes in state alone. Pointer gestures, keys, drops and buttons
 * all end in setTemplate, and the sample values, QR images and selection are derived again from
 * the result. The helpers in editing work out the geometry, while the hook supplies zoom, grid and
 * paper width. Storage is reached through onSave alone.
 */
import { useEffect, useEffectEvent, useMemo, useRef, useState } from "react";
import type { Restaurant } from "../../../../core/session/app-context";
import { readRestaurantBranding } from "../../../../core/theme/restaurant-branding";
import { useConfirm } from "../../../../core/ui/use-confirm";
import {
  BUILTIN_RECEIPT_TEMPLATES,
  buildSampleReceiptValues,
  DEFAULT_RECEIPT_TEMPLATE,
  type ReceiptElement,
  type ReceiptTemplate,
  sampleTip,
  suggestedTips,
  switchPaperFormat,
  unprintedElements,
  useReceiptQrImages,
  withLogo,
  withWorkedOutTips,
} from "../../../../receipts";
import { storedTemplate } from "../receipt-fields";
import {
  blankTemplate,
  centredX,
  copyOf,
  createElement,
  dragTo,
  droppedRequest,
  type ElementRequest,
  type Handle,
  type LayerMove,
  moveByKey,
  moveLayer,
  type Point,
  resizeBy,
  variableRequest,
  withTemplate,
} from "./editing";

export type DesignerProps = {
  restaurant: Restaurant;
  /**
   * Wins over the stored layout when the designer opens; without either, the default template is
   * used.
   */
  initialTemplate?: ReceiptTemplate;
  /** Settles once both are stored. */
  onSave: (template: ReceiptTemplate, templates: readonly ReceiptTemplate[]) => Promise<void>;
  onClose: () => void;
};

const GRIDS = [4, 8, 16, 0];
const SAVED_SHOWS_MS = 3000;

/** Small screens begin with the whole width of a receipt in view. */
const startZoom = () => (window.innerWidth < 600 ? 0.6 : window.innerWidth < 1200 ? 0.9 : 1);

/** The template while it is designed. Nothing is stored before it is saved. */
export function useDesigner({ restaurant, initialTemplate, onSave }: DesignerProps) {
  const { settings } = restaurant;
  /** As a bill will show it, and apart from where it came from. */
  const opened = (layout: ReceiptTemplate) =>
    withWorkedOutTips(
      withLogo(structuredClone(layout), readRestaurantBranding(restaurant).logo_data_url),
    );
  // The initializer counts for the first render alone, so settings that change while the designer
  // is open don't replace the layout being edited.
  const [template, setTemplate] = useState(() =>
    opened(initialTemplate ?? storedTemplate(settings) ?? DEFAULT_RECEIPT_TEMPLATE),
  );
  // A stored list is taken as it is, even an empty one; the built-in templates stand in only when
  // no list was stored.
  const [templates, setTemplates] = useState<readonly ReceiptTemplate[]>(() =>
    Array.isArray(settings.receipt_templates)
      ? settings.receipt_templates
      : BUILTIN_RECEIPT_TEMPLATES,
  );
  // An id and not the element itself, because each edit puts a new object in the list. An id that
  // is no longer there simply means that nothing is selected.
  const [selectedId, setSelectedId] = useState<string>();
  const [isLive, setIsLive] = useState(false);
  const [grid, setGrid] = useState(4);
  const [zoom, setZoom] = useState(startZoom);
  const [isMoving, setIsMoving] = useState(false);
  const [isCentred, setIsCentred] = useState(false);
  const [isSaving, setIsSaving] = useState(false);
  const [message, setMessage] = useState("");
  const { confirm, dialog } = useConfirm();

  // Tips depend on the elements of the layout, so they are worked out again when those change.
  // They are spread last and so replace sample values under the same keys.
  const values = useMemo(() => {
    const sample = buildSampleReceiptValues(restaurant);
    const tips = suggestedTips({ elements: template.elements }, sampleTip(sample));
    return { ...sample, ...tips };
  }, [restaurant, template.elements]);
  const qrImages = useReceiptQrImages(template.elements, values);
  const unprinted = unprintedElements(template.elements, values);
  const selected = template.elements.find(({ id }) => id === selectedId);
  const paperWidth = template.canvasWidthPx;

  // Merges at the top level only: a patch with elements replaces the whole list.
  const change = (patch: Partial<ReceiptTemplate>) => setTemplate((now) => ({ ...now, ...patch }));
  // Works on the latest state and not on the template of a render, because the listeners of a
  // gesture keep calling the function they began with while each move renders anew. An unknown id
  // changes no element.
  const changeElement = (id: string, patch: Partial<ReceiptElement>) =>
    setTemplate((now) => ({
      ...now,
      elements: now.elements.map((one) => (one.id === id ? { ...one, ...patch } : one)),
    }));
  const updateSelectedElement = (patch: Partial<ReceiptElement>) => {
    if (selected) changeElement(selected.id, patch);
  };
  function append(element: ReceiptElement) {
    change({ elements: [...template.elements, element] });
    setSelectedId(element.id);
  }
  const addReceiptElement = (request: ElementRequest) => append(createElement(template, request));
  function deleteSelectedElement() {
    change({ elements: template.elements.filter(({ id }) => id !== selectedId) });
    setSelectedId(undefined);
  }
  const duplicateElement = () => selected && append(copyOf(selected, template));

  /** Follows the pointer over the whole window until it is let go. */
  function follow(onMove: (pointer: Point) => void) {
    const move = (event: PointerEvent) => onMove({ x: event.clientX, y: event.clientY });
    const end = () => {
      window.removeEventListener("pointermove", move);
      window.removeEventListener("pointerup", end);
      window.removeEventListener("pointercancel", end);
      endGesture.current = undefined;
      setIsMoving(false);
      setIsCentred(false);
    };
    // Ends a gesture that is still running, or its listeners would go on changing the earlier
    // element alongside the new one.
    endGesture.current?.();
    endGesture.current = end;
    window.addEventListener("pointermove", move);
    window.addEventListener("pointerup", end);
    window.addEventListener("pointercancel", end);
    setIsMoving(true);
  }
  // Holds the clean-up of the running gesture and is undefined between gestures.
  const endGesture = useRef<() => void>(undefined);
  // Closing the designer in the middle of a drag would otherwise leave the listeners on the
  // window.
  useEffect(() => () => endGesture.current?.(), []);

  function startDrag(element: ReceiptElement, pointer: Point, paper: () => DOMRect) {
    // Selecting comes before the check, so a locked element can still be selected though it can't
    // be dragged.
    setSelectedId(element.id);
    if (isLive || element.locked) return;
    // Turns window pixels into template units: at zoom 1.5, a pointer 150 px right of the paper's
    // left edge is at x 100. The paper is measured on each call, so scrolling during a drag is
    // taken into account.
    const onPaper = ({ x, y }: Point): Point => {
      const { left, top } = paper();
      return { x: (x - left) / zoom, y: (y - top) / zoom };
    };
    const grabbed = onPaper(pointer);
    // Where the element was gripped. Without it the element's corner would jump to the pointer on
    // the first move.
    const offset = { x: grabbed.x - element.x, y: grabbed.y - element.y };
    let hasMoved = false;
    follow((now) => {
      // A trembling finger that only selects leaves the element where it is.
      if (Math.hypot(now.x - pointer.x, now.y - pointer.y) < 3 && !hasMoved) return;
      // From here on the 3 px threshold no longer applies, so the element can also be dragged back
      // to where it started.
      hasMoved = true;
      const { x, y } = onPaper(now);
      const moved = dragTo(element, { x: x - offset.x, y: y - offset.y }, template, grid);
      changeElement(element.id, { x: moved.x, y: moved.y });
      setIsCentred(moved.isCentred);
    });
  }

  function startResize(element: ReceiptElement, handle: Handle, pointer: Point) {
    if (element.locked) return;
    // Taken once, so each move is applied to the size at the start and not to the last result. An
    // element without a height, or with 0, counts as 30 high.
    const start = { x: element.x, width: element.width, height: element.height || 30 };
    follow((now) => {
      // Distance from where the handle was gripped: 30 px at zoom 1.5 are 20 template units.
      const moved = { x: (now.x - pointer.x) / zoom, y: (now.y - pointer.y) / zoom };
      changeElement(element.id, resizeBy(start, handle, moved, paperWidth, grid));
    });
  }

  function handleCanvasDrop(data: string, point: Point) {
    // Data that can't be read is logged and leaves the template as it was; a drop that yields no
    // request adds nothing.
    try {
      const request = droppedRequest(data, point, template, grid);
      if (request) addReceiptElement(request);
    } catch (error) {
      console.error("Failed to parse dropped element", error);
    }
  }

  async function loadPresetTemplate(preset: ReceiptTemplate) {
    const question = `Load template "${preset.name}"? Any unsaved edits will be replaced.`;
    if (!(await confirm(question, "Load template"))) return;
    // Goes through opened, so edits are made to a copy and never reach the preset in the list.
    setTemplate(opened(preset));
    setSelectedId(undefined);
  }
  function startBlankTemplate() {
    const blank = blankTemplate();
    setTemplate(blank);
    setSelectedId(blank.elements[0]?.id);
  }

  const messageTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(messageTimer.current), []);
  async function saveDesignerTemplate() {
    // A timer left from the save before would wipe the message of this one too early.
    clearTimeout(messageTimer.current);
    setIsSaving(true);
    setMessage("");
    // Kept in a constant because templates still holds the old list until the next render, and
    // onSave needs the new one.
    const saved = withTemplate(templates, template);
    setTemplates(saved);
    try {
      await onSave(template, saved);
      setMessage("Template saved successfully!");
      // The timer passes its last argument to setMessage, which empties the message. An error sets
      // no timer and stays until the next save.
      messageTimer.current = setTimeout(setMessage, SAVED_SHOWS_MS, "");
    } catch (error) {
      setMessage(`Error: ${(error instanceof Error && error.message) || "Failed to save"}`);
    }
    setIsSaving(false);
  }
  function testPrintTemplate() {
    // The live view has to be rendered before the print dialog opens; the delay leaves time for
    // that.
    setIsLive(true);
    setTimeout(() => window.print(), 150);
  }

  // An effect event sees the current selection and template on each key press, although the
  // listener below is attached just once.
  const handleKey = useEffectEvent((event: KeyboardEvent) => {
    const { target, key } = event;
    if (!selected || isLive) return;
    // Keys typed in a field or dialog belong to it; Backspace there would otherwise delete the
    // selected element.
    if (target instanceof Element && target.closest("input, textarea, select, dialog")) return;
    const moved = moveByKey(selected, key, event.shiftKey ? 10 : 1, template);
    if (moved) updateSelectedElement(moved);
    else if (key === "Delete" || key === "Backspace") deleteSelectedElement();
    else if (key === "d" && (event.ctrlKey || event.metaKey)) duplicateElement();
    else return;
    // Reached only when the key did something here, so other keys keep their usual effect in the
    // browser.
    event.preventDefault();
  });
  useEffect(() => {
    const listen = (event: KeyboardEvent) => handleKey(event);
    window.addEventListener("keydown", listen);
    return () => window.removeEventListener("keydown", listen);
  }, []);

  return {
    template,
    values,
    qrImages,
    selected,
    /** What stays off a guest's bill. */
    unprinted,
    isLive,
    grid,
    zoom,
    isMoving,
    isCentred,
    isSaving,
    message,
    confirmDialog: dialog,
    change,
    clearSelection: () => setSelectedId(undefined),
    toggleLive: () => setIsLive(!isLive),
    // Wraps round: from 0, at index 3, (3 + 1) % 4 leads back to 4. A size not in the list has
    // index -1 and also goes to the first.
    stepGrid: () => setGrid(GRIDS[(GRIDS.indexOf(grid) + 1) % GRIDS.length] ?? 4),
    // Rounding to tenths stops floating-point remainders from adding up: 0.7 + 0.1 gives
    // 0.7999999999999999 and becomes 0.8. The result stays between 0.6 and 1.5.
    zoomBy: (step: number) =>
      setZoom(Math.max(0.6, Math.min(1.5, Math.round((zoom + step) * 10) / 10))),
    addReceiptElement,
    insertVariableElement: ({ token }: { token: string }) =>
      addReceiptElement(variableRequest(token, template.canvasWidthPx)),
    updateSelectedElement,
    deleteSelectedElement,
    duplicateElement,
    centerElementOnPaper: () =>
      selected && updateSelectedElement({ x: centredX(selected, paperWidth, grid) }),
    moveElementLayer: (move: LayerMove) =>
      selected && change({ elements: moveLayer(template.elements, selected.id, move) }),
    switchPaperFormat: (format: string) => setTemplate(switchPaperFormat(template, format)),
    startDrag,
    startResize,
    handleCanvasDrop,
    loadPresetTemplate,
    startBlankTemplate,
    saveDesignerTemplate,
    testPrintTemplate,
  };
}
export type Designer = ReturnType<typeof useDesigner>;
