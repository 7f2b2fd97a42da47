/*
 * Puts the settings form into a modal, for one side or for both. Cancel closes it; after a save it
 * is up to the caller's onSaved to do so.
 */
import { Modal } from "../../core/ui/Modal";
import type { AiRestaurant, AiSettings } from "../settings";
import { AiSettingsPanel } from "./AiSettingsPanel";
import type { Side } from "./choices";

type Props = {
  open: boolean;
  onClose: () => void;
  restaurant: AiRestaurant;
  groups?: readonly Side[];
  onSaved: (settings: AiSettings) => void;
};

export function AiSetupDialog({ open, onClose, restaurant, groups = [], onSaved }: Props) {
  const [first] = groups;
  // A single group gets a title of its own; none or two get the general one. An empty list is
  // passed on as undefined, so that the form falls back to both sides instead of showing neither.
  const only = groups.length === 1 ? first : undefined;
  const title =
    only === "text" ? "Set up Text AI" : only ? "Set up Image & video AI" : "AI assistant";
  return (
    <Modal open={open} onClose={onClose} title={title} wide>
      <AiSettingsPanel
        restaurant={restaurant}
        groups={groups.length ? groups : undefined}
        onSaved={onSaved}
        onCancel={onClose}
      />
    </Modal>
  );
}
