import '#client/crm/accounting/accounting.css'
import { AccountingAmount } from '#client/crm/accounting/AccountingAmount.tsx'
import { useText } from '#client/crm/accounting/copy.ts'
import { useAccountingWords } from '#client/crm/accounting/useAccountingWords.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { CrmFacts, Fact } from '#client/crm/records/shared/CrmFacts.tsx'
import type { Observed } from '#common/crm/accounting/records.ts'

/** What a record of an accounting system is called: by its label, its number or its id there. */
export const nameOfResource = ({ label, number, externalId }: Pick<Observed, 'label' | 'number' | 'externalId'>) =>
  number || label || externalId

/** All that was said of a record of an accounting system at one time. */
export function AccountingResourceFacts({ resource }: { resource: Observed }) {
  const t = useText()
  const { types, originOf } = useAccountingWords()
  const { resourceType, status, total, paid, outstanding, creditLimit, currency, amountUnit } = resource
  const { issuedOn, dueOn, asOf, observedAt, origin } = resource
  const unit = { currency, amountUnit }
  return (
    <div className="grid gap-sm">
      <p className="font-medium">
        {types[resourceType]} · <bdi>{resource.label || nameOfResource(resource)}</bdi>
      </p>
      <CrmFacts>
        <dl>
          <Fact name={t('Original status')}>
            <bdi>{status}</bdi>
          </Fact>
          {total && <Fact name={t('Observed total')} children={<AccountingAmount amount={total} {...unit} />} />}
          {paid && <Fact name={t('Observed paid amount')} children={<AccountingAmount amount={paid} {...unit} />} />}
          {outstanding && (
            <Fact
              name={t('Observed outstanding amount')}
              children={<AccountingAmount amount={outstanding} {...unit} />}
            />
          )}
          {creditLimit && (
            <Fact name={t('Credit limit')} children={<AccountingAmount amount={creditLimit} {...unit} />} />
          )}
        </dl>
        <dl>
          {issuedOn && <Fact name={t('Issued on')} children={<CrmTime dateOnly value={issuedOn} />} />}
          {dueOn && <Fact name={t('Due on')} children={<CrmTime dateOnly value={dueOn} />} />}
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
