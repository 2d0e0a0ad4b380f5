import { Fragment } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { MessageFiles } from '#client/crm/messaging/channels/MessageFiles.tsx'
import { useText } from '#client/crm/messaging/conversations/copy.ts'
import { cancelCrmMessage, sendCrmMessageAgain } from '#client/crm/messaging/conversations/data.ts'
import { TextActions } from '#client/crm/messaging/texts/TextActions.tsx'
import { TextNotes } from '#client/crm/messaging/texts/TextNotes.tsx'
import { useRecordDates } from '#client/crm/records/shared/useRecordDates.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { messageLabels } from '#common/crm/messaging/conversations/channels.ts'
import { sayProblem } from '#common/crm/messaging/conversations/problems.ts'
import { canSendAgain, type ConversationChannel } from '#common/crm/messaging/conversations/records.ts'

type Message = RecordOf<'CrmMessage'>

interface WrittenMessagesProps {
  channel: ConversationChannel
  /** The oldest first. */
  messages: readonly Message[]
  canChange: boolean
}

/** Messages by their days, with how far each answer has come. */
export function WrittenMessages({ channel, messages, canChange }: WrittenMessagesProps) {
  const { dayOf } = useCrmFormatters()
  const { dayName } = useRecordDates()
  return (
    <ol className="crm-talk-stream">
      {messages.map((message, at) => {
        const day = dayOf(message.created_date)
        const before = messages[at - 1]
        const isNext = before && dayOf(before.created_date) === day
        return (
          <Fragment key={message.id}>
            {!isNext && <li className="crm-talk-day">{dayName(day)}</li>}
            <WrittenMessage channel={channel} message={message} canChange={canChange} />
          </Fragment>
        )
      })}
    </ol>
  )
}

interface WrittenMessageProps {
  channel: ConversationChannel
  message: Message
  canChange: boolean
}

function WrittenMessage({ channel, message, canChange }: WrittenMessageProps) {
  const t = useText()
  const { instant } = useCrmFormatters()
  const personOf = usePersonOf()
  const { language } = useLanguage()
  const { authorship, body, created_date, created_by, state, problem, written_at, not_before, next_try } = message
  const stateText = useStateText(channel)
  const isOurs = authorship === 'STAFF'
  const time = { timeStyle: 'short' } as const
  const { confirm } = useAppDialogs()
  async function sendAgain() {
    const question = {
      title: t('The customer may have got this already. Send it again?'),
      confirmLabel: t('Send again'),
      cancelLabel: t('Cancel'),
    }
    if (state === 'UNKNOWN' && !(await confirm(question))) return
    await attempt(() => sendCrmMessageAgain({ message_id: message.id }), {
      failed: t('The message was not sent again'),
    })
  }
  return (
    <li data-own={isOurs || undefined}>
      {!!body && <p>{body}</p>}
      <MessageFiles message={message} />
      <small>
        {isOurs && <b>{message.is_automatic ? t('Sent automatically') : personOf(created_by).name}</b>}
        <time dateTime={created_date}>{instant(created_date, time)}</time>
        {isOurs && <span>{stateText(state)}</span>}
        {message.is_spoken && <span>{t('Read aloud on the phone')}</span>}
        {!!not_before && (state === 'QUEUED' || problem === 'OUTDATED') && <span>{instant(not_before)}</span>}
        {!!written_at && <span>{t('Written at {0}', instant(written_at))}</span>}
        {state === 'QUEUED' && canChange && (
          <Button
            size="sm"
            variant="ghost"
            onClick={() =>
              void attempt(() => cancelCrmMessage({ message_id: message.id }), {
                failed: t('The message was not kept back'),
              })
            }
          >
            {t('Cancel send')}
          </Button>
        )}
        {message.is_repeated && <span>{t('Sent again')}</span>}
        {canChange && canSendAgain(channel, message) && (
          <Button size="sm" variant="ghost" onClick={() => void sendAgain()}>
            {problem === 'OUTDATED' ? t('Send now') : t('Send again')}
          </Button>
        )}
        {channel === 'SMS' && canChange && <TextActions message={message} />}
      </small>
      {!!problem && (
        <small className="text-danger">
          <bdi>{sayProblem(problem, language)}</bdi>{' '}
          {!!next_try &&
            state === 'QUEUED' &&
            t(
              'The next try is at {0}, and the last one at {1}.',
              instant(next_try.at, time),
              instant(next_try.until, time),
            )}
        </small>
      )}
      {channel === 'SMS' && isOurs && <TextNotes message={message} />}
      {channel !== 'SMS' && state === 'UNKNOWN' && !message.is_repeated && (
        <small className="text-danger">
          {t('This message may have arrived. Ask the customer before you write it again.')}
        </small>
      )}
    </li>
  )
}

/** A website has no provider: its visitors fetch for themselves what was written to them. */
function useStateText(channel: ConversationChannel) {
  const t = useText()
  const { language } = useLanguage()
  return (state: Message['state']) => {
    if (channel === 'WEBSITE' && state === 'DELIVERED') return t('Received by visitor client')
    if (channel === 'WEBSITE' && state === 'ACCEPTED') return t('Stored; visitor receipt pending')
    return pickLanguageText(language, ...messageLabels[state])
  }
}
