import type { Day } from '#common/core/days.ts'
import { addDecimals, type Decimal, subtractDecimals } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { type InvoiceableLine, invoiceableLines, matchLines } from '#common/crm/accounting/invoices/draftLines.ts'
import type { Reading } from '#server/core/feature.ts'
import { findFamily } from '#server/crm/accounting/shared/findFamily.ts'

type Quote = RecordOf<'CrmRecord'>
type Version = RecordOf<'CrmQuoteVersion'>

/** A quotation that the customer has accepted. */
interface Accepted {
  quote: Quote
  /** The one that they have accepted. */
  version: Version
  accepted_at: string
  /** All of its items. */
  all: InvoiceableLine[]
  /** The first quotation of those of which each takes the place of the one before. */
  place: string
}

/** The same with what of it is agreed now. */
export interface Agreed extends Accepted {
  lines: InvoiceableLine[]
  /** Where it repeats: no period is agreed that begins on this day or later. */
  until?: Day
  /** What has taken its place. */
  replacedBy?: Accepted
}

/** Whether the customer can have accepted any of it: a first version that is not accepted has none before it. */
export const mayBeAgreed = ({ status, quote_version }: Pick<Quote, 'status' | 'quote_version'>) =>
  status === 'ACCEPTED' || (quote_version ?? 1) > 1

/** What the customer has accepted of a quotation: also while a later version is written, but not once it was voided. */
function findAccepted(quote: Quote, versions: readonly Version[]) {
  if (quote.status === 'VOIDED') return
  const own = versions.filter(({ record_id }) => record_id === quote.id)
  return quote.status === 'ACCEPTED'
    ? own.find(({ version }) => version === (quote.quote_version ?? 1))
    : own.filter(({ outcome }) => outcome?.status === 'ACCEPTED').toSorted((a, b) => b.version - a.version)[0]
}

/**
 * What is agreed once a customer has accepted these, the last one last. Each takes the place of the one that it amends, as a whole. Older
 * ones do not say so in their document: of what they do not name, nothing changes with them.
 */
export function agreeOn(accepted: readonly Accepted[]): Agreed[] {
  const agreed = accepted.map(({ quote, version, accepted_at, all, place }): Agreed => ({
    quote,
    version,
    accepted_at,
    all,
    place,
    lines: all,
  }))
  for (const [at, next] of agreed.entries()) {
    const { recurrence } = next.version.snapshot
    for (const before of agreed.slice(0, at)) {
      const isReplaced = before.place === next.place
      if (isReplaced) before.replacedBy = next
      if (before.version.snapshot.recurrence) {
        // Cycles are billed on days in UTC.
        const end = recurrence?.startDate ?? (isReplaced ? next.accepted_at.slice(0, 10) : undefined)
        if (end && (!before.until || end < before.until)) before.until = end
      } else if (isReplaced) before.lines = []
      else if (!recurrence) {
        const changed = matchLines(before.all, next.all)
        before.lines = before.lines.filter(line => !changed.has(line))
      }
    }
  }
  return agreed
}

/** What a customer has agreed to with a quotation and all that change it, in the order in which they have accepted them. `known`: all these. */
export async function readAgreement(quote: Quote, inside: Pick<Reading, 'list'>, known?: Quote[]) {
  const family = known ?? (await findFamily(quote, inside))
  const isAlone = family.length === 1 && quote.status === 'ACCEPTED'
  const query = { record_id: family.map(({ id }) => id), ...(isAlone && { version: quote.quote_version ?? 1 }) }
  const versions = await inside.list('CrmQuoteVersion', { query, limit: 1000 })
  const places = new Map<string, string>()
  const accepted = family.flatMap((quote): Accepted | [] => {
    const version = findAccepted(quote, versions)
    if (!version) return []
    const { amends, amendsQuoteId = '' } = version.snapshot
    // What it amends stands before it in the family.
    const place = (amends?.replaces && places.get(amendsQuoteId)) || quote.id
    places.set(quote.id, place)
    const accepted_at = version.outcome?.noted_at ?? quote.created_date
    return { quote, version, accepted_at, all: invoiceableLines(version), place }
  })
  return agreeOn(accepted.toSorted((one, other) => Date.parse(one.accepted_at) - Date.parse(other.accepted_at)))
}

/**
 * An amendment counts also once it is archived. What is put away as a whole, such as a variant that was accepted by mistake, does not: nobody
 * pays for it.
 */
export const isPutAway = (agreement: readonly Agreed[]) => agreement.every(({ quote }) => quote.archived_at)

/** Whether something of it is agreed that another one could take the place of. */
export const isHolding = ({ replacedBy, until, lines }: Agreed) => !replacedBy && !until && lines.length > 0

/** What the customer pays for what is agreed of it, with taxes. Of what repeats, that is one period. */
export function totalOf({ version: { snapshot }, all, lines, until }: Agreed): Decimal {
  if (until) return '0'
  const gone = [...snapshot.lines, ...(snapshot.charges ?? [])].filter((_, at) => !lines.includes(all[at]!))
  return subtractDecimals(snapshot.total, addDecimals(['0', ...gone.map(({ total }) => total)]))
}

/**
 * What holds in place of an accepted quotation, and since when. Nothing as long as something of it holds itself. Of an older `version`, that
 * can be a later one of the same quotation.
 */
export async function findReplacement(quote: Quote, inside: Pick<Reading, 'list'>, version?: number) {
  const agreed = await readAgreement(quote, inside)
  const own = agreed.find(each => each.quote.id === quote.id)
  if (own && !isHolding(own)) return own.replacedBy ?? agreed.at(-1)
  return own && version && own.version.version > version ? own : undefined
}

/** Whether a quotation can take the place of an accepted one, or could have if it was not accepted itself. */
export async function isReplaceable(amended: Quote, by: string | undefined, inside: Pick<Reading, 'list'>) {
  const accepted = await readAgreement(amended, inside)
  const own = agreeOn(accepted.filter(({ quote }) => quote.id !== by)).find(({ quote }) => quote.id === amended.id)
  return !own || isHolding(own)
}

/** The customer has accepted another quotation in place of this one: no later version of it holds beside that. */
export async function isReplaced(quote: Quote, inside: Pick<Reading, 'list'>) {
  // Only what was accepted before can be amended.
  if (!mayBeAgreed(quote)) return false
  const agreed = await readAgreement(quote, inside)
  const later = agreed.slice(agreed.findIndex(each => each.quote.id === quote.id) + 1)
  return later.some(({ version: { snapshot } }) => snapshot.amends?.replaces && snapshot.amendsQuoteId === quote.id)
}

/** The customer has accepted something else in place of what this quotation would take the place of. */
export async function isPlaceTaken(quote: Quote, inside: Pick<Reading, 'list'>) {
  if (!quote.amends_id) return false
  const query = { record_id: quote.id, version: quote.quote_version ?? 1 }
  const [version] = await inside.list('CrmQuoteVersion', { query, limit: 1 })
  const [amended] = await inside.list('CrmRecord', { query: { id: quote.amends_id }, limit: 1 })
  return !!amended && !!version?.snapshot.amends?.replaces && !(await isReplaceable(amended, quote.id, inside))
}

/** Either of both: nobody can accept it any more. */
export const isOvertaken = async (quote: Quote, inside: Pick<Reading, 'list'>) =>
  (await isReplaced(quote, inside)) || isPlaceTaken(quote, inside)
