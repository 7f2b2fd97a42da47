/*
 * Shows the equipment market: handovers, search and filters, the listings, and the dialogs for
 * opening or posting one. The filter first fetches counts per category, and these decide whether
 * to show an empty state, one list, or a section per category; each list then loads its own
 * listings. Changes by a seller go to the database and end in `refresh`, which marks the cached
 * listings as stale. Pressing a listing opens the auction dialog or the contact dialog, depending
 * on its kind.
 */
import { useQueryClient } from "@tanstack/react-query";
import { useState } from "react";
import { Link } from "react-router";
import { changeRow, deleteRow } from "../../core/backend/write";
import { useApp } from "../../core/session/app-context";
import { describeRpcError, runWithToast } from "../../core/toast";
import { CollapsibleSection } from "../../core/ui/CollapsibleSection";
import { useCollapsibleGroups } from "../../core/ui/collapsible-groups";
import { EmptyState } from "../../core/ui/EmptyState";
import { ListTools } from "../../core/ui/ListTools";
import { useRowExpansion } from "../../core/ui/row-expansion";
import { useConfirm } from "../../core/ui/use-confirm";
import { useSettled } from "../../core/ui/use-settled";
import { useViewMode } from "../../core/ui/view-mode";
import { LoadedList } from "../LoadedList";
import { ContactSellerDialog } from "./ContactSellerDialog";
import { Handovers } from "./Handovers";
import { ListingDetailDialog } from "./ListingDetailDialog";
import { ListingCard, ListingRow } from "./ListingEntry";
import { ListingFilters } from "./ListingFilters";
import { ALL_LISTINGS, isAuction, isWonBy, type Listing, titledCategories } from "./listing";
import { PostListingForm } from "./PostListingForm";
import { listingsOnSale, useListingCounts, useOpenedListing } from "./queries";

export function EquipmentListingsBoard() {
  const { session, profile, restaurant } = useApp();
  // Undefined for a signed-out visitor, who can still browse: no listing counts as their own, and
  // the post button becomes a link to the login page.
  const userId = session?.user.id;
  const cache = useQueryClient();
  const [viewMode, setViewMode] = useViewMode("equipment-market");
  const [filter, setFilter] = useState(ALL_LISTINGS);
  const [chosen, choose] = useState<Listing | null>(null);
  const [isPosting, setIsPosting] = useState(false);
  const rows = useRowExpansion();
  const { confirm, dialog } = useConfirm();
  // The search box shows `filter.search` as typed, while the queries use this trimmed copy, passed
  // through `useSettled`. Feeding `filter` to the queries directly would tie them to each
  // keystroke.
  const choice = { ...filter, search: useSettled(filter.search.trim()) };
  const query = useListingCounts(choice);
  const groups = titledCategories(query.data ?? []);
  // Categories with 3 and 2 listings make 5. The sum tells an empty market from a filled one, and
  // it is also the length given to the single list when there are no sections.
  const count = groups.reduce((sum, group) => sum + group.count, 0);
  // Sections are folded by category id, not by their label, so `isOpen` and `toggle` below have to
  // be given the same ids.
  const sections = useCollapsibleGroups(groups.map(({ id }) => id));
  // Sections make sense for rows across all categories. Cards, or one chosen category, go into a
  // single list instead.
  const isGrouped = viewMode === "list" && filter.category === "all";
  // The dialogs draw `opened`, not `chosen`, so they follow what this hook returns for the pressed
  // listing. Closing sets `chosen` back to null.
  const opened = useOpenedListing(chosen);
  // Query keys match by prefix in TanStack Query, so this one reaches each cached query whose key
  // starts with "marketplace_listings", whatever filter follows.
  const refresh = () => cache.invalidateQueries({ queryKey: ["marketplace_listings"] });

  // The change is passed as a function, so that `runWithToast` starts it and reports on it. The
  // listings are refreshed just when it succeeded; there is no question first, unlike in `remove`.
  async function markSold(listing: Listing) {
    const change = () => changeRow("marketplace_listings", listing.id, { status: "sold" });
    if ((await runWithToast(change, "Listing marked as sold")).ok) refresh();
  }
  // Asks before deleting, and a declined question leaves without a request or a toast.
  async function remove(listing: Listing) {
    if (!(await confirm("Delete this listing?", "Delete"))) return;
    const change = () => deleteRow("marketplace_listings", listing.id);
    if ((await runWithToast(change, "Listing removed")).ok) refresh();
  }

  // Builds the props that cards and rows have in common, so both views offer the same actions. The
  // row adds its own open state on top.
  const entry = (listing: Listing) => ({
    listing,
    isOwn: listing.seller_id === userId,
    isWon: isWonBy(listing, userId),
    onOpen: () => choose(listing),
    onSold: () => markSold(listing),
    onDelete: () => remove(listing),
  });
  // Draws the listings of one category, or of all when given "all". The `count` parameter hides
  // the outer total on purpose: a section passes its group's count, the ungrouped list the total.
  const list = (category: string, count: number) => {
    // The order of the spreads matters: `category` replaces the one in `choice`, which is "all"
    // while sections are shown. Without that, each section would ask for the whole market.
    const listings = { ...listingsOnSale({ ...choice, category }), count };
    // The different keys make React build a new `LoadedList` when the view changes, instead of
    // reusing one that was set up for another item height.
    return viewMode === "cards" ? (
      <LoadedList
        key="cards"
        {...listings}
        className="grid gap-4 sm:grid-cols-2 xl:grid-cols-3"
        itemHeight={150}
      >
        {(listing) => <ListingCard key={listing.id} {...entry(listing)} />}
      </LoadedList>
    ) : (
      <LoadedList key="rows" {...listings} className="kv-list" itemHeight={96}>
        {(listing) => (
          <ListingRow
            key={listing.id}
            {...entry(listing)}
            isOpen={rows.isExpanded(listing.id)}
            onToggle={() => rows.toggleRow(listing.id)}
          />
        )}
      </LoadedList>
    );
  };

  // The states are tested in order: loading, failed, empty, grouped, single list. An error
  // replaces the listings only when there is no data at all, so a failed refresh leaves the
  // earlier ones on screen. Someone without a restaurant can post too, with a null id, their own
  // name and INR.
  return (
    <section aria-label="Equipment & Auctions" className="grid grid-cols-1 gap-4">
      <Handovers isSignedIn={session !== null} />
      <ListTools
        label="Search equipment"
        placeholder="Search ovens, mixers, stainless tables, POS terminals, espresso machines…"
        search={filter.search}
        onSearch={(search) => setFilter({ ...filter, search })}
        view={{
          mode: viewMode,
          onChange: setViewMode,
          key: "equipment-market",
          label: "Equipment",
        }}
      >
        {session ? (
          <button type="button" className="btn btn-primary" onClick={() => setIsPosting(true)}>
            <span className="sm:hidden">＋ Post</span>
            <span className="max-sm:hidden">＋ Post Item or Auction</span>
          </button>
        ) : (
          <Link className="btn btn-primary" to="/login">
            Sign in to post
          </Link>
        )}
      </ListTools>
      <ListingFilters
        filter={filter}
        onChange={setFilter}
        sections={isGrouped && groups.length > 0 ? sections : undefined}
      />
      {query.isPending ? (
        <p role="status" className="py-8 text-center text-muted">
          Loading equipment listings…
        </p>
      ) : query.error && !query.data ? (
        <p role="alert" className="tone-danger rounded-xl p-4">
          Could not load listings: {describeRpcError(query.error)}
        </p>
      ) : count === 0 ? (
        <EmptyState
          icon="🍳"
          title="No equipment or auctions found"
          hint="Try clearing search terms or be the first to post surplus commercial kitchen machinery."
        />
      ) : isGrouped ? (
        groups.map((group) => (
          <CollapsibleSection
            key={group.id}
            title={group.label}
            count={group.count}
            open={sections.isOpen(group.id)}
            onToggle={() => sections.toggle(group.id)}
          >
            {list(group.id, group.count)}
          </CollapsibleSection>
        ))
      ) : (
        <div className="grid grid-cols-1 gap-4">{list(filter.category, count)}</div>
      )}

      {opened &&
        (isAuction(opened) ? (
          <ListingDetailDialog open listing={opened} onClose={() => choose(null)} />
        ) : (
          <ContactSellerDialog listing={opened} onClose={() => choose(null)} />
        ))}
      {isPosting && (
        <PostListingForm
          open
          onClose={() => setIsPosting(false)}
          restaurant={
            restaurant
              ? {
                  id: restaurant.id,
                  name: restaurant.name,
                  currency: restaurant.currency || "INR",
                }
              : { id: null, name: profile?.full_name || "Independent Seller", currency: "INR" }
          }
          sellerName={profile?.full_name || profile?.username || "Verified Seller"}
          onSuccess={refresh}
        />
      )}
      {dialog}
    </section>
  );
}
