import { SampleTasks } from '#client/tasks/shared/SampleTasks.tsx'
import { templatePreviewRows } from '#client/templates/templatePreviewRows.ts'
import { sampleRecord } from '#client/ui/preview/sampleRecord.ts'
import type { CustomField } from '#common/fields/customFields.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { statusFilterPredicate } from '#common/tasks/taskListSorting.ts'
import type { ViewType } from '#common/tasks/views/savedViews.ts'
import type { ListTemplate } from '#common/templates/catalogue.ts'
import type { TemplateView } from '#common/templates/onboardingTemplates.ts'
import { TEMPLATE_COLUMNS } from '#common/templates/starterTaskRows.ts'

export interface TemplateListPreviewProps {
  list: ListTemplate
  /** Those of the space in which the list will lie. */
  statuses?: readonly StatusRecord[]
  /** How its tasks stand, if not as in the new list. */
  view?: TemplateView
  /** The keys of the statuses that show, if not all do. */
  statusFilters?: readonly string[]
}

/** The list that comes of a template, with its tasks. It is a picture, and belongs into a `NativePreviewFrame`. */
export default function TemplateListPreview(props: TemplateListPreviewProps) {
  const { list, view = list.view, statusFilters = [] } = props
  const { tasks, statuses } = templatePreviewRows(list, props.statuses)
  const isShown = statusFilterPredicate(statusFilters)
  const customFields = list.fields.map(({ key, type, label }, order): CustomField => ({
    ...sampleRecord(key),
    name: label,
    field_type: type,
    order,
    location_type: 'list',
    location_id: 'preview-list',
  }))
  return (
    <SampleTasks
      type={view.toUpperCase() as ViewType}
      isList
      tasks={tasks.filter(({ status }) => isShown(status))}
      statuses={statuses}
      customFields={customFields}
      preferences={{
        visibleFields: [...TEMPLATE_COLUMNS, ...customFields.map(({ id }) => `custom:${id}`)],
        wrapText: true,
        showSubtasks: false,
        groupBy: 'status',
        sortField: 'created',
        sortDirection: 'asc',
      }}
    />
  )
}
