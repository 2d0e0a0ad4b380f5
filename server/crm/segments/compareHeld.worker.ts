import { evaluateConditions } from '#common/automations/model/evaluateConditions.ts'
import { noBudget } from '#common/automations/model/openBudget.ts'
import { inWorker } from '#server/core/jobs/inWorker.ts'
import { byName, factsOf } from '#server/crm/properties/shared/fieldFacts.ts'
import { type Asked, readHeld } from '#server/crm/segments/matchCustomers.ts'

type Held = Pick<Asked, 'conditions' | 'own' | 'me' | 'timeZone' | 'values'>

/** Whether customers meet conditions who hold nothing in the fields of the workspace, and of whom the opposite is true. */
export const compareHeld = inWorker(
  'compareHeld',
  ({ conditions, own, me, timeZone, values }: Held, texts: string[]) => {
    const fields = byName(own)
    const around = { me, timeZone, now: new Date() }
    const isMet = (held?: ReadonlyMap<string, unknown>) =>
      evaluateConditions(
        conditions,
        { ...around, factOf: factsOf(fields, ({ own }) => own && held?.get(own.id)) },
        noBudget,
      )
    const areOthersMet = isMet()
    const all = readHeld({ ...values, texts })
    return { areOthersMet, ids: [...all].flatMap(([id, held]) => (isMet(held) === areOthersMet ? [] : id)) }
  },
  { seconds: 20, megabytes: 500, atOnce: 2 },
)
