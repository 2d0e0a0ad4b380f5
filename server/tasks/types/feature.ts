import '#server/tasks/types/copy.ts'
import { z } from 'zod'
import * as functions from '#common/tasks/types/functions.ts'
import { may, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { everyone } from '#server/core/reach/people.ts'
import { addTaskType, deleteTaskType, updateTaskType } from '#server/tasks/types/taskTypes.ts'

const name = z.string().trim().min(1).max(100)
const form = {
  name,
  icon: z.string().min(1).max(60).optional(),
  category: z.string().trim().max(200).optional(),
  description: z.string().trim().max(500).optional(),
}
const type_id = z.string().max(200)

export default feature(functions, f => {
  // Written by functions alone, which see to it that no name stands twice.
  f.record('TaskType', {
    fields: {
      name,
      value: z.string(),
      icon: z.string(),
      category: z.string(),
      description: z.string(),
      is_default: z.boolean(),
    },
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
    // Guests see tasks of these types too.
    readers: () => [everyone],
    skipsTrash: true,
    sample: { is_default: false },
  })
  const runsWorkspace = may('workspace.settings.manage')
  const ofType = [on('TaskType', 'type_id', 'VIEW'), runsWorkspace] as const
  f.function('addTaskType', { input: form, access: runsWorkspace }, addTaskType)
  f.function(
    'updateTaskType',
    { input: { ...form, type_id, base: z.string().max(50).optional() }, access: [...ofType] },
    updateTaskType,
  )
  f.function('deleteTaskType', { input: { type_id }, access: [...ofType] }, deleteTaskType)
})
