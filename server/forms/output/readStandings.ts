import type { RecordOf } from '#common/core/records.ts'
import type { ResponseStanding } from '#common/forms/output/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { readPaymentStates } from '#server/forms/shared/payments.ts'

/** Whoever reads responses also learns how these were decided, and whether they are paid. */
export async function readStandings(responses: Pick<RecordOf<'FormResponse'>, 'id' | 'corrects'>[], c: Reading) {
  const query = { response_id: responses.map(({ id }) => id) }
  const [approvals, payments] = await Promise.all([
    c.asSystem.list('FormApproval', { query, limit: 100_000 }),
    readPaymentStates(c, responses),
  ])
  return (id: string): ResponseStanding => {
    const said = approvals.flatMap(({ response_id, status }) => (response_id === id ? status : []))
    const isRejected = said.includes('REJECTED')
    const decision = isRejected ? 'REJECTED' : said.every(status => status === 'APPROVED') ? 'APPROVED' : 'PENDING'
    // Nobody decides any more about what was corrected before all had.
    const isDecided = said.length > 0 && !said.includes('CANCELLED')
    const { status: payment = null, amount = null } = payments.get(id) ?? {}
    return {
      decision: isDecided || isRejected ? decision : null,
      payment,
      paid: payment === 'PAID' ? amount : null,
    }
  }
}
