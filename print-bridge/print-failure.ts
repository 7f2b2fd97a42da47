/** A job that did not go well, in words for the person at the till. */
export class PrintFailure extends Error {
  /** True once the printer had part of the job: printing again may give a second copy. */
  readonly outcomeUnknown: boolean;

  constructor(message: string, outcomeUnknown = false) {
    super(message);
    this.outcomeUnknown = outcomeUnknown;
  }
}
