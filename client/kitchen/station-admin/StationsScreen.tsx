/*
 * Draws the page heading and passes the id of the current restaurant to the manager below it,
 * which loads and changes the records itself.
 */
import { useRestaurant } from "../../core/session/app-context";
import { StationsAndPrintersManager } from "./StationsAndPrintersManager";

/** The settings area of kitchen stations and ticket printers. */
export function StationsScreen() {
  const { id } = useRestaurant();
  return (
    <div className="grid content-start gap-6 p-4">
      <header className="kv-page-header">
        <h1>Kitchen stations</h1>
      </header>
      <StationsAndPrintersManager restaurantId={id} />
    </div>
  );
}
