import { useText } from '#client/crm/commercial/copy.ts'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'

/** Why whoever sees no amounts finds nothing where the items of a quotation stand for others. */
export function HiddenItems() {
  const t = useText()
  const { isHidden } = useFieldAccess()
  if (!isHidden('amount')) return null
  return <p className="text-muted">{t('Your role hides amounts, and with them the items of quotations.')}</p>
}
