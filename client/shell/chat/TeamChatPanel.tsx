/*
 * Shows the team chat as a modal side panel with channel tabs, a message list and a form for
 * posting. TeamChatPanel mounts OpenChat while the panel is open, so the chat's state and queries
 * live exactly as long as one opening. OpenChat derives the current channel from the loaded list,
 * loads that channel's messages, and sends both typed and quick messages through post. The queries
 * module keeps the list fresh; a new list makes the panel scroll to its end.
 */
import { useEffect, useRef, useState } from "react";
import { type Restaurant, useApp } from "../../core/session/app-context";
import { MANAGER_ROLES } from "../../core/session/roles";
import { useCloseOnBack } from "../../core/ui/back-button";
import { Icon } from "../../core/ui/Icon";
import { submits } from "../../core/ui/submits";
import { formatVenueDateTime } from "../../core/venue-time";
import { type ChatChannel, useChatChannels, useChatMessages, useSendMessage } from "./queries";

/**
 * These strings are sent as the message itself, not just shown on the buttons, and serve as React
 * keys, so they must stay distinct.
 */
export const CHAT_QUICK_MESSAGES = [
  "Table ready",
  "Kitchen rush",
  "Need help at pass",
  "Running low on prep",
  "All clear",
  "VIP arriving",
] as const;

/**
 * The type is asked before the name, so an announcements channel keeps its bell whatever it is
 * called. The name test is case-sensitive: "Main Kitchen" gets the kitchen icon, "kitchen" the
 * team one.
 */
const iconOf = ({ type, name }: ChatChannel) =>
  type === "announcements" ? "bell" : name.includes("Kitchen") ? "kitchen" : "team";

type Props = { open: boolean; onClose: () => void };

/**
 * Returning null unmounts OpenChat, which drops the chosen channel and any unsent text and ends
 * its polling of messages.
 */
export function TeamChatPanel({ open, onClose }: Props) {
  const { restaurant } = useApp();
  // Each opening begins anew, at the channel for everybody.
  return open && restaurant ? <OpenChat restaurant={restaurant} onClose={onClose} /> : null;
}

function OpenChat({ restaurant, onClose }: { restaurant: Restaurant; onClose: () => void }) {
  const { profile, hasRole } = useApp();
  // Before the first answer, and after a failed one, data is undefined; the empty list then hides
  // the tabs instead of breaking them.
  const channels = useChatChannels(restaurant.id).data ?? [];
  const [chosenId, setChosenId] = useState<string>();
  // Worked out anew on each render rather than stored, so a chosen channel that vanishes from the
  // list falls back to "General", then to the oldest channel. It is undefined while no channels
  // are loaded.
  const channel =
    channels.find(({ id }) => id === chosenId) ??
    channels.find(({ name }) => name === "General") ??
    channels[0];
  // By default React Query hands back the same array when a poll brings equal data. The scrolling
  // effect below depends on that: a quiet poll doesn't pull a reader back down.
  const messages = useChatMessages(channel?.id).data ?? [];
  const send = useSendMessage();
  const [text, setText] = useState("");
  const panel = useRef<HTMLDialogElement>(null);
  const end = useRef<HTMLDivElement>(null);
  // With no channel yet this is true, so the form may appear early; post still refuses to send
  // until there is a channel. For announcements the form gives way to a notice unless the person
  // has a manager role.
  const mayPost = channel?.type !== "announcements" || hasRole(MANAGER_ROLES);

  // Always true here, because this component exists only while the chat is open.
  useCloseOnBack(true, onClose);
  useEffect(() => {
    // Must be read before showModal, which moves the focus into the dialog.
    const opener = document.activeElement;
    panel.current?.showModal();
    return () => {
      // The body as active element means that nothing in particular had the focus, so there is
      // nothing to return to.
      if (!(opener instanceof HTMLElement) || opener === document.body) return;
      // Waits a frame so that the dialog has left the page first. The opener may have been removed
      // meanwhile, hence the isConnected check, and preventScroll keeps the page below where it
      // was.
      requestAnimationFrame(() => opener.isConnected && opener.focus({ preventScroll: true }));
    };
  }, []);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each new list shows its newest message.
  useEffect(() => {
    // Newer browsers answer with a promise, which React would take for a way to clean up.
    end.current?.scrollIntoView({ behavior: "smooth", block: "end" });
  }, [messages]);

  // Shared by the form and the quick buttons. The checks are repeated here because Enter can
  // submit the form without the button. Blank text, a missing channel or a send still under way
  // ends it quietly; otherwise "  All clear " goes out as "All clear".
  function post(content: string) {
    if (!channel || !content.trim() || send.isPending) return;
    const message = { p_channel_id: channel.id, p_content: content.trim() };
    // The field is emptied on success alone, so after a failed send the text is still there to try
    // again.
    send.mutate(message, { onSuccess: () => setText("") });
  }

  return (
    // biome-ignore lint/a11y/useKeyWithClickEvents: Escape closes the dialog, too.
    <dialog
      ref={panel}
      aria-label="Team Chat"
      onClose={onClose}
      onClick={({ target, currentTarget }) => target === currentTarget && onClose()}
      className="m-0 ml-auto h-dvh max-h-none w-full max-w-md bg-transparent p-0 backdrop:bg-black/50"
    >
      <div className="flex h-full flex-col border-line border-l bg-surface text-ink">
        <header className="flex items-center gap-3 border-line border-b p-3">
          <Icon name="chat" className="size-6 text-brand-text" />
          <div className="min-w-0 flex-1">
            <h2 className="font-bold">Team Chat</h2>
            <p className="truncate text-muted text-sm" translate="no">
              {restaurant.name}
            </p>
          </div>
          <button type="button" className="btn btn-ghost" onClick={onClose} aria-label="Close chat">
            <Icon name="close" />
          </button>
        </header>

        {channels.length > 0 && (
          <div
            className="kv-pill-rail border-line border-b p-2"
            role="tablist"
            aria-label="Channels"
          >
            {channels.map((one) => (
              <button
                key={one.id}
                type="button"
                role="tab"
                aria-selected={one.id === channel?.id}
                className={`btn btn-sm ${one.id === channel?.id ? "btn-primary" : "btn-ghost"}`}
                onClick={() => setChosenId(one.id)}
              >
                <Icon name={iconOf(one)} /> {one.name}
              </button>
            ))}
          </div>
        )}

        <div className="scroll-y flex flex-1 flex-col gap-3 p-3">
          {messages.length === 0 && (
            <div className="m-auto grid justify-items-center gap-2 text-muted">
              <Icon name="chat" className="size-10 opacity-40" />
              <p>No messages yet in this channel.</p>
            </div>
          )}
          {messages.map((message) => {
            // Decides the side, the colour and the "You" label. Until the profile is known,
            // messages appear as somebody else's.
            const isOwn = message.sender_id === profile?.id;
            return (
              <article
                key={message.id}
                className={`grid max-w-[85%] gap-1 ${isOwn ? "self-end justify-items-end" : "self-start justify-items-start"}`}
              >
                <p className="flex flex-wrap items-center gap-1 text-muted text-xs">
                  {isOwn ? "You" : <span translate="no">{message.sender_name}</span>}
                  {message.sender_role && (
                    <span className="chip">{message.sender_role.replaceAll("_", " ")}</span>
                  )}
                  <span>
                    · {formatVenueDateTime(message.created_at, restaurant.timezone, "HH:mm")}
                  </span>
                </p>
                <p
                  translate="no"
                  className={`whitespace-pre-wrap rounded-2xl px-3 py-2 wrap-anywhere ${isOwn ? "tone-primary-solid" : "bg-sunk"}`}
                >
                  {message.content}
                </p>
              </article>
            );
          })}
          <div ref={end} />
        </div>

        {mayPost ? (
          <footer className="grid gap-2 border-line border-t p-3">
            <div className="kv-pill-rail">
              {CHAT_QUICK_MESSAGES.map((quick) => (
                <button
                  key={quick}
                  type="button"
                  className="btn btn-sm"
                  disabled={send.isPending}
                  onClick={() => post(quick)}
                >
                  {quick}
                </button>
              ))}
            </div>
            <form className="flex gap-2" onSubmit={submits(() => post(text))}>
              <input
                className="input min-w-0 flex-1"
                aria-label="Chat message"
                placeholder={`Message #${channel?.name ?? "channel"}…`}
                autoFocus
                maxLength={2000}
                value={text}
                onChange={(event) => setText(event.target.value)}
              />
              <button
                type="submit"
                className="btn btn-primary"
                disabled={!text.trim() || send.isPending}
              >
                {send.isPending ? "…" : "Send"}
              </button>
            </form>
          </footer>
        ) : (
          <p className="border-line border-t p-4 text-center text-muted text-sm">
            Announcements channel is read-only. Only managers and admins can post updates.
          </p>
        )}
      </div>
    </dialog>
  );
}
