import type { Reading } from '#server/core/feature.ts'

/** What all places have said about their priorities, and this person about those of their own list. */
export async function readPriorities(c: Pick<Reading, 'asSystem'>, owner: string | null | undefined) {
  const workflows = await c.asSystem.list('PriorityWorkflow', { limit: 10_000 })
  return workflows.filter(({ scope_type, created_by }) => scope_type !== 'personal' || created_by === owner)
}
