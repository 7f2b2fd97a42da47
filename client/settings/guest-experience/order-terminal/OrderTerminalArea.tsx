/*
 * Brings the order terminal's settings together on one page: the main switch, the launch on this
 * device, receipt delivery, the guest experience and the guide. The switch saves by itself, while
 * the two cards edit one shared draft that waits for the bar for unsaved changes. Launching a
 * device also saves that draft, with the terminal switched on. All these ways write the same
 * order_terminal section, and afterwards the parent's onSaved is called.
 */
import { useContext, useState } from "react";
import { UnsavedChangesBar } from "../../../core/forms/UnsavedChangesBar";
import { readOrderTerminalConfig } from "../../../guest";
import type { AreaProps } from "../../areas/area";
import { AutoSaveToggle } from "../../kit/AutoSaveToggle";
import { onlyChanges } from "../../kit/changes";
import { SettingCard, UsualCardStatus } from "../../kit/SettingCard";
import { useSection } from "../../kit/section";
import { restaurantNow } from "../../kit/section-save";
import { DeviceLaunch } from "./DeviceLaunch";
import { ExperienceCard } from "./ExperienceCard";
import { fieldsOf, type TerminalFields, terminalErrors, terminalSection } from "./fields";
import { KioskGuideDialog } from "./guide/KioskGuideDialog";
import { useTerminalPrinters } from "./printers";
import { ReceiptDeliveryCard } from "./ReceiptDeliveryCard";

/**
 * Words for the change summary: printing on and SMS off reads "Order Terminal updated (Print: on,
 * SMS: off)".
 */
const onOff = (isOn: boolean) => (isOn ? "on" : "off");

export function OrderTerminalArea({ restaurant, onSaved }: AreaProps) {
  // Read anew from the restaurant on each render, so the switch shows what the restaurant holds,
  // not what the draft holds.
  const config = readOrderTerminalConfig(restaurant.settings);
  // The options fill the printer list and supply the stored printer name; network goes to the card
  // for its printer tools.
  const { network, options: printers } = useTerminalPrinters(restaurant.id);
  const [showsGuide, setShowsGuide] = useState(false);
  // Holds the draft against the stored fields. Its patch carries config.enabled along unchanged,
  // because the draft has no such field: saving the cards must not switch the terminal on or off.
  // The printers are needed in both directions, for the default choice when reading and for the
  // printer's name when saving.
  const section = useSection<TerminalFields>({
    id: "order_terminal",
    restaurant,
    stored: fieldsOf(config, printers),
    validate: terminalErrors,
    toPatch: (draft) => ({
      settings: { order_terminal: terminalSection(draft, config.enabled, printers) },
      summary: `Order Terminal updated (Print: ${onOff(draft.printReceipt)}, SMS: ${onOff(draft.smsReceipt)})`,
    }),
    saved: "Saved Self-Service Order Terminal settings",
    onSaved,
  });
  // One draft and one setter serve both cards, so an edit in either shows up in the same bar and
  // is validated together with the rest.
  const { draft, set, errors, bar } = section;

  // Starting the terminal is daily work, also where a head office has closed its settings.
  const startsBelow = useContext(UsualCardStatus) !== "live" && config.enabled;
  // Built once and placed either inside the main card or right below it, never in both. Changes
  // exist when the draft is dirty or the terminal is off. They are worked out on demand by
  // comparing the draft with enabled set to true against the base with its present state, along
  // with the restaurant as it is at that moment. For a terminal that is off with an untouched
  // draft, the two sides differ only in enabled.
  const launch = (
    <DeviceLaunch
      restaurant={restaurant}
      hasErrors={section.hasErrors}
      // A terminal that is on and has nothing left to save only takes over this device.
      changes={
        section.dirty || !config.enabled
          ? async () =>
              onlyChanges(
                { settings: { order_terminal: terminalSection(draft, true, printers) } },
                {
                  settings: {
                    order_terminal: terminalSection(section.base, config.enabled, printers),
                  },
                },
                await restaurantNow(restaurant),
              )
          : null
      }
      onSaved={() => {
        // The section takes over the saved draft before the parent is told. Without this step the
        // fields just saved would go on counting as unsaved.
        section.commit(draft);
        onSaved();
      }}
    />
  );

  return (
    <>
      <section className="tone-loyalty flex flex-wrap items-center gap-3 rounded-2xl p-4">
        <div className="min-w-0 flex-1 basis-60">
          <h2 className="font-bold">Your own self-service kiosk</h2>
          <p className="text-sm">
            Guests choose their dishes, pay and pick up by number, without a queue at the counter.
          </p>
        </div>
        <button type="button" className="btn" onClick={() => setShowsGuide(true)}>
          How it works
        </button>
      </section>
      <SettingCard
        id="order-terminal-enabled"
        icon="device"
        tone="loyalty"
        title="Enable Self-Service Order Terminal"
        on={config.enabled}
        impact={{
          what: "Lets any signed-in tablet or touchscreen PC become a terminal at which guests order and pay.",
          whenOn:
            "Staff can start the fullscreen terminal on a device. Paid orders go straight to the kitchen screen and into payments and reports.",
          whenOff: "Order Terminal Mode is disabled for this location.",
          affects: ["Guest Kiosk Screen", "Kitchen Display (KDS)", "Payments & Reports"],
          preview: { label: "See cartoon walkthrough", onClick: () => setShowsGuide(true) },
        }}
        control={
          <AutoSaveToggle
            restaurantId={restaurant.id}
            section="order_terminal"
            label="Enable Self-Service Order Terminal"
            checked={config.enabled}
            buildPatch={(enabled) => ({ order_terminal: { enabled } })}
            onSaved={onSaved}
          />
        }
      >
        {!startsBelow && launch}
      </SettingCard>
      {startsBelow && launch}
      <ReceiptDeliveryCard
        restaurant={restaurant}
        draft={draft}
        set={set}
        printers={printers}
        network={network}
      />
      <ExperienceCard restaurantId={restaurant.id} draft={draft} set={set} errors={errors} />
      <UnsavedChangesBar {...bar} />
      <KioskGuideDialog open={showsGuide} onClose={() => setShowsGuide(false)} />
    </>
  );
}
