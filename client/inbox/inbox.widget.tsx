import { InboxWidgetRow } from '#client/inbox/InboxWidgetRow.tsx'
import { useText } from '#client/inbox/shared/copy.ts'
import { InboxSubjectsOfAll } from '#client/inbox/shared/InboxSubjects.tsx'
import { useNewestItems } from '#client/inbox/useInboxItems.ts'
import { WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import { WidgetCount } from '#client/ui/widgets/WidgetCount.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'
import { groupInboxRows } from '#common/inbox/inboxRows.ts'

/** What is new, as the bell has it. */
export default function InboxWidget({ rows }: WidgetProps) {
  const t = useText()
  const { records, ...read } = useNewestItems('UNREAD')
  const groups = groupInboxRows(records)
  const shown = groups.slice(0, rows)
  return (
    <WidgetContent from={read} isFilled={shown.length > 0} empty={t('Nothing new for you.')}>
      <WidgetCount value={groups.length} />
      <InboxSubjectsOfAll items={shown.map(({ item }) => item)}>
        <ul>
          {shown.map(row => (
            <InboxWidgetRow key={row.key} row={row} />
          ))}
        </ul>
      </InboxSubjectsOfAll>
    </WidgetContent>
  )
}
