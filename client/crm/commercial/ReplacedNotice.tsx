import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/commercial/copy.ts'
import { useReplacement } from '#client/crm/commercial/shared/useReplacement.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** Says of an accepted quotation that the customer has accepted another one in its place. */
export function ReplacedNotice({ id }: { id: string }) {
  const t = useText()
  const other = useReplacement(id)
  if (!other) return null
  return (
    <Notice className="mt-md">
      {t('The customer has accepted another quotation in place of this one.')} <CrmTime value={other.accepted_at} />{' '}
      {other.record_id && (
        <Link
          dir="auto"
          className="font-medium text-primary"
          to={createPageUrl('CRM', { section: 'quotes', record: other.record_id })}
        >
          {other.title}
        </Link>
      )}
    </Notice>
  )
}
