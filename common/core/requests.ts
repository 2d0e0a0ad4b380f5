/**
 * What must happen once, however often a browser has to ask for it. Each feature names its own families in a `requests.ts`, with
 * what people call them, in English, Persian and Turkish:
 *
 *     export const requests = { PLANT: ['New plant', 'گیاه جدید', 'Yeni bitki'] } as const
 *     type Own = typeof requests
 *     declare module '#common/core/requests.ts' {
 *       interface RequestFamilies extends Own {}
 *     }
 */
export interface RequestFamilies {}
export type RequestFamily = keyof RequestFamilies

/**
 * What has come of a request. "open": nothing, but it may still arrive. "running": it has reached beyond the server and can not be
 * cancelled any more. "lost": it has done so, and nobody heard how that ended. What it has made is missing where the person may not
 * see it any more.
 */
export type RequestOutcome =
  | { state: 'done'; answer?: unknown }
  | { state: 'open' | 'running' | 'lost' | 'cancelled'; answer?: undefined }

/** The headers that name a request, and what it is about. Whoever is not signed in is known by both together. */
export const REQUEST_KEY_HEADER = 'idempotency-key'
export const REQUEST_SUBJECT_HEADER = 'x-request-subject'
