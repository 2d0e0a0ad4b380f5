import { useText } from '#client/crm/messaging/email-campaigns/copy.ts'
import { VariantComparison } from '#client/crm/messaging/email-campaigns/VariantComparison.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** What the states of emails do not say, and how both texts have done. */
export function EmailRunNotes({ run }: { run: RecordOf<'CrmCampaignRun'> }) {
  const t = useText()
  return (
    <>
      <VariantComparison run={run} />
      <p className="type-caption text-muted">
        {t(
          'SMTP acceptance and report observations do not confirm final delivery. Uncertain submissions are not automatically repeated.',
        )}
      </p>
    </>
  )
}
