import '#client/crm/work/work.css'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { CrmPrivate } from '#client/crm/foundation/shared/CrmPrivate.tsx'
import { useText } from '#client/crm/work/copy.ts'
import { useMyWork } from '#client/crm/work/useMyWork.ts'
import { useWorkReason } from '#client/crm/work/useWorkReason.ts'
import { workKinds } from '#client/crm/work/workKinds.ts'
import { WaitingWidget, WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'
import { WidgetRow } from '#client/ui/widgets/WidgetRow.tsx'

/** With which deals, tickets and leads the person begins today. */
const CrmWidget = ({ rows }: WidgetProps) => (
  <CrmPrivate closed={<WaitingWidget />}>
    <MyWork rows={rows} />
  </CrmPrivate>
)
export default CrmWidget

function MyWork({ rows }: Pick<WidgetProps, 'rows'>) {
  const t = useText()
  const reasonOf = useWorkReason()
  const work = useMyWork(rows)
  return (
    <WidgetContent from={work} isFilled={work.items.length > 0} empty={t('No deals, tickets or leads wait for you')}>
      {work.items.map(item => {
        const { id, kind, title, workspace_id } = item.record
        const { section, icon: Icon } = workKinds[kind]
        return (
          <WidgetRow
            key={id}
            to={createPageUrl('CRM', { workspace: workspace_id, section, record: id })}
            mark={<Icon size={16} />}
            title={title}
            detail={<span className="crm-widget-reason">{reasonOf(item)}</span>}
          />
        )
      })}
    </WidgetContent>
  )
}
