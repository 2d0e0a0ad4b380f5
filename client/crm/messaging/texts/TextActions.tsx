import { useText } from '#client/crm/messaging/texts/copy.ts'
import { checkText, openBackupSender, openTextOutcome } from '#client/crm/messaging/texts/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** What can be done about a text that we have written, as far as it has come. */
export function TextActions({ message }: { message: RecordOf<'CrmMessage'> }) {
  const t = useText()
  const { id: message_id, state, problem, external_id, authorship, is_spoken } = message
  if (authorship !== 'STAFF') return null
  const small = { size: 'sm', variant: 'ghost' } as const
  return (
    <>
      {!!external_id && !is_spoken && state !== 'DELIVERED' && (
        <Button
          {...small}
          onClick={() => void attempt(() => checkText({ message_id }), { failed: t('The provider did not say it') })}
        >
          {t('Check delivery')}
        </Button>
      )}
      {state === 'UNKNOWN' && (
        <Button {...small} onClick={() => openTextOutcome({ message })}>
          {t('Review send outcome')}
        </Button>
      )}
      {(state === 'NOT_SUBMITTED' || state === 'QUEUED') && (
        <Button {...small} onClick={() => openBackupSender({ message })}>
          {state === 'QUEUED'
            ? t('Review automatic backup')
            : problem === 'OUTDATED'
              ? t('Send now')
              : t('Review backup sender')}
        </Button>
      )}
    </>
  )
}
