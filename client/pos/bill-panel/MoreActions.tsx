import { Modal } from "../../core/ui/Modal";
import type { TillOrder } from "../order/queries";
import type { Till } from "../till/use-till";

/** What one does with an order now and then. */
export function MoreActions({ till, order }: { till: Till; order: TillOrder }) {
  const { view, isBusy } = till;
  const close = () => till.close("more");
  const hasSent = view.live.some(({ status }) => status !== "draft");
  const { nextCourse } = view;

  return (
    <Modal open={till.dialog === "more"} onClose={close} title="More order actions">
      <div className="grid grid-cols-2 gap-2 pb-2">
        {order.table_id && (
          <Action
            icon="🔀"
            name="Move Table"
            title="Move order to another table"
            onClick={() => till.open("move")}
          />
        )}
        <Action
          icon="⏸️"
          name="Park Order"
          title="Park this order"
          onClick={() => till.open("park")}
        />
        <Action
          icon="🔁"
          name="Repeat Round"
          title="Repeat previous round of items"
          disabled={isBusy || !hasSent}
          onClick={() => {
            close();
            till.repeatRound();
          }}
        />
        {view.courses.length > 1 &&
          (nextCourse ? (
            <Action
              icon="🔥"
              name={`Fire Course ${nextCourse}`}
              title={`Fire Course ${nextCourse} to kitchen`}
              disabled={isBusy}
              onClick={() => {
                close();
                till.fireCourse(nextCourse);
              }}
            />
          ) : (
            <p className="grid place-items-center text-muted">✓ All courses fired</p>
          ))}
        <Action
          icon="🧾"
          name="Receipt / Print"
          title="Receipt: Email or Print Paper Bill"
          disabled={view.live.length === 0}
          onClick={() => till.open("receipt")}
        />
      </div>
    </Modal>
  );
}

type ActionProps = {
  icon: string;
  name: string;
  title: string;
  disabled?: boolean;
  onClick: () => void;
};

function Action({ icon, name, ...button }: ActionProps) {
  return (
    <button type="button" className="btn min-h-20 flex-col gap-1 py-3" {...button}>
      <span className="text-2xl">{icon}</span>
      {name}
    </button>
  );
}
