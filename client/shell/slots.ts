import type { ComponentType, ReactNode } from "react";
import { lazyPart } from "../core/ui/lazy-screen";
import { OrderTerminalGate } from "../guest";
import { AssistantGate } from "../onboarding/AssistantGate";
import { AssistantPlace } from "../onboarding/assistant-context";
import { SetupPausedNotice } from "../onboarding/SetupPausedNotice";
import { DevicePairingGate } from "./terminal/DevicePairingGate";
import { InvitationNotice } from "./top-bar/InvitationNotice";

const ChitNotice = lazyPart(() => import("../kitchen/chits/ChitNotice"), "ChitNotice");
const ChitPrinter = lazyPart(() => import("../kitchen/chits/ChitPrinter"), "ChitPrinter");

const OutletHqAlertsBar = lazyPart(
  () => import("../franchise/alerts/OutletHqAlertsBar"),
  "OutletHqAlertsBar",
);
const SosAlarm = lazyPart(() => import("../team/incidents/SosAlarm"), "SosAlarm");
const KeptDishes = lazyPart(() => import("../pos/till/KeptDishes"), "KeptDishes");
const TillAhead = lazyPart(() => import("../pos/till/TillAhead"), "TillAhead");
const SosNotice = lazyPart(() => import("../team/incidents/SosAlarm"), "SosNotice");

type Gate = ComponentType<{ children: ReactNode }>;

/** Lines between the top bar and the screen. Each draws nothing while it has nothing to say. */
export const NOTICES: Record<string, ComponentType> = {
  SosNotice,
  OutletHqAlertsBar,
  SetupPausedNotice,
  InvitationNotice,
  ChitNotice,
  KeptDishes,
};

/** What this device does for the restaurant as long as it is signed in, locked or not. They draw nothing but alarms. */
export const WORKERS: Record<string, ComponentType> = { ChitPrinter, SosAlarm, TillAhead };

/** Each may show something else in place of the routed screen, such as an assistant. */
export const SCREEN_GATES: readonly Gate[] = [AssistantGate, DevicePairingGate];

/** What stands around the whole frame, or shows something else in its place: a device that serves one purpose only. */
export const FRAME_GATES: readonly Gate[] = [OrderTerminalGate, AssistantPlace];
