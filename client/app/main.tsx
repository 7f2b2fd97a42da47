import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { BrowserRouter } from "react-router";
import { isPublicDemo } from "../core/backend/app-mode";
import { openSharedWorker } from "../core/demo/shared-worker";
import {
  getInterfaceLanguage,
  loadLanguage,
  textsComeFrom,
} from "../core/language/interface-language";
import { FileAway } from "../core/part-files";
import { bringMissingSigns } from "../core/theme/missing-signs";
import { closeLayersOnBack } from "../core/ui/back-button";
import { readDecimalCommas } from "../core/ui/decimal-comma";
import { guardTaps } from "../core/ui/tap-guard";
import { AppRoot } from "./app-root";
import "../app.css";

if (isPublicDemo()) openSharedWorker();
textsComeFrom(async (...wanted) => (await import("./texts")).collectTexts(...wanted));
guardTaps();
readDecimalCommas();
closeLayersOnBack();
setTimeout(bringMissingSigns);

function start() {
  const root = document.getElementById("root");
  if (!root) return;
  // That a network fails is no fault of the page, which shows it.
  const onCaughtError = (error: unknown) => error instanceof FileAway || console.error(error);
  createRoot(root, { onCaughtError }).render(
    <StrictMode>
      <BrowserRouter>
        <AppRoot />
      </BrowserRouter>
    </StrictMode>,
  );
}

// The first screen waits for its language rather than change it before the reader's eyes, but not for long.
if (getInterfaceLanguage() === "en") start();
else {
  new Promise<void>((resolve) => {
    setTimeout(resolve, 3000);
    loadLanguage(undefined, resolve).then(resolve);
  }).then(start);
}
