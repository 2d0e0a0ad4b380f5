import { z } from 'zod'
import * as functions from '#common/tasks/capture/functions.ts'
import { may } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { day, id } from '#server/core/inputs.ts'
import { confirmAICapture } from '#server/tasks/capture/confirmAICapture.ts'
import { parseAICapture } from '#server/tasks/capture/parseAICapture.ts'

const text = z.string().max(10_000)
const addsTasks = may('tasks.edit')

export default feature(functions, f => {
  f.function(
    'parseAICapture',
    {
      input: {
        workspace_id: id,
        text: text.refine(text => !!text.trim()),
        today: day,
        context_scope: z.object({
          scope_type: z.enum(['WORKSPACE', 'SPACE', 'FOLDER', 'LIST']),
          scope_id: id,
          default_list_id: id.optional(),
        }),
      },
      access: addsTasks,
    },
    parseAICapture,
  )
  f.function(
    'confirmAICapture',
    {
      input: {
        workspace_id: id,
        proposal_json: z.object({
          title: z.string().trim().min(1).max(500),
          description: text.optional(),
          priority: z.string().max(100).optional(),
          dueDate: day.optional(),
          listId: id.optional(),
        }),
        chosen_list_id: id,
        source_ref_id: id,
        custom_fields_values: z.record(z.string(), z.unknown()).optional(),
      },
      access: addsTasks,
    },
    confirmAICapture,
  )
})
