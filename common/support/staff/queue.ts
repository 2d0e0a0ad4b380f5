/** Parts of all cases: what is open, mine, or taken by nobody; what I have put out of my sight; and what is over. */
export const supportQueueViews = ['open', 'mine', 'team', 'cleared', 'history'] as const
export type SupportQueueView = (typeof supportQueueViews)[number]
