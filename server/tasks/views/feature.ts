import { z } from 'zod'
import * as functions from '#common/tasks/views/functions.ts'
import { SAVED_VIEW_TYPES, VIEW_FILTER_FIELDS, VIEW_FILTER_OPERATORS } from '#common/tasks/views/savedViews.ts'
import { may, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { day, someOf } from '#server/core/inputs.ts'
import { createView, deleteView, updateView } from '#server/tasks/views/savedViews.ts'

const scope = {
  type: z.enum(SAVED_VIEW_TYPES),
  scope_type: z.enum(['WORKSPACE', 'SPACE', 'FOLDER', 'LIST']),
  scope_id: z.string().min(1).max(100),
}
const name = z.string().trim().min(1).max(120)
const text = z.string().max(1000)
const config_json = z.looseObject({
  source_scope: z.string().max(200).optional(),
  filters: z
    .array(
      z.object({
        field: z.enum(VIEW_FILTER_FIELDS),
        op: z.enum(VIEW_FILTER_OPERATORS),
        value: z.union([text, z.array(text).max(100)]),
      }),
    )
    .max(50)
    .optional(),
  sort: z
    .array(z.object({ field: z.string().max(200), direction: z.enum(['asc', 'desc']) }))
    .max(1)
    .optional(),
  columns: z
    .array(z.object({ field: z.string().max(200), visible: z.boolean().optional() }))
    .max(100)
    .optional(),
  preferences: z.record(z.string(), z.unknown()).optional(),
  board: z.looseObject({ columnField: z.enum(['status_id', 'priority']).optional() }).optional(),
  dateRange: z.looseObject({ from: day.optional(), to: day.optional() }).optional(),
  includeUnestimated: z.boolean().optional(),
  fallbackEstimateSec: z.number().min(0).optional(),
  types: z.array(text).max(100).optional(),
  defaults: z.looseObject({ defaultListId: z.string().max(100).optional() }).optional(),
})

export default feature(functions, f => {
  // Written by functions alone: what is protected is changed by its creator only.
  f.record('View', {
    fields: {
      ...scope,
      name,
      list_id: z.string().nullish(),
      is_private: z.boolean(),
      inherit_access: z.boolean().nullish(),
      member_emails: someOf(z.string().trim().toLowerCase()).optional(),
      is_protected: z.boolean(),
      archived_at: z.string().nullish(),
      config_json,
      arranged_at: z.string().nullish(),
    },
    parent: ({ scope_type, scope_id }) =>
      scope_type === 'WORKSPACE'
        ? ['Workspace', '']
        : [({ SPACE: 'Space', FOLDER: 'Folder', LIST: 'List' } as const)[scope_type], scope_id],
    isPlace: ({ is_private }) => is_private,
    read: 'VIEW',
    write: 'SYSTEM',
    search: ['name'],
    found: ({ name }) => ({ kind: 'view', title: name }),
    sample: { scope_type: 'LIST', scope_id: 'sample-List' },
  })
  const savesViews = may('create_views')
  f.function(
    'createView',
    {
      input: { ...scope, name, config_json, workspace_id: z.string(), is_private: z.boolean().optional() },
      access: savesViews,
      once: 'VIEW',
    },
    createView,
  )
  const view_id = z.string().min(1).max(100)
  f.function(
    'updateView',
    {
      input: {
        view_id,
        name: name.optional(),
        is_private: z.boolean().optional(),
        is_protected: z.boolean().optional(),
        config_json: config_json.optional(),
      },
      access: [on('View', 'view_id', 'VIEW'), savesViews],
    },
    updateView,
  )
  f.function('deleteView', { input: { view_id }, access: on('View', 'view_id', 'VIEW') }, deleteView)
})
