import { useText } from '#client/planning/copy.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'

/** Stands in a report for a task that the reader may not open. */
export function RestrictedTask({ listName }: { listName?: string }) {
  const t = useText()
  return (
    <span className="flex items-center gap-sm text-muted">
      <RiridaLock size={14} aria-hidden className="flex-none" />
      {t('Restricted task')}
      {listName && <bdi className="truncate">{listName}</bdi>}
    </span>
  )
}
