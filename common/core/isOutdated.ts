const MOST_LATE_MS = 3 * 3_600_000

/**
 * Whether what people have written for a time has missed it by hours, as after an outage: "We come tomorrow" may be wrong by now, so it does not
 * leave by itself, and whoever has written it decides.
 */
export const isOutdated = (planned: string | number) => new Date(planned).getTime() < Date.now() - MOST_LATE_MS
