/*
 * Draws the campaign that runs at a placement in one of several looks, or nothing. The campaign
 * comes from useActiveCampaign; SponsoredAdSlot then bundles it with the class, the badge switch,
 * the dismiss handler and a link builder, and hands this bundle to the look that the variant
 * picks. The looks hold no state of their own: dismissal lives in SponsoredAdSlot, and clicks are
 * counted in the link it builds.
 */
import { type ReactNode, useState } from "react";
import {
  type AdPlacement,
  type AdViewer,
  type ShownCampaign,
  trackCampaign,
  useActiveCampaign,
} from "./active-campaign";
import { LinkedPicture } from "./LinkedPicture";
import { type AdVariant, CARD_LOOKS, type CardVariant, isWebAddress } from "./looks";

type Props = {
  placement: AdPlacement;
  variant?: AdVariant;
  className?: string;
  dismissible?: boolean;
  showBadge?: boolean;
  /**
   * Runs after the click has been handed to trackCampaign, and only for the campaign's link, not
   * for dismissing.
   */
  onActionClick?: () => void;
  /** Guest pages pass `guestClient`, all others `supabase`. */
  client: AdViewer;
  /** Where the viewer is: campaigns have hours and regions. */
  restaurantId?: string;
};

/** The campaign that runs at a place, and nothing at all where none does. */
export function SponsoredAdSlot(props: Props) {
  const { placement, variant = "card", client, restaurantId, onActionClick } = props;
  const { className = "", dismissible = true, showBadge = true } = props;
  // The impression is counted inside this query's fetch, so drawing the slot again from cached
  // data adds none.
  const { data: campaign } = useActiveCampaign(placement, client, restaurantId);
  const [isDismissed, setIsDismissed] = useState(false);
  // Covers loading, a failed query, no campaign and a dismissed one alike. The hooks have to stay
  // above this return, since React needs them called in the same order on each render. Dismissal
  // is plain component state, so a slot that is mounted anew shows its campaign again.
  if (!campaign || isDismissed) return null;

  const look = {
    campaign,
    className,
    showBadge,
    onDismiss: dismissible ? () => setIsDismissed(true) : undefined,
    link: (look: string, text: string, arrow: string) =>
      isWebAddress(campaign.target_url) && (
        <a
          className={look}
          href={campaign.target_url as string}
          target="_blank"
          rel="noopener noreferrer"
          onClick={() => {
            // Not awaited: the request goes out on its own while the browser opens the new tab,
            // and trackCampaign swallows a rejected request.
            trackCampaign(client, campaign.id, "click");
            onActionClick?.();
          }}
        >
          {campaign.cta_text || text}
          {arrow}
        </a>
      ),
  };
  if (variant === "footer_bar") return <FooterBar {...look} />;
  if (variant === "sidebar") return <Sidebar {...look} />;
  if (variant === "header_pill") return <HeaderPill {...look} />;
  // After the three returns above, the type leaves only the card variants. The look-up in
  // CARD_LOOKS also catches a value from outside the type at run time and draws it as the plain
  // card.
  return <Card {...look} variant={variant in CARD_LOOKS ? variant : "card"} />;
}

type LookProps = {
  campaign: ShownCampaign;
  className: string;
  showBadge: boolean;
  /**
   * Undefined when the slot isn't dismissible; Dismiss then draws no button.
   */
  onDismiss: (() => void) | undefined;
  /**
   * The arrow is put right behind the text, so it brings its own leading space where one is
   * wanted.
   */
  link: (look: string, text: string, arrow: string) => ReactNode;
};

function Card({ campaign, className, link, variant }: LookProps & { variant: CardVariant }) {
  // The table is readonly through "as const", so the instead tuple is copied below to fit
  // LinkedPicture's mutable prop type.
  const look = CARD_LOOKS[variant];
  const { title, description, image_url, badge_text } = campaign;
  // Just some entries have a name, and the "in" test lets TypeScript read it from the union of
  // entries.
  const name = "name" in look ? look.name : undefined;
  // A named card becomes an aside with that label; one without a name is a plain section, and
  // React leaves out the undefined aria-label.
  const Frame = name ? "aside" : "section";
  return (
    <Frame aria-label={name} className={`card grid grid-cols-1 gap-2 p-3 ${className}`}>
      <p className="flex items-baseline justify-between gap-3 text-sm">
        <span className={`font-bold ${look.tone}`}>
          {look.icon} {badge_text || look.badge}
        </span>
        <span className="text-muted">{look.aside}</span>
      </p>
      <div className="flex gap-3">
        {image_url && (
          <LinkedPicture
            src={image_url}
            alt={title}
            instead={[...look.instead]}
            className={`shrink-0 self-start rounded-lg object-cover ${look.picture}`}
          />
        )}
        <div className="grid min-w-0 flex-1 content-start justify-items-start gap-1">
          <h3 translate="no" className="line-clamp-2 font-bold leading-snug">
            {title}
          </h3>
          {description && (
            <p translate="no" className="line-clamp-2 text-muted text-sm">
              {description}
            </p>
          )}
          {link(`${look.button} btn-sm mt-1`, look.action, look.arrow)}
        </div>
      </div>
    </Frame>
  );
}

/**
 * One line without a picture. The description is hidden below the sm breakpoint, so that the title
 * and the link keep their room.
 */
function FooterBar({ campaign, className, showBadge, onDismiss, link }: LookProps) {
  return (
    <aside
      aria-label="Sponsored announcement"
      className={`tone-primary flex min-h-11 items-center gap-3 px-3 text-sm ${className}`}
    >
      {showBadge && <span className="chip shrink-0">{campaign.badge_text || "Sponsored"}</span>}
      <OneLine campaign={campaign} from="max-sm:hidden" />
      {link("shrink-0 py-2 font-bold underline", "View Offer", " ↗")}
      <Dismiss onDismiss={onDismiss} title="Dismiss for this session" />
    </aside>
  );
}

/**
 * The chip is drawn whatever showBadge says, as it shares its row with the dismiss button.
 */
function Sidebar({ campaign, className, onDismiss, link }: LookProps) {
  const { title, description, image_url, badge_text } = campaign;
  return (
    <aside
      aria-label="Partner supply"
      className={`tone-primary grid grid-cols-1 gap-2 rounded-xl p-3 text-sm ${className}`}
    >
      <div className="flex items-center justify-between gap-2">
        <span className="chip">🏷️ {badge_text || "Partner Supply"}</span>
        <Dismiss onDismiss={onDismiss} title="Dismiss" />
      </div>
      <div className="flex items-center gap-3">
        {image_url && (
          <LinkedPicture
            src={image_url}
            alt={title}
            instead={[100, 100, "Ad"]}
            className="size-12 shrink-0 rounded-lg object-cover"
          />
        )}
        <div translate="no" className="min-w-0">
          <p className="truncate font-bold">{title}</p>
          {description && <p className="truncate">{description}</p>}
        </div>
      </div>
      {link("btn btn-sm w-full", "Claim 20% Off", " →")}
    </aside>
  );
}

/**
 * Hidden below the lg breakpoint, with the description joining from xl on. The picture has no
 * placeholder here, so one that fails to load disappears, and its empty alt keeps it from being
 * read out.
 */
function HeaderPill({ campaign, className, showBadge, onDismiss, link }: LookProps) {
  return (
    <aside
      aria-label="Sponsored announcement"
      className={`tone-primary hidden min-w-0 items-center gap-2 rounded-full px-3 py-1 text-sm lg:flex ${className}`}
    >
      {campaign.image_url && (
        <LinkedPicture src={campaign.image_url} alt="" className="size-5 rounded-full" />
      )}
      {showBadge && (
        <span className="chip shrink-0">{campaign.badge_text || "Partner Supply"}</span>
      )}
      <OneLine campaign={campaign} from="max-xl:hidden" />
      {link("shrink-0 font-bold underline", "Claim Offer", "↗")}
      <Dismiss onDismiss={onDismiss} title="Dismiss ad" />
    </aside>
  );
}

/** The description comes where there is room for it. */
function OneLine({ campaign, from }: { campaign: ShownCampaign; from: string }) {
  return (
    <p translate="no" className="min-w-0 flex-1 truncate">
      <b>{campaign.title}</b>
      {campaign.description && <span className={from}> — {campaign.description}</span>}
    </p>
  );
}

/**
 * The title differs by look, while the name for screen readers stays the same.
 */
function Dismiss({ onDismiss, title }: { onDismiss: (() => void) | undefined; title: string }) {
  if (!onDismiss) return null;
  return (
    <button
      type="button"
      className="btn btn-ghost btn-xs shrink-0"
      title={title}
      aria-label="Dismiss banner"
      onClick={onDismiss}
    >
      ✕
    </button>
  );
}
