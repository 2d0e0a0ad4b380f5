import type { MxRecord } from 'node:dns'
import type { RecordOf } from '#common/core/records.ts'
import { keyNameOf, OWNERSHIP_NAME } from '#common/email/domains/dnsSetup.ts'
import type { DnsObservation, DomainRecord } from '#common/email/domains/records.ts'
import { isNoRecord, type openDns } from '#server/core/dns.ts'

type Dns = ReturnType<typeof openDns>

/** Whoever has a domain can put thousands of records there. */
const MOST_VALUES = 20
const MOST_LETTERS = 2000

async function lookAt(
  ownerName: string,
  read: () => Promise<DnsObservation['records']>,
  statusOf: (records: DnsObservation['records']) => DnsObservation['status'],
): Promise<DnsObservation> {
  try {
    const records = await read()
    return { ownerName, status: records.length ? statusOf(records) : 'MISSING', records: records.slice(0, MOST_VALUES) }
  } catch (error) {
    return { ownerName, status: isNoRecord(error) ? 'MISSING' : 'UNKNOWN', records: [] }
  }
}

/** What the public DNS says of a domain by now. */
export async function observeDns(
  { resolve }: Dns,
  domain: Pick<RecordOf<'HostedDomain'>, 'name' | 'challenge' | 'signing'>,
): Promise<Record<DomainRecord, DnsObservation>> {
  const { name, challenge } = domain
  const readTexts = async (name: string, pattern = /^/) =>
    (await resolve(name, 'TXT'))
      .map(parts =>
        parts
          .join('')
          .replace(/\p{Cc}/gu, '')
          .slice(0, MOST_LETTERS),
      )
      .filter(text => pattern.test(text))
  const readExchanges = async () =>
    ((await resolve(name, 'MX')) as MxRecord[])
      .map(({ priority, exchange }) => ({ priority, exchange: exchange.toLowerCase().replace(/\.$/, '') }))
      .toSorted((a, b) => a.priority - b.priority)
  /** Of these there may be one only. */
  const single = ({ length }: DnsObservation['records']) => (length > 1 ? 'CONFLICT' : 'PRESENT')

  const ownershipName = `${OWNERSHIP_NAME}.${name}`
  const keyName = keyNameOf(domain)
  const policyName = `_dmarc.${name}`
  const [OWNERSHIP, MX, SPF, DKIM, DMARC] = await Promise.all([
    lookAt(
      ownershipName,
      () => readTexts(ownershipName),
      records => (records.includes(challenge) ? 'MATCH' : 'MISSING'),
    ),
    lookAt(name, readExchanges, () => 'PRESENT'),
    lookAt(name, () => readTexts(name, /^v=spf1(\s|$)/i), single),
    keyName
      ? lookAt(keyName, () => readTexts(keyName), single)
      : ({ status: 'NOT_CONFIGURED', records: [] } satisfies DnsObservation),
    lookAt(policyName, () => readTexts(policyName, /^v=DMARC1\s*;/i), single),
  ])
  return { OWNERSHIP, MX, SPF, DKIM, DMARC }
}
