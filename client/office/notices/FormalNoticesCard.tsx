/*
 * Lists the formal notices already sent, with a count of acknowledgements for each, and lets those
 * who may publish write a new one. One answer from noticeHistory feeds everything: the rows, the
 * right to publish and the right to address a single person. Until it arrives there is a skeleton
 * and no button for writing. The writing dialog is opened from here and does its own sending.
 */
import { useState } from 'react'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/office/notices/copy.ts'
import { noticeHistory } from '#client/office/notices/data.ts'
import { NewNoticeDialog } from '#client/office/notices/NewNoticeDialog.tsx'
import { RiridaMegaphone } from '#client/ui/icons/RiridaMegaphone.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'

/** The official messages of the open workspace, and how many of their recipients have acknowledged them. */
export function FormalNoticesCard() {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  // The dialog is mounted only while this is true, so every opening starts with an empty draft and
  // a new request id.
  const [isWriting, setIsWriting] = useState(false)
  // The second function accepts the entities FormalNotice and Organization and turns down the
  // rest. The organization counts too, although the rows themselves are notices.
  const { answer, error, reload } = useAnswer(
    () => noticeHistory({ __fresh: true }),
    ({ entity }) => entity === 'FormalNotice' || entity === 'Organization',
  )
  // Writes the digits in the way of the current language; both halves of a count such as 3/12 go
  // through it.
  const number = (value: number) => formatNumber(value, language)

  // An error and an answer are checked separately, so rows that are still at hand stay visible
  // below the error notice. The skeleton needs both to be absent, and the line about no notices
  // needs an answer with an empty list, so a failed first load does not claim that nothing was
  // sent.
  return (
    <SettingsPanel
      aria-label={t('Formal notices')}
      icon={RiridaMegaphone}
      title={t('Formal notices')}
      description={t('Recipients must acknowledge a notice before they can continue in this workspace.')}
      control={
        answer?.canPublish && (
          <Button variant="outline" onClick={() => setIsWriting(true)}>
            <RiridaPlus size={16} />
            {t('New notice')}
          </Button>
        )
      }
    >
      {!!error && (
        <Notice
          tone="danger"
          action={
            <Button variant="outline" onClick={reload}>
              {t('Retry')}
            </Button>
          }
        >
          {t('Could not load formal notices.')}
        </Notice>
      )}
      {!answer && !error && <ContentSkeleton variant="rows" compact />}
      {answer?.items.length === 0 && <p className="text-muted">{t('No notices sent yet.')}</p>}
      <ul>
        {answer?.items.map(({ id, title, authorName, sentAt, audience, acknowledged, recipients }) => (
          <li key={id} className="flex items-center gap-md border-b border-grid py-sm">
            <div className="min-w-0 flex-1">
              <bdi className="block truncate font-medium">{title}</bdi>
              <span className="type-caption text-muted">
                <bdi>{authorName}</bdi> · {formatDate(sentAt, { dateStyle: 'medium', timeStyle: 'short' })} ·{' '}
                {audience === 'PERSON' ? t('One person') : t('All internal workspace members')}
              </span>
            </div>
            <Badge variant="secondary">
              {t('Acknowledged')}{' '}
              <bdi>
                {number(acknowledged)}/{number(recipients)}
              </bdi>
            </Badge>
          </li>
        ))}
      </ul>
      {isWriting && <NewNoticeDialog canTargetPerson={!!answer?.canTargetPerson} onClose={() => setIsWriting(false)} />}
    </SettingsPanel>
  )
}
