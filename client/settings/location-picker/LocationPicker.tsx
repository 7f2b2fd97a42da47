/*
 * Lets someone set where a restaurant lies and how wide its clock-in circle is, by address search,
 * device position, map, typed coordinates or radius controls. The component is controlled: it
 * holds no copy of the location, only two flags for requests under way. Nearly all input ends in
 * report, which lays a partial change over the latest props and passes the whole location to
 * onChange; the parent must hand the result back as props for it to show. Slow answers from the
 * device or the address lookup take the same way, so they don't undo edits made in the meantime.
 */
import { useRef, useState } from "react";
import { Link } from "react-router";
import { deployment, phonesHaveHttps } from "../../core/backend/deployment";
import { httpsOnly, isWithoutHttps } from "../../core/device/https-only";
import { Field } from "../../core/forms/Field";
import { AddressSearch } from "../../core/places/AddressSearch";
import { addressAt, type Point } from "../../core/places/find-address";
import { PinMap, type PinMapHandle } from "../../core/places/PinMap";
import { Icon } from "../../core/ui/Icon";

/**
 * The whole value that onChange receives, even when one field changed. lat and lng are separately
 * nullable because each has its own input; the place counts as pinned only when both are set.
 */
export type PickedLocation = {
  address: string;
  lat: number | null;
  lng: number | null;
  geofenceRadius: number;
  requireShift: boolean;
  enforceGeofence: boolean;
  shiftBufferMinutes: number;
};

/**
 * The location fields are passed as separate props and gathered again by the rest parameter in
 * LocationPicker.
 */
type Props = PickedLocation & {
  showShiftPolicies?: boolean;
  /** Gets the whole location; whoever shows the picker keeps it. */
  onChange: (location: PickedLocation) => void;
};

/**
 * Metres used wherever the given radius is 0, both on screen and in what is reported.
 */
const DEFAULT_RADIUS = 100;
/**
 * Each value is a multiple of 25 between 25 and 1000, so the slider can stand exactly on it and
 * the matching button lights up. The buttons show only the first word of the description, such as
 * "50m (Boutique)"; the full text is the tooltip.
 */
const GEOFENCE_RADIUS_PRESETS = [
  { label: "50m", metres: 50, description: "Boutique / Cafe" },
  { label: "100m", metres: 100, description: "Standard Restaurant (Default)" },
  { label: "150m", metres: 150, description: "Large Dining Room" },
  { label: "250m", metres: 250, description: "Large Venue / Mall" },
  { label: "500m", metres: 500, description: "Resort / Campus" },
];

/**
 * Six decimals are about 11 cm of latitude, and they match the step of the number inputs. toFixed
 * gives a string, hence the Number around it: 19.07600049 becomes "19.076000" and then 19.076.
 */
const rounded = ({ lat, lng }: Point): Point => ({
  lat: Number(lat.toFixed(6)),
  lng: Number(lng.toFixed(6)),
});
/**
 * An emptied input has to become null. Number("") is 0, which would pin the restaurant on the
 * equator or the prime meridian.
 */
const toCoordinate = (text: string) => (text === "" ? null : Number(text));

/**
 * With showShiftPolicies false the policy controls are left out, but their values still travel
 * through given and are part of each report.
 */
export function LocationPicker({ showShiftPolicies = true, onChange, ...given }: Props) {
  const { address, lat, lng } = given;
  // Used for display and for the map. given keeps the raw value, which is why report applies the
  // same default once more.
  const radius = given.geofenceRadius || DEFAULT_RADIUS;
  // One missing coordinate is enough for no pin. The test is against null, not for truthiness,
  // since 0 is a valid latitude and longitude.
  const pin = lat === null || lng === null ? null : { lat, lng };
  const mapRef = useRef<PinMapHandle>(null);
  // Each flag locks only its own button, so the same request can't be started twice while the rest
  // of the form stays usable.
  const [isLocating, setIsLocating] = useState(false);
  const [isAskingAddress, setIsAskingAddress] = useState(false);

  // What was asked for may arrive after other fields have changed.
  const current = useRef(given);
  // Renewed on each render, so a callback created several renders ago still reads the latest props
  // through the ref, where its own given would be out of date.
  current.current = given;
  // The order of the spreads matters: latest props, then the default radius, then the change,
  // which wins. With a stored radius of 0, a change of the address alone reports 100 metres, while
  // a change to 250 reports 250.
  function report(change: Partial<PickedLocation>) {
    const now = current.current;
    onChange({ ...now, geofenceRadius: now.geofenceRadius || DEFAULT_RADIUS, ...change });
  }

  // Asks the device for its position and pins it. The outcome arrives in one of two callbacks, and
  // each has to clear isLocating or the button would stay disabled.
  function locateDevice() {
    const { geolocation } = httpsOnly();
    // Two causes need two messages: a page opened without https can be helped by typing or
    // tapping, while the other text blames the browser.
    if (!geolocation) {
      window.alert(
        isWithoutHttps()
          ? "Browsers tell where a device is only over https, and this address has none. Type the restaurant's address above, or tap its place on the map."
          : "Geolocation is not supported by your browser",
      );
      return;
    }
    // Set only after the check above, because the early return has no callback that would clear
    // it.
    setIsLocating(true);
    geolocation.getCurrentPosition(
      ({ coords }) => {
        setIsLocating(false);
        // Rounded once here, so the map, the text below and the reported coordinates all use the
        // same numbers.
        const point = rounded({ lat: coords.latitude, lng: coords.longitude });
        // The map is moved directly as well as through the props that follow from report.
        mapRef.current?.showAt(point);
        // toFixed again, because rounded gives numbers and those drop trailing zeros: 19.076 is
        // written as 19.076000.
        const pinned = `Pinned at ${point.lat.toFixed(6)}, ${point.lng.toFixed(6)}`;
        // An address already there is kept, and only an empty one is filled with the pinned text.
        // It is read from the ref since up to ten seconds may have passed, in which someone may
        // have typed one.
        report({ ...point, address: current.current.address || pinned });
      },
      ({ message }) => {
        // Reached when permission is refused, no position can be found, or the 10,000 ms run out.
        // Nothing is reported, so the location stays as it was.
        setIsLocating(false);
        window.alert(`Could not acquire location: ${message}`);
      },
      { enableHighAccuracy: true, timeout: 10_000 },
    );
  }

  // Replaces the address with the one found for the pin and leaves the coordinates alone. Unlike
  // locateDevice it overwrites existing text, because the user asked for exactly that.
  async function takePinAddress(point: Point) {
    setIsAskingAddress(true);
    const found = await addressAt(point);
    setIsAskingAddress(false);
    // Without a result the present address stays; it is not emptied.
    if (found) report({ address: found });
  }

  // The https warning shows only while the geofence is enforced. It is told whether the policy
  // switches are on this page, so that it can point to them or link elsewhere.
  return (
    <div className="grid gap-5">
      <LockNotice isPinned={pin !== null} radius={radius} />
      {!phonesHaveHttps && given.enforceGeofence && <WithoutHttps hasRules={showShiftPolicies} />}
      <AddressSearch
        onPick={(found) => {
          // A search hit sets coordinates and address in one report, so the parent never sees the
          // new place with the old address. Its display name replaces whatever was typed before.
          const point = rounded(found);
          mapRef.current?.showAt(point);
          report({ ...point, address: found.displayName });
        }}
      />
      <div className="grid gap-2">
        <div className="flex flex-wrap items-center gap-2">
          <div className="min-w-0 flex-1 basis-64">
            <h4 className="font-semibold">🗺️ Pin Location on Map & Geofence Perimeter</h4>
            <p className="text-muted text-sm">(Click anywhere or drag the 📍 pin to adjust)</p>
          </div>
          <button
            type="button"
            className="btn btn-sm"
            title="Locate my device via GPS"
            disabled={isLocating}
            onClick={locateDevice}
          >
            {isLocating ? "📡 Locating…" : "📍 My Location"}
          </button>
          <button
            type="button"
            className="btn btn-sm"
            title="Fetch formatted address for current pin"
            disabled={!pin || isAskingAddress}
            onClick={() => pin && takePinAddress(pin)}
          >
            {isAskingAddress ? "🔄 Reverse Geocoding…" : "📝 Use Pin Address"}
          </button>
        </div>
        <PinMap
          ref={mapRef}
          lat={lat}
          lng={lng}
          radius={radius}
          onMove={(point) => report(rounded(point))}
        />
        <p className="flex flex-wrap justify-between gap-x-4 text-muted text-sm">
          <span>
            Restaurant Pin:{" "}
            <strong>
              {pin ? `${pin.lat.toFixed(5)}, ${pin.lng.toFixed(5)}` : "Not pinned yet"}
            </strong>
          </span>
          <span>
            Boundary Radius: <strong>{radius} meters</strong>
          </span>
        </p>
      </div>
      <div className="grid gap-4 sm:grid-cols-2">
        <div className="grid gap-1 sm:col-span-2">
          <label className="label">
            📍 Full Address (Saved with Restaurant profile)
            <textarea
              className="input"
              rows={2}
              placeholder="e.g. 12 Hill Road, Bandra West, Mumbai 400050"
              value={address}
              onChange={(event) => report({ address: event.target.value })}
            />
          </label>
          <p className="text-muted text-sm">
            If your address is not found in the search lookup, you can place the pin on the map and
            write or refine your exact address here.
          </p>
        </div>
        <Field
          type="number"
          step={0.000001}
          label="Latitude (°N)"
          placeholder="e.g. 19.076000"
          value={lat ?? ""}
          onChange={(event) => report({ lat: toCoordinate(event.target.value) })}
        />
        <Field
          type="number"
          step={0.000001}
          label="Longitude (°E)"
          placeholder="e.g. 72.877700"
          value={lng ?? ""}
          onChange={(event) => report({ lng: toCoordinate(event.target.value) })}
        />
      </div>
      <RadiusChoice radius={radius} onChange={(geofenceRadius) => report({ geofenceRadius })} />
      {showShiftPolicies && <ShiftPolicies {...given} radius={radius} onChange={report} />}
    </div>
  );
}

/**
 * isPinned covers the coordinates alone. The radius shown is the one with the default applied, so
 * it never reads 0m.
 */
function LockNotice({ isPinned, radius }: { isPinned: boolean; radius: number }) {
  return (
    <div className="grid gap-2 rounded-xl bg-sunk p-3 text-sm">
      <p className="font-semibold">
        ℹ️ In order to use the clock in and out functions the exact location of the restaurant has to
        be placed on the map.
      </p>
      <p>
        Staff can only clock in automatically within {radius}m or record GPS-verified shifts once
        the restaurant coordinates are pinned.
      </p>
      {isPinned ? (
        <p className="flex flex-wrap items-center gap-2 font-semibold text-success">
          ✓ Clock in and out though gps is enables
          <span className="chip tone-success">{radius}m radius</span>
        </p>
      ) : (
        <p className="font-semibold text-danger">
          🔒 Clock in and out is locked. In order to use the clock in and out functions the exact
          location of the restaurant has to be placed on the map.
        </p>
      )}
    </div>
  );
}

/** Whoever pins the place would learn from his staff that nobody can clock in. */
function WithoutHttps({ hasRules }: { hasRules: boolean }) {
  // The second way out depends on hasRules: plain text when the switch is further down the same
  // page, a link to the clock-in rules when it isn't.
  return (
    <div className="tone-warning grid gap-2 rounded-xl p-3 text-sm">
      <p className="font-semibold">⚠️ Nobody can clock in on a phone yet</p>
      <p>{`Phones tell where they are only over https, and ${deployment.publicAppUrl} has none. So:`}</p>
      <ul className="grid list-disc gap-1 ps-5">
        <li>
          <Link className="font-semibold underline" to="/team?tab=staff">
            Clock people in yourself, with “Manager clock-in override” in the Staff Directory
          </Link>
        </li>
        <li>
          {hasRules ? (
            "Or switch “Enforce Geofence Boundary on Clock In & Out” off, below"
          ) : (
            <Link className="font-semibold underline" to="/settings/staff-access/clock-in">
              Or switch the geofence off in the clock-in location rules
            </Link>
          )}
        </li>
        <li>Or give this server an address with https; its README says how</li>
      </ul>
    </div>
  );
}

/**
 * Slider and preset buttons are two views of the same radius and both call onChange with metres. A
 * radius that matches no preset, such as 75, leaves all buttons unlit.
 */
function RadiusChoice(props: { radius: number; onChange: (metres: number) => void }) {
  const { radius, onChange } = props;
  // Area of the circle in square metres, divided by 10,000 for hectares. A radius of 100 gives
  // 31,415.9 m², shown as 3.14; doubling the radius makes it four times as large.
  const hectares = (Math.PI * radius ** 2) / 10_000;
  return (
    <div className="grid gap-3">
      <label className="label">
        <span className="flex flex-wrap justify-between gap-x-4">
          📏 Geofence Radius Perimeter
          <output>
            {radius} meters ({hectares.toFixed(2)} hectares)
          </output>
        </span>
        <input
          type="range"
          className="min-h-11 w-full accent-brand-600"
          min={25}
          max={1000}
          step={25}
          value={radius}
          onChange={(event) => onChange(Number(event.target.value))}
        />
      </label>
      <div className="flex flex-wrap gap-2">
        {GEOFENCE_RADIUS_PRESETS.map(({ label, metres, description }) => (
          <button
            key={metres}
            type="button"
            className={`btn btn-sm ${metres === radius ? "btn-primary" : ""}`}
            aria-pressed={metres === radius}
            title={description}
            onClick={() => onChange(metres)}
          >
            {label} ({description.split(" ")[0]})
          </button>
        ))}
      </div>
    </div>
  );
}

/**
 * radius is the value with the default applied. The geofenceRadius that comes along from
 * PickedLocation may still be 0 and isn't used for display. onChange takes just the changed
 * fields, unlike the one of the picker.
 */
type PoliciesProps = PickedLocation & {
  radius: number;
  onChange: (change: Partial<PickedLocation>) => void;
};

/**
 * Each control sends only its own field, and report fills in the rest. The grace period is cut to
 * a whole number of at least 0: "12.7" gives 12, "-5" gives 0, and an emptied input parses to NaN,
 * which also becomes 0.
 */
function ShiftPolicies(props: PoliciesProps) {
  const { requireShift, enforceGeofence, shiftBufferMinutes, radius, onChange } = props;
  return (
    <section className="grid gap-4 rounded-xl border border-line p-3">
      <h4 className="flex items-center gap-2 font-semibold">
        <Icon name="shield" size={18} /> Mobile & GPS Clock-In Policy Enforcement
      </h4>
      <PolicyBox
        title="Require Scheduled Shift for Clock-In (Reject Private Visits)"
        note="When enabled, employees who visit the restaurant outside their scheduled shifts will not be allowed to clock in. Prevents accidental clock-ins during private leisure visits."
        checked={requireShift}
        onChange={(requires) => onChange({ requireShift: requires })}
      />
      <PolicyBox
        title="Enforce Geofence Boundary on Clock In & Out"
        note={`Clock-in works only inside the ${radius}m perimeter circle. Who leaves it is clocked out automatically while their page is open.`}
        checked={enforceGeofence}
        onChange={(enforces) => onChange({ enforceGeofence: enforces })}
      />
      <Field
        type="number"
        min={0}
        max={180}
        className="max-w-80"
        label="Early Clock-In Grace Period (Minutes)"
        hint={`Allows employees to clock in up to ${shiftBufferMinutes} minutes prior to their shift start time (e.g. for apron prep & briefing).`}
        value={shiftBufferMinutes}
        onChange={(event) =>
          onChange({
            shiftBufferMinutes: Math.max(0, Number.parseInt(event.target.value, 10) || 0),
          })
        }
      />
    </section>
  );
}

/**
 * onChange gets the new state of the box, not the event, so the caller can put it straight into a
 * change.
 */
type PolicyBoxProps = {
  title: string;
  note: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
};

/**
 * The label wraps box and texts, so a tap on the title or the note toggles it too. The tick
 * follows the checked prop and holds no state of its own.
 */
function PolicyBox({ title, note, checked, onChange }: PolicyBoxProps) {
  return (
    <label className="flex items-start gap-3">
      <input
        type="checkbox"
        className="checkbox checkbox-primary mt-0.5"
        checked={checked}
        onChange={(event) => onChange(event.target.checked)}
      />
      <span className="min-w-0 flex-1">
        <span className="block font-semibold">{title}</span>
        <span className="block text-muted text-sm">{note}</span>
      </span>
    </label>
  );
}
