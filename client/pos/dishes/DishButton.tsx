import { memo, type ReactNode } from "react";
import { NamedPicture } from "../../core/ui/NamedPicture";
import { DietBadge, type Dish, DishMedia, spiceLevelInfo, useDishTexts } from "../../menu";
import { useQuantityOnOrder } from "../till/quantities";

/** What all dishes on the panel have in common. */
export type DishSetting = {
  /** Whether the person may mark dishes sold out. */
  mayChange: boolean;
  /** A tap marks a dish sold out or back. */
  isSwitching: boolean;
  showsStock: boolean;
  onTap: (dish: Dish) => void;
  onToggle: (dish: Dish) => void;
  /** What the head office has recalled, where that is why a dish is off. */
  recallOf: (dish: Dish) => string | undefined;
};

type Props = {
  dish: Dish;
  colour: string;
  categoryName: string;
  price: string;
  setting: DishSetting;
};

const FEW_LEFT = 5;
/**
 * Whatever is placed by itself or cut off at its edges, the browser draws as a part of its own, and puts all parts together
 * for each frame: with three in every dish that took a slow tablet longer than all the rest. So pictures have their badges
 * in the same cell of a grid, and only names that may take more than two lines are cut.
 */
const STACK = "grid *:[grid-area:1/1]";
/** Of Latin letters: others are wider. */
const SHORT_NAME = /^[ -ɏ]{1,24}$/;

export const DishRow = memo(function DishRow(props: Props) {
  const { dish, colour, categoryName, price, setting } = props;
  const { name, description } = useDishTexts(dish);
  const isOut = !dish.available;
  return (
    <DishFrame
      {...props}
      className="kv-list-row h-full min-h-13 border-s-4"
      edge="border-inline-start-color"
    >
      <span className="flex flex-1 items-center gap-3 p-1.5 pe-3 @max-[34rem]:gap-2 @max-[34rem]:p-1 @max-[34rem]:pe-3">
        <span className={`shrink-0 ${STACK}`}>
          <Picture
            dish={dish}
            colour={colour}
            categoryName={categoryName}
            className="size-13 rounded-lg text-2xl @max-[34rem]:size-10"
          />
          <OnOrder dishId={dish.id} className="-me-1.5 -mt-1" />
        </span>
        <span className="min-w-0 flex-1">
          <DishName name={name} className="leading-tight" />
          <span className="flex items-center gap-1.5 text-muted text-sm">
            <Marks dish={dish} />
            {(dish.item_number || description) && (
              <span className="truncate">
                {dish.item_number && `#${dish.item_number}`}
                {description && <span className="@max-[34rem]:hidden"> · {description}</span>}
              </span>
            )}
            <StockLeft dish={dish} setting={setting} />
          </span>
        </span>
        {setting.isSwitching && (
          <span className={`chip ${isOut ? "tone-danger" : "tone-success"}`}>
            {setting.recallOf(dish) ? "⚠️ HQ recall" : isOut ? "🚫 86" : "✓ Available"}
          </span>
        )}
        {isOut && !setting.isSwitching ? (
          <span className="chip tone-danger">
            {setting.recallOf(dish) ? "⚠️ HQ recall" : "🚫 Not available"}
          </span>
        ) : (
          <span className="font-bold">{price}</span>
        )}
      </span>
    </DishFrame>
  );
});

export const DishTile = memo(function DishTile(props: Props) {
  const { dish, colour, categoryName, price, setting } = props;
  const { name } = useDishTexts(dish);
  const isOut = !dish.available;
  return (
    <DishFrame {...props} className="kv-tile h-full border-b-4" edge="border-bottom-color">
      <span className={`shrink-0 ${STACK}`}>
        <Picture
          dish={dish}
          colour={colour}
          categoryName={categoryName}
          className="kv-tile-photo text-4xl"
          playCoverVideo={dish.available && !setting.isSwitching}
        />
        <OnOrder dishId={dish.id} className="me-1 mt-1" />
        {(isOut || setting.isSwitching) && (
          <span
            className={`relative grid content-center justify-items-center text-center font-bold text-white text-xs ${isOut ? "bg-red-950/70" : "bg-emerald-950/70"}`}
          >
            {setting.isSwitching ? (
              <>
                {setting.recallOf(dish)
                  ? "⚠️ HQ recall"
                  : isOut
                    ? "🚫 NOT AVAILABLE"
                    : "✓ AVAILABLE"}
                <span className="font-medium">Tap to toggle</span>
              </>
            ) : (
              <>
                <span className="text-xl">🚫</span> Not available
                <span className="font-medium">Item unavailable</span>
              </>
            )}
          </span>
        )}
      </span>
      <span className="flex flex-1 flex-col justify-between gap-1 p-2">
        <DishName name={name} className="text-[0.9375rem] leading-tight" />
        <span className="flex flex-wrap items-center gap-1 text-sm">
          <span className="font-semibold">
            {setting.recallOf(dish) ? "⚠️ HQ recall" : isOut ? "Not available" : price}
          </span>
          <Marks dish={dish} />
          <StockLeft dish={dish} setting={setting} />
        </span>
      </span>
    </DishFrame>
  );
});

type FrameProps = Props & {
  className: string;
  /** The border that wears the category's colour. */
  edge: "border-inline-start-color" | "border-bottom-color";
  children: ReactNode;
};

/**
 * The whole dish is one button; beside it stands, for a mouse, the one that marks it sold out. A finger that
 * orders a dish must never meet it, so it is missing where there is a touch screen.
 */
function DishFrame({ dish, colour, price, setting, className, edge, children }: FrameProps) {
  const { name } = useDishTexts(dish);
  const onOrder = useQuantityOnOrder(dish.id);
  const { isSwitching, mayChange, onTap, onToggle } = setting;
  const said = [
    name,
    price,
    onOrder > 0 && `${onOrder} on order`,
    !dish.available && "not available",
  ];
  const isFlat = edge === "border-bottom-color";
  return (
    <div className="group not-any-pointer-coarse:relative h-full">
      <button
        type="button"
        data-dish={dish.id}
        // The list takes the Tab key: see dish-keys.ts.
        tabIndex={-1}
        disabled={!isSwitching && !dish.available}
        // Pressed it changes its colour, not its size: that has a slow tablet lay out and draw the page before it hears of the tap.
        className={`focus-ring flex w-full flex-col text-start enabled:active:bg-sunk disabled:cursor-not-allowed ${dish.available ? "" : "opacity-70"} ${className}`}
        style={isFlat ? { borderBottomColor: colour } : { borderInlineStartColor: colour }}
        onClick={() => (isSwitching ? onToggle(dish) : onTap(dish))}
      >
        <NamedPicture name={said.filter(Boolean).join(", ")}>{children}</NamedPicture>
      </button>
      {mayChange && !isSwitching && (
        <button
          type="button"
          // By keyboard the 86 mode does it.
          tabIndex={-1}
          title={`Click to mark as ${dish.available ? "not available" : "available"}`}
          className={`btn btn-xs pointer-events-none absolute opacity-0 any-pointer-coarse:hidden group-hover:pointer-events-auto group-hover:opacity-100 max-xl:hidden ${isFlat ? "start-1 top-1" : "-top-2.5 end-2"}`}
          onClick={() => onToggle(dish)}
        >
          {dish.available ? "🚫 Mark 86" : "✓ Restore"}
        </button>
      )}
    </div>
  );
}

type PictureProps = {
  dish: Dish;
  colour: string;
  categoryName: string;
  className: string;
  playCoverVideo?: boolean;
};

function Picture({ dish, colour, categoryName, className, playCoverVideo }: PictureProps) {
  return (
    <DishMedia
      path={dish.image_path}
      images={dish.images}
      videos={dish.videos}
      name={dish.name}
      category={categoryName}
      color={colour}
      playCoverVideo={playCoverVideo}
      className={`shrink-0 ${className} ${dish.available ? "" : "grayscale"}`}
      emojiClassName=""
    />
  );
}

function Marks({ dish }: { dish: Dish }) {
  const spice = spiceLevelInfo(dish.spice_level);
  return (
    <>
      <DietBadge dietLabels={dish.diet_labels} size="xs" showLabel={false} />
      {spice && (
        <span title={spice.label} className="whitespace-nowrap text-xs tracking-tighter">
          {spice.icon}
        </span>
      )}
    </>
  );
}

function StockLeft({ dish, setting }: { dish: Dish; setting: DishSetting }) {
  const { stock_qty: left, available } = dish;
  if (!setting.showsStock || left === null || !available || left > FEW_LEFT) return null;
  return <span className="font-semibold text-warning">{left} left</span>;
}

type OnOrderProps = { dishId: string; className: string };

function OnOrder({ dishId, className }: OnOrderProps) {
  const count = useQuantityOnOrder(dishId);
  if (count === 0) return null;
  return (
    <span
      className={`badge tone-success-solid relative self-start justify-self-end text-sm ${className}`}
    >
      {count}
    </span>
  );
}

type NameProps = { name: string; className: string };

const DishName = ({ name, className }: NameProps) => (
  <span
    translate="no"
    className={`font-bold ${SHORT_NAME.test(name) ? "block" : "line-clamp-2"} ${className}`}
  >
    {name}
  </span>
);
