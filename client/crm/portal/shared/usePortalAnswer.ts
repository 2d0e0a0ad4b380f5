import { useAnswer } from '#client/core/data/useAnswer.ts'
import { usePortalWaiting } from '#client/crm/portal/shared/usePortalWaiting.ts'

/** What the server answers to a customer, read again whenever something of theirs has changed: see `useAnswer`. */
export function usePortalAnswer<Answer>(read: () => Promise<Answer>, key?: string) {
  const asked = useAnswer(read, ({ entity }) => entity === 'PortalPrincipal', key)
  usePortalWaiting(asked.answer === undefined && !asked.error)
  return asked
}
