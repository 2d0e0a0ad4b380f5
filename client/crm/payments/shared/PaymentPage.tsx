/*
 * Shows the list of payments with the chosen one open beside it. The id picks the record and marks
 * it in the list; closing the detail opens the section without a record. Access decides first:
 * whoever is known to lack configure gets the missing-record view instead of the list.
 */
import '#client/crm/foundation/shared/CrmSplit.css'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { InvoicePaymentsCard } from '#client/crm/payments/InvoicePaymentsCard.tsx'
import { OrderDetail } from '#client/crm/payments/OrderDetail.tsx'
import { MissingPaper } from '#client/crm/records/shared/CrmPaper.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** One payment beside all others. */
export default function PaymentPage({ id }: { id: string }) {
  const { language } = useLanguage()
  const { open } = useCrmPage()
  const { record: order, error, reload } = useRecord('PaymentOrder', id)
  const { access } = useCrmGate()
  // A colleague may have sent them the address, and they would find no payments and a gateway to connect.
  if (access && !access.capabilities.configure)
    return <MissingPaper kind="PaymentOrder" id={id} error={error} reload={reload} />
  // The list stands there while the order loads or if it cannot be read; the detail and data-open
  // come with the record. The key gives each payment a fresh detail, without state from the one
  // before.
  return (
    <main className="crm-split" data-open={!!order || undefined}>
      <div className="crm-split-main">
        <CrmPageHeader title={pickLanguageText(language, ...titleOfCrmSection('market'))} />
        <InvoicePaymentsCard chosen={id} />
      </div>
      {order && <OrderDetail key={id} order={order} onClose={() => open({ section: 'market' })} />}
    </main>
  )
}
