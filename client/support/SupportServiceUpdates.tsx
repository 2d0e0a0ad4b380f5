import { useEffect } from 'react'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/support/copy.ts'
import { readServiceUpdates } from '#client/support/data.ts'
import { useSupportAnswer } from '#client/support/useSupportAnswer.ts'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { serviceIncidentLabels } from '#common/support/incidents.ts'

const PAUSE_MS = 30_000

/** What is wrong with the service right now: whoever wants to ask about it finds the answer here. */
export function SupportServiceUpdates() {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { answer, error, refresh, reload } = useSupportAnswer(() => readServiceUpdates({ __fresh: true }))
  useEffect(() => {
    const timer = setInterval(() => document.hidden || refresh(), PAUSE_MS)
    return () => clearInterval(timer)
  }, [refresh])
  if (error) return <Notice onRetry={reload}>{t('Service updates could not be loaded.')}</Notice>
  if (!answer?.length) return null
  return (
    <section aria-label={t('Service updates')} className="grid gap-sm">
      {answer.map(({ id, text, status, updatedAt }) => (
        <Notice key={id} tone={status === 'resolved' ? 'success' : 'warning'}>
          <span dir="auto" className="whitespace-pre-wrap">
            {text}
          </span>
          <small className="block text-muted">
            {pickLanguageText(language, ...serviceIncidentLabels[status])} ·{' '}
            {formatDate(updatedAt, { dateStyle: 'medium', timeStyle: 'short' })}
          </small>
        </Notice>
      ))}
    </section>
  )
}
