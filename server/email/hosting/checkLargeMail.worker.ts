import { inWorker } from '#server/core/jobs/inWorker.ts'
import { checkSender } from '#server/email/hosting/checkSender.ts'

/** The same for mails whose signatures take long to check: a stranger could send many of these at once. */
export const checkLargeMail = inWorker('checkLargeMail', checkSender, { seconds: 30, megabytes: 300, atOnce: 3 })
