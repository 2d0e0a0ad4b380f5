import type { Language } from '#common/core/text/language.ts'
import { job } from '#server/core/jobs/jobs.ts'

/** Mails somebody a link by which they make an account. It leads to this `path`, with the `query` behind it. */
export const sendSignUp = job<{ email: string; language: Language; query: string; path?: string }>('sendSignUp', {
  sends: 'mail',
})
