/** What people can keep the assistant from doing. */
export const ACTION_CATEGORIES = ['tasks', 'messages', 'meetings', 'documents', 'automations', 'personal'] as const
export type ActionCategory = (typeof ACTION_CATEGORIES)[number]

/** Only a press confirms these, never a word. */
export const isDeletion = ({ type }: { type: string }) => /^delete(_|$)/i.test(type)
