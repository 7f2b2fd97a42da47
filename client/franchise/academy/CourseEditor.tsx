/*
 * Creates or edits one training course in a dialog: its details, documents, video lessons with
 * checkpoints, and quiz. draftOf turns the stored course, or none, into an editable draft with the
 * gaps filled. The inputs change that draft, and each render derives from it the trimmed and
 * filtered form that a save would send. Uploads store their files at once but only put the links
 * into the draft, so the course itself is written when saveCourse sends everything in a single
 * call. A successful save closes the dialog.
 */
import { useState } from "react";
import type { Json } from "../../../backend/schema";
import { supabase } from "../../core/backend/supabase";
import { Field, NumberField, SelectField } from "../../core/forms/Field";
import { useOpenedForm } from "../../core/forms/row-form";
import { newId } from "../../core/new-id";
import { notify } from "../../core/toast";
import { CancelOrConfirm } from "../../core/ui/CancelOrConfirm";
import { Modal } from "../../core/ui/Modal";
import { PlusSign } from "../../core/ui/PlusSign";
import type { Course } from "../console/data";
import { done, useWrite } from "../console/use-write";
import { FilePicker } from "../FilePicker";
import { attachmentsOf, uploadAll, uploadFranchiseFile } from "../media";
import {
  ACADEMY_COURSE_CATEGORIES,
  type Checkpoint,
  checkpointsOf,
  type Question,
  questionsOf,
} from "./course";
import type { AcademyInputs } from "./FranchiseAcademyModule";

type Props = AcademyInputs & { course: Course | null; onClose: () => void };
/**
 * A lesson as the form holds it. Texts are empty strings where the record may have null, so that
 * the inputs stay controlled. A lesson added here carries no id.
 */
type Lesson = {
  id?: string;
  title: string;
  duration_minutes: number;
  video_url: string;
  video_caption: string;
  summary_markdown: string;
  /**
   * No input edits the takeaways or the lesson's attachments. They are carried along so that a
   * save sends them back unchanged.
   */
  key_takeaways: string[];
  steps: Checkpoint[];
  attachments: Json;
};

/**
 * The id is made at once, because the form keys its rows by it and the player records ticks by it.
 * The random characters tell apart steps made within the same millisecond.
 */
const newStep = (title: string, action_prompt: string, timestamp_label = "00:00"): Checkpoint => ({
  id: `st-${Date.now()}-${Math.random().toString(36).slice(2, 5)}`,
  timestamp_label,
  title,
  action_prompt,
});
/**
 * The first step comes from the caller, so a new lesson starts with a checkpoint row to fill in.
 */
const newLesson = (title: string, minutes: number, step: Checkpoint): Lesson => ({
  title,
  duration_minutes: minutes,
  video_url: "",
  video_caption: "",
  summary_markdown: "",
  key_takeaways: [],
  steps: [step],
  attachments: [],
});
/**
 * Four empty options match the four places that the select for the right answer offers.
 * correct_index counts from 0, so the first option is the right one until another is chosen.
 */
const newQuestion = (): Question => ({
  id: `q-${Date.now()}-${Math.random().toString(36).slice(2, 5)}`,
  question: "",
  options: ["", "", "", ""],
  correct_index: 0,
  explanation: "",
});

/**
 * Builds the first state of the form. Without a course it gives defaults, such as 15 minutes and a
 * pass mark of 80. Empty lists of lessons or questions are topped up to one entry, so that there
 * is a row to type into.
 */
function draftOf(course: Course | null) {
  const questions = questionsOf(course?.quiz_questions);
  // sort works in place, so it gets a copy and the course from the props keeps its order. A stored
  // duration of 0 becomes 5 minutes.
  const lessons: Lesson[] = [...(course?.lessons ?? [])]
    .sort((a, b) => a.sort_order - b.sort_order)
    .map((lesson) => ({
      id: lesson.id,
      title: lesson.title,
      duration_minutes: lesson.duration_minutes || 5,
      video_url: lesson.video_url ?? "",
      video_caption: lesson.video_caption ?? "",
      summary_markdown: lesson.summary_markdown ?? "",
      key_takeaways: lesson.key_takeaways,
      steps: checkpointsOf(lesson.interactive_steps),
      attachments: lesson.attachments,
    }));
  // Used only where there are no lessons, which can also be true of an existing course. It has a
  // title, so it passes the filter for untitled lessons and is saved with the course unless that
  // title is cleared.
  const starter = course
    ? newLesson(
        "Lesson 1: Video Walkthrough & Station Practice",
        8,
        newStep(
          "Station Prep & Safety Check",
          "Verify sanitized utensils, scoops, and calibrated temps.",
        ),
      )
    : newLesson(
        "Lesson 1: Interactive Video & Hands-On Checkpoints",
        8,
        newStep(
          "Step 1 Practice Checkpoint",
          "Follow video demonstration and confirm station readiness.",
        ),
      );
  // A new course is offered a code from TRN-100 to TRN-998: a random draw of 0.5 gives 100 + 449,
  // so TRN-549. It stands in an open field and can be overwritten. Minutes and mark are kept as
  // strings, so that a field can be empty while somebody types.
  return {
    code: course?.code ?? `TRN-${100 + Math.floor(Math.random() * 899)}`,
    title: course?.title ?? "",
    category: course?.category ?? "food_preparation",
    icon: course ? course.thumbnail_emoji || "🎓" : "🍛",
    minutes: String(course?.estimated_minutes ?? 15),
    mark: String(course?.passing_score ?? 80),
    dish: course?.linked_menu_item_id ?? "",
    sku: course?.linked_catalog_item_id ?? "",
    sop: course?.linked_sop_id ?? "",
    description: course?.description ?? "",
    attachments: attachmentsOf(course?.attachments),
    lessons: lessons.length ? lessons : [starter],
    questions: questions.length ? questions : [newQuestion()],
  };
}
/**
 * Taken from draftOf, so a field added there is known to the setters at once.
 */
type Draft = ReturnType<typeof draftOf>;
/**
 * Gives a new list in which one item is merged with part, while the others stay the same objects.
 * An index outside the list changes nothing. The comma in the type parameter is needed in a TSX
 * file, where it would otherwise be read as a tag.
 */
const replaced = <Item,>(list: readonly Item[], index: number, part: Partial<Item>) =>
  list.map((item, at) => (at === index ? { ...item, ...part } : item));

export function CourseEditor(props: Props) {
  // The lists to link to default to empty; each select then offers just its "Optional" entry.
  const {
    course,
    franchisorId,
    menuItems = [],
    catalog = [],
    sops = [],
    onRefresh,
    onClose,
  } = props;
  const { isBusy, write } = useWrite(onRefresh);
  // Read once, when the editor mounts. A refreshed course prop therefore doesn't overwrite what is
  // being typed, and showing another course takes a new mount.
  const [draft, setDraft] = useState(() => draftOf(course));
  // A second try after a lost answer means the same course.
  const [id] = useState(() => course?.id ?? newId());
  /** The course's documents, or the film of the lesson at this place. */
  const [uploading, setUploading] = useState<"docs" | number | null>(null);
  // Replaces whole fields, so a list given here must be complete.
  const set = (part: Partial<Draft>) => setDraft((now) => ({ ...now, ...part }));
  // Starts from the newest lessons and not from the rendered draft, because an upload ends long
  // after the render that began it. Changes made to other lessons in the meantime are kept.
  const setLesson = (index: number, part: Partial<Lesson>) =>
    setDraft((now) => ({ ...now, lessons: replaced(now.lessons, index, part) }));
  // Starts from the rendered questions, which is enough because the callers are input handlers
  // that run at once.
  const setQuestion = (index: number, part: Partial<Question>) =>
    set({ questions: replaced(draft.questions, index, part) });

  async function uploadDocuments(files: File[]) {
    // The same state serves both kinds of upload: "docs" makes the document picker busy, and a
    // number makes the film picker of the lesson at that place busy.
    setUploading("docs");
    try {
      const stored = await uploadAll(franchisorId, "course-docs", files);
      // Added to the newest list, so a document removed during the upload stays removed. Removing
      // one takes its link out of the draft and doesn't touch the stored file.
      setDraft((now) => ({ ...now, attachments: [...now.attachments, ...stored] }));
      notify(`Uploaded ${stored.length} training document(s)!`);
    } catch (failure) {
      notify((failure as Error).message || "Document upload failed", "err");
    } finally {
      // Runs after a failure too, so the picker can be used again.
      setUploading(null);
    }
  }

  async function uploadVideo(index: number, file: File) {
    setUploading(index);
    try {
      const { url, name } = await uploadFranchiseFile(franchisorId, "course-videos", file);
      // A caption that is already there stays, otherwise the file's name serves. The form has no
      // field for it, but the player prints it below the film.
      const caption = draft.lessons[index]?.video_caption || name;
      setLesson(index, { video_url: url, video_caption: caption });
      notify(`Uploaded training video "${name}"!`);
    } catch (failure) {
      notify((failure as Error).message || "Video upload failed", "err");
    } finally {
      setUploading(null);
    }
  }

  // From here down to the form, values are cleaned on each render: " trn-7 " becomes "TRN-7". The
  // draft keeps what was typed, so spaces don't vanish under the cursor.
  const code = draft.code.trim().toUpperCase();
  const title = draft.title.trim();
  // A lesson with a blank title is left out of the save, together with its film and checkpoints.
  const lessons = draft.lessons.filter((lesson) => lesson.title.trim());
  // Keeps questions that have a text and at least one filled option. Blank options are named and
  // not removed, since correct_index points to a place: ["Rinse", "", "Wipe", ""] becomes Rinse,
  // Option 2, Wipe, Option 4, and index 2 still means Wipe.
  const questions = draft.questions
    .filter(({ question, options }) => question.trim() && options.some((text) => text.trim()))
    .map((question, at) => ({
      id: question.id || `q-${at + 1}`,
      question: question.question.trim(),
      options: question.options.map((text, place) => text.trim() || `Option ${place + 1}`),
      correct_index: question.correct_index || 0,
      explanation: question.explanation?.trim() ?? "",
    }));
  // What is saved. Difficulty and is_mandatory have no input here and pass through from the
  // course, or get a default. Blank texts and links become null. Numbers are rounded, so 7.5
  // minutes become 8, and a blank, unreadable or zero value falls back to 15 minutes or a mark of
  // 80. Lessons carry no sort_order, so their place in the list is all that tells their order.
  const form = {
    course: {
      id,
      code,
      title,
      category: draft.category,
      difficulty: course?.difficulty || "station_certified",
      thumbnail_emoji: draft.icon.trim() || "🎓",
      estimated_minutes: Math.round(Number(draft.minutes)) || 15,
      passing_score: Math.round(Number(draft.mark)) || 80,
      is_mandatory: course?.is_mandatory ?? true,
      linked_menu_item_id: draft.dish || null,
      linked_catalog_item_id: draft.sku || null,
      linked_sop_id: draft.sop || null,
      description: draft.description.trim() || null,
      attachments: draft.attachments,
      quiz_questions: questions,
    },
    lessons: lessons.map(({ steps, ...lesson }) => ({
      ...lesson,
      title: lesson.title.trim(),
      video_url: lesson.video_url.trim() || null,
      video_caption: lesson.video_caption.trim() || null,
      summary_markdown: lesson.summary_markdown.trim() || null,
      interactive_steps: steps.filter((step) => step.title.trim()),
    })),
  };
  // The second argument is the course as it came in, or null for a new one. The callback in
  // saveCourse gets shown and opened beside the row and hands all of them to the database
  // function.
  const send = useOpenedForm(form, course && { course, lessons: course.lessons });

  async function saveCourse() {
    // Tested after trimming, so a title made of spaces counts as missing.
    if (!code || !title) return notify("Course Code and Title are required", "err");
    // Counts the lessons that would be saved: a form with a single untitled lesson is refused
    // here.
    if (lessons.length === 0) return notify("Add at least one training lesson", "err");
    const isSaved = await write(async () => {
      // Course and lessons go out in one call, so there is no second request that could fail after
      // the first has succeeded.
      const saving = send(({ row, shown, opened }) =>
        supabase.rpc("save_franchise_course", {
          p_franchisor_id: franchisorId,
          p_course: row.course as Json,
          p_lessons: row.lessons as Json,
          p_shown: shown as Json,
          p_opened: opened as Json,
        }),
      );
      // Awaited before the message is chosen, so the text about success is returned only if
      // nothing was thrown here.
      await done(saving);
      return course
        ? `Updated interactive course ${code}`
        : `Published interactive course ${code}!`;
    }, "Failed to save course");
    // After a failure the dialog stays open and the draft is still there to send again.
    if (isSaved) onClose();
  }

  // Draws one of the three optional links. key names both the field that is read and the one that
  // is written. The empty value of the extra option means no link and is saved as null.
  const link = (
    key: "dish" | "sku" | "sop",
    label: string,
    options: { id: string; text: string }[],
  ) => (
    <SelectField
      label={label}
      value={draft[key]}
      onChange={(event) => set({ [key]: event.target.value })}
      options={options.map(({ id, text }) => [id, text])}
    >
      <option value="">— Optional —</option>
    </SelectField>
  );

  // Rendered from the draft and not from the cleaned form, so the counts in the headings include
  // untitled lessons and blank questions that a save leaves out. The remove button of a lesson is
  // shown only while there are at least two, so the list never becomes empty.
  return (
    <Modal
      open
      onClose={onClose}
      title={
        course
          ? `✏️ Edit Interactive Course — ${course.code}`
          : "🎬 Create Interactive Learning Course (Videos, Docs & Quiz)"
      }
      wide
      sheet
      footer={
        <CancelOrConfirm onCancel={onClose} onConfirm={saveCourse} disabled={isBusy}>
          {isBusy ? "Publishing Course…" : "💾 Publish Interactive Course"}
        </CancelOrConfirm>
      }
    >
      <div className="grid gap-4">
        <div className="grid gap-3 sm:grid-cols-2 lg:grid-cols-4">
          <Field
            label="Course Code *"
            value={draft.code}
            onChange={(event) => set({ code: event.target.value.toUpperCase() })}
          />
          <Field
            label="Icon"
            value={draft.icon}
            onChange={(event) => set({ icon: event.target.value })}
          />
          <NumberField
            label="Duration (m)"
            min={1}
            value={draft.minutes}
            onChange={(minutes) => set({ minutes })}
          />
          <NumberField
            label="Pass Quiz %"
            min={0}
            max={100}
            value={draft.mark}
            onChange={(mark) => set({ mark })}
          />
          <SelectField
            label="Training Track *"
            className="sm:col-span-2"
            value={draft.category}
            onChange={(event) => set({ category: event.target.value })}
            options={ACADEMY_COURSE_CATEGORIES.map(({ id, icon, label }) => [
              id,
              `${icon} ${label}`,
            ])}
          />
          <Field
            className="sm:col-span-2"
            label="Course Title *"
            placeholder="e.g. How to Prepare Crispy Chicken Bucket & Operate Pressure Fryer"
            value={draft.title}
            onChange={(event) => set({ title: event.target.value })}
          />
          {link(
            "dish",
            "Link Dish",
            menuItems.map(({ id, name }) => ({ id, text: name })),
          )}
          {link(
            "sku",
            "Link Equipment",
            catalog.map(({ id, sku, name }) => ({ id, text: `${sku} · ${name}` })),
          )}
          {link(
            "sop",
            "Link SOP",
            sops.map(({ id, code }) => ({ id, text: code })),
          )}
        </div>
        <label className="label">
          Course Overview
          <textarea
            className="input"
            rows={2}
            placeholder="What will cooks, operators, or cashiers master in this course?"
            value={draft.description}
            onChange={(event) => set({ description: event.target.value })}
          />
        </label>
        <section className="grid gap-2">
          <h3 className="font-bold">
            {`📎 Course Handbooks, Recipe PDFs & Equipment Diagrams (${draft.attachments.length})`}
          </h3>
          <div className="flex flex-wrap items-center gap-2">
            {draft.attachments.map((file) => (
              <span key={file.url} className="chip" translate="no">
                {`📄 ${file.name}`}
                <button
                  type="button"
                  aria-label={`Remove ${file.name}`}
                  onClick={() =>
                    set({ attachments: draft.attachments.filter(({ url }) => url !== file.url) })
                  }
                >
                  ✕
                </button>
              </span>
            ))}
            <FilePicker
              label="📤 Upload Course PDF / Doc"
              busyLabel="Uploading…"
              isBusy={uploading === "docs"}
              accept=".pdf,.doc,.docx,.png,.jpg,.jpeg,.webp"
              isMultiple
              onPick={uploadDocuments}
            />
          </div>
        </section>
        <section className="grid gap-3">
          <h3 className="font-bold">{`🎬 Interactive Video Lessons (${draft.lessons.length})`}</h3>
          {draft.lessons.map((lesson, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: new lessons have no id yet
            <div key={index} className="card grid gap-3 p-3">
              <div className="flex flex-wrap items-end gap-2">
                <Field
                  className="min-w-0 flex-1 basis-64"
                  label={`Lesson ${index + 1}`}
                  placeholder="Lesson Title *"
                  value={lesson.title}
                  onChange={(event) => setLesson(index, { title: event.target.value })}
                />
                <FilePicker
                  label="🎥 Upload Video (.mp4/.webm)"
                  busyLabel="Uploading Video…"
                  isBusy={uploading === index}
                  accept="video/mp4,video/webm,video/quicktime,.mp4,.webm,.mov"
                  onPick={([file]) => file && uploadVideo(index, file)}
                />
                {draft.lessons.length > 1 && (
                  <button
                    type="button"
                    className="btn btn-sm"
                    aria-label={`Remove lesson ${index + 1}`}
                    onClick={() => set({ lessons: draft.lessons.filter((_, at) => at !== index) })}
                  >
                    ✕
                  </button>
                )}
              </div>
              <Field
                label="Video"
                placeholder="Uploaded Video URL or YouTube / Vimeo link…"
                value={lesson.video_url}
                onChange={(event) => setLesson(index, { video_url: event.target.value })}
              />
              <Field
                label="Summary"
                placeholder="Lesson Summary / Instructions…"
                value={lesson.summary_markdown}
                onChange={(event) => setLesson(index, { summary_markdown: event.target.value })}
              />
              <h4 className="font-semibold">
                {`🖐️ Interactive Checkpoints (${lesson.steps.length})`}
              </h4>
              {lesson.steps.map((step, at) => {
                // Writes through two levels: the step is replaced in its lesson's list, then that
                // lesson in the draft. A step whose title is left blank is dropped when the form
                // is built.
                const setStep = (part: Partial<Checkpoint>) =>
                  setLesson(index, { steps: replaced(lesson.steps, at, part) });
                // The time is free text here. Only the player tries to read it as a clock time,
                // when somebody presses its jump button.
                return (
                  <div key={step.id} className="grid gap-2 sm:grid-cols-[6rem_1fr_2fr]">
                    <input
                      className="input"
                      aria-label={`Time of checkpoint ${at + 1}`}
                      placeholder="00:03"
                      value={step.timestamp_label}
                      onChange={(event) => setStep({ timestamp_label: event.target.value })}
                    />
                    <input
                      className="input"
                      aria-label={`Title of checkpoint ${at + 1}`}
                      placeholder="Checkpoint Title"
                      value={step.title}
                      onChange={(event) => setStep({ title: event.target.value })}
                    />
                    <input
                      className="input"
                      aria-label={`Prompt of checkpoint ${at + 1}`}
                      placeholder="Hands-on action prompt for learner…"
                      value={step.action_prompt}
                      onChange={(event) => setStep({ action_prompt: event.target.value })}
                    />
                  </div>
                );
              })}
              <button
                type="button"
                className="btn btn-sm justify-self-start"
                onClick={() =>
                  setLesson(index, { steps: [...lesson.steps, newStep("", "", "00:05")] })
                }
              >
                <PlusSign /> Add Checkpoint
              </button>
            </div>
          ))}
          <button
            type="button"
            className="btn justify-self-start"
            onClick={() =>
              set({
                lessons: [
                  ...draft.lessons,
                  newLesson(
                    `Lesson ${draft.lessons.length + 1}: Hands-On Walkthrough`,
                    6,
                    newStep("Practice Checkpoint 1", "Verify step execution at station."),
                  ),
                ],
              })
            }
          >
            <PlusSign /> Add Video Lesson
          </button>
        </section>
        <section className="grid gap-3">
          <h3 className="font-bold">
            {`📝 Certification Quiz Questions (${draft.questions.length})`}
          </h3>
          {draft.questions.map((question, index) => (
            <div key={question.id} className="card grid gap-2 p-3 sm:grid-cols-2">
              <input
                className="input sm:col-span-2"
                aria-label={`Question ${index + 1}`}
                placeholder={`Question #${index + 1}`}
                value={question.question}
                onChange={(event) => setQuestion(index, { question: event.target.value })}
              />
              {question.options.map((option, place) => (
                <input
                  // biome-ignore lint/suspicious/noArrayIndexKey: a question's options keep their places
                  key={place}
                  className="input"
                  aria-label={`Option ${place + 1} of question ${index + 1}`}
                  placeholder={`Option #${place + 1}`}
                  value={option}
                  onChange={(event) =>
                    setQuestion(index, {
                      options: question.options.map((old, at) =>
                        at === place ? event.target.value : old,
                      ),
                    })
                  }
                />
              ))}
              <select
                className="input"
                aria-label={`Right answer of question ${index + 1}`}
                value={question.correct_index}
                onChange={(event) =>
                  setQuestion(index, { correct_index: Number(event.target.value) })
                }
              >
                {[0, 1, 2, 3].map((place) => (
                  <option key={place} value={place}>{`Correct: #${place + 1}`}</option>
                ))}
              </select>
            </div>
          ))}
          <button
            type="button"
            className="btn justify-self-start"
            onClick={() => set({ questions: [...draft.questions, newQuestion()] })}
          >
            <PlusSign /> Add Quiz Question
          </button>
        </section>
      </div>
    </Modal>
  );
}
