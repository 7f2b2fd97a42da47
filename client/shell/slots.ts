import type { ComponentType, ReactNode } from "react";
import { InvitationNotice } from "./top-bar/InvitationNotice";

type Gate = ComponentType<{ children: ReactNode }>;

/** Lines between the top bar and the screen. Each draws nothing while it has nothing to say. */
export const NOTICES: readonly ComponentType[] = [InvitationNotice];

/** Each may show something else in place of the routed screen, such as an assistant. */
export const SCREEN_GATES: readonly Gate[] = [];

/** Each may show something else in place of the whole frame: a device that serves one purpose only. */
export const FRAME_GATES: readonly Gate[] = [];
