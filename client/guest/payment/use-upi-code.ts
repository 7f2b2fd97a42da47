import { useEffect, useState } from "react";
import { startPayment } from "./queries";
import { type ShownPayment, showPayment } from "./shown-payment";

type State = { code?: ShownPayment; error?: string; isPreparing?: boolean };
type Wanted = { share: number; tip: number; payerName: string };

/** The code of the UPI panel: a payment of its own, asked for anew whenever the guest changes the amount. */
export function useUpiCode(token: string, wanted: Wanted | null) {
  const [state, setState] = useState<State>({});
  const [tries, setTries] = useState(0);
  const isWanted = wanted !== null;
  const { share = 0, tip = 0, payerName = "" } = wanted ?? {};

  // biome-ignore lint/correctness/useExhaustiveDependencies: another try asks the same again
  useEffect(() => {
    if (!isWanted) return;
    let isCurrent = true;
    const show = (next: State) => isCurrent && setState(next);
    show({ isPreparing: true });
    // Whoever types a sum asks once.
    const timer = setTimeout(async () => {
      const start = { p_amount: share, p_tip: tip, p_payer_name: payerName };
      await startPayment(token, { p_method: "upi", p_provider_app: "upi_qr", ...start }).then(
        (payment) => show({ code: showPayment(payment) }),
        (error) => show({ error: error.message }),
      );
    }, 300);
    return () => {
      isCurrent = false;
      clearTimeout(timer);
      setState({});
    };
  }, [token, isWanted, share, tip, payerName, tries]);

  return {
    ...state,
    change: (code: ShownPayment) => setState({ code }),
    retry: () => setTries(tries + 1),
  };
}
