import "leaflet/dist/leaflet.css";
import { circle, divIcon, type Map as LeafletMap, map, marker, tileLayer } from "leaflet";
import { type RefObject, useEffect, useEffectEvent, useImperativeHandle, useRef } from "react";
import { deployment } from "../backend/deployment";
import type { Point } from "./find-address";

/** Where an empty map begins. */
const START: Point = { lat: 19.076, lng: 72.8777 };
const NEAR = 16;

export type PinMapHandle = { showAt: (point: Point, zoom?: number) => void };

type Props = {
  ref: RefObject<PinMapHandle | null>;
  lat: number | null;
  lng: number | null;
  /** Metres around the pin that are marked. */
  radius: number;
  /** From 0, the world, to 19, a house. */
  zoom?: number;
  /** Its height, where that isn't 320 px. */
  className?: string;
  /** After a tap on the map or a drag of the pin. */
  onMove: (point: Point) => void;
};

type Drawn = {
  view: LeafletMap;
  place: (point: Point) => void;
  widen: (radius: number) => void;
};

/** A map with one pin in its circle; both go where somebody taps or drags the pin. */
export function PinMap(props: Props) {
  const { ref, lat, lng, radius, zoom = NEAR, className = "h-80 min-h-70", onMove } = props;
  const boxRef = useRef<HTMLDivElement>(null);
  const drawnRef = useRef<Drawn>(null);
  const report = useEffectEvent(onMove);
  const begin = useEffectEvent(() => ({
    at: lat === null || lng === null ? START : { lat, lng },
    radius,
    zoom,
  }));

  useEffect(() => {
    if (!boxRef.current) return;
    const start = begin();
    const view = map(boxRef.current).setView(start.at, start.zoom);
    view.attributionControl.setPrefix(false);
    if (deployment.map.tiles) {
      tileLayer(deployment.map.tiles, {
        maxZoom: 19,
        attribution: "© OpenStreetMap contributors",
      }).addTo(view);
    }
    const perimeter = circle(start.at, { radius: start.radius, color: "#4f46e5" }).addTo(view);
    const icon = divIcon({
      html: "📍",
      className: "text-[32px] leading-none",
      iconSize: [32, 32],
      iconAnchor: [16, 31],
    });
    const pin = marker(start.at, { draggable: true, icon, title: "Pin" }).addTo(view);
    const place = (point: Point) => {
      pin.setLatLng(point);
      perimeter.setLatLng(point);
    };
    pin.on("dragend", () => {
      perimeter.setLatLng(pin.getLatLng());
      report(pin.getLatLng().wrap());
    });
    view.on("click", ({ latlng }) => {
      place(latlng);
      report(latlng.wrap());
    });
    drawnRef.current = { view, place, widen: (metres) => perimeter.setRadius(metres) };
    const resized = new ResizeObserver(() => view.invalidateSize());
    resized.observe(boxRef.current);
    return () => {
      resized.disconnect();
      drawnRef.current = null;
      view.remove();
    };
  }, []);

  useEffect(() => {
    if (lat === null || lng === null) return;
    drawnRef.current?.place({ lat, lng });
    drawnRef.current?.view.panTo({ lat, lng });
  }, [lat, lng]);
  useEffect(() => {
    drawnRef.current?.widen(radius);
  }, [radius]);
  useEffect(() => {
    drawnRef.current?.view.setZoom(zoom);
  }, [zoom]);

  useImperativeHandle(ref, () => ({
    showAt(point, nearness = zoom) {
      drawnRef.current?.place(point);
      drawnRef.current?.view.setView(point, nearness);
    },
  }));

  // A layer of its own, or the map's buttons would lie above the bar that saves.
  return (
    <div ref={boxRef} className={`isolate rounded-xl border border-line bg-sunk ${className}`} />
  );
}
