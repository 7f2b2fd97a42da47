/** Loads a gateway's published script on first use. A failed load leaves nothing, so that the next call tries again. */
export function loadScriptOnce(address: string): Promise<void> {
  if (typeof document === "undefined") {
    return Promise.reject(new Error("Payment gateway SDK requires a browser environment"));
  }
  const existing = document.querySelector<HTMLScriptElement>(
    `script[src="${CSS.escape(address)}"]`,
  );
  if (existing?.dataset.loaded === "1") return Promise.resolve();
  existing?.remove();
  return new Promise((resolve, reject) => {
    const script = document.createElement("script");
    script.src = address;
    script.async = true;
    const loaded = () => {
      script.dataset.loaded = "1";
      resolve();
    };
    const failed = () => reject(new Error(`Could not load gateway SDK from ${address}`));
    script.addEventListener("load", loaded, { once: true });
    script.addEventListener("error", failed, { once: true });
    document.head.append(script);
  });
}

/** One load for all who need the script at the same moment. */
export function sharedLoad(address: string) {
  let load: Promise<void> | undefined;
  return () => {
    load ??= loadScriptOnce(address).catch((error) => {
      load = undefined;
      throw error;
    });
    return load;
  };
}
