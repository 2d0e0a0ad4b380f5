import '#client/crm/accounting/accounting.css'
import { AccountingAmount } from '#client/crm/accounting/AccountingAmount.tsx'
import { useText } from '#client/crm/accounting/copy.ts'
import { useAccountingWords } from '#client/crm/accounting/useAccountingWords.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { CrmFacts, Fact } from '#client/crm/records/shared/CrmFacts.tsx'
import { moneyOf, type Observed } from '#common/crm/accounting/records.ts'

/** What a record of an accounting system is called: by its label, its number or its id there. */
export const nameOfResource = ({ label, number, externalId }: Pick<Observed, 'label' | 'number' | 'externalId'>) =>
  number || label || externalId

/** All that was said of a record of an accounting system at one time. */
export function AccountingResourceFacts({ resource }: { resource: Observed }) {
  const t = useText()
  const { types, statusOf, originOf } = useAccountingWords()
  const { resourceType, status, total, outstanding, creditLimit, currency, amountUnit } = resource
  const { issuedOn, dueOn, asOf, observedAt, origin } = resource
  const amounts = [
    [t('Observed total'), total],
    [t('Observed paid amount'), moneyOf(resource)],
    [t('Observed outstanding amount'), outstanding],
    [t('Credit limit'), creditLimit],
  ] as const
  const days = [
    [t('Issued on'), issuedOn],
    [t('Due on'), dueOn],
  ] as const
  return (
    <div className="accounting-facts grid gap-sm">
      <p className="font-medium">
        {types[resourceType]} · <bdi>{resource.label || nameOfResource(resource)}</bdi>
      </p>
      <CrmFacts>
        <dl>
          <Fact name={t('Original status')}>
            <bdi>{statusOf(status)}</bdi>
          </Fact>
          {amounts.map(
            ([name, amount]) =>
              amount && (
                <Fact key={name} name={name}>
                  <AccountingAmount amount={amount} currency={currency} amountUnit={amountUnit} />
                </Fact>
              ),
          )}
        </dl>
        <dl>
          {days.map(
            ([name, day]) =>
              day && (
                <Fact key={name} name={name}>
                  <CrmTime dateOnly value={day} />
                </Fact>
              ),
          )}
          <Fact name={t('Source as of')}>
            <CrmTime value={asOf} />
          </Fact>
          <Fact name={t('Observed in Ririda')}>
            <CrmTime value={observedAt} />
          </Fact>
          <Fact name={t('Origin')}>{originOf(origin)}</Fact>
        </dl>
      </CrmFacts>
    </div>
  )
}
