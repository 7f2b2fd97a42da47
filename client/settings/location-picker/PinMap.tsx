/*
 * Shows a Leaflet map with one draggable pin and a circle around it, and keeps it in step with
 * React props. The map is built once when the component mounts; later props reach it through the
 * functions stored in drawnRef, never by building it again. Taps and drags move the drawing first
 * and are then reported through onMove. Moves that come from props or from showAt are not
 * reported, so the two directions don't feed each other.
 */
import "leaflet/dist/leaflet.css";
import { circle, divIcon, type Map as LeafletMap, map, marker, tileLayer } from "leaflet";
import { type RefObject, useEffect, useEffectEvent, useImperativeHandle, useRef } from "react";
import { deployment } from "../../core/backend/deployment";
import type { Point } from "./find-address";

/** Where an empty map begins. */
const START: Point = { lat: 19.076, lng: 72.8777 };
/**
 * Zoom level for the first view and for showAt.
 */
const NEAR = 16;

/**
 * For a parent that wants a point centred and zoomed in at once, even if the coordinates are the
 * same as before and no effect would run.
 */
export type PinMapHandle = { showAt: (point: Point) => void };

type Props = {
  ref: RefObject<PinMapHandle | null>;
  lat: number | null;
  lng: number | null;
  radius: number;
  /** After a tap on the map or a drag of the pin. */
  onMove: (point: Point) => void;
};

/**
 * What the later effects and the handle need of the live map. It is null before mounting and after
 * cleanup, hence the optional calls.
 */
type Drawn = {
  view: LeafletMap;
  place: (point: Point) => void;
  widen: (radius: number) => void;
};

export function PinMap({ ref, lat, lng, radius, onMove }: Props) {
  const boxRef = useRef<HTMLDivElement>(null);
  const drawnRef = useRef<Drawn>(null);
  // The map's listeners are attached once, yet this calls the onMove of the latest render.
  const report = useEffectEvent(onMove);
  // Reads the props for the first drawing without making them dependencies, which would tear down
  // and rebuild the map on each move. With no coordinates the pin is drawn at START but not
  // reported.
  const begin = useEffectEvent(() => ({
    at: lat === null || lng === null ? START : { lat, lng },
    radius,
  }));

  // Has to stand before the two effects below: effects run in order, so drawnRef is filled when
  // they first run.
  useEffect(() => {
    if (!boxRef.current) return;
    const start = begin();
    const view = map(boxRef.current).setView(start.at, NEAR);
    view.attributionControl.setPrefix(false);
    // Without a tile address the map has no background, but pin, circle and taps still work.
    if (deployment.map.tiles) {
      tileLayer(deployment.map.tiles, {
        maxZoom: 19,
        attribution: "© OpenStreetMap contributors",
      }).addTo(view);
    }
    const perimeter = circle(start.at, { radius: start.radius, color: "#4f46e5" }).addTo(view);
    // The anchor is the pixel of the 32 by 32 box that sits on the coordinate: the middle across
    // and almost the bottom, where the pin's tip is.
    const icon = divIcon({
      html: "📍",
      className: "text-[32px] leading-none",
      iconSize: [32, 32],
      iconAnchor: [16, 31],
    });
    const pin = marker(start.at, { draggable: true, icon, title: "Restaurant pin" }).addTo(view);
    const place = (point: Point) => {
      pin.setLatLng(point);
      perimeter.setLatLng(point);
    };
    // The circle stays put while the pin is dragged and follows when it is let go, so one drag
    // gives one report.
    pin.on("dragend", () => {
      perimeter.setLatLng(pin.getLatLng());
      // The map can be scrolled past the date line, and wrap brings the longitude back into range:
      // 190 becomes -170.
      report(pin.getLatLng().wrap());
    });
    view.on("click", ({ latlng }) => {
      // Moves the pin at once, without waiting for the parent to send the point back.
      place(latlng);
      report(latlng.wrap());
    });
    drawnRef.current = { view, place, widen: (metres) => perimeter.setRadius(metres) };
    // Leaflet remembers the size of its box. Without this, a map that was hidden or resized would
    // leave areas without tiles and misplace taps.
    const resized = new ResizeObserver(() => view.invalidateSize());
    resized.observe(boxRef.current);
    // The ref is cleared before the map is removed, so a late showAt meets null instead of a
    // removed map.
    return () => {
      resized.disconnect();
      drawnRef.current = null;
      view.remove();
    };
  }, []);

  // While a coordinate is null, as when an input has been emptied, the pin stays where it was.
  // panTo keeps the user's zoom, unlike showAt.
  useEffect(() => {
    if (lat === null || lng === null) return;
    drawnRef.current?.place({ lat, lng });
    drawnRef.current?.view.panTo({ lat, lng });
  }, [lat, lng]);
  useEffect(() => {
    drawnRef.current?.widen(radius);
  }, [radius]);

  useImperativeHandle(ref, () => ({
    showAt(point) {
      drawnRef.current?.place(point);
      drawnRef.current?.view.setView(point, NEAR);
    },
  }));

  // A layer of its own, or the map's buttons would lie above the bar that saves.
  return (
    <div ref={boxRef} className="isolate h-80 min-h-70 rounded-xl border border-line bg-sunk" />
  );
}
