import { useEffect, useEffectEvent } from "react";

/** What is open above the page, the uppermost last. */
const layers: { close: () => void }[] = [];

/**
 * Makes the device's Back close what lies on top before it leaves the page. Each open layer needs an entry of its
 * own in the browser's history to go back from. Such an entry stays when its layer is closed in another way,
 * serves the next one, and is passed over when somebody goes back from the page: removing it would take time, in
 * which the page may already move on.
 */
export function closeLayersOnBack() {
  const pushState = history.pushState.bind(history);
  const replaceState = history.replaceState.bind(history);
  let here = readEntry();

  history.pushState = (...entry) => {
    pushState(...entry);
    here = readEntry();
    // Most layers leave with their page.
    setTimeout(reserveEntries);
  };
  history.replaceState = (state, ...address) => {
    replaceState({ ...state, layers: here.layers }, ...address);
    here = readEntry();
  };
  reserveEntries = () => {
    for (let count = here.layers + 1; count <= layers.length; count++) {
      // Going back to the same page must not scroll it.
      history.scrollRestoration = "manual";
      pushState({ ...history.state, layers: count }, "");
    }
    here = readEntry();
  };

  // Ahead of the router, which must not hear of steps within a page.
  addEventListener(
    "popstate",
    (event) => {
      const left = here;
      here = readEntry();
      if (here.page !== left.page) return;
      event.stopImmediatePropagation();
      if (here.layers > left.layers) return;
      // The page may have changed its address since this entry was made.
      history.replaceState(left.state, "", left.address);
      const top = layers.pop();
      if (top) top.close();
      else history.go(-1 - here.layers);
    },
    true,
  );
}

let reserveEntries = () => {};

/** The router numbers its pages; the entries of one page's layers share its number. */
function readEntry() {
  const { state } = history;
  return { state, address: location.href, page: state?.idx, layers: state?.layers ?? 0 };
}

/** For whatever opens above a page and is not a `Modal`, which has it: Back calls `close`. */
export function useCloseOnBack(isOpen: boolean, close: () => void) {
  const closeNow = useEffectEvent(close);
  useEffect(() => {
    if (!isOpen) return;
    const layer = { close: () => closeNow() };
    layers.push(layer);
    reserveEntries();
    return () => {
      const place = layers.indexOf(layer);
      if (place >= 0) layers.splice(place, 1);
    };
  }, [isOpen]);
}
