import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/support/copy.ts'
import { isSupportClosed } from '#common/support/codes.ts'
import type { SupportTicket } from '#common/support/tickets.ts'

/** When things happened in a case, and for staff by when they have to happen. */
export function SupportTicketTiming({ ticket }: { ticket: SupportTicket }) {
  const t = useText()
  const { formatDate } = useDates()
  const { status, createdAt, updatedAt, resolvedAt, firstResponseAt, lastCustomerReplyAt, staff } = ticket
  const isClosed = isSupportClosed(status)
  const coverage = isClosed ? undefined : staff?.coverage
  const moment = (at: string | null | undefined) =>
    at ? `${formatDate(at)} · ${formatDate(at, { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' })}` : ''

  function progress(): [string, string] {
    if (staff && isClosed && resolvedAt)
      return [status === 'CLOSED' ? t('Closed on') : t('Resolved on'), moment(resolvedAt)]
    if (!staff || isClosed) return [t('Last updated'), moment(updatedAt)]
    if (!firstResponseAt && coverage?.firstResponseDueAt)
      return [t('First reply due'), moment(coverage.firstResponseDueAt)]
    return [t('First reply'), moment(firstResponseAt) || t('Awaiting reply')]
  }
  const rows: [string, string][] = [
    [t('Opened'), moment(createdAt)],
    progress(),
    [t('Last customer reply'), moment(lastCustomerReplyAt)],
    coverage?.resolutionPaused
      ? [t('Resolution timer'), t('Paused for customer reply')]
      : [t('Resolution due'), moment(coverage?.resolutionDueAt)],
  ]
  return (
    <dl className="support-fields">
      {rows
        .filter(([, value]) => value)
        .map(([name, value]) => (
          <div key={name}>
            <dt>{name}</dt>
            <dd>{value}</dd>
          </div>
        ))}
    </dl>
  )
}
