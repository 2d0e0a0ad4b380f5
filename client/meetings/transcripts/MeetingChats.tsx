import { CallChat } from '#client/calls/shared/CallChat.tsx'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/meetings/transcripts/copy.ts'
import { nameInCall } from '#common/calls/nameInCall.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What people have written in the calls of a meeting, the latest first. */
export function MeetingChats({ calls }: { calls: readonly RecordOf<'CallSession'>[] }) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const written = calls.filter(({ has_chat }) => has_chat)
  const ofCalls = { query: { call_id: written.map(({ id }) => id) }, limit: 500 }
  const { records: people } = useRecords('CallParticipant', written.length ? ofCalls : null, { isWhole: true })
  if (!written.length) return null
  return (
    <section aria-label={t('Meeting chat')}>
      <h3>{t('Meeting chat')}</h3>
      {written.map(({ id, created_date }, index) => (
        <CallChat
          key={id}
          callId={id}
          title={formatDate(created_date, { dateStyle: 'medium', timeStyle: 'short' })}
          isShown={!index}
          nameOf={email => {
            const person = people.find(({ call_id, user_email }) => call_id === id && user_email === email)
            return person ? nameInCall(person, language) : ''
          }}
        />
      ))}
    </section>
  )
}
