import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { textIn } from '#server/crm/messaging/copy.ts'
import { portalAddress } from '#server/crm/portal/shared/portalAddress.ts'
import { tellPortal } from '#server/crm/portal/shared/tellPortal.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

type Conversation = RecordOf<'CrmConversation'>

const letters = {
  ANSWERED: {
    message: 'There is a new answer: {0}',
    subject: '{0} has answered you',
    button: 'Read the answer',
  },
  SHARED: {
    message: 'This is shared with you now: {0}',
    subject: '{0} has shared something with you',
    button: 'See what is shared',
  },
} as const

/** Tells a customer that there is something new, without what it says: it may reach them where others read along. */
export async function tellCustomer(
  c: Changing,
  { id, label, workspace_id }: Conversation,
  { id: principal, account_id }: RecordOf<'PortalPrincipal'>,
  news: keyof typeof letters,
) {
  tellPortal(c, principal)
  const { message, subject, button } = letters[news]
  const workspace = workspace_id ?? ''
  const { name } = await c.systemIn(workspace).get('Workspace', workspace)
  await c.start(notify, {
    to: [account_id],
    event: 'support',
    type: 'CRM_PORTAL_NEWS',
    title: name,
    message: inEachLanguage(language => textIn(language)(message, label)),
    letter: {
      sender: name,
      subject: inEachLanguage(language => textIn(language)(subject, name)),
      button: inEachLanguage(language => textIn(language)(button)),
    },
    url: portalAddress(workspace, principal, { section: 'requests', id }),
    group: `CrmConversation ${id}`,
  })
}
