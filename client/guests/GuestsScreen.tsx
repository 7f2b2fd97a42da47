/*
 * Puts the guest directory, the reviews and the walk-in waitlist behind one row of tabs and mounts
 * just the chosen one. The user's role decides whether reviews are offered. The chosen tab comes
 * from useAddressTab and is shared with the reception bar above the tabs, which can change it too.
 */
import { useApp, useRestaurant } from "../core/session/app-context";
import { WORKSPACE_LEAD_ROLES } from "../core/session/workspaces";
import { useAddressTab } from "../core/ui/address-tab";
import { type Tab, Tabs } from "../core/ui/Tabs";
import { GuestsWaitlistTab, ReceptionFlowBar } from "../reception";
import { GuestDirectory } from "./directory/GuestDirectory";
import { useOpenReviewCount } from "./reviews/queries";
import { ReviewsRecoveryList } from "./reviews/ReviewsRecoveryList";

type TabId = "all" | "reviews" | "waitlist";

/** Who comes here, what they said, and who waits. */
export function GuestsScreen() {
  const { hasRole } = useApp();
  const { id } = useRestaurant();
  const leads = hasRole(WORKSPACE_LEAD_ROLES);
  // Zero stands in until the count arrives, so the badge has a number from the first render.
  const { data: openReviews = 0 } = useOpenReviewCount(id, leads);
  const tabs: Tab<TabId>[] = [
    { id: "all", label: "All Guests", icon: "guests", testId: "guests-directory-tab" },
    { id: "waitlist", label: "Walk-in Waitlist", icon: "clock", testId: "guests-waitlist-tab" },
  ];
  // Index 1 puts reviews between the other two: all, reviews, waitlist. The array is built anew in
  // each render, so the splice cannot add it twice.
  if (leads) {
    tabs.splice(1, 0, {
      id: "reviews",
      label: "Reviews & Recovery",
      icon: "chat",
      testId: "guests-reviews-tab",
      badge: openReviews,
      badgeTone: "tone-danger",
    });
  }
  // The ids are taken after the splice, so reviews is among them just for leads.
  const [tab, setTab] = useAddressTab(tabs.map((offered) => offered.id));
  return (
    <div className="scroll-y h-full p-4 lg:p-6">
      <div className="mx-auto grid max-w-6xl grid-cols-1 gap-4">
        <h1 className="sr-only">Guests</h1>
        <ReceptionFlowBar
          activeSubTab={tab === "waitlist" ? "waitlist" : "all_guests"}
          onSelectGuestsTab={setTab}
        />
        <Tabs label="Guests workspace views" tabs={tabs} value={tab} onChange={setTab} />
        {tab === "all" && <GuestDirectory />}
        {tab === "reviews" && <ReviewsRecoveryList />}
        {tab === "waitlist" && (
          <div className="max-w-3xl">
            <GuestsWaitlistTab />
          </div>
        )}
      </div>
    </div>
  );
}
