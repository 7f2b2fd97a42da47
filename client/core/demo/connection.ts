/** The sandbox answers below this address, which no request ever leaves the page for. */
export const sandboxAddress = "http://sandbox.invalid";
export const sandboxKey = "sandbox";

export const sandboxFetch: typeof fetch = async () => {
  throw new Error(
    "Instant Demo could not be initialized in this browser. Shared demo accounts are never used as a fallback.",
  );
};
