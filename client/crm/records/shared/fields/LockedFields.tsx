import { useText } from '#client/crm/records/shared/fields/copy.ts'
import type { CrmField } from '#common/crm/records/fields.ts'

/** Says below a form why some of it can not be changed. */
export function LockedFields({ fields }: { fields: readonly CrmField[] }) {
  const t = useText()
  return (
    fields.some(({ isLocked }) => isLocked) && (
      <p className="type-caption text-muted">{t('Your role keeps some fields as they are.')}</p>
    )
  )
}
