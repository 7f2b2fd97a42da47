/*
 * Shows the dialog in which an advertising campaign is created or edited. One form object in the
 * editor holds the values of all tabs; the tab parts get it together with a function that merges
 * changes into it. Only the chosen tab is mounted, so nothing that must survive a tab change may
 * live inside a part. On submit the form is turned into a row and written; after a success the
 * parent is told to refresh before the dialog closes, while a failure leaves the dialog open with
 * its input.
 */
import { useId, useState } from "react";
import { Field, SelectField } from "../../core/forms/Field";
import { useRowForm } from "../../core/forms/row-form";
import { showToast } from "../../core/toast";
import { Modal } from "../../core/ui/Modal";
import { submits } from "../../core/ui/submits";
import { Tabs } from "../../core/ui/Tabs";
import { GeofencePicker } from "../../markets";
import { CampaignPreview } from "./CampaignPreview";
import {
  AD_AUDIENCES,
  AD_DAYPART_PRESETS,
  AD_PLACEMENT_OPTIONS,
  AD_WEEKDAYS,
  type CampaignForm,
  DAY_SHORTCUTS,
  formOf,
  rowOf,
} from "./campaign-form";
import type { Campaign } from "./queries";

/**
 * Declared as const so that the ids form a union, which types the tab state: a misspelt tab id in
 * a comparison or a setTab call fails to compile.
 */
const TABS = [
  { id: "creative", label: "🎨 Creative & Copy" },
  { id: "targeting", label: "🎯 Audience & Geo-Map" },
  { id: "schedule", label: "🗓️ Schedule & Timings" },
  { id: "preview", label: "👁️ Live Preview" },
] as const;

type Props = {
  open: boolean;
  /**
   * The campaign to edit, or null for a new one. It also decides the title, the button label and
   * the success message.
   */
  initial: Campaign | null;
  onClose: () => void;
  onSaved: () => void;
};

/**
 * While closed, the editor is not mounted, so unsaved input is dropped on closing. The key covers
 * a change of campaign while open: another id gives a new editor instead of the former campaign's
 * values.
 */
export function AdCampaignEditor({ open, initial, onClose, onSaved }: Props) {
  // Each opening begins afresh.
  return open && <Editor key={initial?.id ?? "new"} {...{ initial, onClose, onSaved }} />;
}

function Editor({ initial, onClose, onSaved }: Omit<Props, "open">) {
  // The submit button sits in the dialog's footer, outside the form element. This id, given to the
  // form and to the button's form attribute, is what connects them.
  const formId = useId();
  // Filled from the campaign once, on mounting. If the list is fetched again during editing, the
  // typed values stay.
  const [form, setForm] = useState(() => formOf(initial));
  const [tab, setTab] = useState<(typeof TABS)[number]["id"]>("creative");
  const [isSaving, setIsSaving] = useState(false);
  // Merges at the top level only, and into the newest state, so several calls before a render add
  // up. A nested value such as geofence has to be passed whole.
  const set = (change: Partial<CampaignForm>) => setForm((now) => ({ ...now, ...change }));

  // The row is worked out from the form on each render, so saveRow belongs to the values now on
  // screen. The inner lists group columns that make sense only together: both dates, both times,
  // and the place with its radius and names.
  const saveRow = useRowForm("ad_campaigns", initial, rowOf(form, initial?.status), [
    ["start_date", "end_date"],
    ["start_time", "end_time"],
    ["lat", "lng", "radius_km", "location_name", "geo_region"],
  ]);

  async function save() {
    // The browser checks required fields only while they are in the page. Title and image are on
    // the creative tab, so a submit from another tab would get past it without this test, and so
    // would a title made of spaces.
    if (!form.title.trim() || !form.image.trim()) {
      return showToast("Title and Creative Image URL are required", "err");
    }
    setIsSaving(true);
    const { error } = await saveRow();
    // Reset before the result is looked at, so that the buttons work again after a failed save
    // too.
    setIsSaving(false);
    if (error) return showToast(`Failed to save campaign: ${error.message}`, "err");
    showToast(initial ? "Campaign updated successfully" : "Campaign created successfully");
    // The parent refreshes its list first and then closes the editor, which unmounts this
    // component. Nothing that needs its state should follow.
    onSaved();
    onClose();
  }

  return (
    <Modal
      open
      onClose={onClose}
      wide
      title={initial ? `✎ Edit Campaign: ${initial.title}` : "📢 Create Advertising Campaign"}
      footer={
        <div className="flex flex-wrap items-center justify-end gap-2">
          {tab !== "preview" && (
            <button
              type="button"
              className="btn btn-ghost me-auto"
              onClick={() => setTab("preview")}
            >
              👁️ View Live Preview
            </button>
          )}
          <button type="button" className="btn" disabled={isSaving} onClick={onClose}>
            Cancel
          </button>
          <button
            type="submit"
            form={formId}
            className="btn btn-primary"
            disabled={isSaving}
            aria-busy={isSaving}
          >
            {isSaving ? "Saving…" : initial ? "Save Changes" : "Create Campaign"}
          </button>
        </div>
      }
    >
      <form id={formId} className="grid grid-cols-1 gap-4" onSubmit={submits(save)}>
        <Tabs label="Campaign" tabs={TABS} value={tab} onChange={setTab} isSmall />
        {tab === "creative" && <Creative form={form} set={set} />}
        {tab === "targeting" && <Targeting form={form} set={set} />}
        {tab === "schedule" && <Schedule form={form} set={set} />}
        {tab === "preview" && <CampaignPreview form={form} />}
      </form>
    </Modal>
  );
}

/**
 * What a tab part needs: the whole form to read from, and set for handing back only the fields
 * that changed.
 */
type PartProps = { form: CampaignForm; set: (change: Partial<CampaignForm>) => void };

/**
 * Each field is controlled by the shared form and reports one property per change. Text goes in
 * exactly as typed; the test for blank title and image happens on saving.
 */
function Creative({ form, set }: PartProps) {
  return (
    <div className="grid grid-cols-1 gap-4 sm:grid-cols-2">
      <Field
        className="sm:col-span-2"
        label="Campaign Headline / Title *"
        required
        placeholder="e.g. Commercial Pizza Ovens 20% Off"
        value={form.title}
        onChange={({ target }) => set({ title: target.value })}
      />
      <label className="label sm:col-span-2">
        Ad Description / Body Copy
        <textarea
          className="input"
          rows={3}
          placeholder="e.g. Free installation and two years of service on every oven ordered this month."
          value={form.description}
          onChange={({ target }) => set({ description: target.value })}
        />
      </label>
      <Field
        className="sm:col-span-2"
        label="Creative Image URL *"
        type="url"
        required
        placeholder="https://example.com/banner.jpg"
        hint="Recommended ratio: 16:9 or 3:1 banner."
        value={form.image}
        onChange={({ target }) => set({ image: target.value })}
      />
      <Field
        className="sm:col-span-2"
        label="Target Link / Destination URL"
        type="url"
        placeholder="https://example.com/offer"
        value={form.link}
        onChange={({ target }) => set({ link: target.value })}
      />
      <Field
        label="Call To Action (CTA Button)"
        placeholder="e.g. Order Now, Claim Deal"
        value={form.button}
        onChange={({ target }) => set({ button: target.value })}
      />
      <Field
        label="Sponsor Badge Text"
        placeholder="e.g. Sponsored, Partner Offer"
        value={form.badge}
        onChange={({ target }) => set({ badge: target.value })}
      />
    </div>
  );
}

function Targeting({ form, set }: PartProps) {
  // The geofence is one nested object, and the picker hands back a complete one that replaces it.
  // The switch is a separate form field, so turning the fence off and on again keeps the chosen
  // place and radius in the form.
  const { lat, lng, radiusKm, locationName } = form.geofence;
  return (
    <div className="grid grid-cols-1 gap-4">
      <div className="grid gap-1">
        <Choice
          label="Ad Placement Zone"
          options={AD_PLACEMENT_OPTIONS}
          value={form.placement}
          onChange={(placement) => set({ placement })}
        />
        <p className="text-muted text-sm">
          All placements are non-intrusive and never interrupt order taking or kitchen tickets.
        </p>
      </div>
      <Choice
        label="Target Customer Audience"
        options={AD_AUDIENCES}
        value={form.audience}
        onChange={(audience) => set({ audience })}
      />
      <GeofencePicker
        enabled={form.isGeofenced}
        onToggleEnabled={(isGeofenced) => set({ isGeofenced })}
        {...{ lat, lng, radiusKm, locationName }}
        onChange={(geofence) => set({ geofence })}
      />
    </div>
  );
}

/**
 * Presets and shortcuts are not remembered as such: they only fill in the times or days, which can
 * then be adjusted by hand. A timing preset sets start and end in one change, and a day shortcut
 * replaces the whole selection instead of adding to it.
 */
function Schedule({ form, set }: PartProps) {
  return (
    <div className="grid grid-cols-1 gap-4">
      <div className="grid grid-cols-2 gap-4">
        <Field
          label="Campaign Start Date"
          type="date"
          required
          value={form.startDate}
          onChange={({ target }) => set({ startDate: target.value })}
        />
        <Field
          label="Campaign End Date"
          type="date"
          required
          value={form.endDate}
          onChange={({ target }) => set({ endDate: target.value })}
        />
      </div>
      <section className="grid gap-3 rounded-xl border border-line p-4">
        <div>
          <h4 className="font-bold">⏰ Time-of-Day Dayparting</h4>
          <p className="text-muted text-sm">
            Restrict ad delivery to specific operating hours (e.g. lunch or dinner rush).
          </p>
        </div>
        <div className="flex flex-wrap items-center gap-2">
          <span className="text-muted text-sm">Timing presets:</span>
          {AD_DAYPART_PRESETS.map(({ label, start, end }) => (
            <button
              key={label}
              type="button"
              className="btn btn-sm"
              onClick={() => set({ startTime: start, endTime: end })}
            >
              {label}
            </button>
          ))}
        </div>
        <div className="grid grid-cols-2 gap-4">
          <Field
            label="Daily Start Time"
            type="time"
            required
            value={form.startTime}
            onChange={({ target }) => set({ startTime: target.value })}
          />
          <Field
            label="Daily End Time"
            type="time"
            required
            value={form.endTime}
            onChange={({ target }) => set({ endTime: target.value })}
          />
        </div>
      </section>
      <section className="grid gap-3 rounded-xl border border-line p-4">
        <div className="flex flex-wrap items-center gap-2">
          <h4 className="me-auto font-bold">📅 Active Days of the Week</h4>
          {DAY_SHORTCUTS.map(({ label, days }) => (
            <button key={label} type="button" className="btn btn-sm" onClick={() => set({ days })}>
              {label}
            </button>
          ))}
        </div>
        <div className="flex flex-wrap gap-2">
          {AD_WEEKDAYS.map(({ day, label }) => {
            // Pressing a chosen day filters it out; pressing another appends it to a copy and
            // sorts that, so the list does not depend on the order of clicks. If 1 and 5 are
            // chosen, adding 3 gives 1, 5, 3 and then 1, 3, 5. The sort compares as text, which
            // suits single digits but would put 10 before 2.
            const isChosen = form.days.includes(day);
            return (
              <button
                key={day}
                type="button"
                aria-pressed={isChosen}
                className={`btn btn-sm ${isChosen ? "btn-primary" : ""}`}
                onClick={() =>
                  set({
                    days: isChosen
                      ? form.days.filter((other) => other !== day)
                      : [...form.days, day].sort(),
                  })
                }
              >
                {label}
              </button>
            );
          })}
        </div>
      </section>
    </div>
  );
}

/**
 * Options are a record from value to label, so the type demands a label for each value of the
 * union, and a value added to the union without one fails to compile.
 */
type ChoiceProps<Value extends string> = {
  label: string;
  options: Record<Value, string>;
  value: Value;
  onChange: (value: Value) => void;
};

/**
 * A select reports a plain string. The cast back to Value holds because the options are made from
 * the keys of the same record, whose order is also the order in the list.
 */
const Choice = <Value extends string>(props: ChoiceProps<Value>) => (
  <SelectField
    label={props.label}
    value={props.value}
    onChange={({ target }) => props.onChange(target.value as Value)}
    options={Object.entries(props.options) as [Value, string][]}
  />
);
