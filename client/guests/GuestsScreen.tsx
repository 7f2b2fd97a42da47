import { useAddressTab } from "../core/ui/address-tab";
import { Tabs } from "../core/ui/Tabs";
import { GuestsWaitlistTab, ReceptionFlowBar } from "../reception";
import { GuestDirectory } from "./directory/GuestDirectory";

const TABS = [
  { id: "all", label: "All Guests", icon: "guests", testId: "guests-directory-tab" },
  { id: "waitlist", label: "Walk-in Waitlist", icon: "clock", testId: "guests-waitlist-tab" },
] as const;
const TAB_IDS = TABS.map(({ id }) => id);

/** Who comes here, and who waits. */
export function GuestsScreen() {
  const [tab, setTab] = useAddressTab(TAB_IDS);
  return (
    <div className="scroll-y h-full p-4 lg:p-6">
      <div className="mx-auto grid max-w-6xl grid-cols-1 gap-4">
        <ReceptionFlowBar
          activeSubTab={tab === "waitlist" ? "waitlist" : "all_guests"}
          onSelectGuestsTab={setTab}
        />
        <Tabs label="Guests workspace views" tabs={TABS} value={tab} onChange={setTab} />
        {tab === "waitlist" ? (
          <div className="max-w-3xl">
            <GuestsWaitlistTab />
          </div>
        ) : (
          <GuestDirectory />
        )}
      </div>
    </div>
  );
}
