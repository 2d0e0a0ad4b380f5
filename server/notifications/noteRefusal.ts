import { findAccount } from '#server/core/accounts/accounts.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'
import { textIn } from '#server/notifications/copy.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

// What a workspace has of its own to send notices by is asked no more once it has refused what opens it. The owner hears of that once:
// nobody else can enter another one there.

export async function noteMailRefusal(c: Changing, workspace: string) {
  const inside = c.systemIn(workspace)
  const [config] = await inside.list('WorkspaceEmailConfig', { limit: 1 })
  if (!config || config.refused_at) return
  await inside.update('WorkspaceEmailConfig', config.id, { refused_at: new Date().toISOString() })
  await tell(c, { id: config.id, workspace, name: config.smtp_host, section: 'emailIntegration' })
}

export async function noteSmsRefusal(c: Changing, workspace: string, id: string) {
  const inside = c.systemIn(workspace)
  const [panel] = await inside.list('SmsPanel', { query: { id } })
  if (!panel || panel.last_error === 'REFUSED') return
  await inside.update('SmsPanel', id, { status: 'ATTENTION', last_error: 'REFUSED' })
  await tell(c, { id, workspace, name: panel.name, section: 'integrations' })
}

const newsOf = (refusing: string) => `refused by ${refusing}`

/** Once somebody has entered another one, or does without it, nobody need do so any more. */
export function followRefusals(f: Pick<Registry<Record<never, never>>, 'follow'>) {
  f.follow('WorkspaceEmailConfig', (changes, c) =>
    settleForAll(
      c,
      changes.flatMap(({ id, changed }) => (changed.refused_at?.from ? newsOf(id) : [])),
    ),
  )
  f.follow('SmsPanel', (changes, c) =>
    settleForAll(
      c,
      changes.flatMap(({ id, changed }) => (changed.last_error?.from === 'REFUSED' ? newsOf(id) : [])),
    ),
  )
}

interface Refused {
  /** The mail server or the panel. */
  id: string
  workspace: string
  name: string
  /** Of the settings, where it is mended. */
  section: string
}

async function tell(c: Changing, { id, workspace, name, section }: Refused) {
  const { owner_email } = await c.systemIn(workspace).get('Workspace', workspace)
  const owner = await findAccount(c.queries, owner_email)
  if (!owner) return
  await c.start(notify, {
    to: [owner.id],
    event: 'reports',
    type: 'NOTICES_REFUSED',
    title: inEachLanguage(language => textIn(language)('“{0}” refuses the password of this workspace', name)),
    message: inEachLanguage(language =>
      textIn(language)('It sends no notifications until somebody enters another one.'),
    ),
    url: `/WorkspaceSettings?section=${section}`,
    workspace,
    group: newsOf(id),
  })
}
