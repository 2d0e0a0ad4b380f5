import type { PreparedRequest, ServerAnswer } from '#client/core/http/sendByBrowser.ts'

/** A request has failed. Without a `response` no answer came. */
export class RequestError<Data = unknown> extends Error {
  override name = 'RequestError'
  code?: string
  config?: PreparedRequest
  response?: ServerAnswer<Data>

  constructor(message: string, code?: string, config?: PreparedRequest, response?: ServerAnswer<Data>) {
    super(message)
    Object.assign(this, { code, config, response })
  }
}

export const isRequestError = <Data = unknown>(error: unknown): error is RequestError<Data> =>
  error instanceof RequestError

/** What somebody has given up, which is no failure to tell of. */
export const gaveUp = (reason = 'Given up', config?: PreparedRequest) =>
  new RequestError(reason, 'ERR_CANCELED', config)

/** No answer came. */
export const unanswered = (config?: PreparedRequest) => new RequestError('Network Error', 'ERR_NETWORK', config)
