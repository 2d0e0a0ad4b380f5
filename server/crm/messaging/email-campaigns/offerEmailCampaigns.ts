import { hasPermission } from '#common/access/permissions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { PauseReason } from '#common/crm/messaging/campaigns/records.ts'
import type { CampaignExperiment } from '#common/crm/messaging/email-campaigns/records.ts'
import { fillVariables } from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import type { EmailErrorCode } from '#common/email/errorCodes.ts'
import { sendingProblemOf } from '#common/email/setup/sendingProblemOf.ts'
import type { Reading } from '#server/core/feature.ts'
import { listMembers } from '#server/core/reach/listMembers.ts'
import type { Settings } from '#server/core/settings.ts'
import { sourceGone } from '#server/crm/messaging/campaigns/errors.ts'
import { readWriter } from '#server/crm/messaging/campaigns/readWriter.ts'
import {
  type CampaignReads,
  type CampaignSource,
  Held,
  type Letter,
  offerCampaignChannel,
} from '#server/crm/messaging/campaigns/shared/offerCampaignChannel.ts'
import { mailboxGone, wrongVariants } from '#server/crm/messaging/email-campaigns/errors.ts'
import { messageIdOf } from '#server/crm/messaging/email-campaigns/messageIds.ts'
import { OPT_OUT } from '#server/crm/messaging/email-campaigns/optOut.ts'
import { variantOf } from '#server/crm/messaging/email-campaigns/variantOf.ts'
import { writeLetter } from '#server/crm/messaging/email-campaigns/writeLetter.ts'
import { NotSent } from '#server/crm/messaging/shared/senders.ts'
import { checkVariables } from '#server/crm/messaging/templates/checkVariables.ts'
import { emailRefusal } from '#server/email/shared/errors.ts'
import {
  type CampaignMail,
  readCampaignLimit,
  seeMailbox,
  type SeenMailbox,
  sendCampaignMail,
} from '#server/email/shared/sendCampaignMail.ts'
import { usersOfMailbox } from '#server/email/shared/usersOfMailbox.ts'
import { makePublicLinks } from '#server/sharing/shared/publicLinks.ts'

/** So long the links at their end work. */
const YEAR = 365 * 86_400_000

const purposeOf = ({ purpose }: CampaignSource) => (purpose === 'MARKETING' ? 'MARKETING' : 'TRANSACTIONAL')

/** The mailbox, if this person writes from it. */
async function findMailbox({ connection_id: id }: CampaignSource, email: string, c: CampaignReads) {
  const [mailbox] = await c.asSystem.list('MailboxConnection', { query: { id } })
  const members = mailbox ? await listMembers(c.queries, c.caller.workspace, [email]) : []
  const writers = members.filter(({ isOwner, permissions }) => isOwner || hasPermission(permissions, 'email.send'))
  return mailbox && usersOfMailbox(mailbox, writers).length ? mailbox : undefined
}

const versionsOf = ({ experiment, template_version_id }: CampaignSource) =>
  experiment ? [experiment.variantA, experiment.variantB] : [template_version_id]

/** The texts of a campaign, by the variant to which they belong. */
async function readTexts(campaign: CampaignSource, c: Pick<Reading, 'asSystem'>) {
  const ids = versionsOf(campaign)
  const versions = await c.asSystem.list('CrmEmailTemplateVersion', { query: { id: ids } })
  const found = ids.flatMap(id => versions.find(each => each.id === id && each.purpose === campaign.purpose) ?? [])
  return found.length === ids.length ? found : undefined
}

export async function checkExperiment(
  { variantA, variantB }: CampaignExperiment,
  { purpose }: Pick<RecordOf<'CrmCampaign'>, 'purpose'>,
  c: Pick<Reading, 'asSystem'>,
) {
  const versions = await c.asSystem.list('CrmEmailTemplateVersion', { query: { id: [variantA, variantB], purpose } })
  if (versions.length < 2) throw wrongVariants()
}

/** A mailbox that is hosted here writes to so many a day: the others get theirs on the next one, at the hour at which it began. */
const tomorrow = ({ notBefore, launched_at }: RecordOf<'CrmCampaignRun'>) => {
  const begun = new Date(notBefore ?? launched_at!)
  const next = new Date()
  next.setUTCDate(next.getUTCDate() + 1)
  next.setUTCHours(begun.getUTCHours(), begun.getUTCMinutes(), 0, 0)
  return next
}

/** What only people can mend. For all else a campaign waits, and goes on by itself. */
const pauses: Partial<Record<EmailErrorCode, PauseReason>> = {
  EMAIL_REFUSED: 'CONNECTION',
  EMAIL_SENDING_REFUSED: 'CONNECTION',
  EMAIL_DISCONNECTED: 'CONNECTION_CHANGED',
  EMAIL_NO_CAMPAIGNS: 'CONNECTION_CHANGED',
  EMAIL_SENDER_UNVERIFIED: 'CONNECTION_CHANGED',
}

interface EmailLetter extends Letter {
  from: SeenMailbox
  mail: CampaignMail
}

export function offerEmailCampaigns(settings: Settings) {
  const optOutAddress = (token: string) => `${settings.ADDRESS}/OptOut?token=${token}`
  offerCampaignChannel<EmailLetter>('EMAIL', {
    consent: 'EMAIL',
    async open(campaign, c) {
      const mailbox = await findMailbox(campaign, c.caller.email, c)
      if (!mailbox) throw mailboxGone()
      const problem = sendingProblemOf(mailbox, purposeOf(campaign))
      if (problem) throw emailRefusal(problem)
      const texts = await readTexts(campaign, c)
      if (!texts) throw campaign.experiment ? wrongVariants() : sourceGone()
      checkVariables(...texts.flatMap(({ subject, body }) => [subject, body]))
      const { experiment } = campaign
      return { variantOf: customer => (experiment ? variantOf(experiment, customer) : undefined) }
    },
    async take(run, recipients, c) {
      const mailbox = await findMailbox(run, run.principal_email ?? '', c)
      const texts = await readTexts(run, c)
      if (!mailbox || !texts || sendingProblemOf(mailbox, purposeOf(run)))
        return { letters: [], pause: 'CONNECTION_CHANGED' }
      const room = await readCampaignLimit(c, mailbox)
      const reached = recipients.slice(0, room)
      if (!reached.length) return { letters: [], until: tomorrow(run) }
      const isMarketing = run.purpose === 'MARKETING'
      const tokens = isMarketing
        ? await makePublicLinks(
            c,
            { purpose: OPT_OUT, kind: 'CrmCampaignRun', record: run, until: new Date(Date.now() + YEAR) },
            reached.map(({ id }) => ({ nr: id })),
          )
        : []
      const known = await readWriter(run.signer_email ?? run.principal_email ?? '', c)
      const from = seeMailbox(c.caller.workspace, mailbox, purposeOf(run))
      const letters = reached.map(({ id: nr, name, value, variant }, at) => {
        const { subject, body, locale } = texts[variant === 'B' ? 1 : 0]!
        const write = (text: string) => fillVariables(text, { ...known, 'customer.name': name })
        const token = tokens[at]
        const mail = {
          from: { name: run.brand?.name || mailbox.name, address: mailbox.address },
          to: { name, address: value },
          messageId: messageIdOf({ run_id: run.id, nr }, mailbox.address),
          ...writeLetter({
            subject: write(subject),
            body: write(body),
            template: body,
            locale,
            brand: run.brand,
            sender: known['workspace.name'] ?? mailbox.name,
            ...(token && { optOut: optOutAddress(token) }),
          }),
          headers: {
            // Whoever is away tells people so, and not thousands of mails.
            Precedence: 'bulk',
            ...(token && {
              'List-Unsubscribe': `<${settings.ADDRESS}/api/crm/opt-out/${token}>`,
              'List-Unsubscribe-Post': 'List-Unsubscribe=One-Click',
            }),
          },
        }
        return { from, mail }
      })
      return { letters }
    },
    async send({ letter: { from, mail } }, work) {
      const { state, code, answer, isAboutReader } = await sendCampaignMail(work, settings, from, mail)
      if (state === 'REJECTED') throw new NotSent({ said: answer ?? '' })
      if (state === 'UNKNOWN') throw new Error('The mail server has not said whether it has taken a mail.')
      if (state === 'ACCEPTED') return { external_id: mail.messageId }
      throw new Held({ isAboutReader, pause: code && pauses[code] })
    },
  })
}
