/*
 * Shows two independent things for a ticket: the unarchived service accounts of its customer with
 * their coverage now, and the agreement promises already applied to the ticket. The first come
 * from useRecords and useCoverage, the second from listServicePromises. From a covered account an
 * editor can open the service action that reviews the ticket's coverage; the block itself changes
 * nothing.
 */
import '#client/crm/operations/agreements/agreements.css'
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useProfileIds } from '#client/crm/customers/shared/useProfileIds.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/operations/agreements/copy.ts'
import { CoverageLabel } from '#client/crm/operations/agreements/CoverageLabel.tsx'
import { listServicePromises } from '#client/crm/operations/agreements/data.ts'
import { useCoverage } from '#client/crm/operations/agreements/useCoverage.ts'
import { openServiceAction } from '#client/crm/operations/openServiceAction.ts'
import { useServiceWords } from '#client/crm/operations/useServiceWords.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import type { RecordSectionProps } from '#client/crm/records/shared/RecordSection.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { isTicketOver } from '#common/crm/records/recordLabels.ts'

/** Which service accounts cover the customer of a ticket, and which agreements were applied to it. */
export default function CrmTicketEntitlements({ record, canEdit }: RecordSectionProps) {
  const t = useText()
  const { duration } = useServiceWords()
  const { id: record_id, title, customer_id, status } = record
  // The ticket names one customer, and useProfileIds turns that into what the query matches, so
  // the accounts are not looked up by the bare id. At most 50 are shown.
  const { records, isLoading, error, reload } = useRecords('CrmServiceAccount', {
    query: { customer_id: useProfileIds(customer_id), archived_at: null },
    sort: 'name',
    limit: 50,
  })
  const coverage = useCoverage(records)
  // The promises are asked for by ticket. The second argument singles out changes to
  // CrmServiceCommitment, the records this answer depends on, and the third ties the answer to
  // this ticket. Until there is an answer the empty list keeps the section below away.
  const { answer: applied = [] } = useAnswer(
    () => listServicePromises({ record_id, __fresh: true }),
    change => change.entity === 'CrmServiceCommitment',
    record_id,
  )
  // A target of null or 0 reads as unspecified, just as in AgreementFacts, so a promise looks the
  // same in both places.
  const target = (minutes: number | null) => (minutes ? duration(minutes) : t('Unspecified'))
  // With no accounts, the place of the count holds a sentence saying what an empty list means,
  // since no agreement is not the same as a refusal. The applied promises do not hang on the
  // accounts above: they remain visible when the customer's account has since been archived and so
  // dropped out of the list.
  return (
    <RecordBlock
      isWaiting={isLoading && !records.length}
      title={t('Reviewed support coverage')}
      count={
        !records.length && (
          <span className="max-md:hidden">
            {t(
              'Only currently permitted accounts in this customer group are shown. No agreement means coverage is unspecified.',
            )}
          </span>
        )
      }
    >
      <ErrorNotice error={error} onRetry={reload} />
      {records.length > 0 && (
        <ul>
          {records.map(account => {
            // Three things must hold before the button appears: the person may edit, the ticket is
            // not over, and the account is ELIGIBLE now. A suspended account therefore stays in
            // the list with its label but cannot be chosen for the ticket from here.
            const { reason } = coverage.of(account)
            return (
              <li key={account.id} className="service-account service-account--ticket">
                <Link to={createPageUrl('CRM', { section: 'service-accounts', record: account.id })}>
                  <bdi>{account.name}</bdi>
                </Link>
                <CoverageLabel reason={reason} />
                {canEdit && !isTicketOver(status) && reason === 'ELIGIBLE' && (
                  <Button
                    size="sm"
                    variant="ghost"
                    onClick={() => openServiceAction({ record_id, title, action: 'REBASE', account })}
                  >
                    {t('Review coverage for this ticket')}
                  </Button>
                )}
              </li>
            )
          })}
        </ul>
      )}
      {applied.length > 0 && (
        <section aria-label={t('Applied agreement promises')}>
          <h3 className="type-caption text-muted">{t('Applied agreement promises')}</h3>
          <ul>
            {applied.map(({ id, account, version, created_date, responseGoalMinutes, resolutionGoalMinutes }) => (
              <li key={id}>
                <bdi>{account}</bdi> · {t('Version {0}', version)} · <CrmTime value={created_date} />
                <p className="type-caption text-muted">
                  {t('Response')}: {target(responseGoalMinutes)} · {t('Resolution')}: {target(resolutionGoalMinutes)}
                </p>
              </li>
            ))}
          </ul>
        </section>
      )}
    </RecordBlock>
  )
}
