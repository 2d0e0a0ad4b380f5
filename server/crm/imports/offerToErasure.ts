import { isSame } from '#common/core/isSame.ts'
import type { RecordOf } from '#common/core/records.ts'
import { wordsOf } from '#common/core/words.ts'
import { type ImportedCustomer, sourceOf } from '#common/crm/imports/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { isTelling } from '#server/crm/imports/decideRow.ts'
import { isAddress } from '#server/crm/imports/namesakes.ts'
import { findLinkedSources, signSources } from '#server/crm/imports/shared/linkedSources.ts'
import { type ErasedCustomer, offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'
import { withoutNames } from '#server/crm/lifecycle/shared/withoutNames.ts'

const skip = () => ({ state: 'DECIDED', decision: 'SKIP', decided_at: new Date().toISOString() }) as const

const wholeName = (name: string) => wordsOf(name).toSorted().join(' ')

/** By what other systems know the customer. */
const listLinks = ({ ids }: ErasedCustomer, c: Changing) =>
  c.asSystem.list('CrmLinkedSource', { query: { customer_id: ids }, limit: 100_000 })

/** Whether a row that no ID tells of says all the same as this customer, and nothing else. Relatives and companies share names and numbers. */
function isAllAlike(
  { keys: [own, ...keys], external_id, input }: Pick<RecordOf<'CrmImportRow'>, 'keys' | 'external_id' | 'input'>,
  said: ImportedCustomer,
  { kind, names, contact_keys }: ErasedCustomer,
  links: Awaited<ReturnType<typeof listLinks>>,
) {
  const isCalledSo = names.some(name => wholeName(name) === wholeName(said.name))
  if (said.kind !== kind || !isCalledSo || !keys.some(key => contact_keys.includes(key))) return false
  const [addresses, theirs] = [keys.filter(isAddress), contact_keys.filter(isAddress)]
  if (addresses.length && theirs.length && !addresses.some(key => theirs.includes(key))) return false
  if (!external_id || isTelling({ external_id, input })) return true
  return !links.some(({ key, is_telling }) => !is_telling && sourceOf(key) === sourceOf(own))
}

/** Why a row is somebody else, or was corrected, can name whom it was taken for. */
function withoutReasons(
  { evidence, correction_evidence, duplicate_review: review }: RecordOf<'CrmImportRow'>,
  customer: ErasedCustomer,
) {
  const left = (text?: string | null) => text && withoutNames(text, customer, 1000)
  const now = {
    evidence: left(evidence),
    correction_evidence: left(correction_evidence),
    duplicate_review: review && { ...review, reason: withoutNames(review.reason, customer, 2000) },
  }
  return isSame(now, { evidence, correction_evidence, duplicate_review: review }) ? {} : now
}

// By what other systems know them stays, so that no import brings them back.
offerErasure({
  kind: 'CrmImportRow',
  async find(customer, c) {
    const links = await listLinks(customer, c)
    return { keys: [...customer.ids, ...customer.contact_keys, ...links.map(({ key }) => key)] }
  },
  async lookUp(rows, customer, c) {
    const keys = rows.flatMap(row => row.keys.slice(0, 1))
    const [sources, links] = await Promise.all([findLinkedSources(keys, c), listLinks(customer, c)])
    return { sources, links }
  },
  empty(row, erased, _c, { sources, links }) {
    const { state, keys, input, corrected, likeness } = row
    const { ids } = erased
    const customer = corrected ?? input?.customer
    const known = sources.get(keys[0]!)?.customer_id ?? ''
    const isTheirs =
      !customer ||
      [known, ...keys].some(key => ids.includes(key)) ||
      (!known && isAllAlike(row, customer, erased, links))
    // Others can be reached there too: a company, or somebody of the same household.
    if (!isTheirs)
      return {
        ...withoutReasons(row, erased),
        ...(ids.includes(likeness?.id ?? '') && {
          likeness: null,
          ...(state === 'DUPLICATE' && { state: 'READY' as const }),
        }),
      }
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
