import type { Call, Changing } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'

type Check = 'pass' | 'fail' | 'none'

/** A mail that somebody has sent to an address here. It is plain data, so that jobs can take it along. */
export interface ArrivedMail {
  /** The same each time it is sent again, and another one for each address to which it goes. */
  id: string
  /** Where its bytes lie, as the sender has written them. */
  path: string
  size: number
  arrivedAt: string
  /** To which address it was sent, in small letters. Its headers need not name that. */
  recipient: string
  /** Who hears that it could not be delivered. Nobody, if it is empty: such a mail gets no answer. */
  sender: string
  /** Whose it says it is, if it names one author alone. Anybody can write that: `checks.dmarc` says whether it is so. */
  from?: string
  subject: string
  /** SPF and DKIM speak of the sending server, and DMARC of the author. `policy`: what their domain asks for where DMARC fails. */
  checks: { spf: Check; dkim: Check; dmarc: Check; policy: 'none' | 'quarantine' | 'reject' }
  /** Its first headers by their names in small letters. Each can be there several times. */
  headers: Record<string, string[] | undefined>
  /** What this server has noted on top of it, as it stands in the mailbox. */
  trace: string
}

/** The same for the mailbox that gets it. */
export interface MailForMailbox extends ArrivedMail {
  workspace: string
  connectionId: string
}

interface Stores extends Pick<Call, 'change'> {
  settings: Settings
}
interface Taking extends Stores {
  /**
   * Stores what has come of the mail, together with the note that it was taken: when it is sent again, this is not called a second
   * time. Whoever never calls it has not taken the mail.
   */
  once: (work: (c: Changing) => unknown) => Promise<void>
}

interface OfferedAddresses<Target = unknown> {
  /** What this address stands for, if it is one of these. `refuseMail` says why it takes nothing. */
  find: (address: { name: string; domain: string }, stores: Stores) => Promise<Target | undefined>
  /**
   * Takes a mail for it, or throws `refuseMail`. The sending server waits for half a minute at most, so that its person learns why. The
   * bytes at `path` are there until this ends.
   */
  take: (mail: ArrivedMail, target: Target, taking: Taking) => Promise<unknown>
}

interface MailboxPolicy<Found = unknown> {
  /** They are asked in this order, until one of them takes the mail. */
  order: number
  /** Looks at a mail that is about to be filed, for as long as that takes. It changes nothing, and may be called again. */
  judge: (mail: MailForMailbox, stores: Stores) => Promise<Found>
  /**
   * Acts on that in one transaction with all others: it happens once. What goes out is a job that it starts. It answers whether the mail
   * stays out of the mailbox (`isTaken`), and whether somebody still needs its bytes (`isKept`). These end with `dropArrival(mail)`, or
   * with `c.start(fileArrival, mail)`, which puts the mail into its mailbox after all; else after 35 days.
   */
  act: (mail: MailForMailbox, found: Found, c: Changing) => Promise<{ isTaken?: boolean; isKept?: boolean } | void>
}

const addresses: OfferedAddresses[] = []
const policies: MailboxPolicy[] = []

/** Lets mail come to what is no mailbox, such as a channel. It stands in a file `offerToMailHost.ts`. */
export const offerMailAddresses = <Target>(offered: OfferedAddresses<Target>) =>
  void addresses.push(offered as unknown as OfferedAddresses)

/** Has a say in what becomes of the mails of hosted mailboxes. It stands in a file `offerToMailHost.ts`. */
export const offerMailboxPolicy = <Found>(offered: MailboxPolicy<Found>) => {
  policies.push(offered as unknown as MailboxPolicy)
  policies.sort((one, other) => one.order - other.order)
}

export const offeredAddresses: readonly OfferedAddresses[] = addresses
export const mailboxPolicies: readonly MailboxPolicy[] = policies

/** Its person reads this sentence in the notice that their own mail server writes. */
export class MailRefusal extends Error {
  /** 5 for good, or 4 to have it sent again later. */
  responseCode: number
  constructor(sentence: string, responseCode: number) {
    super(sentence)
    this.responseCode = responseCode
  }
}
export const refuseMail = (sentence: string) => new MailRefusal(sentence, 550)
export const refuseForNow = (sentence: string) => new MailRefusal(sentence, 451)
