import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useText } from '#client/email/compose/copy.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'

/** Says to whoever answers a mail that a colleague has done so since it came, also if that has not left yet. */
export function AnsweredMeanwhile({ sourceId }: { sourceId?: string }) {
  const t = useText()
  const { user } = useAuth()
  const personOf = usePersonOf()
  const { record: mail } = useRecord('RetrievedMessage', sourceId, { projection: 'row' })
  const { records } = useRecords(
    'OutgoingEmail',
    mail
      ? {
          query: { threadId: mail.threadId, state: ['QUEUED', 'SENDING', 'UNKNOWN', 'ACCEPTED', 'PARTIAL'] },
          projection: 'row',
          sort: '-created_date',
          limit: 20,
        }
      : null,
  )
  const answer = records.find(
    ({ created_by, created_date, is_automatic }) =>
      !is_automatic && created_by !== user?.email && created_date > mail!.created_date,
  )
  if (!answer) return null
  return (
    <Notice tone="warning">
      {t(
        '{0} has answered this in the meantime: {1}',
        personOf(answer.created_by).name,
        answer.snippet ?? answer.subject,
      )}
    </Notice>
  )
}
