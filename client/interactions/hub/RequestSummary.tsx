import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/interactions/hub/copy.ts'
import { expiresAt } from '#client/interactions/hub/expiry.ts'
import type { ConnectionRequest } from '#client/interactions/hub/RequestFields.tsx'
import { WorkspaceIdentity } from '#client/ui/icons/entities/WorkspaceMark.tsx'
import type { InteractionTerms } from '#common/interactions/terms.ts'

interface RequestSummaryProps {
  request: ConnectionRequest
  terms: InteractionTerms
  /** How many people of one's own side take part. */
  count: number
}

/** What the other workspace is going to be asked, before it is sent. */
export function RequestSummary({ request, terms, count }: RequestSummaryProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { receiver, name, purpose, expiry, customDay } = request
  const people = count === 1 ? t('1 person') : t('{0} people', count)
  const end = expiresAt(expiry, customDay)
  const facts = [
    [t('Connection name'), name],
    [t('Purpose'), purpose],
    [t('Members'), terms.fullInteraction ? t('Everyone as a Member') : people],
    [t('The request expires'), end ? formatDate(end) : t('Never')],
  ]
  return (
    <div className="grid gap-md">
      <WorkspaceIdentity workspace={receiver} />
      <dl className="grid grid-cols-[auto_minmax(0,1fr)] gap-x-lg gap-y-sm">
        {facts.map(
          ([label, value]) =>
            value && (
              <div key={label} className="contents">
                <dt className="text-muted">{label}</dt>
                <dd dir="auto" className="text-start">
                  {value}
                </dd>
              </div>
            ),
        )}
      </dl>
      <p className="text-muted">{t('Nothing is shared before their admin has accepted.')}</p>
    </div>
  )
}
