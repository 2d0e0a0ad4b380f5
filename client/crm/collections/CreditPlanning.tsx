import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/collections/copy.ts'
import { planCredit } from '#client/crm/collections/data.ts'
import { OwedAmount } from '#client/crm/collections/OwedAmount.tsx'
import { useFigures } from '#client/crm/forecasts/shared/useFigures.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useCrmToday } from '#client/crm/foundation/shared/useCrmToday.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'

/** Who owes how much, and how much more they may. */
export function CreditPlanning() {
  const t = useText()
  const today = useCrmToday()
  const { decimal, money } = useCrmFormatters()
  const { figures, error, reload } = useFigures(today, () => planCredit({ today }), [
    'CrmAccountingResource',
    'CrmAccountingConnection',
    'PaymentOrder',
  ])
  return (
    <section aria-label={t('Credit and due-date planning')} className="flex flex-col gap-lg">
      <p className="text-muted">
        {t(
          'Balances cover linked invoices you can access, not the complete account balance. Missing credit limits and due dates remain unknown.',
        )}
      </p>
      <ErrorNotice error={error} onRetry={reload} />
      {!figures && !error && <WaitingRows className="h-row" />}
      {figures && !figures.count && (
        <p className="text-muted">{t('No permitted linked outstanding invoices were found.')}</p>
      )}
      {!!figures?.count && (
        <Table mobileLayout="stack">
          <TableHeader>
            <TableRow>
              <TableHead>{t('Account')}</TableHead>
              <TableHead>{t('Outstanding')}</TableHead>
              <TableHead>{t('Overdue')}</TableHead>
              <TableHead>{t('Available credit')}</TableHead>
              <TableHead>{t('Invoices missing due dates')}</TableHead>
              <TableHead>{t('Oldest source observation')}</TableHead>
            </TableRow>
          </TableHeader>
          <TableBody>
            {figures.items.map(({ accountId, accountExternalId, label, currency, amountUnit, ...plan }) => (
              <TableRow key={`${accountId} ${currency} ${amountUnit}`}>
                <TableCell>
                  <Link to={createPageUrl('CRM', { section: 'accounting', record: accountId })}>
                    <bdi>{label || accountExternalId}</bdi>
                  </Link>{' '}
                  {label && (
                    <bdi dir="ltr" className="text-muted">
                      {accountExternalId}
                    </bdi>
                  )}
                </TableCell>
                <TableCell>
                  <OwedAmount
                    amount={plan.outstanding}
                    paidOnline={plan.paidOnline}
                    currency={currency}
                    amountUnit={amountUnit}
                  />
                </TableCell>
                <TableCell>
                  <bdi dir="ltr">{money(plan.overdue, '')}</bdi>
                </TableCell>
                <TableCell>
                  <bdi dir="ltr">{money(plan.availableCredit, '')}</bdi>
                </TableCell>
                <TableCell>{decimal(String(plan.missingDueDates))}</TableCell>
                <TableCell>
                  <CrmTime value={plan.oldestObservationAt} />
                </TableCell>
              </TableRow>
            ))}
          </TableBody>
        </Table>
      )}
      {!!figures && figures.count > figures.items.length && (
        <p className="text-muted">{t('{0} more', figures.count - figures.items.length)}</p>
      )}
    </section>
  )
}
