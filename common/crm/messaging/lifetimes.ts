/** For how many hours somebody can follow a ticket. */
export const SHARE_HOURS = [24, 168, 720] as const
export type ShareHours = (typeof SHARE_HOURS)[number]

export const MOST_LETTERS = 12_000
