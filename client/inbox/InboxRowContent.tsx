import './InboxRow.css'
import { type ComponentType, use } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useMomentLabel } from '#client/core/text/useDayLabel.ts'
import { InboxSubjectContext } from '#client/inbox/InboxSubjectContext.ts'
import { useText } from '#client/inbox/shared/copy.ts'
import { useInboxWords } from '#client/inbox/shared/useInboxWords.ts'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'
import { RiridaAlarm } from '#client/ui/icons/RiridaAlarm.ts'
import { RiridaAt } from '#client/ui/icons/RiridaAt.ts'
import { RiridaAutomations } from '#client/ui/icons/RiridaAutomations.ts'
import { RiridaCrm } from '#client/ui/icons/RiridaCrm.ts'
import { RiridaForms } from '#client/ui/icons/RiridaForms.ts'
import { RiridaGitCompare } from '#client/ui/icons/RiridaGitCompare.ts'
import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'
import { RiridaMailPlus } from '#client/ui/icons/RiridaMailPlus.ts'
import { RiridaMeet } from '#client/ui/icons/RiridaMeet.ts'
import { RiridaNotifications } from '#client/ui/icons/RiridaNotifications.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'
import { RiridaPlainChat } from '#client/ui/icons/RiridaPlainChat.ts'
import { RiridaPlane } from '#client/ui/icons/RiridaPlane.ts'
import { RiridaShare } from '#client/ui/icons/RiridaShare.ts'
import { RiridaSmile } from '#client/ui/icons/RiridaSmile.ts'
import { RiridaSupport } from '#client/ui/icons/RiridaSupport.ts'
import { RiridaUserCheck } from '#client/ui/icons/RiridaUserCheck.ts'
import { RiridaUserMinus } from '#client/ui/icons/RiridaUserMinus.ts'
import { RiridaVault } from '#client/ui/icons/RiridaVault.ts'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { StatusProgressCircle } from '#client/ui/status/StatusProgressCircle.tsx'
import { detectTextDirection } from '#client/ui/text/textDirection.ts'
import { type InboxDisplayKind, inboxItemDisplayKind } from '#common/inbox/inboxItemDisplayKind.ts'
import type { InboxRow } from '#common/inbox/inboxRows.ts'
import { inboxItemLane } from '#common/inbox/status.ts'

const signs: Record<InboxDisplayKind, ComponentType<{ size?: number }>> = {
  invite: RiridaMailPlus,
  reaction: RiridaSmile,
  unassigned: RiridaUserMinus,
  assigned: RiridaUserCheck,
  mention: RiridaAt,
  comment: RiridaPlainChat,
  shared: RiridaShare,
  meeting: RiridaMeet,
  call: RiridaPhone,
  message: RiridaPlainChat,
  reminder: RiridaAlarm,
  attendance: RiridaPlane,
  interaction: RiridaHandshake,
  conflict: RiridaGitCompare,
  support: RiridaSupport,
  task: RiridaActivity,
  form: RiridaForms,
  vault: RiridaVault,
  automation: RiridaAutomations,
  crm: RiridaCrm,
  update: RiridaNotifications,
}

/** Who has done what to what, and when. */
export function InboxRowContent({ row: { item, unreadCount, updateCount } }: { row: InboxRow }) {
  const t = useText()
  const { formatDate } = useDates()
  const momentLabel = useMomentLabel()
  const { told_at, snoozed_until, actor_email, source_workspace_id } = item
  // Of what waits people want to know until when.
  const moment = (inboxItemLane(item) === 'later' && snoozed_until) || told_at
  const personOf = usePersonOf(source_workspace_id)
  const { title, preview } = useInboxWords(item)
  const answers: Record<string, string> = { accepted: t('Accepted'), declined: t('Declined') }
  const answer = answers[String(item.metadata?.invitation_status)]
  const Sign = signs[inboxItemDisplayKind(item)]
  return (
    <>
      <span className="inbox-row-sign">
        {actor_email ? (
          <>
            <PersonAvatar profile={personOf(actor_email)} size={28} />
            <Sign size={10} />
          </>
        ) : (
          <Sign size={18} />
        )}
      </span>
      <span className="inbox-row-heading">
        <TaskStatus id={item.task_id} />
        <span dir={detectTextDirection(title)} className="inbox-row-title">
          {preview ? <OneLine text={title} /> : title}
        </span>
      </span>
      <span className="inbox-row-time">
        <time dateTime={moment} title={formatDate(moment, { dateStyle: 'medium', timeStyle: 'short' })}>
          {momentLabel(moment)}
        </time>
        {unreadCount > 0 && <span className="sr-only">, {t('Unread')}</span>}
      </span>
      {preview && (
        <span dir={detectTextDirection(preview)} className="inbox-row-text">
          <OneLine text={preview} />
        </span>
      )}
      {preview && (answer || updateCount > 1) && (
        <span className="inbox-row-count">{answer ?? t('{0} updates', updateCount)}</span>
      )}
    </>
  )
}

/** So many letters take no more room than is kept for a longer text. */
const SHORT = 6

const isolates = /\u2068([^\u2069]*)\u2069/

/**
 * A line is cut where it ends, which is where a quote begins that runs the other way. So each such quote is cut by itself, and
 * the sentence around it stays whole.
 */
function OneLine({ text }: { text: string }) {
  const parts = text.split(isolates)
  const direction = detectTextDirection(text)
  const isTurned = parts.some((part, at) => at % 2 && detectTextDirection(part, { fallback: direction }) !== direction)
  if (!isTurned) return text
  return (
    <span className="inbox-row-parts">
      {parts.map((part, at) =>
        at % 2 ? (
          <bdi key={at} data-long={part.length > SHORT || undefined}>
            {part}
          </bdi>
        ) : (
          part && <span key={at}>{part}</span>
        ),
      )}
    </span>
  )
}

/** How far the task is of which a row tells. It is often known a moment later than the rest, and has its place by then. */
function TaskStatus({ id }: { id: string | null | undefined }) {
  const { tasks, isLoading } = use(InboxSubjectContext)
  const task = id && tasks.get(id)
  if (task) return <StatusProgressCircle status={task.status} size={14} className="inbox-row-status" />
  return !!id && isLoading && <span className="inbox-row-status w-[14px]" />
}
