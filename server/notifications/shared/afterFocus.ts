import { job } from '#server/core/jobs/jobs.ts'

/** Somebody no longer focuses: mails that have waited go out, and whoever is away hears that something is there. */
export const afterFocus = job<{ account: string; session: string }>('afterFocus')
