import { job } from '#server/core/jobs.ts'

interface Forgotten {
  /** Of those who may have been told. */
  accounts: string[]
  /** Of the notifications: see `notify`. */
  groups: string[]
  /** What they quote, by the ids of the comments. */
  said: Record<string, string>
}

/** Takes the words of deleted comments out of what people were told. */
export const forgetWords = job<Forgotten>('forgetWords')
