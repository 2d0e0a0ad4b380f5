import { joinGroups } from '#common/core/groups.ts'
import { offerChart } from '#server/dashboards/shared/offerChart.ts'
import { newestAnswers } from '#server/forms/shared/newestAnswers.ts'

offerChart({
  source: 'forms',
  measures: { responses: ['form', 'month'] },
  async count({ group, timeZone }, c) {
    const where = [newestAnswers]
    if (group === 'month') {
      const days = await c.group('FormResponse', { where, by: [{ day: 'created_date', timeZone }] })
      const months = joinGroups(days, ([day]) => [day.slice(0, 7)])
      return months.map(({ by: [key], count }) => ({ key, count })).toSorted((a, b) => a.key.localeCompare(b.key))
    }
    const groups = await c.group('FormResponse', { where, by: ['form_id'] })
    const query = { id: groups.map(({ by: [id] }) => id) }
    const forms = groups.length ? await c.list('Form', { query, limit: groups.length }) : []
    const names = new Map(forms.map(({ id, name }) => [id, name]))
    return groups.map(({ by: [key], count }) => ({ key, name: names.get(key) ?? '', count }))
  },
})
