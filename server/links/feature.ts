import { z } from 'zod'
import * as functions from '#common/links/functions.ts'
import { LINK_MODES } from '#common/links/taskLinks.ts'
import { member, memberOrPartner, on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { followLinks, followPlaces, followTasks, recountAll, recountBlockers } from '#server/links/blockers.ts'
import {
  countSubtasks,
  findPermalink,
  findReferences,
  findViewBlockers,
  getTaskByNumber,
  readBlockers,
  resolveLink,
} from '#server/links/findTasks.ts'
import { linkTasks, unlinkTasks } from '#server/links/shared/linkTasks.ts'

const mode = z.enum(LINK_MODES)

export default feature(functions, f => {
  // Nobody writes these from outside: tasks that wait must not wait for each other.
  f.record('Relationship', {
    fields: { task_id: id, related_task_id: id },
    parent: 'Task',
    read: 'VIEW',
    write: 'SYSTEM',
    index: ['related_task_id'],
    skipsTrash: true,
  })
  f.record('Dependency', {
    fields: { task_id: id, depends_on_task_id: id },
    parent: 'Task',
    read: 'VIEW',
    write: 'SYSTEM',
    index: ['depends_on_task_id'],
    skipsTrash: true,
  })
  f.follow('Dependency', followLinks)
  f.follow('Task', followTasks)
  for (const place of ['List', 'Folder', 'Space'] as const) f.follow(place, followPlaces)
  f.job(recountBlockers, ({ workspace }, { change }) => change(c => recountAll(workspace, c)))

  const onTask = { input: { task_id: id }, access: on('Task', 'task_id', 'VIEW'), changes: false }
  f.function(
    'unlinkTasks',
    { ...onTask, input: { task_id: id, link_id: id, kind: z.enum(['Relationship', 'Dependency']) } },
    unlinkTasks,
  )
  f.function('getTaskByNumber', { input: { workspace_id: id, task_number: z.int() }, access: member }, getTaskByNumber)
  f.path(
    'POST /entities/Task/:task_id/relationships',
    {
      input: { task_id: id, target_id: id, mode, previous: z.object({ id, mode }).nullish() },
      access: [onTask.access, on('Task', 'target_id', 'VIEW')],
      changes: true,
    },
    linkTasks,
  )
  f.path('GET /entities/Task/:task_id/blockers', onTask, readBlockers)
  f.path('GET /entities/Task/:task_id/subtask-summary', onTask, countSubtasks)
  f.path('POST /entities/Task/:task_id/permalink', onTask, findPermalink)
  f.path(
    'GET /entities/Task/resolve-link/:token',
    { input: { token: id }, access: memberOrPartner, changes: false },
    resolveLink,
  )
  const onMany = { input: { ids: z.array(id).max(500) }, access: member, changes: false }
  f.path('POST /entities/Task/references', onMany, findReferences)
  f.path('POST /entities/Task/view-blockers', onMany, findViewBlockers)
})
