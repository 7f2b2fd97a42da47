import { StrictMode } from "react";
import { createRoot } from "react-dom/client";
import { BrowserRouter } from "react-router";
import { isPublicDemo } from "../core/backend/app-mode";
import { openSharedWorker } from "../core/demo/shared-worker";
import { bringMissingEmoji } from "../core/theme/missing-emoji";
import { closeLayersOnBack } from "../core/ui/back-button";
import { guardTaps } from "../core/ui/tap-guard";
import { AppRoot } from "./app-root";
import "../app.css";

if (isPublicDemo()) openSharedWorker();
guardTaps();
closeLayersOnBack();
setTimeout(bringMissingEmoji);

const root = document.getElementById("root");
if (root) {
  createRoot(root).render(
    <StrictMode>
      <BrowserRouter>
        <AppRoot />
      </BrowserRouter>
    </StrictMode>,
  );
}
