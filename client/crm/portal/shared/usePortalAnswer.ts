import { useAnswer } from '#client/core/data/useAnswer.ts'

/** What the server answers to a customer, read again whenever something of theirs has changed: see `useAnswer`. */
export const usePortalAnswer = <Answer>(read: () => Promise<Answer>, key?: string) =>
  useAnswer(read, ({ entity }) => entity === 'PortalPrincipal', key)
