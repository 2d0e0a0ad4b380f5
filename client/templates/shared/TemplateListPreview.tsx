import { sampleTasks } from '#client/tasks/shared/sampleTasks.ts'
import { SampleTasks } from '#client/tasks/shared/SampleTasks.tsx'
import { sampleRecord } from '#client/ui/preview/sampleRecord.ts'
import type { CustomField } from '#common/fields/customFields.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { effectiveListStatuses } from '#common/tasks/statusWorkflow.ts'
import type { ViewType } from '#common/tasks/views/savedViews.ts'
import type { ListTemplate } from '#common/templates/catalogue.ts'
import type { TemplateView } from '#common/templates/onboardingTemplates.ts'
import { starterTaskRows, TEMPLATE_COLUMNS } from '#common/templates/starterTaskRows.ts'

export interface TemplateListPreviewProps {
  list: ListTemplate
  /** Those of the space in which the list will lie. */
  statuses?: readonly StatusRecord[]
  /** How its tasks stand, if not as in the new list. */
  view?: TemplateView
}

/** The list that comes of a template, with its tasks. It is a picture, and belongs into a `NativePreviewFrame`. */
export default function TemplateListPreview({ list, statuses, view = list.view }: TemplateListPreviewProps) {
  const own = effectiveListStatuses(statuses, 'preview-list')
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
      tasks={sampleTasks(starterTaskRows(list, own))}
      statuses={own}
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
