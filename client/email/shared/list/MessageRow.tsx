import { memo, type ReactNode } from 'react'
import { useMinute } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useShortDay } from '#client/core/text/useDayLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/shared/list/copy.ts'
import type { MessageSummary } from '#client/email/shared/list/messageSummary.ts'
import { RiridaAlarm } from '#client/ui/icons/RiridaAlarm.ts'
import { RiridaAttachment } from '#client/ui/icons/RiridaAttachment.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { classNames } from '#client/ui/kit/classNames.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import type { Language } from '#common/core/text/language.ts'

export interface ListedMessage {
  id: string
  starred?: boolean
  /** When it was back after somebody had snoozed it. */
  returnedAt?: string
  /** Of which folder it is a copy, where a list has several. */
  folderName?: string
}

/** What all rows of a list do. These stay the same while it does, so that only rows are drawn that have changed. */
export interface RowActions<Message extends ListedMessage> {
  summarize: (message: Message, language: Language) => MessageSummary
  onOpen: (message: Message) => void
  onStar?: (message: Message, isStarred: boolean) => void
  onSelect?: (message: Message, isSelected: boolean) => void
  /** The pointer has come near, so that the mail can begin to load. */
  onNear?: (message: Message) => void
  /** What else there is to say of a mail, such as whose it is. */
  renderMarks?: (message: Message) => ReactNode
  /** Further buttons of a row. */
  renderActions?: (message: Message) => ReactNode
}

interface MessageRowProps<Message extends ListedMessage> extends RowActions<Message> {
  message: Message
  isCurrent: boolean
  isSelected: boolean
}

function Row<Message extends ListedMessage>(props: MessageRowProps<Message>) {
  const { message, isCurrent, isSelected, summarize, onOpen, onStar, onSelect, onNear, renderMarks, renderActions } =
    props
  const t = useText()
  const { language } = useLanguage()
  const summary = summarize(message, language)
  const { name, subject, snippet, read, attachments, needsReview, stateLabel, stateTone } = summary
  const { starred: isStarred, folderName, returnedAt } = message
  return (
    <article
      className="mail-row"
      data-id={message.id}
      data-read={read ?? undefined}
      data-selected={isSelected || undefined}
      aria-current={isCurrent || undefined}
      onPointerEnter={onNear && (() => onNear(message))}
    >
      <Face name={name} />
      {onSelect && (
        <Checkbox
          aria-label={`${t('Select')}: ${subject}`}
          checked={isSelected}
          onCheckedChange={isChecked => onSelect(message, isChecked)}
        />
      )}
      <span className="mail-who">
        <b className="truncate" dir="auto">
          {name}
        </b>
        {read === 'UNREAD' && <span className="sr-only">{t('Unread')}</span>}
      </span>
      {stateLabel && (
        <span className={classNames('mail-state truncate', stateTone && `rd-tone-${stateTone}`)}>{stateLabel}</span>
      )}
      <MessageTime {...summary} />
      <button type="button" className="mail-what" dir="auto" onClick={() => onOpen(message)}>
        <span className="mail-subject">{subject}</span> {snippet && <bdi className="mail-snippet">{snippet}</bdi>}
      </button>
      <span className="mail-marks">
        {renderMarks?.(message)}
        {read === 'UNKNOWN' && <span>{t('Read status unknown')}</span>}
        {needsReview && <Badge variant="outline">{t('Needs review')}</Badge>}
        {returnedAt && (
          <span>
            <RiridaAlarm size={13} aria-hidden />
            {t('Back again')}
          </span>
        )}
        {folderName && <bdi className="truncate">{folderName}</bdi>}
        {attachments > 0 && (
          <span>
            <span className="sr-only">
              {attachments === 1 ? t('1 attachment') : t('{0} attachments', attachments.toLocaleString(language))}
            </span>
            <RiridaAttachment size={13} />
            {attachments > 1 && <span aria-hidden>{attachments.toLocaleString(language)}</span>}
          </span>
        )}
        {isStarred && (
          <span>
            <span className="sr-only">{t('Starred')}</span>
            <RiridaStar size={13} className="fill-current" />
          </span>
        )}
      </span>
      {(onStar || renderActions) && (
        <span className="mail-tools">
          {onStar && (
            <RiridaIconButton
              label={isStarred ? t('Remove star') : t('Star message')}
              aria-pressed={!!isStarred}
              onClick={() => onStar(message, !isStarred)}
            >
              <RiridaStar size={16} className={isStarred ? 'fill-current' : undefined} />
            </RiridaIconButton>
          )}
          {renderActions?.(message)}
        </span>
      )}
    </article>
  )
}
export const MessageRow = memo(Row) as typeof Row

/** The hour of today's mails, and the day of all others. */
function MessageTime({ date, dateKind }: Pick<MessageSummary, 'date' | 'dateKind'>) {
  const t = useText()
  const { formatDate } = useDates()
  const shortDay = useShortDay()
  const now = new Date(useMinute() * 60_000).toISOString()
  if (!date) return <span />
  const instant = new Date(date).toISOString()
  const dayOf = (value: string) => formatDate(value, { dateStyle: 'short' }) // where the person's clock is
  const whole = formatDate(instant, { dateStyle: 'full', timeStyle: 'short' })
  return (
    <time dateTime={instant} title={dateKind === 'RETRIEVED' ? t('Retrieved: {0}', whole) : whole}>
      {dayOf(instant) === dayOf(now)
        ? formatDate(instant, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' })
        : shortDay(instant, now)}
    </time>
  )
}
