import { z } from 'zod'
import { formatDate } from '#common/core/text/dates.ts'
import type { Language } from '#common/core/text/language.ts'
import { describeTaskPriority } from '#common/tasks/priorities.ts'
import { findStatusOption, statusDisplayLabel } from '#common/tasks/statusVocabulary.ts'
import { effectiveListStatuses } from '#common/tasks/statusWorkflow.ts'
import { offerAction } from '#server/assistant/shared/actions.ts'
import { readNames } from '#server/assistant/shared/readNames.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { day, id } from '#server/core/inputs.ts'
import { textIn } from '#server/tasks/copy.ts'
import { reviewRequired } from '#server/tasks/errors.ts'
import { editNow } from '#server/tasks/shared/editNow.ts'

const title = z.string().trim().min(1).max(500)
const share = z.number().min(0).max(1)
const details = {
  description: z.string().max(100_000).optional(),
  due_date: day.nullable().optional(),
  priority: z.string().max(100).nullable().optional().describe('urgent, high, medium or low.'),
  assignee_emails: z.array(z.email()).max(50).optional().describe('Everybody who has to do it, by address.'),
}
type Details = z.output<z.ZodObject<typeof details>>

async function describeDetails(
  { description, due_date, priority, assignee_emails }: Details,
  c: Reading,
  language: Language,
) {
  const t = textIn(language)
  return [
    due_date && t('due {0}', formatDate(due_date, language)),
    due_date === null && t('no due date'),
    priority !== undefined && t('priority: {0}', describeTaskPriority(priority, language).label),
    assignee_emails && t('assigned to {0}', (await readNames(c, assignee_emails)) || '–'),
    description && t('description: {0}', description),
  ].filter(part => typeof part === 'string')
}

/** The status that somebody means, as the task's own workflow calls it. */
async function readStatus(c: Reading, task_id: string, status: string) {
  const { space_id, list_id } = await c.get('Task', task_id)
  const space = space_id ? await c.asSystem.get('Space', space_id) : null
  const statuses = effectiveListStatuses(space?.statuses, list_id)
  const found = findStatusOption(statuses, { status })
  const names = statuses.map(status => statusDisplayLabel(status)).join(', ')
  if (!found?.value) throw wrongInput(`The task has one of these: ${names}.`)
  return { value: found.value, name: statusDisplayLabel(found) }
}

/** What the assistant may propose to do with tasks. */
export function offerTaskActions() {
  offerAction({
    type: 'create_task',
    category: 'tasks',
    description: 'Makes a task. Leave list_id out if it is not clear where it belongs: the person is then asked.',
    payload: {
      title,
      ...details,
      list_id: id.optional(),
      suggested_list_id: id.optional().describe('Your best guess, if you are not sure of the list.'),
      confidence: z
        .object({ targetList: share, dueDate: share, priority: share, assignees: share })
        .partial()
        .optional()
        .describe('How sure you are of each thing that you had to guess, from 0 to 1.'),
      checklist: z
        .array(z.object({ text: title }))
        .max(100)
        .optional(),
      subtasks: z
        .array(z.object({ title, dueDate: day.nullable().optional() }))
        .max(50)
        .optional(),
      tags: z.array(z.string().trim().min(1).max(100)).max(50).optional(),
      source_call_id: id.optional().describe('The call in which somebody has said so, if it comes from one.'),
      source_transcript_id: id.optional().describe('The id of the line in which they have said so.'),
    },
    async describe({ title, list_id, checklist, subtasks, tags, ...details }, c, language) {
      const t = textIn(language)
      const list = list_id && (await c.get('List', list_id)).name
      const parts = await describeDetails(details, c, language)
      const items = [...(checklist ?? []).map(({ text }) => text), ...(subtasks ?? []).map(each => each.title)]
      return [
        list ? t('Create the task “{0}” in {1}', title, list) : t('Create the task “{0}”', title),
        ...parts,
        ...(items.length ? [t('with {0}', items.join(', '))] : []),
        ...(tags?.length ? [tags.map(tag => `#${tag}`).join(' ')] : []),
      ].join(' · ')
    },
    async run({ list_id, suggested_list_id: _guess, confidence: _sure, checklist = [], subtasks = [], ...fields }, c) {
      if (!list_id) throw reviewRequired()
      const id = `task-${crypto.randomUUID()}`
      const items = checklist.map(({ text }) => ({ id: crypto.randomUUID(), text, done: false }))
      const action_items = items.length ? [{ id: crypto.randomUUID(), name: '', items }] : undefined
      await editNow(c, id, 'create', { ...fields, list_id, ...(action_items && { action_items }) })
      for (const { title, dueDate } of subtasks)
        await editNow(c, `task-${crypto.randomUUID()}`, 'create', { title, due_date: dueDate, parent_task_id: id })
      return { id, title: fields.title }
    },
  })

  offerAction({
    type: 'update_task',
    category: 'tasks',
    description: 'Changes what it names of a task. A status is one of those of its list, such as "Done".',
    payload: { task_id: id, title: title.optional(), status: z.string().min(1).max(200).optional(), ...details },
    async describe({ task_id, title, status, ...details }, c, language) {
      const t = textIn(language)
      const task = await c.get('Task', task_id)
      const changes = [
        ...(title ? [t('new name: {0}', title)] : []),
        ...(status ? [t('status: {0}', (await readStatus(c, task_id, status)).name)] : []),
        ...(await describeDetails(details, c, language)),
      ]
      if (!changes.length) throw wrongInput('Name what is to change.')
      return [t('Change the task “{0}”', task.title), ...changes].join(' · ')
    },
    async observe({ task_id, ...fields }, c) {
      const task: Record<string, unknown> = { ...(await c.get('Task', task_id)) }
      return Object.fromEntries(['record_revision', ...Object.keys(fields)].map(field => [field, task[field]]))
    },
    async run({ task_id, status, ...patch }, c, seen) {
      const value = status && (await readStatus(c, task_id, status)).value
      await editNow(c, task_id, 'update', { ...patch, ...(value && { status: value }) }, seen)
      return { id: task_id }
    },
  })

  offerAction({
    type: 'delete_task',
    category: 'tasks',
    description: 'Puts a task into the trash, with all that lies in it. Only if the person has asked for just that.',
    payload: { task_id: id },
    describe: async ({ task_id }, c, language) =>
      textIn(language)('Delete the task “{0}”', (await c.get('Task', task_id)).title),
    async run({ task_id }, c) {
      await editNow(c, task_id, 'delete')
      return { id: task_id }
    },
  })
}
