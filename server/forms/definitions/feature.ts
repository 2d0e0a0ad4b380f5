import '#server/forms/definitions/copy.ts'
import { z } from 'zod'
import { principalKey } from '#common/access/principals.ts'
import * as functions from '#common/forms/definitions/functions.ts'
import { readSharingRules } from '#server/admin/shared/workspaceRules.ts'
import { memberOrPartner, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { publishForm } from '#server/forms/definitions/publishForm.ts'
import { requireFormList } from '#server/forms/definitions/requireFormList.ts'
import { saveForm } from '#server/forms/definitions/saveForm.ts'
import { endRequests, followArchive } from '#server/forms/shared/endRequests.ts'
import { formSchema, sampleSchema } from '#server/forms/shared/formSchema.ts'

const text = z.string().max(500).nullish()

export default feature(functions, f => {
  f.record('Form', {
    fields: {
      name: z.string().trim().min(1),
      description: z.string().max(10_000).nullish(),
      field_count: z.int().min(0).optional(),
      target_list_id: z.string(),
      space_id: text,
      schema_json: formSchema,
      template_type: text,
      is_archived: z.boolean().optional(),
      status: z.enum(['DRAFT', 'PUBLISHED']).optional(),
      is_public: z.boolean().optional(),
      current_version_id: text,
      published_at: text,
    },
    serverOnly: ['space_id', 'status', 'is_public', 'current_version_id', 'published_at'],
    parent: { List: 'target_list_id' },
    read: 'VIEW',
    write: 'EDIT',
    // Others of its list come to fill it in.
    circle: (_, author) => ({ [principalKey('USER', author)]: 'MANAGE' }),
    others: 'VIEW',
    search: ['name', 'description'],
    found: ({ name, target_list_id }) => ({ kind: 'form', title: name, list_id: target_list_id }),
    projections: { row: { without: ['schema_json'] } },
    sample: { schema_json: sampleSchema },
  })
  f.follow('Form', requireFormList)
  f.follow('Form', followArchive)
  f.record('FormVersion', {
    fields: { form_id: z.string(), schema_json: formSchema },
    parent: 'Form',
    read: 'VIEW',
    write: 'SYSTEM',
    sample: { schema_json: sampleSchema },
  })
  f.function(
    'saveForm',
    {
      input: {
        formId: z.string().optional(),
        base: z.string().optional(),
        target_list_id: z.string(),
        schema_json: formSchema.meta({ examples: [sampleSchema] }),
        template_type: z.string().max(100).optional(),
      },
      access: on('List', 'target_list_id', 'VIEW'), // to make or to change a form takes more, as the record says
      once: 'FORM',
    },
    saveForm,
  )
  f.function(
    'publishForm',
    {
      input: {
        formId: z.string(),
        targetListId: z.string().optional(),
        makePublic: z.boolean(),
        base: z.string().optional(),
      },
      access: on('Form', 'formId', 'MANAGE'),
      once: 'FORM',
    },
    publishForm,
  )
  f.function('deleteForm', { input: { form_id: z.string() }, access: memberOrPartner }, async ({ form_id }, c) => {
    await c.check('Form', form_id, 'MANAGE')
    await endRequests(c, form_id)
    await c.remove('Form', form_id)
    return {}
  })
  f.function(
    'getFormAccessSummary',
    { input: { formId: z.string().optional() }, access: memberOrPartner },
    async ({ formId }, c) => ({
      can_manage: !formId || (await c.holds('Form', formId, 'MANAGE')),
      can_be_public: !(await readSharingRules(c)).block_public_sharing,
    }),
  )
})
