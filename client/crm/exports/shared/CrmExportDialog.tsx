import { useText } from '#client/crm/exports/copy.ts'
import { type ExportReview, openExportReview } from '#client/crm/exports/openExportReview.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** Leads to a file of what a page shows, for those who may take that out of the CRM. */
export function CrmExportDialog(review: ExportReview) {
  const t = useText()
  if (!useCrmGate().access?.capabilities.export) return null
  return (
    <RiridaIconButton label={t('Export CSV')} onClick={() => openExportReview(review)}>
      <RiridaDownload size={16} />
    </RiridaIconButton>
  )
}
