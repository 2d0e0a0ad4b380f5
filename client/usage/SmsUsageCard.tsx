/*
 * Draws this month's text message usage from an answer that the caller has read already; `reload`
 * is its only way to ask again. The figures and the terms need a usage, while the error shows
 * whenever no reading is running, so after a failed refresh both can stand together. A remaining
 * allowance of null means that there is no limit, and 0 that it is used up, which adds a message
 * of its own.
 */
import type { useAnswer } from '#client/core/data/useAnswer.ts'
import { isRequestError } from '#client/core/http/RequestError.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaRefresh } from '#client/ui/icons/RiridaRefresh.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { useText } from '#client/usage/copy.ts'
import { UsageCard } from '#client/usage/UsageCard.tsx'
import type { SmsUsage } from '#common/usage/functions.ts'

/**
 * All that `useAnswer` returns, so a caller can spread it into the card. An answer of null is
 * treated like a missing one: no figures and no terms.
 */
type Answer = ReturnType<typeof useAnswer<SmsUsage | null>>

/** The text messages of this month. */
export function SmsUsageCard({ answer: usage, error, isLoading, reload }: Answer) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  // A 403 gets a text about access to billing, where another try is not the advice. Other errors
  // point to the refresh button.
  const isForbidden = isRequestError(error) && error.response?.status === 403
  const count = (parts: number) => parts.toLocaleString(language)
  // `as const` keeps 'numeric' and the others as literal types; without it they would widen to
  // string.
  const date = { year: 'numeric', month: 'short', day: 'numeric', hour: '2-digit', minute: '2-digit' } as const
  return (
    <UsageCard
      label={t('Monthly SMS parts')}
      value={usage?.used}
      limit={usage?.limit ?? null}
      isBusy={isLoading}
      note={t(
        'Usage is shared by this workspace. Each part sent to each recipient counts separately; longer messages use more parts.',
      )}
      tool={
        <RiridaIconButton label={t('Refresh SMS usage')} disabled={isLoading} onClick={reload}>
          <RiridaRefresh size={16} />
        </RiridaIconButton>
      }
    >
      {usage && (
        <dl className="usage-terms">
          <Term name={t('Remaining parts')}>
            {usage.remaining === null ? t('No limit set') : count(usage.remaining)}
          </Term>
          <Term name={t('Accepted parts')}>{count(usage.acceptedSegments)}</Term>
          <Term name={t('Reserved parts')}>{count(usage.reservedSegments)}</Term>
          <Term name={t('Messages accepted')}>{count(usage.acceptedMessages)}</Term>
          <Term name={t('Allowance resets')}>{formatDate(usage.resetsAt, date)}</Term>
        </dl>
      )}
      {usage?.remaining === 0 && (
        <output>
          {t('Monthly allowance reached. SMS notifications resume when the allowance resets or is increased.')}
        </output>
      )}
      {isLoading && !usage && <output>{t('Loading SMS usage…')}</output>}
      {!!error && !isLoading && (
        <p role="alert">
          {isForbidden
            ? t('Billing access is required to view SMS usage.')
            : t('SMS usage could not be loaded. Use Refresh to try again.')}
        </p>
      )}
    </UsageCard>
  )
}

const Term = ({ name, children }: { name: string; children: string }) => (
  <div>
    <dt>{name}</dt>
    <dd>{children}</dd>
  </div>
)
