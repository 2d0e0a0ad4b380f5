import { toSlug } from '#common/core/text/toSlug.ts'

export const MOST_SLUG = 72

/** "Design standup!" is design-standup in an address, and "Ada's" is adas. */
export const roomSlug = (text: string) => toSlug(text.replaceAll(/['"]/g, '')).slice(0, MOST_SLUG)
