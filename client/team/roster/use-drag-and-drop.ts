/*
 * Lets marked elements be dragged onto marked places within one root element. Listeners on the
 * root find source and place through data attributes, so items and cells need no handlers of their
 * own. Mouse drags carry the payload text in the browser's dataTransfer; touch drags keep it in a
 * held object that also owns the ghost, the timer and the scrolling. Both ways end in the same
 * drop action, and the hook returns the place now under the pointer.
 */
import { type RefObject, useEffect, useState } from "react";
import { useStableActions } from "../../core/stable-actions";
import { type DragPayload, readPayload } from "./drag-payload";

/** A cell belongs to a person and a day, a day card to a day alone. */
export type DropPlace = { person: string; day: string };

/** Marks what can be picked up. Inside the roster's root nothing else is needed for it. */
export const dragSource = (payload: string) => ({
  draggable: true,
  "data-drag": payload,
  style: { WebkitTouchCallout: "none" } as const,
});
export const dropPlace = (day: string, person = "") => ({
  "data-drop-day": day,
  "data-drop-person": person,
});

const LONG_PRESS_MS = 220;
const SCROLL_EDGE_PX = 56;

/**
 * Drag and drop for the whole roster. A mouse uses the browser's own. Under a finger that is slow or missing,
 * so a long press picks the thing up here, and the list scrolls when the finger comes near its edge.
 */
export function useDragAndDrop(
  root: RefObject<HTMLElement | null>,
  isOn: boolean,
  onDrop: (place: DropPlace, payload: DragPayload) => void,
) {
  const [target, setTarget] = useState<DropPlace | null>(null);
  const act = useStableActions({
    // Dragover fires again and again over one cell. Keeping the old object while person and day
    // are equal spares React a render each time.
    over: (place: DropPlace | null) =>
      setTarget((old) => (old?.person === place?.person && old?.day === place?.day ? old : place)),
    drop: (place: DropPlace | null, text: string) => {
      setTarget(null);
      const payload = readPayload(text);
      // A drop outside a place, or a text that readPayload turns down, only clears the target.
      if (place && payload) onDrop(place, payload);
    },
  });

  useEffect(() => {
    const element = root.current;
    if (!element || !isOn) return;
    // One signal serves every listener below, so a single abort removes them all.
    const listening = new AbortController();
    const { signal } = listening;
    let held: Held | null = null;
    const letGo = () => {
      held?.release();
      held = null;
      act.over(null);
    };

    element.addEventListener(
      "dragstart",
      (event) => {
        const source = sourceOf(event.target);
        // While a finger holds something, the browser's own drag must not start beside it.
        if (held) event.preventDefault();
        else if (source) event.dataTransfer?.setData("text/plain", source.dataset.drag ?? "");
      },
      { signal },
    );
    element.addEventListener(
      "dragover",
      (event) => {
        const place = placeOf(event.target);
        // The browser allows a drop only where dragover was prevented; without this no drop event
        // would come.
        if (place) event.preventDefault();
        act.over(place);
      },
      { signal },
    );
    element.addEventListener("dragend", () => act.over(null), { signal });
    element.addEventListener(
      "dragleave",
      (event) => {
        // This event also bubbles up when the pointer passes between children, so the target is
        // cleared only when the pointer leaves the root.
        if (!element.contains(event.relatedTarget as Node | null)) act.over(null);
      },
      { signal },
    );
    element.addEventListener(
      "drop",
      (event) => {
        event.preventDefault();
        act.drop(placeOf(event.target), event.dataTransfer?.getData("text/plain") ?? "");
      },
      { signal },
    );

    element.addEventListener(
      "touchstart",
      (event) => {
        // A second finger ends the hold under way, and with two touches no new one starts.
        letGo();
        const source = sourceOf(event.target);
        if (source && event.touches.length === 1) held = hold(source, event.touches[0] as Touch);
      },
      { signal, passive: true },
    );
    element.addEventListener(
      "touchmove",
      (event) => {
        // Until the item is lifted the event is left alone, so the list can scroll. Afterwards
        // preventDefault stops that scrolling, which needs a listener that isn't passive.
        if (!held?.follow(event.touches[0] as Touch)) return;
        event.preventDefault();
        act.over(held.place());
      },
      { signal, passive: false },
    );
    element.addEventListener(
      "touchend",
      (event) => {
        if (held?.isLifted()) {
          // No tap follows.
          event.preventDefault();
          // The place is read before letGo releases the hold.
          act.drop(held.place(), held.payload);
        }
        letGo();
      },
      { signal, passive: false },
    );
    element.addEventListener("touchcancel", letGo, { signal });
    // A long press would open the browser's menu.
    element.addEventListener("contextmenu", (event) => held && event.preventDefault(), { signal });
    return () => {
      listening.abort();
      letGo();
    };
  }, [root, isOn, act]);

  return target;
}

/**
 * Whatever lies inside a data-edge element picks nothing up, even within a draggable item.
 */
const sourceOf = (target: EventTarget | null) =>
  target instanceof Element && !target.closest("[data-edge]")
    ? target.closest<HTMLElement>("[data-drag]")
    : null;

function placeOf(target: EventTarget | null): DropPlace | null {
  const place = target instanceof Element && target.closest<HTMLElement>("[data-drop-day]");
  if (!place) return null;
  return { day: place.dataset.dropDay ?? "", person: place.dataset.dropPerson ?? "" };
}

type Held = ReturnType<typeof hold>;

/**
 * Follows one finger from touch to release. It waits for the long press, then lifts a copy of the
 * source; a ghost that isn't null is what marks the item as lifted. The caller must call release
 * however the touch ends, since the timer, the frame loop, the copy and the faded source all last
 * until then.
 */
function hold(source: HTMLElement, { clientX: fromX, clientY: fromY }: Touch) {
  let ghost: HTMLElement | null = null;
  let isGone = false;
  let at = { x: fromX, y: fromY };
  let frame = 0;

  const lift = () => {
    const { left, top, width, height } = source.getBoundingClientRect();
    ghost = source.cloneNode(true) as HTMLElement;
    ghost.removeAttribute("data-drag");
    Object.assign(ghost.style, {
      position: "fixed",
      inset: "auto",
      left: `${left}px`,
      top: `${top}px`,
      width: `${width}px`,
      height: `${height}px`,
      zIndex: "60",
      background: "var(--kv-surface)",
      borderRadius: "8px",
      pointerEvents: "none",
      boxShadow: "0 8px 24px rgb(0 0 0 / 0.35)",
      willChange: "transform",
    });
    document.body.append(ghost);
    source.style.opacity = "0.4";
    navigator.vibrate?.(15);
    frame = requestAnimationFrame(scrollAtEdge);
  };
  const timer = setTimeout(lift, LONG_PRESS_MS);

  // Runs once per frame, because a finger resting near the edge sends no touchmove. Only the
  // nearest ancestor that can scroll is moved.
  function scrollAtEdge() {
    for (let box = source.parentElement; box; box = box.parentElement) {
      const style = getComputedStyle(box);
      const { top, bottom, left, right } = box.getBoundingClientRect();
      const canScrollY = /auto|scroll/.test(style.overflowY) && box.scrollHeight > box.clientHeight;
      const canScrollX = /auto|scroll/.test(style.overflowX) && box.scrollWidth > box.clientWidth;
      if (canScrollY || canScrollX) {
        box.scrollBy(
          canScrollX ? towards(at.x, left, right) : 0,
          canScrollY ? towards(at.y, top, bottom) : 0,
        );
        break;
      }
    }
    frame = requestAnimationFrame(scrollAtEdge);
  }

  return {
    payload: source.dataset.drag ?? "",
    isLifted: () => ghost !== null,
    /** False while the finger still only scrolls. */
    follow({ clientX: x, clientY: y }: Touch) {
      if (isGone) return false;
      if (!ghost) {
        // More than 8 pixels before the long press is up means scrolling. The hold is then over
        // for good, even if the finger rests later.
        isGone = Math.hypot(x - fromX, y - fromY) > 8;
        if (isGone) clearTimeout(timer);
        return false;
      }
      at = { x, y };
      ghost.style.transform = `translate(${x - fromX}px, ${y - fromY}px)`;
      return true;
    },
    // Touch events keep the element they began on as target, so the place is looked up by
    // position. The ghost ignores pointer events and doesn't hide it.
    place: () => placeOf(document.elementFromPoint(at.x, at.y)),
    // Also right before the lift, when only the timer has to be stopped.
    release() {
      clearTimeout(timer);
      cancelAnimationFrame(frame);
      ghost?.remove();
      source.style.opacity = "";
    },
  };
}

/**
 * Pixels to scroll per frame: in a box from 100 to 500, a finger at 150 gives -8, at 450 gives 8,
 * and between 156 and 444 nothing.
 */
const towards = (at: number, start: number, end: number) =>
  at < start + SCROLL_EDGE_PX ? -8 : at > end - SCROLL_EDGE_PX ? 8 : 0;
