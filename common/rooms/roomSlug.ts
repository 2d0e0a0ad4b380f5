export const MOST_SLUG = 72

/** "Design standup!" is design-standup in an address. */
export const roomSlug = (text: string) =>
  text
    .trim()
    .toLowerCase()
    .replaceAll(/['"]/g, '')
    .replaceAll(/[^a-z0-9]+/g, '-')
    .replaceAll(/^-+|(?<!-)-+$/g, '')
    .slice(0, MOST_SLUG)
