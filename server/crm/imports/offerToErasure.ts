import { signSources } from '#server/crm/imports/shared/linkedSources.ts'
import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

const skip = () => ({ state: 'DECIDED', decision: 'SKIP', decided_at: new Date().toISOString() }) as const

// By what other systems know them stays, so that no import brings them back.
offerErasure({
  kind: 'CrmImportRow',
  async find({ ids, own_keys }, c) {
    const links = await c.asSystem.list('CrmLinkedSource', { query: { customer_id: ids }, limit: 100 * ids.length })
    return { keys: [...ids, ...own_keys, ...links.map(({ key }) => key)] }
  },
  empty({ state, keys, input, corrected }, { ids, kind, names }) {
    const customer = corrected ?? input?.customer
    // A company is nobody who can be reached there.
    const isOther = !!customer && customer.kind !== kind && !names.includes(customer.name)
    if (isOther && !keys.some(key => ids.includes(key))) return {}
    return {
      external_id: '',
      keys: [],
      title: null,
      input: null,
      corrected: null,
      likeness: null,
      problem: null,
      evidence: null,
      correction_evidence: null,
      duplicate_review: null,
      ...(state !== 'DECIDED' && skip()),
    }
  },
})
offerErasure({
  kind: 'CrmLinkedSource',
  find: ({ ids }) => ({ customer_id: ids }),
  empty: async ({ is_telling, key }, _customer, c) =>
    is_telling ? { is_telling: false, external_id: '', key: (await signSources(c))(key) } : {},
})
offerErasure({ kind: 'CrmSourceEvent', find: ({ ids }) => ({ customer_id: ids }) })
