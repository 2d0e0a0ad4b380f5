import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/focus/copy.ts'
import { reasonNames } from '#client/focus/kindNames.ts'
import { previewFocus } from '#client/focus/shared/data.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { FocusRules } from '#common/focus/focusRules.ts'
import type { FocusPreview } from '#common/focus/functions.ts'
import { presentInboxItem } from '#common/inbox/presentInboxItem.ts'

const ways = ['push', 'email', 'sms'] as const
const RECENT = 20

/** Tries out with a notification that the person already has whether it would come through. */
export function FocusPolicyPreview({ rules }: { rules: FocusRules }) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { records, isLoading, error, reload } = useRecords(
    'InboxItem',
    { sort: '-told_at', limit: RECENT },
    { workspaceId: '' },
  )
  const [chosen, setChosen] = useState<string>()
  const [channel, setChannel] = useState<(typeof ways)[number]>('push')
  const [isChecking, setIsChecking] = useState(false)
  /** It holds only for what was asked. */
  const [result, setResult] = useState<{ asked: string; preview?: FocusPreview; problem?: unknown }>()
  if (!records.length)
    return isLoading || error ? (
      <UnreadRecords error={error} reload={reload} />
    ) : (
      <p className="pt-md text-muted">{t('There is no notification to check with yet.')}</p>
    )

  const itemId = records.some(({ id }) => id === chosen) ? chosen! : records[0]!.id
  const asked = JSON.stringify([itemId, channel, rules])
  const { preview, problem } = result?.asked === asked ? result : {}

  async function check() {
    setIsChecking(true)
    try {
      setResult({ asked, preview: await previewFocus({ itemId, channel, rules }) })
    } catch (problem) {
      setResult({ asked, problem })
    }
    setIsChecking(false)
  }
  function describe({ allowed, reason }: FocusPreview) {
    if (allowed)
      return `${t('It would reach you')} · ${t(reasonNames[reason as keyof typeof reasonNames] ?? 'Let through')}`
    if (reason === 'settings') return t('Your notification settings turn it off')
    return reason === 'unavailable' ? t('It can not reach you in this way yet') : t('It would wait for the review')
  }

  return (
    <div className="flex flex-col gap-md pt-md">
      <p className="text-muted">
        {t('See what would become of a notification that you already have, with what you let through now.')}
      </p>
      <div className="flex flex-wrap items-end gap-md">
        <ChoiceField
          label={t('Notification')}
          className="min-w-[180px] flex-1"
          value={itemId}
          onChange={setChosen}
          options={records.map(item => [item.id, presentInboxItem(item, language).title || item.type])}
        />
        <ChoiceField
          label={t('Way')}
          className="w-[150px]"
          value={channel}
          onChange={setChannel}
          options={[
            ['push', t('Push')],
            ['email', t('Email')],
            ['sms', t('SMS')],
          ]}
        />
        <Button type="button" variant="secondary" busy={isChecking} onClick={() => void check()}>
          {t('Check')}
        </Button>
      </div>
      <ErrorNotice error={problem} />
      {preview && (
        <output className="flex flex-col gap-xs">
          <b>{describe(preview)}</b>
          {preview.deliveryAt && (
            <span>
              {t('It would go out at {0}', formatDate(preview.deliveryAt, { dateStyle: 'medium', timeStyle: 'short' }))}
            </span>
          )}
          {preview.allowed && channel === 'push' && (
            <small className="text-muted">{t('Your device may have quiet times of its own.')}</small>
          )}
        </output>
      )}
    </div>
  )
}
