import { offerFacts } from '#server/automations/shared/facts.ts'

offerFacts({
  fields: ['is_recurring'],
  async read({ task }, inside) {
    const rules = task && (await inside.list('RepeatRule', { query: { task_id: task.id, is_active: true }, limit: 1 }))
    return { isRecurring: !!rules?.length }
  },
})
