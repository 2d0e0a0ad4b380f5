/** ROUTING: it waits for a person, wherever it stands by now. */
export const SHARED_TASK_STATUSES = ['ROUTING', 'ASSIGNED', 'DECLINED'] as const
export type SharedTaskStatus = (typeof SHARED_TASK_STATUSES)[number]
