import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useWorkReason } from '#client/crm/work/useWorkReason.ts'
import { workKinds } from '#client/crm/work/workKinds.ts'
import { classNames } from '#client/ui/kit/classNames.ts'
import { LinkRow } from '#client/ui/table/LinkRow.tsx'
import type { WorkItem } from '#common/crm/work/myWork.ts'

interface WorkRowProps {
  item: WorkItem
  /** For whom it is. */
  customer?: string
}

/** A deal, ticket or lead, and why it is to be done. */
export function WorkRow({ item, customer }: WorkRowProps) {
  const reasonOf = useWorkReason()
  const { record, isPressing } = item
  const { section, icon: Icon } = workKinds[record.kind]
  return (
    <LinkRow
      to={createPageUrl('CRM', { section, record: record.id })}
      title={record.title}
      mark={<Icon size={14} aria-hidden />}
      className="crm-work-row"
    >
      <bdi>{customer}</bdi>
      <span className={classNames(isPressing && 'is-late')}>{reasonOf(item)}</span>
    </LinkRow>
  )
}
