import { wordsOf } from '#common/core/words.ts'
import { findLinkedSources, signSources } from '#server/crm/imports/shared/linkedSources.ts'
import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

const skip = () => ({ state: 'DECIDED', decision: 'SKIP', decided_at: new Date().toISOString() }) as const

/** "O. Oak" is "Olaf Oak". */
function isCalled(name: string, other: string) {
  const [fewer, more] = [wordsOf(name), wordsOf(other)].toSorted((one, two) => one.length - two.length)
  return fewer!.every(word =>
    more!.some(each => each === word || (Math.min(each.length, word.length) === 1 && each[0] === word[0])),
  )
}

// By what other systems know them stays, so that no import brings them back.
offerErasure({
  kind: 'CrmImportRow',
  async find({ ids, contact_keys }, c) {
    const links = await c.asSystem.list('CrmLinkedSource', { query: { customer_id: ids }, limit: 100 * ids.length })
    return { keys: [...ids, ...contact_keys, ...links.map(({ key }) => key)] }
  },
  async empty({ state, keys, input, corrected, likeness }, { ids, names, own_keys }, c) {
    const customer = corrected ?? input?.customer
    const known = (await findLinkedSources(keys.slice(0, 1), c)).get(keys[0]!)?.customer_id ?? ''
    const isTheirs =
      !customer ||
      [known, ...keys].some(key => ids.includes(key)) ||
      (keys.some(key => own_keys.includes(key)) && names.some(name => isCalled(name, customer.name)))
    // Others can be reached there too: a company, or somebody of the same household.
    if (!isTheirs)
      return ids.includes(likeness?.id ?? '')
        ? { likeness: null, ...(state === 'DUPLICATE' && { state: 'READY' }) }
        : {}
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
