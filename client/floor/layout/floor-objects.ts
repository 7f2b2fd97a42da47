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
