import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'
import { withoutNames } from '#server/crm/lifecycle/shared/withoutNames.ts'

// People call a service account by its customer, and may name them in the reason for any change.
offerErasure({
  kind: 'CrmServiceAccount',
  find: ({ ids }) => ({ customer_id: ids }),
  lookUp: (accounts, _customer, c) =>
    c.asSystem.histories('CrmServiceAccount', { query: { id: accounts.map(({ id }) => id) }, limit: 10_000 }),
  empty({ id, name, last_change }, customer, _c, changes) {
    const left = withoutNames(name, customer)
    const unnamed = (evidence: string) => withoutNames(evidence, customer, 4000)
    const reasons = changes.flatMap(({ record_id, changed }) => (record_id === id && changed.last_change?.from) || [])
    const isNamed = [last_change, ...reasons].some(({ evidence }) => unnamed(evidence) !== evidence)
    return {
      ...(left !== name && { name: left }),
      ...(isNamed && { last_change: { ...last_change, evidence: unnamed(last_change.evidence) } }),
    }
  },
})
offerErasure({
  kind: 'CrmServiceAccountVersion',
  async find({ ids }, c) {
    const accounts = await c.asSystem.list('CrmServiceAccount', { query: { customer_id: ids }, limit: 10_000 })
    return { definition_id: accounts.map(({ id }) => id) }
  },
  empty({ terms, evidence }, customer) {
    const left = { terms: withoutNames(terms, customer, 20_000), evidence: withoutNames(evidence, customer, 4000) }
    return left.terms === terms && left.evidence === evidence ? {} : left
  },
})
