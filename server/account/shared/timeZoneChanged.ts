import { job } from '#server/core/jobs/jobs.ts'

/** What somebody has planned by the clock is at another time now. */
export const timeZoneChanged = job<{ account: string }>('timeZoneChanged')
