import { useEffect, useState } from "react";
import { type PaymentDesk, type ShownPayment, showPayment } from "./desk";

type State = { payment?: ShownPayment; error?: string; isPreparing?: boolean };

/** A code to pay by, before the guest has tapped anything: a payment of its own, asked for anew with each other sum. */
export function useOfferedCode<Start>(desk: PaymentDesk<Start, unknown>, offer: Start | null) {
  const [state, setState] = useState<State>({});
  const [tries, setTries] = useState(0);
  const wanted = offer && JSON.stringify(offer);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another try asks the same again
  useEffect(() => {
    if (!wanted) return;
    let isCurrent = true;
    const show = (next: State) => isCurrent && setState(next);
    show({ isPreparing: true });
    // Whoever types a sum asks once.
    const timer = setTimeout(async () => {
      await desk.start(JSON.parse(wanted)).then(
        (payment) => show({ payment: showPayment(payment) }),
        (error) => show({ error: error.message }),
      );
    }, 300);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
      setState({});
    };
  }, [desk, wanted, tries]);

  return {
    ...state,
    change: (payment: ShownPayment) => setState({ payment }),
    retry: () => setTries(tries + 1),
  };
}
