import '#client/ui/kit/RiridaIconButton.css'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/imports/copy.ts'
import { RiridaUpload } from '#client/ui/icons/RiridaUpload.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** Leads to where lists come in, for those who may bring one. `isWhole`: in words, where there is nothing else yet. */
export function ImportLink({ isWhole = false }: { isWhole?: boolean }) {
  const t = useText()
  if (!useCrmGate().access?.capabilities.import) return null
  const to = createPageUrl('CRM', { section: 'imports' })
  const label = t('Import from a file')
  if (isWhole)
    return (
      <Button asChild variant="outline">
        <Link to={to}>{label}</Link>
      </Button>
    )
  return (
    <Link to={to} className="rd-icon-button rd-touch" aria-label={label} data-tooltip={label}>
      <RiridaUpload size={16} />
    </Link>
  )
}
