/*
 * Draws a miniature guest menu from the branding it is given and keeps no state. The branding
 * becomes CSS variables set inline on the outer box, and the classes inside read them by their
 * --kv-menu names. A changed colour therefore shows at the next render and stays within the box.
 */
import { menuThemeVariables, type RestaurantBranding } from "../../core/theme/restaurant-branding";

type Props = { branding: RestaurantBranding; restaurantName: string };

/**
 * Name and logo are the restaurant's; the dish and its price are fixed samples. Without a logo a
 * plate emoji takes its place. The picture's alt text is empty because the name stands right
 * beside it.
 */
export function BrandingPreview({ branding, restaurantName }: Props) {
  return (
    <section className="grid gap-3">
      <div>
        <h4 className="font-bold">👀 Live preview</h4>
        <p className="text-muted text-sm">
          A miniature of the guest menu with your current (unsaved) choices.
        </p>
      </div>
      <div
        className="grid max-w-sm gap-3 rounded-2xl border border-line-strong bg-(--kv-menu-bg) p-4 text-(--kv-menu-text)"
        style={menuThemeVariables(branding)}
      >
        <div className="flex items-center gap-3">
          {branding.logo_data_url ? (
            <img
              src={branding.logo_data_url}
              alt=""
              className="size-11 rounded-lg object-contain"
            />
          ) : (
            <span className="text-3xl">🍽️</span>
          )}
          <p className="min-w-0 truncate font-bold">{restaurantName}</p>
        </div>
        <p className="font-semibold text-sm">⭐ Today's specials</p>
        <div className="flex items-center gap-3 rounded-xl bg-(--kv-menu-card) p-3 shadow-sm">
          <div className="min-w-0 flex-1">
            <p className="font-semibold">Margherita Pizza</p>
            <p className="text-sm opacity-75">Wood-fired · serves 1</p>
          </div>
          <span className="rounded-lg bg-(--kv-menu-accent-soft) px-2 py-1 font-bold text-slate-900">
            249.00
          </span>
        </div>
        <span className="rounded-xl bg-(--kv-menu-accent) py-2.5 text-center font-semibold text-(--kv-menu-accent-text)">
          Add to order
        </span>
      </div>
    </section>
  );
}
