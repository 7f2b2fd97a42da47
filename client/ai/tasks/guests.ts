/*
 * Two forms for guest feedback: one drafts a reply to a review, the other groups complaints by
 * theme. In each, `ask` checks and clips the input and builds the prompt, and `read` turns the
 * parsed answer into a typed result. The clustering `read` needs the same comments that `ask` got,
 * because it matches the ids in the answer against them.
 */
import {
  AiTaskInputError,
  asList,
  asRecords,
  clipAiText,
  readKnownIds,
  requireAiField,
} from "./reading";
import { type AiTaskForm, aiRequest } from "./request";

export type ReviewReplyInput = {
  restaurantName: string;
  rating: number | null;
  comment?: string | null;
  tone?: string;
};

export const reviewReplyDraft: AiTaskForm<ReviewReplyInput, { reply: string }> = {
  // A null rating is sent as "0 of 5", and a tone other than "formal" or "brief" as "warm".
  ask({ restaurantName, rating, comment, tone }) {
    requireAiField(restaurantName, "Restaurant name");
    return aiRequest(
      "You draft short, polite replies to guest reviews for a restaurant. Promise no refund, compensation or specific action, and invent nothing about the visit. A manager edits and approves your draft.",
      [
        `Restaurant: ${clipAiText(restaurantName, 120)}`,
        `Rating: ${Number(rating) || 0} of 5`,
        `Comment: ${clipAiText(comment, 1200) || "(no comment)"}`,
        `Tone: ${tone === "formal" || tone === "brief" ? tone : "warm"}`,
        "Write at most 600 characters in the comment's language.",
        'Answer as {"reply": text}.',
      ],
    );
  },
  read(answer) {
    // The limit lies above the 600 characters asked for, so a slightly long reply isn't cut.
    const reply = clipAiText(answer.reply, 800);
    if (!reply) throw new AiTaskInputError("The AI returned an empty reply.");
    return { reply };
  },
};

export type ComplaintsInput = { comments: { id: string; text: string }[] };
export type ComplaintClusters = { clusters: { label: string; ids: string[]; summary: string }[] };

export const complaintCluster: AiTaskForm<ComplaintsInput, ComplaintClusters> = {
  ask({ comments }) {
    // Blank comments are dropped before counting: three comments of which two are blank leave one,
    // and `ask` throws.
    const written = asList(comments).length ? comments.filter(({ text }) => clipAiText(text)) : [];
    if (written.length < 2) {
      throw new AiTaskInputError("At least two comments are needed to group complaints.");
    }
    return aiRequest(
      "You group guest complaints into a few clear themes. Use only the given comment ids, each at most once.",
      [
        ...written
          .slice(0, 150)
          .map(({ id, text }) => `[${clipAiText(id, 60)}] ${clipAiText(text, 400)}`),
        "",
        'Answer with at most 8 clusters as {"clusters": [{"label": a short theme, "ids": [comment ids], "summary": one sentence}]}.',
      ],
    );
  },
  read(answer, { comments }) {
    // An id stays with the first cluster that names it. If the clusters list a, b and then b, c,
    // the second keeps only c.
    const taken = new Set<string>();
    const clusters = asRecords(answer.clusters).map((entry) => {
      const ids = readKnownIds(entry.ids, comments, 60).filter((id) => !taken.has(id));
      for (const id of ids) taken.add(id);
      return { label: clipAiText(entry.label, 80), ids, summary: clipAiText(entry.summary, 300) };
    });
    // Filtering comes before the cut to 8, so clusters left without ids or a label take no place.
    return { clusters: clusters.filter(({ label, ids }) => label && ids.length > 0).slice(0, 8) };
  },
};
