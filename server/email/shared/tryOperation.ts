import { emailCodeOf, emailRefusal } from '#server/email/shared/errors.ts'

/** Sends a mail server the command that must happen once. */
type Ask = <Answer>(command: () => Promise<Answer>) => Promise<Answer>

/**
 * Does something at a mail server that must happen once. As long as nothing was asked, or if the server has said no, nothing has
 * happened there. Where its answer is lost nobody knows, and somebody has to look.
 */
export async function tryOperation<Result>(work: (ask: Ask) => Promise<Result | undefined>) {
  let mayHaveHappened = false
  let problem: unknown
  const ask: Ask = async command => {
    mayHaveHappened = true
    try {
      return await command()
    } catch (error) {
      mayHaveHappened = !Object(error).responseStatus
      throw mayHaveHappened ? error : emailRefusal('EMAIL_ACTION_REFUSED')
    }
  }
  const result = await work(ask).catch((error: unknown) => void (problem = error))
  if (result) return { result, outcome: 'ACKNOWLEDGED' as const, code: undefined }
  if (mayHaveHappened) return { outcome: 'UNKNOWN' as const, code: 'EMAIL_ACTION_UNKNOWN' as const }
  return { outcome: 'REFUSED' as const, code: emailCodeOf(problem), problem }
}
