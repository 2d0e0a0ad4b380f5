import { isSame } from '#common/core/isSame.ts'
import { kindOfWidget, type SimplePagesRecord, type SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'
import { pinSourceScope, type SimpleViewRecord } from '#common/dashboards/simpleHome.ts'

const formOf = ({ title, chart, report }: SimpleWidgetItem) => [title, chart, report]

/**
 * The pins on a page that ask something else now, or have another name, than before: each with the revision of the form that all
 * pages go by. What was pinned only now is not among them.
 */
export function findChangedPins(
  widgets: readonly SimpleWidgetItem[],
  {
    book,
    records,
    workspaceId,
  }: { book: SimplePagesRecord; records: readonly SimpleViewRecord[]; workspaceId: string },
) {
  const before = book.pages.flatMap(page => page.widgets)
  return widgets.flatMap(widget => {
    if (kindOfWidget(widget) === widget.id) return []
    const source = records.find(({ scope }) => scope === pinSourceScope(workspaceId, widget))
    const known = (source?.value as SimpleWidgetItem | undefined) ?? before.find(({ id }) => id === widget.id)
    const isChanged = known && !isSame(formOf(known), formOf(widget))
    return isChanged ? [{ value: widget, revision: source?.revision ?? 0 }] : []
  })
}
