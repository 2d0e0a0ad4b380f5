import type { Attachment, Headers } from 'mailparser'
import type { ParsedMail } from '#common/email/read/parsedMail.ts'
import { type DeliveryReport, REPORTED_ACTIONS } from '#common/email/records.ts'

const MOST_REPORTS = 50
const MOST_READ = 100_000

const textOf = ({ content }: Attachment) => content.subarray(0, MOST_READ).toString('utf8')
const valueOf = (text: string, name: string) =>
  new RegExp(`^${name}:[ \\t]*(.*)$`, 'im').exec(text)?.[1]?.trim().slice(0, 320) ?? ''

/**
 * What a mail says of one that was sent before: whether it has reached its recipients, or that somebody is away. `about` is the
 * message that it means, which mail servers name only inside.
 */
export function readReports(
  { origin, from }: Pick<ParsedMail, 'origin' | 'from'>,
  headers: Headers,
  attachments: readonly Attachment[],
): { about?: string; reports: DeliveryReport[] } {
  if (origin !== 'DELIVERY_REPORT') {
    const isAway = /auto-replied/i.test(JSON.stringify(headers.get('auto-submitted') ?? ''))
    return { reports: isAway ? from.slice(0, 1).map(({ address }) => ({ address, action: 'auto-reply' })) : [] }
  }
  const find = (type: RegExp) => attachments.filter(({ contentType }) => type.test(contentType)).map(textOf)
  const [original = ''] = find(/^(message\/rfc822|text\/rfc822-headers)/i)
  const [status = ''] = find(/^message\/(global-)?delivery-status/i)
  const reports = status.split(/\r?\n\s*\r?\n/).flatMap((part): DeliveryReport[] => {
    // The last one may be where somebody has their mail sent on.
    const recipient = valueOf(part, 'Original-Recipient') || valueOf(part, 'Final-Recipient')
    const address = recipient.split(';').at(-1)!.trim()
    if (!address) return []
    const said = valueOf(part, 'Action').toLowerCase()
    const action = REPORTED_ACTIONS.find(each => each === said) ?? 'unknown'
    return [{ address, action, status: valueOf(part, 'Status') || undefined }]
  })
  return { about: valueOf(original, 'Message-ID') || undefined, reports: reports.slice(0, MOST_REPORTS) }
}
