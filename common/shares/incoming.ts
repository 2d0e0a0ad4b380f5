// What people share from other applications waits in a cache of the browser, between the service worker, which receives it,
// and the page, which asks the person where it is to go.

export const INCOMING_SHARES_CACHE = 'ririda-incoming-shares-v1'
export const INCOMING_SHARE_PATH = '/__incoming-share/'
export const CREATED_HEADER = 'x-ririda-created'

const LIFETIME_MS = 24 * 3_600_000

/** Whether a share has waited for too long. One without a time has. */
export const isShareExpired = (created: string | null, now: number) => !(now - Number(created ?? NaN) <= LIFETIME_MS)

const MOST_FILES = 10
const MOST_BYTES_PER_FILE = 250 * 1024 * 1024
const MOST_BYTES = 500 * 1024 * 1024

export const fitsShareLimits = (sizes: readonly number[]) =>
  sizes.length <= MOST_FILES &&
  sizes.every(size => size <= MOST_BYTES_PER_FILE) &&
  sizes.reduce((sum, size) => sum + size, 0) <= MOST_BYTES
