import type { NumberedKind } from '#common/office/numberedKinds.ts'
import { taskCapabilities } from '#common/tasks/taskCapabilities.ts'
import { forbidden } from '#server/core/errors.ts'
import { numberedDocs } from '#server/documents/shared/numberedDocs.ts'
import { readTaskFields } from '#server/fields/shared/readTaskFields.ts'
import { numberedResponses } from '#server/forms/shared/numberedResponses.ts'
import { numberedWhenIssued } from '#server/office/errors.ts'
import type { NumberedRecords } from '#server/office/shared/numberedRecord.ts'
import { changeTask } from '#server/tasks/shared/changeTask.ts'
import { standingOn } from '#server/tasks/shared/standingOn.ts'
import { numberedHours } from '#server/time/shared/numberedHours.ts'

const tasks: NumberedRecords<'Task'> = {
  namesOf: tasks => tasks.map(({ title }) => title),
  async change(c, id, changeOf) {
    const standing = await standingOn(c, id)
    return changeTask(c, id, task => {
      if (!taskCapabilities(task, standing).canEditFieldValues) throw forbidden()
      return changeOf(task)
    })
  },
  async readFields({ id: task_id, custom_fields_values: values = {} }, c) {
    const fields = (await readTaskFields({ task_id }, c)).filter(each => each.field_type === 'registration_number')
    return fields.map(({ id, registration }) => ({ id, registration, value: values[id] }))
  },
  isFinal: ({ is_completed }) => !!is_completed,
  keep: ({ custom_fields_values }, _, values) =>
    Object.keys(values).length ? { custom_fields_values: { ...custom_fields_values, ...values } } : {},
}

/** They get their numbers on the way to the customer. Older ones bring theirs along. */
const quotations: NumberedRecords<'CrmRecord'> = {
  namesOf: records => records.map(({ title }) => title),
  change: async () => {
    throw numberedWhenIssued()
  },
  readFields: () => [],
  canTakeNumber: ({ kind, official_number }) => kind === 'QUOTE' && !official_number,
  isFinal: () => false,
  keep: (_, [entry]) => ({ official_number: entry!.number }),
}

const rows: { [K in NumberedKind]: NumberedRecords<K> } = {
  Task: tasks,
  FormResponse: numberedResponses,
  Doc: numberedDocs,
  CrmRecord: quotations,
  TimeEntry: numberedHours,
}

/** The row of a kind that is known only when it is asked for. */
export const numberedRecords = (kind: NumberedKind) => rows[kind] as unknown as NumberedRecords<NumberedKind>
