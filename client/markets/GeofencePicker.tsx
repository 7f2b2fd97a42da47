/*
 * Lets someone set a circle by pin, city preset, name or slider, and reports each change upwards
 * as a whole geofence. The centre is read from the props at every render, so the parent must hand
 * back the lat and lng it was given or the pin won't keep its place. Radius and name are only
 * started from the props and then live in local state, next to the map's zoom.
 */
import { useId, useRef, useState } from "react";
import { Field } from "../core/forms/Field";
import { PinMap, type PinMapHandle } from "../core/places/PinMap";
import { GEOFENCE_CITY_PRESETS, type Geofence, roundDegrees, zoomFor } from "./geofence";

type Props = {
  enabled: boolean;
  onToggleEnabled: (enabled: boolean) => void;
  lat?: number;
  lng?: number;
  radiusKm?: number;
  locationName?: string;
  /** What the circle is for, where it isn't an ad's. */
  purpose?: string;
  /**
   * Gets all four values each time, not just the changed one, so the parent can store the result
   * as it is.
   */
  onChange: (geofence: Geofence) => void;
};

/**
 * Miles in a kilometre, for the label only: 25 km gives 15.53, shown as 16. What is reported stays
 * in kilometres.
 */
const MILES = 0.621371;

/** Draws a circle around a place on a map. Who shows it holds the values. */
export function GeofencePicker(props: Props) {
  // The default centre goes with the default name below. Defaults are only shown: nothing reaches
  // onChange until the user changes something.
  const { enabled, onToggleEnabled, lat = 19.076, lng = 72.8777, onChange } = props;
  // Ties the slider to its datalist; an id made per instance keeps two pickers on one page apart.
  const marks = useId();
  const map = useRef<PinMapHandle>(null);
  // Read from the props on first mount only. To show another saved circle, the parent has to
  // remount the picker, for example with a new key.
  const [radiusKm, setRadius] = useState(props.radiusKm ?? 25);
  const [locationName, setName] = useState(props.locationName ?? "Mumbai Central");
  // A city comes with a zoom of its own, until the slider is moved.
  const [zoom, setZoom] = useState(zoomFor(radiusKm));
  // The values of this render. Handlers spread it and write the changed value over it, because a
  // state setter doesn't change the constants they already hold.
  const geofence = { lat, lng, radiusKm, locationName };

  function widen(radius: number) {
    setRadius(radius);
    setZoom(zoomFor(radius));
    onChange({ ...geofence, radiusKm: radius });
  }
  // A preset replaces centre, radius, name and zoom together, so nothing of the former place is
  // left in what is reported.
  function goTo(city: (typeof GEOFENCE_CITY_PRESETS)[number]) {
    // A wide city is shown from further away: a radius of 40 gets zoom 9, while 30 or less gets
    // 11.
    const nearness = city.radius > 30 ? 9 : 11;
    setRadius(city.radius);
    setName(city.name);
    setZoom(nearness);
    // Moves the map at once through its handle, with the nearness passed along because the new
    // zoom state reaches PinMap only with the next render.
    map.current?.showAt(city, nearness);
    onChange({ lat: city.lat, lng: city.lng, radiusKm: city.radius, locationName: city.name });
  }

  // Folding unmounts the map and fields, but radius and name are kept in this component and come
  // back with them. PinMap takes the radius times 1000, so 25 km becomes 25000. The slider's marks
  // are placed by their share of the range from 2 to 100: 25 km sits at 23 / 98, about 23.5%, and
  // is pulled back by the same share of its own width, which keeps the outer labels within the
  // track.
  return (
    <section className="grid grid-cols-1 gap-3 rounded-xl border border-line p-4">
      <div className="flex flex-wrap items-center gap-3">
        <div className="min-w-0 flex-1 basis-60">
          <h4 className="font-bold">🗺️ Regional Geo-Fencing</h4>
          <p className="text-muted text-sm">
            {props.purpose ??
              "Show ads only to guests & restaurants within a specific geographic radius."}
          </p>
        </div>
        <button
          type="button"
          className={`btn ${enabled ? "btn-primary" : "btn-secondary"}`}
          aria-pressed={enabled}
          onClick={() => onToggleEnabled(!enabled)}
        >
          {/* Without a circle an ad runs everywhere; other circles hold while their map is folded. */}
          {props.purpose ? "Show map" : enabled ? "✓ Geofenced" : "Global (All Regions)"}
        </button>
      </div>
      {enabled && (
        <>
          <div className="flex flex-wrap items-center gap-2">
            <span className="text-muted text-sm">City presets:</span>
            {GEOFENCE_CITY_PRESETS.map((city) => (
              <button
                key={city.name}
                type="button"
                translate="no"
                className="btn btn-sm"
                onClick={() => goTo(city)}
              >
                {city.name.split(",")[0]}
              </button>
            ))}
          </div>
          <div className="relative">
            <PinMap
              ref={map}
              lat={lat}
              lng={lng}
              radius={radiusKm * 1000}
              zoom={zoom}
              className="h-64 w-full"
              onMove={(point) =>
                onChange({
                  ...geofence,
                  lat: roundDegrees(point.lat),
                  lng: roundDegrees(point.lng),
                })
              }
            />
            <span className="chip pointer-events-none absolute end-2 top-2">
              Drag pin 📍 or tap map
            </span>
          </div>
          <Field
            label="Location Name"
            placeholder="e.g. Central London, Mumbai Metro"
            value={locationName}
            onChange={({ target }) => {
              setName(target.value);
              // Takes the name from the event, since geofence still holds the text from before
              // this keystroke.
              onChange({ ...geofence, locationName: target.value });
            }}
          />
          <label className="label">
            <span>
              Target Radius:{" "}
              <b>
                {radiusKm} km (~{Math.round(radiusKm * MILES)} miles)
              </b>
            </span>
            <input
              type="range"
              className="w-full accent-brand-600"
              min={2}
              max={100}
              step={1}
              list={marks}
              value={radiusKm}
              onChange={({ target }) => widen(Number(target.value))}
            />
          </label>
          <datalist id={marks} className="relative block h-5 text-muted text-sm">
            {[2, 25, 50, 100].map((km) => (
              <option
                key={km}
                value={km}
                className="absolute p-0"
                style={{
                  left: `${((km - 2) / 98) * 100}%`,
                  translate: `${((km - 2) / 98) * -100}%`,
                }}
              >
                {km} km
              </option>
            ))}
          </datalist>
          <p className="text-muted text-sm">
            🎯 Coverage: Target center {lat.toFixed(4)}, {lng.toFixed(4)} with a {radiusKm} km
            circle.
            {!props.purpose && " Only devices within this zone will receive this ad campaign."}
          </p>
        </>
      )}
    </section>
  );
}
