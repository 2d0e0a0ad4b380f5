import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { AccountingResourceFacts } from '#client/crm/accounting/AccountingResourceFacts.tsx'
import { useText } from '#client/crm/accounting/copy.ts'
import { reviewBinding, saveBinding, useFinancialGrants } from '#client/crm/accounting/data.ts'
import { OdooAccountField } from '#client/crm/accounting/OdooAccountField.tsx'
import { ResourceField } from '#client/crm/accounting/ResourceField.tsx'
import { ReviewedDialog } from '#client/crm/accounting/ReviewedDialog.tsx'
import type { AskedBinding } from '#client/crm/accounting/shared/openAccounting.ts'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** Says which account of an accounting system is a customer's. */
export default function BindingDialog(props: AskedBinding & { onClose: () => void }) {
  const { profiles = [], binding, onClose } = props
  const t = useText()
  // An account stays with its profile when a customer is separated again.
  const [customer_id, setCustomer] = useState(profiles.length > 1 ? '' : props.customer_id)
  const customer = useCustomerName(customer_id)
  const { records, isLoading, error, reload } = useRecords('CrmAccountingConnection', {
    query: { disconnected: false },
    sort: 'name',
  })
  const mayDo = useFinancialGrants()
  const offered = records.filter(({ id }) => mayDo(id, 'ASSOCIATE'))
  const [chosen, setChosen] = useState('')
  const [account, setAccount] = useState(binding?.resource_id ?? '')
  const connection_id = binding?.connection_id ?? (chosen || (offered.length === 1 ? offered[0]!.id : ''))
  const isAtOdoo = offered.find(({ id }) => id === connection_id)?.mode === 'ODOO18'
  return (
    <ReviewedDialog
      title={binding ? t('Review unchanged original account') : t('Bind exact original accounting account')}
      description={t('This says whose account it is. It does not change the accounting system.')}
      reviewLabel={t('Review this account')}
      name={customer}
      asked={account && customer_id ? { customer_id, resource_id: account } : undefined}
      read={reviewBinding}
      change={saveBinding}
      draw={({ resource }) => <AccountingResourceFacts resource={resource} />}
      onClose={onClose}
    >
      {profiles.length > 1 ? (
        <ChoiceField
          label={t('Customer profile')}
          placeholder={t('Choose whose account it is')}
          value={customer_id}
          onChange={setCustomer}
          options={profiles.map(({ id, name }) => [id, name] as const)}
        />
      ) : (
        customer && (
          <p className="font-medium">
            <bdi>{customer}</bdi>
          </p>
        )
      )}
      {!binding && (
        <>
          <ErrorNotice error={error} onRetry={reload} />
          {!offered.length && !isLoading && !error && (
            <Notice>{t('There is no connection whose accounts you can link.')}</Notice>
          )}
          {offered.length > 1 && (
            <ChoiceField
              label={t('Accounting connection')}
              placeholder={t('Choose a permitted connection')}
              value={connection_id}
              onChange={next => {
                setChosen(next)
                setAccount('')
              }}
              options={offered.map(({ id, name }) => [id, name] as const)}
            />
          )}
          {connection_id && isAtOdoo && (
            <OdooAccountField key={connection_id} connection_id={connection_id} onChange={setAccount} />
          )}
          {connection_id && !isAtOdoo && (
            <ResourceField
              label={t('Customer account')}
              query={{ connection_id, resourceType: 'CUSTOMER_ACCOUNT' }}
              value={account}
              onChange={setAccount}
            />
          )}
        </>
      )}
    </ReviewedDialog>
  )
}
