import type { Reading } from '#server/core/feature.ts'
import { openRequests } from '#server/forms/shared/endRequests.ts'

const sum = (counts: Record<string, number>) => Object.values(counts).reduce((one, other) => one + other, 0)

/** What would go with these forms: what people have sent, and who is still asked to fill them in. */
export async function countResponses({ asSystem }: Pick<Reading, 'asSystem'>, forms: string[]) {
  const [responses, requests] = await Promise.all([
    asSystem.count('FormResponse', 'form_id', { query: { form_id: forms } }),
    asSystem.count('FormAssignment', 'form_id', { query: openRequests(forms) }),
  ])
  return { responses: sum(responses), requests: sum(requests) }
}
