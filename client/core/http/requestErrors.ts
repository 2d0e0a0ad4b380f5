import { isRequestError } from '#client/core/http/RequestError.ts'
import type { ServerAnswer } from '#client/core/http/sendByBrowser.ts'

/** Somebody gave the request up, which is no failure to tell of. */
export function isAbortError(error: unknown, signal?: AbortSignal) {
  const { name = '', code } = (error ?? {}) as { name?: string; code?: unknown }
  return !!signal?.aborted || name === 'AbortError' || code === 'ERR_CANCELED'
}

/** So the proxy before a server answers while that is gone. Our own words have a code. */
const isFromProxy = ({ status, data }: ServerAnswer<{ code?: string } | undefined>) =>
  [502, 503, 504].includes(status) && !data?.code

/** No answer came: nobody knows whether the request has reached the server. */
export const isNetworkError = (error: unknown) =>
  isRequestError<{ code?: string }>(error) && (!error.response || isFromProxy(error.response)) && !isAbortError(error)

/** Nobody knows whether the server has done it. */
export const isUnclear = (error: unknown) => {
  const status = isRequestError(error) ? (error.response?.status ?? 0) : 0
  return isNetworkError(error) || status >= 500 || status === 408 || status === 429
}

/** The session may have ended, and the server or what stands before it may be busy, starting or without room. */
const passingStates = [401, 408, 425, 429, 502, 503, 504, 507]

/** What keeps a request from the server now, and will not later. */
export const isPassing = (error: unknown) =>
  isRequestError(error) && (!error.response || passingStates.includes(error.response.status))

/** The server does not let the person see this, or not any more. */
export const isRefusedAccess = (error: unknown) =>
  isRequestError(error) && [401, 403, 404].includes(error.response?.status ?? 0)

export const refusalStatus = (error: unknown) => (isRequestError(error) ? error.response?.status : undefined)

/** The code by which the server says why it has refused something. */
export const refusalCode = (error: unknown) =>
  isRequestError<{ code?: string }>(error) ? error.response?.data?.code : undefined
