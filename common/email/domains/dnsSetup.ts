import type { RecordOf } from '#common/core/records.ts'
import {
  DOMAIN_RECORDS,
  type DnsObservation,
  type DomainRecord,
  type MailExchange,
} from '#common/email/domains/records.ts'

/** What the DNS of a domain has to name, so that its mail comes here and may go out from here. */
export interface MailTarget {
  host: string
  /** Such as "include:example.com". */
  spf: string
}

export type DnsCheckState = 'MATCH' | 'NOT_CHECKED' | 'EXPIRED' | 'UNKNOWN' | 'NEEDS_CHANGE'

export interface DnsSetupRecord {
  purpose: DomainRecord
  type: 'TXT' | 'MX'
  name: string
  priority?: number
  /** Missing where nobody knows yet what to put there. */
  value: string | null
  state: DnsCheckState
  observation?: DnsObservation
}

/** So long an answer of the DNS is relied on. */
const CHECK_MS = 24 * 3_600_000

export const OWNERSHIP_NAME = '_ririda'
type Domain = Pick<
  RecordOf<'HostedDomain'>,
  'name' | 'challenge' | 'signing' | 'observations' | 'observedAt' | 'ownership'
>

export const keyNameOf = ({ name, signing }: Pick<Domain, 'name' | 'signing'>) =>
  signing ? `${signing.selector}._domainkey.${name}` : undefined

const textOf = ([record]: DnsObservation['records']) => (typeof record === 'string' ? record : '')
const termsOf = (record: string) => record.toLowerCase().split(/\s+/).filter(Boolean)
const allows = (record: string, spf: string) => termsOf(spf).every(term => termsOf(record).includes(term))

/** One record at most may say who sends for a domain, so what is there stays in it. */
function writeSpf(found: DnsObservation | undefined, spf: string) {
  const records = found?.records ?? []
  const record = textOf(records)
  if (records.length !== 1 || !record) return `v=spf1 ${spf} ~all`
  return allows(record, spf) ? record : record.replace(/^v=spf1/i, `v=spf1 ${spf}`)
}

/** The tags of a record such as "v=DKIM1; k=rsa; p=…". */
const tagsOf = (record: string) =>
  new Map(
    record
      .split(';')
      .map(tag => [tag.split('=')[0]!.trim().toLowerCase(), tag.replace(/^[^=]*=/, '').replace(/\s/g, '')]),
  )

const fits: Record<DomainRecord, (found: DnsObservation, domain: Domain, target?: MailTarget | null) => boolean> = {
  OWNERSHIP: ({ status }) => status === 'MATCH',
  // Another server that is named beside ours would keep some of the mail.
  MX: ({ records }, _, target) =>
    records.length > 0 && records.every(each => (each as MailExchange).exchange === target?.host),
  SPF: ({ status, records }, _, target) => status === 'PRESENT' && !!target && allows(textOf(records), target.spf),
  DKIM: ({ status, records }, { signing }) =>
    status === 'PRESENT' && !!signing && tagsOf(textOf(records)).get('p') === signing.publicKey,
  DMARC: ({ status }) => status === 'PRESENT',
}

/** Until when what was seen last may be relied on. */
export const checksValidUntil = ({ observedAt }: Pick<Domain, 'observedAt'>) =>
  observedAt ? new Date(Date.parse(observedAt) + CHECK_MS).toISOString() : undefined

/** What is to stand in the DNS of a domain, and what does. Without a target only the proof of ownership is known. */
export function setUpDns(domain: Domain, target: MailTarget | null | undefined, now: Date) {
  const { name, challenge, signing, observations } = domain
  const until = checksValidUntil(domain)
  const hasLapsed = !!until && Date.parse(until) <= now.getTime()

  function stateOf(purpose: DomainRecord): DnsCheckState {
    const found = observations?.[purpose]
    if (!found || found.status === 'NOT_CONFIGURED') return 'NOT_CHECKED'
    if (hasLapsed) return 'EXPIRED'
    if (found.status === 'UNKNOWN') return 'UNKNOWN'
    return fits[purpose](found, domain, target) ? 'MATCH' : 'NEEDS_CHANGE'
  }
  const wanted: Record<DomainRecord, Pick<DnsSetupRecord, 'name' | 'value' | 'priority'>> = {
    OWNERSHIP: { name: `${OWNERSHIP_NAME}.${name}`, value: challenge },
    MX: { name, priority: target ? 10 : undefined, value: target?.host ?? null },
    SPF: { name, value: target ? writeSpf(observations?.SPF, target.spf) : null },
    DKIM: { name: keyNameOf(domain) ?? name, value: signing ? `v=DKIM1; k=rsa; p=${signing.publicKey}` : null },
    DMARC: { name: `_dmarc.${name}`, value: target ? 'v=DMARC1; p=none' : null },
  }
  const records = DOMAIN_RECORDS.map((purpose): DnsSetupRecord => ({
    purpose,
    type: purpose === 'MX' ? 'MX' : 'TXT',
    ...wanted[purpose],
    state: stateOf(purpose),
    observation: observations?.[purpose],
  }))
  return {
    records,
    hasLapsed,
    activationReady: !!target && domain.ownership === 'VERIFIED' && records.every(({ state }) => state === 'MATCH'),
  }
}
