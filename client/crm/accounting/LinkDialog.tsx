import { useState } from 'react'
import { Link } from 'react-router'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { AccountingResourceFacts } from '#client/crm/accounting/AccountingResourceFacts.tsx'
import { useText } from '#client/crm/accounting/copy.ts'
import { links, reviewLink, saveLink } from '#client/crm/accounting/data.ts'
import { ResourceField } from '#client/crm/accounting/ResourceField.tsx'
import { ReviewedDialog } from '#client/crm/accounting/ReviewedDialog.tsx'
import { useProfileIds } from '#client/crm/customers/shared/useProfileIds.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'

interface LinkDialogProps {
  record: RecordOf<'CrmRecord'>
  onClose: () => void
}

const NONE = 'none'

/** Says which invoice or payment belongs to a deal, ticket or quotation. */
export default function LinkDialog({ record, onClose }: LinkDialogProps) {
  const t = useText()
  const customer_id = useProfileIds(record.customer_id)
  const {
    records: bindings,
    isLoading,
    error,
    reload,
  } = useRecords('CrmAccountingBinding', {
    query: { customer_id, retired: false },
    limit: 100,
  })
  const [chosen, setChosen] = useState('')
  const [typed, setTyped] = useState<string>()
  const { answer: known = [] } = useAnswer(() => links({ record_id: record.id, __fresh: true }))
  const quotes = useRecords(
    'CrmRecord',
    record.kind === 'DEAL' ? { query: { kind: 'QUOTE', deal_id: record.id }, limit: 50 } : null,
  ).records
  const offered = record.kind === 'QUOTE' ? [record] : quotes
  const versions = useRecords(
    'CrmQuoteVersion',
    offered.length ? { query: { record_id: offered.map(({ id }) => id) }, sort: '-created_date', limit: 100 } : null,
  ).records
  const nameOf = ({ record_id, version }: RecordOf<'CrmQuoteVersion'>) =>
    joinFacts([offered.find(({ id }) => id === record_id)?.title, t('Version {0}', version)])
  const quoteVersionId = typed ?? known.find(({ resource }) => resource.id === chosen)?.quoteVersionId ?? ''
  return (
    <ReviewedDialog
      title={t('Associate original finance reference')}
      description={t('Source status and amounts do not change the case, customer acceptance or issued quotation.')}
      reviewLabel={t('Review this reference')}
      name={record.title}
      asked={chosen ? { record_id: record.id, resource_id: chosen, quoteVersionId: quoteVersionId || null } : undefined}
      read={reviewLink}
      change={saveLink}
      draw={({ resource }) => <AccountingResourceFacts resource={resource} />}
      onClose={onClose}
    >
      {bindings.length > 0 && (
        <ResourceField
          label={t('Invoice or payment')}
          query={{
            account_id: bindings.map(({ resource_id }) => resource_id),
            resourceType: ['INVOICE', 'PAYMENT', 'CREDIT_NOTE'],
          }}
          value={chosen}
          onChange={next => {
            setChosen(next)
            setTyped(undefined)
          }}
        />
      )}
      {versions.length > 0 && (
        <ChoiceField
          label={t('Version of the quotation')}
          hint={t('Optional')}
          value={quoteVersionId || NONE}
          onChange={next => setTyped(next === NONE ? '' : next)}
          options={[[NONE, '—'], ...versions.map(each => [each.id, nameOf(each)] as const)]}
        />
      )}
      <ErrorNotice error={error} onRetry={reload} />
      {!bindings.length && !isLoading && !error && (
        <Notice
          action={
            <Link
              className="font-medium text-primary"
              to={createPageUrl('CRM', { section: 'phonebook', customer: record.customer_id })}
            >
              {t('Open the customer')}
            </Link>
          }
        >
          {t('First say on the page of the customer which account is theirs.')}
        </Notice>
      )}
    </ReviewedDialog>
  )
}
