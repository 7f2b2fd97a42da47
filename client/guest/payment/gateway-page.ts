/** An iPhone without a network stays on this page, and tells it nothing. */
const LONGEST_DEPARTURE_MS = 20_000;

/**
 * Leaves for the gateway's own page. Phones keep this one as it stands, and show it again when the guest taps "Back": then
 * this ends. Whether he has paid there, only the server knows.
 */
export function visitGateway(address: string): Promise<void> {
  return new Promise((resolve) => {
    const timer = setTimeout(end, LONGEST_DEPARTURE_MS);
    const comeBack = ({ persisted }: PageTransitionEvent) => persisted && end();
    function end() {
      clearTimeout(timer);
      removeEventListener("pageshow", comeBack);
      resolve();
    }
    addEventListener("pageshow", comeBack);
    window.location.assign(address);
  });
}
