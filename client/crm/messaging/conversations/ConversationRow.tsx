import { memo, type ReactNode } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { StrangerFace } from '#client/crm/messaging/conversations/ConversationView.tsx'
import { useText } from '#client/crm/messaging/conversations/copy.ts'
import { SentState } from '#client/crm/messaging/shared/SentState.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { RecordOf } from '#common/core/records.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { channelNames, messageLabels } from '#common/crm/messaging/conversations/channels.ts'

interface ConversationRowProps {
  conversation: RecordOf<'CrmConversation'>
  isOpen: boolean
  open: (id: string) => void
  /** What opens below it. */
  children?: ReactNode
}

/** Who writes, what was written last, and since when they wait. */
export const ConversationRow = memo(({ conversation, isOpen, open, children }: ConversationRowProps) => {
  const t = useText()
  const { language } = useLanguage()
  const { user } = useAuth()
  const ageOf = useAgeLabel()
  const personOf = usePersonOf()
  const { id, label, channel, last, last_at, is_waiting, waiting_since, lost_as } = conversation
  const now = useMinute() * 60_000
  const planned = last?.not_before && Date.parse(last.not_before) > now ? last.not_before : undefined
  const by = last?.by && (last.by === user?.email ? t('You') : personOf(last.by).name)
  return (
    <li>
      <button
        type="button"
        className="crm-talk-row"
        data-unread={is_waiting ?? undefined}
        aria-current={isOpen || undefined}
        onClick={() => open(id)}
      >
        <StrangerFace name={label} size={22} />
        <b>
          <bdi>{label || t('Visitor')}</bdi>
        </b>
        <time dateTime={waiting_since ?? last_at ?? undefined}>{ageOf(waiting_since ?? last_at)}</time>
        <span dir="auto" className="ltr:text-left rtl:text-right">
          {by && `${by}: `}
          {last?.body}
        </span>
        <small className={lost_as ? 'text-danger' : undefined}>
          {planned && !lost_as ? (
            <SentState state="QUEUED" not_before={planned} />
          ) : (
            pickLanguageText(language, ...(lost_as ? messageLabels[lost_as] : channelNames[channel]))
          )}
        </small>
      </button>
      {children}
    </li>
  )
})
