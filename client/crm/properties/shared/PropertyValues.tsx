import '#client/crm/properties/properties.css'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useText } from '#client/crm/properties/copy.ts'
import type { Holding } from '#client/crm/properties/openPropertyValue.ts'
import { PropertyValue } from '#client/crm/properties/PropertyValue.tsx'
import { usePropertyRows } from '#client/crm/properties/usePropertyRows.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import '#client/ui/kit/RiridaIconButton.css'

/** What something holds in the fields that the workspace has defined itself, as far as the person sees them. */
export function PropertyValues({ target_kind, target_id }: Holding) {
  const t = useText()
  const mayConfigure = useCrmGate().access?.capabilities.configure
  const { answer, error, reload } = usePropertyRows({ target_kind, target_id })
  if (answer && !answer.length && !mayConfigure) return null
  return (
    <RecordBlock
      title={target_kind === 'CrmProduct' ? t('Categories, attributes and images') : t('Custom properties')}
      isWaiting={!answer && !error}
      count={
        answer?.length === 0 && (
          <span className="max-md:hidden">{t('No permitted properties are defined for this record.')}</span>
        )
      }
      actions={
        mayConfigure && (
          <Link
            to={createPageUrl('CRM', { section: 'custom-properties' })}
            className="rd-icon-button rd-touch"
            aria-label={t('Define properties')}
            data-tooltip={t('Define properties')}
          >
            <RiridaSettings size={14} />
          </Link>
        )
      }
    >
      <ErrorNotice error={answer ? undefined : error} onRetry={reload} />
      {!!answer?.length && (
        <ul className="property-values">
          {answer.map(row => (
            <PropertyValue key={row.field.name} row={row} holding={{ target_kind, target_id }} />
          ))}
        </ul>
      )}
    </RecordBlock>
  )
}
