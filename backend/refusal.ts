/** A refused request, with the code by which the app finds its text. */
export class Refusal extends Error {
  constructor(
    readonly status: number,
    readonly code: number,
    readonly reason: string | { params?: Record<string, unknown>; [other: string]: unknown },
    readonly data?: unknown,
  ) {
    super(typeof reason === 'string' ? reason : String(code))
  }

  get body() {
    return { errors: { [this.code]: this.reason }, ...(this.data === undefined ? {} : { data: this.data }) }
  }
}

export const illegal = (reason: string) => new Refusal(400, 2004, reason)
export const forbidden = (reason = 'Not allowed for this user') => new Refusal(403, 2016, reason)
export const unknown = (code: number, reason: string) => new Refusal(404, code, reason)
/** An answer with a status other than 200 that isn't a refusal (the series question). */
export class OtherAnswer extends Error {
  constructor(
    readonly status: number,
    readonly body: unknown,
  ) {
    super(`Answer ${status}`)
  }
}
