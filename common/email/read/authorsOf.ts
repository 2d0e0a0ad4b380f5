import { sameAddress } from '#common/email/compose/parseRecipients.ts'
import type { ParsedMail } from '#common/email/read/parsedMail.ts'

/**
 * Who has written a mail, and gets the answer: whoever Reply-To names, as where the form of a website writes in the name of its visitors. Lists put
 * an address of `ours` there, which has written nothing: then it is who stands in From.
 */
export function authorsOf(
  { from, replyTo }: Pick<ParsedMail, 'from' | 'replyTo'>,
  isOurs: (address: string) => boolean,
) {
  const named = replyTo.filter(({ address }) => address && !isOurs(address))
  // Their name mostly stands in From alone.
  return named.length ? named.map(one => from.find(other => sameAddress(one.address, other.address)) ?? one) : from
}
