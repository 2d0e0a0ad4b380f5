import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import type { CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { useText } from '#client/crm/messaging/phonebooks/copy.ts'
import { CrmPhonebookSyncReview, type PhoneChoice } from '#client/crm/messaging/phonebooks/CrmPhonebookSyncReview.tsx'
import { PhonebookOperation } from '#client/crm/messaging/phonebooks/PhonebookOperation.tsx'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { needsVerification } from '#common/crm/messaging/phonebooks/records.ts'
import { SMS_PROVIDERS } from '#common/usage/smsPanels.ts'

/** Writes numbers of a customer into phone books elsewhere. Where the workspace has no account with some, it is not there. */
export default function CrmPhonebookSync({ profiles, canEdit }: CustomerSectionProps) {
  const t = useText()
  const { user } = useAuth()
  const [isOpen, setIsOpen] = useState(false)
  const phones = profiles.flatMap(({ id, name, contact_points = [] }) =>
    contact_points.flatMap(({ kind, normalized_value: phone, extension }): PhoneChoice | [] =>
      kind === 'PHONE' && !extension ? { customer_id: id, phone, name } : [],
    ),
  )
  const isAsked = canEdit && phones.length > 0
  const panels = useRecords('SmsPanel', isAsked ? {} : null)
  const able = panels.records.filter(({ provider }) => SMS_PROVIDERS[provider].phonebooks)
  const groups = useRecords('PhonebookGroup', able.length ? { query: { enabled: true }, sort: 'name' } : null)
  const operations = useRecords(
    'PhonebookOperation',
    able.length && user
      ? {
          query: { customer_id: profiles.map(({ id }) => id), created_by: user.email },
          sort: '-created_date',
          limit: 5,
        }
      : null,
  )
  const isLoading = [panels, groups, operations].some(each => each.isLoading)
  if (!isAsked || (!able.length && !panels.isLoading)) return null
  const offered = groups.records.filter(
    group =>
      !needsVerification(
        group,
        able.find(({ id }) => id === group.panel_id),
      ),
  )
  const { error, reload } = [panels, groups, operations].find(each => each.error) ?? groups
  return (
    <RecordBlock
      title={t('Reviewed provider phonebook')}
      isWaiting={isLoading && !groups.records.length}
      actions={
        offered.length > 0 && (
          <Button size="sm" variant="ghost" onClick={() => setIsOpen(true)}>
            {t('Review phonebook write')}
          </Button>
        )
      }
    >
      <ErrorNotice error={error} onRetry={reload} />
      {!offered.length && !isLoading && (
        <p className="text-muted">
          {t('A manager can select and verify an existing Twilio Sync group in panel settings.')}
        </p>
      )}
      {operations.records.length > 0 && (
        <ul className="grid gap-sm" aria-label={t('My original operations')}>
          {operations.records.map(operation => (
            <PhonebookOperation
              key={operation.id}
              operation={operation}
              group={groups.records.find(({ id }) => id === operation.group_id)}
            />
          ))}
        </ul>
      )}
      {operations.hasMore && (
        <Button size="sm" variant="ghost" busy={operations.isLoading} onClick={operations.loadMore}>
          {t('More operations')}
        </Button>
      )}
      {isOpen && <CrmPhonebookSyncReview phones={phones} groups={offered} onClose={() => setIsOpen(false)} />}
    </RecordBlock>
  )
}
