/*
 * Lays out the branding page: a head-office policy banner, two boxes that tell restaurant-wide
 * branding from a user's personal display, and the card with the editor. It keeps no state of its
 * own. The restaurant and the onSaved callback pass straight through to the editor, which does the
 * saving.
 */
import type { ReactNode } from "react";
import { MY_DISPLAY, useTools } from "../../core/tools";
import { Icon } from "../../core/ui/Icon";
import type { IconName } from "../../core/ui/icon-paths";
import { HqPolicyBanner } from "../../franchise";
import type { AreaProps } from "../areas/area";
import { cardStatusFor } from "../kit/hq-policy";
import { SettingCard } from "../kit/SettingCard";
import { BrandingEditor } from "./BrandingEditor";

/**
 * The banner and the card's status are both looked up under "receipt.branding". Change the key in
 * both places, or the page will speak of one policy at the top and of another on the card.
 */
export function BrandingArea({ restaurant, restaurants, onSaved }: AreaProps) {
  const { openTool } = useTools();
  return (
    <>
      <HqPolicyBanner policyKey="receipt.branding" restaurant={restaurant} />
      <div className="grid gap-3 lg:grid-cols-2">
        <Explanation icon="palette" title="Restaurant Branding (this page — for everyone)">
          Changes your venue logo, brand accent and guest QR menu colours for{" "}
          <strong>every guest and printed receipt</strong> at {restaurant.name}.
        </Explanation>
        <Explanation icon="person" title="My Display (personal — only your account)">
          Changes light/dark theme, compact/comfortable button density and POS top-bar colours{" "}
          <strong>only for your own login</strong>, never affecting guests or coworkers.
          <button
            type="button"
            className="btn btn-sm mt-2 flex"
            onClick={() => openTool(MY_DISPLAY)}
          >
            <Icon name="sun" size={18} /> Open My Display
          </button>
        </Explanation>
      </div>
      <SettingCard
        id="branding"
        icon="palette"
        tone="primary"
        title="Logo & guest QR menu colours"
        status={cardStatusFor(restaurant, restaurants, "receipt.branding", true)}
        impact={{
          what: "Sets the restaurant logo and colours shown on table QR menus, top navigation badge and receipts.",
          affects: ["Guest Table QR Menu", "Printed & Digital Receipts", "Top Bar Logo"],
          preview: { label: "Preview QR Codes", to: "/qr-codes" },
        }}
      >
        <BrandingEditor restaurant={restaurant} onSaved={onSaved} />
      </SettingCard>
    </>
  );
}

/**
 * The body is a node, not a string, because both boxes put bold text in it and the second one a
 * button too.
 */
type ExplanationProps = { icon: IconName; title: string; children: ReactNode };

/**
 * The muted colour sits on the wrapper around the body, so the heading keeps the normal text
 * colour.
 */
function Explanation({ icon, title, children }: ExplanationProps) {
  return (
    <section className="card flex gap-3 p-4 text-sm">
      <Icon name={icon} className="shrink-0 text-brand-text" />
      <div>
        <h2 className="font-bold">{title}</h2>
        <div className="text-muted">{children}</div>
      </div>
    </section>
  );
}
