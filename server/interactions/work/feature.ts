import { z } from 'zod'
import type { RecordOf } from '#common/core/records.ts'
import { CONTAINER_LEVELS, CONTAINER_TYPES } from '#common/interactions/work/containers.ts'
import * as functions from '#common/interactions/work/functions.ts'
import { SHARED_TASK_STATUSES } from '#common/interactions/work/records.ts'
import { member, on } from '#server/core/access.ts'
import { feature, type Reading } from '#server/core/feature.ts'
import { id, name } from '#server/core/inputs.ts'
import { followClosed, isShared } from '#server/core/reach/followClosed.ts'
import { findRoutedTasks } from '#server/interactions/shared/findRoutedTasks.ts'
import { findInteraction } from '#server/interactions/takeInteraction.ts'
import {
  createContainer,
  deleteContainer,
  moveFolderIn,
  putAway,
  readContainers,
  reorderContainers,
  updateContainer,
  updateContainerAccess,
} from '#server/interactions/work/containers.ts'
import {
  keepWaiting,
  keepWaitingTasks,
  readSharedTasks,
  shareTask,
  showWaitingTasks,
  tellOfFinished,
  updateSharedTask,
} from '#server/interactions/work/sharedTasks.ts'
import { tellOfLeftRouted } from '#server/interactions/work/tellOfLeftRouted.ts'

const note = z.string().trim().max(5000).optional()

export default feature(functions, f => {
  f.record('SharedTask', {
    fields: {
      task_id: id,
      interaction_id: id,
      source_task_id: id,
      source_workspace_id: id,
      status: z.enum(SHARED_TASK_STATUSES),
      container_id: id.nullish(),
      note: z.string().nullish(),
    },
    parent: 'Task',
    read: 'VIEW',
    write: 'SYSTEM',
    index: ['interaction_id'],
  })
  f.record('SharedTaskRouting', {
    fields: { shared_task_id: id, assignee_email: z.string().nullish(), private_task_id: id.nullish() },
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
    index: ['shared_task_id'],
  })

  f.follow('Interaction', keepWaitingTasks)
  f.job(showWaitingTasks, (input, { change }) => change(c => keepWaiting(input, c)))
  followClosed(f, isShared, tellOfLeftRouted)
  f.follow('Task', tellOfFinished)

  const readWork = async (c: Reading, interaction: RecordOf<'Interaction'>) => ({
    containers: await readContainers(c, interaction),
    shared_tasks: await readSharedTasks(c, interaction),
  })
  const one = { id, workspace_id: id }
  const access = [member, on('Interaction', 'id', 'VIEW')] satisfies [unknown, unknown]
  const container = { ...one, container_id: id }
  const parent_id = id.nullable()

  f.function('getSharedWork', { input: one, access }, async ({ id }, c) => readWork(c, await findInteraction(c, id)))
  f.function(
    'createContainer',
    { input: { ...one, name, type: z.enum(CONTAINER_TYPES), parent_id }, access, once: 'SHARED_PLACE' },
    async (input, c) => readWork(c, await createContainer(input, c)),
  )
  f.function('updateContainer', { input: { ...container, name, parent_id }, access }, async (input, c) =>
    readWork(c, await updateContainer(input, c)),
  )
  f.function(
    'reorderContainers',
    { input: { ...one, parent_id, ordered_ids: z.array(id).min(1).max(1000) }, access },
    async (input, c) => readWork(c, await reorderContainers(input, c)),
  )
  f.function('archiveContainer', { input: container, access }, async (input, c) =>
    readWork(c, await putAway(input, c, true)),
  )
  f.function('restoreContainer', { input: container, access }, async (input, c) =>
    readWork(c, await putAway(input, c, false)),
  )
  f.function('deleteContainer', { input: container, access }, async (input, c) =>
    readWork(c, await deleteContainer(input, c)),
  )
  f.function(
    'updateContainerAccess',
    { input: { ...container, participant_id: z.string().max(500), access_level: z.enum(CONTAINER_LEVELS) }, access },
    async (input, c) => readWork(c, await updateContainerAccess(input, c)),
  )
  f.function('moveFolderIn', { input: { ...one, folder_id: id }, access }, async (input, c) =>
    readWork(c, await moveFolderIn(input, c)),
  )
  f.function(
    'shareTask',
    {
      input: {
        ...one,
        source_task_id: id,
        publish_now: z.boolean(),
        selected_attachment_ids: z.array(z.string().max(200)).max(1000),
      },
      access,
    },
    shareTask,
  )
  f.function('listRoutedTasks', { input: { workspace_id: id }, access: member }, (_, c) => findRoutedTasks(c))
  const chosen = z.string().max(320).optional()
  f.function(
    'updateSharedTask',
    {
      input: {
        ...one,
        task_id: id,
        action: z.enum(['ROUTE', 'DECLINE']),
        assignee_email: chosen,
        assignee_visible: z.boolean().optional(),
        container_id: chosen,
        create_private_task: z.boolean().optional(),
        destination_list_id: chosen,
        status: z.enum(['ROUTING', 'ASSIGNED']).optional(),
        note,
      },
      access,
    },
    async (input, c) => readWork(c, await updateSharedTask(input, c)),
  )
})
