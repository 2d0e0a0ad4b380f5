import type { NumberedRecords } from '#server/office/shared/numberedRecord.ts'

/** Whoever manages the workspace registers the hours that people have worked. */
export const numberedHours: NumberedRecords<'TimeEntry'> = {
  async namesOf(entries, c) {
    const tasks = await c.list('Task', {
      query: { id: entries.map(({ task_id }) => task_id) },
      projection: 'task_load',
    })
    return entries.map(({ task_id, start_at }) => {
      const title = tasks.find(({ id }) => id === task_id)?.title
      return [title, start_at.slice(0, 10)].filter(Boolean).join(' · ')
    })
  },
  async change(c, id, changeOf) {
    await c.check('TimeEntry', id, 'MANAGE')
    return c.asSystem.update('TimeEntry', id, changeOf)
  },
  readFields: () => [],
  isFinal: () => true,
  keep: () => ({}),
}
