import { z } from 'zod'
import type { Kind } from '#common/core/records.ts'
import * as functions from '#common/fields/functions.ts'
import { CUSTOM_FIELD_SCOPES, type CustomFieldRecord } from '#common/fields/records.ts'
import type { RegistrationSettings } from '#common/office/registration.ts'
import { may, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { fieldAdmins } from '#server/core/reach/people.ts'
import type { Shape } from '#server/core/records/rules.ts'
import { renameFieldOptions } from '#server/fields/renameFieldOptions.ts'
import { formulaShape } from '#server/fields/shared/formulaShape.ts'
import { readTaskFields } from '#server/fields/shared/readTaskFields.ts'
import { voteInField } from '#server/fields/voteInField.ts'

const text = z.string().nullish()
const option = z.string().trim().min(1).max(200)
const series = z.string().min(1).max(100)
const registration = z.object({
  mode: z.enum(['fixed', 'select', 'deferred']).optional(),
  trigger: z.enum(['create', 'finalize']).optional(),
  required: z.boolean().optional(),
  series_id: series.nullish(),
  series_ids: z.array(series).max(100).optional(),
  choices: z
    .array(z.object({ id: series, name: z.string(), prefix: z.string() }))
    .max(100)
    .optional(),
} satisfies Shape<RegistrationSettings>)

/** A field lies in the place to which it applies: whoever reaches that sees it, and it moves and goes with it. */
function parentOf({ location_type, location_id }: CustomFieldRecord): [Kind, string] {
  if (location_type === 'workspace' || location_type === 'personal') return ['Workspace', '']
  return [({ space: 'Space', list: 'List', task: 'Task' } as const)[location_type], location_id]
}

export default feature(functions, f => {
  f.record('CustomField', {
    fields: {
      name: z.string().trim().min(1).max(200),
      field_type: z.string().min(1).max(50),
      key: text,
      options: z.array(option).max(500).optional(),
      is_required: z.boolean().optional(),
      config: z.looseObject({ rule_id: text, formula: formulaShape.nullish() }).optional(),
      registration: registration.optional(),
      order: z.number().nullish(),
      location_type: z.enum(CUSTOM_FIELD_SCOPES),
      location_id: z.string().min(1),
      space_id: text,
      list_id: text,
      task_id: text,
      source_field_id: text,
    },
    parent: parentOf,
    isPersonal: ({ location_type }) => location_type === 'personal',
    read: 'VIEW',
    write: 'EDIT',
    circle: () => ({ [fieldAdmins]: 'MANAGE' }),
    search: ['name'],
    found: ({ name }) => ({ kind: 'custom_field', title: name }),
    permissions: { create: 'fields.manage', change: 'fields.manage', delete: 'fields.delete' },
    sample: { field_type: 'voting', location_type: 'list', location_id: 'sample-List' },
  })

  f.function(
    'renameFieldOptions',
    {
      input: { field_id: z.string(), names: z.record(z.string(), option) },
      access: [on('CustomField', 'field_id', 'EDIT'), may('fields.manage')],
    },
    renameFieldOptions,
  )
  f.function(
    'voteInField',
    {
      input: {
        task_id: z.string(),
        field_id: z.string().meta({ examples: ['sample-CustomField'] }),
        vote: z.enum(['up', 'down']).nullable(),
      },
      access: on('Task', 'task_id', 'VIEW'),
    },
    voteInField,
  )
  f.path(
    'GET /entities/Task/:task_id/custom-fields',
    { input: { task_id: z.string() }, access: on('Task', 'task_id', 'VIEW'), changes: false },
    readTaskFields,
  )
  // All lists of such a place then show the fields of one of them.
  for (const kind of ['Space', 'Folder'] as const)
    f.path(
      `PATCH /entities/CustomField/${kind === 'Space' ? 'space' : 'folder'}-inheritance/:id`,
      {
        input: { id: z.string(), source_list_id: z.string().nullable() },
        access: [on(kind, 'id', 'EDIT'), may('fields.manage')],
        changes: true,
      },
      async ({ id, source_list_id }, c) => {
        if (source_list_id) await c.check('List', source_list_id, 'VIEW')
        return c.asSystem.update(kind, id, { custom_field_inherit_from_list_id: source_list_id })
      },
    )
})
