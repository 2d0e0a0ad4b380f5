/** For how many hours an invitation stands. */
export const INVITE_HOURS = [24, 72, 168] as const
export type InviteHours = (typeof INVITE_HOURS)[number]
