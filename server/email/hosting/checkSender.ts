import { createReadStream } from 'node:fs'
import type { AuthStatus } from 'mailauth'
import { openDns } from '#server/core/dns.ts'
import type { Settings } from '#server/core/settings.ts'
import type { ArrivedMail } from '#server/email/shared/arrivals.ts'

export interface Delivery extends Pick<Settings, 'DNS_SERVER'> {
  /** Where the bytes of the mail lie. */
  path: string
  /** Who has handed it over, and as whom they have greeted. */
  ip: string
  helo: string
  sender: string
  /** As this server is called. */
  host: string
}

/** Whoever sends a mail can write these records too, and have us read them for long. No true one has more letters. */
const MOST_LETTERS = 4000

const [passed, failed] = [['pass'], ['fail', 'softfail', 'policy', 'permerror']]
const outcomeOf = (status: AuthStatus | undefined) =>
  passed.includes(status?.result ?? '') ? 'pass' : failed.includes(status?.result ?? '') ? 'fail' : 'none'

/**
 * Asks the DNS of those who are named as senders whether the mail is theirs. A mail with several authors, or with none, is nobody's.
 * `info` is what stands on top of it afterwards.
 */
export async function checkSender({ path, ip, helo, sender, host, DNS_SERVER }: Delivery) {
  const dns = openDns({ DNS_SERVER })
  async function resolve(name: string, type: string) {
    const found: unknown[] = [await dns.resolve(name, type)].flat()
    return found.filter(each => !Array.isArray(each) || each.join('').length <= MOST_LETTERS)
  }
  const { authenticate } = await import('mailauth')
  const { dkim, spf, dmarc, headers } = await authenticate(createReadStream(path), {
    ip,
    helo,
    sender,
    mta: host,
    resolver: resolve as never,
    disableArc: true,
    disableBimi: true,
  })
  const authors = dkim.headerFrom
  // Which of several names people would read there is up to their program.
  const asked = authors.length === 1 ? dmarc && dmarc.policy : 'quarantine'
  const policy = asked === 'quarantine' || asked === 'reject' ? asked : 'none'
  // A signature of the beginning alone says nothing of what somebody has added below it.
  const signatures = dkim.results.map(({ status }) => (status.underSized ? 'fail' : outcomeOf(status)))
  const isAdded = dmarc && !!dmarc.alignment?.dkim.underSized && !dmarc.alignment.spf.result
  return {
    from: authors.length === 1 ? authors[0]!.toLowerCase() : undefined,
    checks: {
      spf: spf ? outcomeOf(spf.status) : 'none',
      dkim: signatures.find(result => result === 'pass') ?? signatures[0] ?? 'none',
      dmarc: authors.length !== 1 || isAdded ? 'fail' : dmarc ? outcomeOf(dmarc.status) : 'none',
      policy,
    } satisfies ArrivedMail['checks'],
    info: headers,
  }
}
