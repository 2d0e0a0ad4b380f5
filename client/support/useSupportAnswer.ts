import { useAnswer } from '#client/core/data/useAnswer.ts'

/** What the server answers about cases, read again when one changes. `read` stays the one that the screen has begun with. */
export const useSupportAnswer = <Answer>(read: () => Promise<Answer>, caseId?: string) =>
  useAnswer(read, ({ entity, id }) => entity === 'SupportCase' && (!caseId || !id || id === caseId))
