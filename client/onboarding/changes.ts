import { isValidTimeZone } from "../core/venue-time";
import type { OnboardingAnswers, ServiceStyle } from "./answers";
import { usualTaxRate } from "./region";
import type { StepId } from "./steps";

/** What an answer changes of the others, and what keeps somebody on a step. */

export function chooseServiceStyle(answers: OnboardingAnswers, serviceStyle: ServiceStyle) {
  const next = { ...answers, serviceStyle };
  if (serviceStyle === "cloud_kitchen") {
    const noRoom = { tableCount: 0, includePatio: false, includeBarSeats: false };
    return { ...next, ...noRoom, enableDirectOnline: true };
  }
  if (serviceStyle !== "quick_takeaway" && answers.tableCount === 0) {
    next.tableCount = serviceStyle === "table_service" ? 8 : 4;
  }
  return next;
}

export function chooseCurrency(answers: OnboardingAnswers, currency: string): OnboardingAnswers {
  if (currency === answers.currency) return answers;
  // Only guests in India pay by UPI.
  const acceptUpi = currency === "INR" || answers.upiVpa.trim() !== "";
  const taxRate = answers.isTaxChosen ? answers.taxRate : usualTaxRate(currency, answers.timezone);
  return { ...answers, currency, acceptUpi, taxRate };
}

/** Countries that share a currency are told apart by their clock. */
export function chooseTimezone(answers: OnboardingAnswers, timezone: string): OnboardingAnswers {
  const { currency, taxRate, isTaxChosen } = answers;
  // Another rate than the usual one was set before the assistant opened.
  const isUsual = Number(taxRate) === Number(usualTaxRate(currency, answers.timezone));
  if (isTaxChosen || !isUsual) return { ...answers, timezone };
  return { ...answers, timezone, taxRate: usualTaxRate(currency, timezone) };
}

export function toggleOnboardingStation(
  stations: readonly string[],
  code: "bar" | "dessert",
): string[] {
  const next = stations.includes(code)
    ? stations.filter((station) => station !== code)
    : [...stations, code];
  return next.includes("kitchen") ? next : ["kitchen", ...next];
}

/** What has to be mended before a step is left, if something has. */
export function problemOf(step: StepId, answers: OnboardingAnswers, isTaxLocked: boolean) {
  if (step === "style") {
    if (!answers.venueName.trim()) return "Please enter your restaurant or brand name";
    if (!isValidTimeZone(answers.timezone.trim())) {
      return "Please choose a valid time zone from the list";
    }
  }
  if (step === "payments") {
    const rate = answers.taxRate.trim() ? Number(answers.taxRate) : Number.NaN;
    if (!isTaxLocked && !(rate >= 0 && rate <= 100)) {
      return "Please enter a tax percentage between 0 and 100";
    }
    const vpa = answers.upiVpa.trim();
    if (answers.acceptUpi && vpa && !vpa.includes("@")) {
      return "Your UPI ID should include “@”, such as yourcafe@bank. Or leave it blank for later.";
    }
  }
  return null;
}
