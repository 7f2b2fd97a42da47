/** One drawn thing of a room, as it stands in the list `elements` of a floor plan's layout. */
export type FloorElement = {
  id: string;
  type: string;
  variant?: string;
  label?: string;
  icon?: string;
  color?: string;
  x: number;
  y: number;
  w: number;
  h: number;
  rotation?: number;
  zIndex?: number;
  fontSize?: number;
};

export function elementsOf(plan: { layout: unknown } | null | undefined): FloorElement[] {
  const layout = plan?.layout as { elements?: unknown } | null | undefined;
  return Array.isArray(layout?.elements) ? (layout.elements as FloorElement[]) : [];
}

/** How an object can be painted; a chooser lists the looks in this order. Their colours stand in room.css. */
export const FLOOR_OBJECT_LOOKS: readonly { key: string; label: string }[] = [
  { key: "blueprint", label: "CAD Blueprint Line" },
  { key: "slate", label: "Neutral Slate" },
  { key: "stone", label: "Architectural Wall" },
  { key: "wood", label: "Warm Wood / Oak" },
  { key: "emerald", label: "Garden / Patio" },
  { key: "sky", label: "Glass / Water" },
  { key: "indigo", label: "Indigo / Host" },
  { key: "rose", label: "Rose / Exit Alert" },
  { key: "purple", label: "Purple / Stage" },
];

export const lookOf = ({ color }: Pick<FloorElement, "color">) =>
  FLOOR_OBJECT_LOOKS.some(({ key }) => key === color) ? (color as string) : "slate";

/** Tables stand at 20, so by default above everything else. */
export const stackingOf = ({ type, variant, zIndex }: FloorElement) =>
  zIndex ?? (variant === "zone" ? 2 : type === "wall" ? 12 : 10);
