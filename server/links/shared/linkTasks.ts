import type { Unlinking } from '#common/links/functions.ts'
import {
  endsOf,
  linkBetween,
  type LinkFields,
  type LinkMode,
  linkKindOf,
  type TaskLink,
} from '#common/links/taskLinks.ts'
import { taskCapabilities } from '#common/tasks/taskCapabilities.ts'
import { nextNumber } from '#server/core/database/numbers.ts'
import { forbidden, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { taskCircle } from '#server/links/errors.ts'
import { noteChanges } from '#server/tasks/shared/changeTask.ts'
import { standingOn } from '#server/tasks/shared/standingOn.ts'

interface Linking {
  task_id: string
  target_id: string
  mode: LinkMode
  /** The link that this one takes the place of. */
  previous?: Pick<TaskLink, 'id' | 'mode'> | null
}

/** Links a task that the caller edits with one that they see. The same link again is the one that is there. */
export async function linkTasks({ task_id, target_id, mode, previous }: Linking, c: Changing) {
  await checkMayLink(task_id, c)
  if (target_id === task_id) throw wrongInput('A task cannot be linked to itself.')
  const link = linkBetween(task_id, target_id, mode)
  if (previous) {
    const kind = linkKindOf(previous.mode)
    const before = await removeLink({ task_id, link_id: previous.id, kind }, c)
    if (before && kind !== linkKindOf(mode)) await noteLink(before, false, c)
  }
  if ('related_task_id' in link) {
    const both = [task_id, target_id]
    const [known] = await c.asSystem.list('Relationship', { query: { task_id: both, related_task_id: both } })
    if (known) return known
    await noteLink(link, true, c)
    return c.asSystem.create('Relationship', link)
  }

  // People who link tasks take turns: two at once could close a circle that neither of them sees.
  await nextNumber(c.queries, c.caller.workspace, 'Dependency')
  const [known] = await c.asSystem.list('Dependency', { query: link })
  if (known) return known
  if (await waitsFor(link.depends_on_task_id, link.task_id, c)) throw taskCircle()
  await noteLink(link, true, c)
  return c.asSystem.create('Dependency', link)
}

export async function unlinkTasks(link: Unlinking, c: Changing) {
  await checkMayLink(link.task_id, c)
  const removed = await removeLink(link, c)
  if (removed) await noteLink(removed, false, c)
  return { id: link.link_id }
}

async function removeLink({ task_id, link_id, kind }: Unlinking, c: Changing) {
  const [link] = await c.list(kind, { query: { id: link_id } })
  if (!link) return // somebody else was faster
  if (!endsOf(link).includes(task_id)) throw wrongInput('This link belongs to other tasks.')
  await c.asSystem.remove(kind, link_id)
  return link
}

/** Both tasks have it in their history. */
async function noteLink(link: LinkFields, isThere: boolean, c: Changing) {
  const ends = endsOf(link)
  const field = 'related_task_id' in link ? 'relationships' : 'dependencies'
  for (const task of await c.asSystem.list('Task', { query: { id: ends }, projection: 'task_count' })) {
    const other = ends.find(id => id !== task.id)
    const change = isThere ? { from: null, to: other } : { from: other, to: null }
    await noteChanges(c, task, 'task.updated', [{ field, ...change }])
  }
}

async function checkMayLink(task_id: string, c: Changing) {
  const standing = await standingOn(c, task_id)
  if (!taskCapabilities(await c.get('Task', task_id), standing).canEdit) throw forbidden()
}

/** Whether a task waits for the other one, however many others stand between them. */
async function waitsFor(task: string, other: string, c: Changing) {
  const seen = new Set<string>()
  let next = [task]
  while (next.length) {
    if (next.includes(other)) return true
    for (const id of next) seen.add(id)
    const links = await c.asSystem.list('Dependency', { query: { task_id: next }, limit: 10_000 })
    next = [...new Set(links.map(link => link.depends_on_task_id))].filter(id => !seen.has(id))
  }
  return false
}
