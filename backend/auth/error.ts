/** A refusal in the form that auth-js understands: a status, a code to branch on and a text for people. */
export class AuthError extends Error {
  constructor(
    readonly status: 400 | 401 | 403 | 404 | 413 | 422 | 429 | 500 | 501 | 503,
    readonly code: string,
    message: string,
  ) {
    super(message);
  }
}
