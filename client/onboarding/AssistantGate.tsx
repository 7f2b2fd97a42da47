/*
 * Decides whether the app's screen or the setup assistant is rendered. The assistant's place in
 * the context says when to show it, and its pause and complete functions are called when the
 * assistant reports back.
 */
import type { ReactNode } from "react";
import { useLocation, useNavigate } from "react-router";
import { useApp } from "../core/session/app-context";
import { LoadingPage } from "../core/ui/LoadingPage";
import { lazyScreen } from "../core/ui/lazy-screen";
import { ScreenBoundary } from "../core/ui/ScreenBoundary";
import { useAssistantPlace } from "./assistant-context";
import { isOnboardingQuietPath } from "./opening";

const OnboardingAssistant = lazyScreen(
  () => import("./OnboardingAssistant"),
  "OnboardingAssistant",
);

/** The setup assistant takes the place of the screen: by itself for a new restaurant's owner, and when it is asked for. */
export function AssistantGate({ children }: { children: ReactNode }) {
  const { restaurant, appMode } = useApp();
  const { pathname } = useLocation();
  const navigate = useNavigate();
  const { isShown, identity, pause, complete } = useAssistantPlace();
  // Past this line the restaurant is known to exist. The children are not rendered there, so a
  // screen loses its local state while the assistant is shown.
  if (!restaurant || !isShown) return children;

  return (
    <ScreenBoundary key={identity} loading={<LoadingPage />}>
      <OnboardingAssistant
        restaurant={restaurant}
        appMode={appMode}
        onCompleted={(path) => {
          complete();
          // Goes to the home page only if the assistant named no path and the current one is a
          // quiet path; otherwise the address stays as it is here.
          if (!path && isOnboardingQuietPath(pathname)) navigate("/");
        }}
        onPaused={pause}
      />
    </ScreenBoundary>
  );
}
