/*
 * Plays one training course for a learner at an outlet: a lesson with its film and checkpoints, or
 * the quiz. Course, outlet and the learner's name pick the progress record, and ticks made since
 * then are laid over it from local state. Ticks, finished lessons and graded quizzes all go
 * through saveCourseProgress, which sends a whole row and then awaits the caller's refresh, so
 * that the new record can come back through the props. Finishing a lesson moves on to the next one
 * and, after the last, to the quiz.
 */
import { useRef, useState } from "react";
import type { Row } from "../../../backend/schema";
import { sayOnce } from "../../core/backend/write";
import { Field } from "../../core/forms/Field";
import { notify } from "../../core/toast";
import { Attachments } from "../Attachments";
import type { Course } from "../console/data";
import {
  checkpointsOf,
  gradeQuiz,
  parseClockDuration,
  progressFor,
  questionsOf,
  toVideoEmbedUrl,
} from "./course";
import type { AcademyInputs } from "./FranchiseAcademyModule";

/**
 * Without onEdit the header has no edit button.
 */
type Props = AcademyInputs & { course: Course; onBack: () => void; onEdit?: () => void };
/**
 * What a single action changes. In saveCourseProgress a field that is missing or null falls back
 * to the value in the record.
 */
type Patch = {
  completed_lesson_ids?: string[];
  checked_step_ids?: string[];
  quiz_score?: number;
  quiz_attempts?: number;
  status?: Row<"franchise_course_progress">["status"];
  certificate_code?: string | null;
  completed_at?: string | null;
};
/**
 * Four digits from 1000 to 9998, drawn at random and not counted up: a draw of 0.5 gives 1000 +
 * 4499 = 5499.
 */
const certificateNumber = () => 1000 + Math.floor(Math.random() * 8999);

/** One course for one learner: films, practice to tick off, and the quiz at the end. */
export function CoursePlayer(props: Props) {
  const { mode, franchisorId, outlet, outlets, course, progressRows, onRefresh, onBack } = props;
  const { defaultStaffName, defaultStaffRole, userId, onEdit } = props;
  // With no outlet given, the first in the list is used, and failing that the franchisor's id, so
  // progress always has an id to be stored under.
  const outletId = outlet?.id ?? outlets?.[0]?.id ?? franchisorId;
  // Copied first, since sort would reorder the caller's course. A lesson's position in this sorted
  // list is what place and index refer to.
  const lessons = [...course.lessons].sort((a, b) => (a.sort_order ?? 0) - (b.sort_order ?? 0));
  const questions = questionsOf(course.quiz_questions);
  const [learner, setLearner] = useState(defaultStaffName || "Crew Learner");
  // Looked up on each render, so typing another name switches to that person's record. own is read
  // for the name, status, score and certificate, ticked for the checkpoints and finished lessons.
  const { own, ticked } = progressFor(progressRows, course.id, outletId, learner);
  // Either a position in lessons or the quiz. In a course without lessons position 0 finds
  // nothing, and the quiz is shown.
  const [place, setPlace] = useState<number | "quiz">(0);
  const [isSaving, setIsSaving] = useState(false);
  // What was ticked here and isn't in the record yet, by the record that it belongs to.
  const [local, setLocal] = useState<{ of: string; steps: string[]; lessons: string[] } | null>(
    null,
  );
  // The chosen option's position by question id. Position 0 is a real answer, so an open question
  // is recognised by undefined and not by a falsy value.
  const [answers, setAnswers] = useState<Record<string, number>>({});
  // Null until the quiz is graded, and again as soon as an answer changes.
  const [result, setResult] = useState<{ score: number; passed: boolean } | null>(null);
  // Filled only while a plain video element is on screen; with an embedded player or no film it is
  // null.
  const film = useRef<HTMLVideoElement>(null);

  // An empty id means that the learner has no record yet.
  const recordId = ticked?.id ?? "";
  // Local ticks count only for the record they were made on. Those made before there was a record
  // carry an empty id and still count when the refresh brings the new one. Ticks made on one
  // record are passed over while another is shown.
  const isLocal = local !== null && (local.of === recordId || local.of === "");
  // Holds the ticks of the whole course, not just of the open lesson, so the counter beside the
  // checkpoints has to filter them.
  const steps = isLocal ? local.steps : (ticked?.checked_step_ids ?? []);
  const finished = isLocal ? local.lessons : (ticked?.completed_lesson_ids ?? []);
  // A mark of 0 counts as not set and becomes 80, as it does in the course editor.
  const passMark = course.passing_score || 80;
  const lesson = place === "quiz" ? undefined : lessons[place];
  // A true value also tells TypeScript that own exists, which the certificate chip relies on.
  const isCertified = own?.status === "certified";

  // Sends the full row. What the patch lacks comes from the ticks on screen or the record, then
  // from a default. A tick on a certified record thus keeps the status "certified", and a first
  // tick without a record starts as "in_progress" with 0 attempts. Resolves to true if the row was
  // written, which callers check before they move on.
  async function saveCourseProgress(patch: Patch) {
    setIsSaving(true);
    const row = {
      course_id: course.id,
      franchisor_id: franchisorId,
      outlet_id: outletId,
      user_id: userId ?? null,
      // The record keeps the name that it has, whatever letters are typed now.
      staff_name: own?.staff_name ?? (learner.trim() || defaultStaffName || "Crew Member"),
      staff_role: defaultStaffRole || (mode === "hq" ? "franchise_admin" : "staff"),
      completed_lesson_ids: patch.completed_lesson_ids ?? finished,
      checked_step_ids: patch.checked_step_ids ?? steps,
      quiz_score: patch.quiz_score ?? own?.quiz_score ?? null,
      quiz_attempts: patch.quiz_attempts ?? own?.quiz_attempts ?? 0,
      status: patch.status ?? own?.status ?? "in_progress",
      certificate_code: patch.certificate_code ?? own?.certificate_code ?? null,
      completed_at: patch.completed_at ?? own?.completed_at ?? null,
      updated_at: new Date().toISOString(),
    };
    // These three columns say which record is meant. user_id isn't among them, so two learners who
    // share a login are told apart by name.
    const { error } = await sayOnce(
      "franchise_course_progress",
      row,
      "course_id,outlet_id,staff_name",
    );
    // The refresh is awaited while isSaving is still set, so the checkboxes and the main buttons
    // stay disabled until it has ended.
    if (error) notify(error.message || "Could not save training progress", "err");
    else await onRefresh();
    setIsSaving(false);
    return !error;
  }

  async function toggleCheckpoint(id: string) {
    const next = steps.includes(id) ? steps.filter((one) => one !== id) : [...steps, id];
    // Set before the save, so the box changes at once. local replaces both lists together, so the
    // finished lessons must be carried along. After a failed save the tick stays here and goes out
    // with the next one.
    setLocal({ of: recordId, steps: next, lessons: finished });
    await saveCourseProgress({ checked_step_ids: next });
  }

  function jumpToCheckpoint(time: string) {
    const seconds = parseClockDuration(time);
    // Null means that the time couldn't be read. The test isn't for a falsy value, because 0 is
    // the start of the film.
    if (seconds === null || !film.current) return;
    film.current.currentTime = seconds;
    // play() returns a promise that rejects when the browser refuses to start. Catching it avoids
    // an unhandled rejection, and the film still stands at the new position.
    film.current.play().catch(() => {});
  }

  async function completeLesson(id: string, index: number) {
    // Finishing a lesson a second time doesn't add its id twice.
    const next = finished.includes(id) ? finished : [...finished, id];
    setLocal({ of: recordId, steps, lessons: next });
    // After a failed save the learner stays on this lesson and can press the button again.
    if (!(await saveCourseProgress({ completed_lesson_ids: next }))) return;
    // index counts from 0 and the messages from 1. With three lessons, index 1 says that Lesson 2
    // is completed and opens Lesson 3, while index 2 leads to the quiz.
    if (index + 1 < lessons.length) {
      setPlace(index + 1);
      notify(`✓ Lesson ${index + 1} completed — advancing to Lesson ${index + 2}!`);
    } else {
      setPlace("quiz");
      notify("✓ All lessons completed! Ready for Station Certification Quiz.");
    }
  }

  async function gradeCourseQuiz() {
    // One open question is enough to refuse grading. Without questions this passes, and the course
    // is certified below with a score of 100.
    if (questions.some(({ id }) => answers[id] === undefined)) {
      return notify(`Answer all ${questions.length} questions before submitting`, "err");
    }
    const score = questions.length === 0 ? 100 : gradeQuiz(questions, answers);
    // Reaching the mark is enough: 80 passes at a mark of 80.
    const passed = questions.length === 0 || score >= passMark;
    // A code that the record already has is kept on a later pass. A new one takes the letters and
    // digits of the course code: TRN-205 and the number 5499 give CERT-TRN205-5499.
    const code = passed
      ? own?.certificate_code ||
        `CERT-${course.code.replace(/[^A-Za-z0-9]/g, "")}-${certificateNumber()}`
      : null;
    // Set before the save, so the marked answers show even if the record can't be written.
    setResult({ score, passed });
    // Handing in a quiz that has questions marks all lessons as finished, whether it is passed or
    // not. Without questions the list stays as it is. Each submission counts as an attempt, so a
    // record with 1 goes to 2.
    const isSaved = await saveCourseProgress({
      completed_lesson_ids: questions.length === 0 ? finished : lessons.map(({ id }) => id),
      quiz_score: score,
      quiz_attempts: (own?.quiz_attempts ?? 0) + 1,
      status: passed ? "certified" : "in_progress",
      certificate_code: code,
      completed_at: passed ? new Date().toISOString() : null,
    });
    // The failure has already been reported by saveCourseProgress, so no result message follows
    // it.
    if (!isSaved) return;
    if (questions.length === 0) notify(`🏆 Congratulations! Certified on ${course.code}!`);
    else if (passed) notify(`🏆 Score ${score}% — Station Certification Awarded (${code})!`);
    else {
      notify(
        `Scored ${score}% (Required: ${passMark}%). Review explanations below & retry!`,
        "err",
      );
    }
  }

  // A truthy value goes into an iframe; otherwise the link is played by a plain video element.
  // Jumping needs that element, so the jump buttons are left out for embedded films.
  const embedded = toVideoEmbedUrl(lesson?.video_url);
  const checkpoints = checkpointsOf(lesson?.interactive_steps);
  // Gives the lesson view a plain number to calculate with. While the quiz is open it is one past
  // the last lesson.
  const index = typeof place === "number" ? place : lessons.length;

  // The quiz entry is highlighted whenever no lesson is shown. The certificate panel appears for a
  // certificate on record or for a pass just now, and the fresh score goes before the stored one:
  // 90 now and 85 on record shows 90.
  return (
    <section className="grid grid-cols-1 gap-4">
      <header className="card grid gap-3 p-4">
        <div className="flex flex-wrap items-center gap-3">
          <button type="button" className="btn btn-sm" onClick={onBack}>
            ← Back to Courses
          </button>
          <span className="badge" translate="no">
            {course.code}
          </span>
          {isCertified && (
            <span className="chip tone-success">{`🏆 Certified (${own.certificate_code})`}</span>
          )}
          {onEdit && (
            <button type="button" className="btn btn-sm ms-auto" onClick={onEdit}>
              ✏️ Edit Course / Upload Video
            </button>
          )}
        </div>
        <h2 className="font-bold text-xl" translate="no">
          {`${course.thumbnail_emoji} ${course.title}`}
        </h2>
        <p className="text-muted text-sm">
          {`${lessons.length} Interactive Lesson(s) · Passing Score ${passMark}%`}
        </p>
        <Field
          label="Learner:"
          className="max-w-sm"
          placeholder="Staff Name"
          value={learner}
          onChange={(event) => {
            // Another name means another record. Ticks, result and answers are dropped with each
            // change, so that they aren't shown or saved under the new name.
            setLearner(event.target.value);
            setLocal(null);
            setResult(null);
            setAnswers({});
          }}
        />
      </header>
      <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[20rem_1fr]">
        <nav className="card grid gap-2 p-3 max-lg:order-last" aria-label="Course Modules & Quiz">
          <h3 className="font-bold">Course Modules &amp; Quiz</h3>
          {lessons.map((one, at) => (
            <button
              key={one.id}
              type="button"
              className={`rounded-xl p-3 text-start ${at === place ? "tone-primary" : "bg-sunk"}`}
              aria-current={at === place ? "step" : undefined}
              onClick={() => setPlace(at)}
            >
              <strong className="line-clamp-2" translate="no">
                {`${finished.includes(one.id) ? "✅" : "🎬"} ${one.title}`}
              </strong>
              <span className="text-sm">
                {`${one.duration_minutes} min · ${checkpointsOf(one.interactive_steps).length} practice steps`}
              </span>
            </button>
          ))}
          <button
            type="button"
            className={`rounded-xl p-3 text-start ${lesson ? "bg-sunk" : "tone-primary"}`}
            onClick={() => setPlace("quiz")}
          >
            <strong className="block">
              {isCertified ? "🏆 Station Certification Quiz" : "📝 Station Certification Quiz"}
            </strong>
            <span className="text-sm">{`${questions.length} Questions · Pass ${passMark}%`}</span>
          </button>
          <Attachments
            files={course.attachments}
            title="📎 Uploaded Course Handbooks & Recipe Cards"
          />
        </nav>
        {lesson ? (
          <article className="card grid grid-cols-1 gap-4 p-4">
            <div>
              <p className="text-muted text-sm">
                {`Interactive Video Lesson ${index + 1} of ${lessons.length}`}
              </p>
              <h3 className="font-bold text-lg" translate="no">
                {lesson.title}
              </h3>
            </div>
            {embedded ? (
              <iframe
                className="aspect-video w-full rounded-xl"
                src={embedded}
                title={lesson.title}
                allow="accelerometer; autoplay; clipboard-write; encrypted-media; gyroscope; picture-in-picture"
                allowFullScreen
              />
            ) : lesson.video_url ? (
              // biome-ignore lint/a11y/useMediaCaption: crews film these themselves; the text stands below
              <video
                key={lesson.video_url}
                ref={film}
                className="w-full rounded-xl"
                src={lesson.video_url}
                controls
                playsInline
              />
            ) : (
              <p className="rounded-xl bg-sunk p-6 text-center text-muted">
                {mode === "hq"
                  ? 'No video uploaded for this lesson yet. Click "Edit Course / Upload Video" above to upload an MP4/WebM training video.'
                  : "No video uploaded for this lesson yet."}
              </p>
            )}
            {lesson.video_url && lesson.video_caption && (
              <p className="text-muted text-sm" translate="no">{`🎬 ${lesson.video_caption}`}</p>
            )}
            {lesson.summary_markdown && (
              <p className="whitespace-pre-line" translate="no">
                {lesson.summary_markdown}
              </p>
            )}
            {lesson.key_takeaways.length > 0 && (
              <div className="tone-info rounded-xl p-3">
                <strong>💡 Critical Station Standards to Remember</strong>
                <ul className="list-disc ps-5" translate="no">
                  {lesson.key_takeaways.map((text) => (
                    <li key={text}>{text}</li>
                  ))}
                </ul>
              </div>
            )}
            <Attachments files={lesson.attachments} />
            {checkpoints.length > 0 && (
              <fieldset className="grid gap-2">
                <legend className="mb-2 flex flex-wrap gap-x-3 font-bold">
                  🖐️ Interactive Station Practice Checkpoints (Tick as you practice)
                  <span className="font-normal text-muted">
                    {`${checkpoints.filter(({ id }) => steps.includes(id)).length} / ${checkpoints.length} Completed`}
                  </span>
                </legend>
                {checkpoints.map((step) => (
                  <div
                    key={step.id}
                    className={`grid gap-1 rounded-xl p-3 ${steps.includes(step.id) ? "tone-success" : "bg-sunk"}`}
                  >
                    <div className="flex flex-wrap items-center gap-3">
                      <label className="flex min-h-11 min-w-0 flex-1 items-center gap-3 font-semibold">
                        <input
                          type="checkbox"
                          className="checkbox checkbox-primary"
                          checked={steps.includes(step.id)}
                          disabled={isSaving}
                          onChange={() => toggleCheckpoint(step.id)}
                        />
                        <span translate="no">{step.title}</span>
                      </label>
                      {step.timestamp_label && lesson.video_url && !embedded && (
                        <button
                          type="button"
                          className="btn btn-sm"
                          onClick={() => jumpToCheckpoint(step.timestamp_label)}
                        >
                          {`▶ Jump ${step.timestamp_label}`}
                        </button>
                      )}
                    </div>
                    <p translate="no">{step.action_prompt}</p>
                    {step.critical_warning && (
                      <p className="font-semibold text-danger">
                        {`⚠️ Safety / Audit Alert: ${step.critical_warning}`}
                      </p>
                    )}
                  </div>
                ))}
              </fieldset>
            )}
            <div className="flex flex-wrap items-center gap-3">
              <p className="min-w-0 flex-1 basis-48 text-muted text-sm">
                Progress saves automatically to Brand Academy
              </p>
              <button
                type="button"
                className="btn btn-primary btn-op"
                disabled={isSaving}
                onClick={() => completeLesson(lesson.id, index)}
              >
                {index + 1 < lessons.length
                  ? "✓ Complete Lesson & Next Video →"
                  : "✓ Complete Lesson & Open Certification Quiz →"}
              </button>
            </div>
          </article>
        ) : (
          <article className="card grid grid-cols-1 gap-4 p-4">
            <div>
              <p className="text-muted text-sm">Interactive Station Certification Assessment</p>
              <h3 className="font-bold text-lg">{`📝 ${course.title} — Final Quiz`}</h3>
              <p>{`Score at least ${passMark}% to earn your verified station badge.`}</p>
            </div>
            {(isCertified || result?.passed) && (
              <div className="tone-success rounded-xl p-4 text-center">
                <p className="text-4xl">🏆</p>
                <strong className="block">{`Station Certification Verified — ${learner}`}</strong>
                <p className="text-sm">
                  {`Course: ${course.code} · Score: ${result?.score ?? own?.quiz_score ?? 100}% · Certificate ID: ${own?.certificate_code ?? "CERT-VERIFIED"}`}
                </p>
              </div>
            )}
            {questions.map((question, at) => (
              <fieldset key={question.id} className="grid gap-2">
                <legend className="mb-2 font-semibold" translate="no">
                  {`Q${at + 1}. ${question.question}`}
                </legend>
                {question.options.map((option, choice) => {
                  const isChosen = answers[question.id] === choice;
                  const isRight = question.correct_index === choice;
                  // Before grading only the chosen option stands out. Afterwards the right one is
                  // marked whether it was chosen or not, and a wrong choice is marked too: with
                  // option 2 right and 0 chosen, 2 gets the success tone, 0 the danger tone and
                  // the others stay plain.
                  const tone = result
                    ? isRight
                      ? "tone-success"
                      : isChosen
                        ? "tone-danger"
                        : "bg-sunk"
                    : isChosen
                      ? "tone-primary"
                      : "bg-sunk";
                  return (
                    <button
                      key={option}
                      type="button"
                      className={`min-h-12 rounded-xl p-3 text-start ${tone}`}
                      aria-pressed={isChosen}
                      translate="no"
                      onClick={() => {
                        setAnswers({ ...answers, [question.id]: choice });
                        // A changed answer takes the grading off the screen for all questions,
                        // until the quiz is submitted again. The saved record isn't touched.
                        setResult(null);
                      }}
                    >
                      {result && (isRight ? "✅ " : isChosen ? "❌ " : "")}
                      {option}
                    </button>
                  );
                })}
                {result && question.explanation && (
                  <p className="text-sm">{`Why: ${question.explanation}`}</p>
                )}
              </fieldset>
            ))}
            <div className="flex flex-wrap items-center gap-3">
              <p className="min-w-0 flex-1 basis-48 text-muted text-sm">
                {result && !result.passed
                  ? `Scored ${result.score}% — select updated answers above and retry!`
                  : "Results sync live to your Outlet & Brand HQ Training Matrix."}
              </p>
              <button
                type="button"
                className="btn btn-primary btn-op"
                disabled={isSaving}
                onClick={gradeCourseQuiz}
              >
                {isSaving ? "Grading…" : "🎯 Submit & Grade Certification Quiz"}
              </button>
            </div>
          </article>
        )}
      </div>
    </section>
  );
}
