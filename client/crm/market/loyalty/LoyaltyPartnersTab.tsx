import '#client/crm/market/market.css'
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/market/copy.ts'
import { CustomerLoyaltyPanel } from '#client/crm/market/loyalty/CustomerLoyaltyPanel.tsx'
import { openLoyaltyPolicy, openReferral } from '#client/crm/market/loyalty/openLoyalty.ts'
import { CustomerField } from '#client/crm/records/shared/fields/CustomerField.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

/** Points for customers who buy, and who bring others along. */
export function LoyaltyPartnersTab() {
  const t = useText()
  const mayConfigure = !!useCrmGate().access?.capabilities.configure
  const { records, isLoading, error, reload } = useRecords('CrmLoyaltyPolicy', { limit: 1 })
  const [policy] = records
  const [customer_id, setCustomer] = useState('')
  if (!policy && (isLoading || error)) return <UnreadRecords error={error} reload={reload} />
  return (
    <div className="grid gap-xl">
      <p className="max-w-[720px] text-muted">
        {t(
          'Points are explained reward proposals from permitted native won deals. They are not money or a payment balance. Reversals remove eligibility. Partners use the existing customer portal and see only their own referral proposals.',
        )}
      </p>
      <ul className="market-cards">
        <li className="flex flex-wrap items-center gap-md">
          <div className="min-w-[240px] flex-1">
            <h2 className="type-h3">{policy ? <bdi>{policy.label}</bdi> : t('Loyalty and referral policy')}</h2>
            <p className="text-muted">
              {policy
                ? `${policy.enabled ? t('Program is on') : t('Program is off')} · ${t('{0} points for a won deal, {1} for a won referral, at most {2}', policy.pointsPerWonDeal, policy.referralPoints, policy.cap)}`
                : t('No loyalty program configured.')}
            </p>
          </div>
          {mayConfigure && (
            <Button size="sm" variant="outline" onClick={() => openLoyaltyPolicy({ policy })}>
              {policy ? t('Review and edit') : t('Begin a program')}
            </Button>
          )}
        </li>
      </ul>
      <section aria-label={t('Customer reward explanation')} className="grid gap-lg">
        <div className="flex flex-wrap items-end gap-md">
          <div className="w-full md:w-[344px]">
            <CustomerField
              label={t('Customer reward explanation')}
              none={t('Choose customer')}
              value={customer_id}
              onChange={setCustomer}
              withArchived
            />
          </div>
          <Button variant="outline" className="md:ms-auto" onClick={() => openReferral({})}>
            {t('Record a reviewed referral')}
          </Button>
        </div>
        {customer_id && <CustomerLoyaltyPanel key={customer_id} customer_id={customer_id} policy={policy} />}
      </section>
    </div>
  )
}
