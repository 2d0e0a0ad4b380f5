import { z } from 'zod'
import type * as functions from '#common/admin/functions.ts'
import { textIn } from '#server/admin/copy.ts'
import { mailServerRefused, mailServerSilent, noMailServer } from '#server/admin/errors.ts'
import { findMailServer } from '#server/admin/shared/mailServer.ts'
import { saveWorkspaceRecord } from '#server/admin/shared/saveWorkspaceRecord.ts'
import { owner } from '#server/core/access.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import { countAttempt } from '#server/core/accounts/attempts.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Registry } from '#server/core/feature.ts'
import { connectMailServer, type Mail, type MailServer } from '#server/core/outside/mail.ts'
import { readSecret, saveSecret } from '#server/core/outside/secrets.ts'

/** Lets a workspace write to its people through a mail server of its own. */
export function serveEmail(f: Registry<typeof functions>) {
  const { settings } = f
  const text = z.string().trim().max(300)
  f.record('WorkspaceEmailConfig', {
    fields: {
      sender_name: text,
      sender_address: text,
      smtp_host: text,
      smtp_port: text,
      smtp_user: text,
      status: z.enum(['connected', 'disconnected']),
      refused_at: z.iso.datetime().nullish(),
    },
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
  })

  /** Says what the mail server has answered, and not only that something has failed. */
  async function ask(server: MailServer, work: (connection: ReturnType<typeof connectMailServer>) => unknown) {
    try {
      await work(connectMailServer(settings, server))
    } catch (error) {
      // How a machine of our own network is to be reached concerns nobody else.
      if (settings.MAIL_HOSTS.includes(server.host) && !Object(error).response) throw mailServerSilent()
      const reason = error instanceof Error ? error.message : String(error)
      throw mailServerRefused(reason.slice(0, 300).replace(/(?<!\.)\.+$/, ''))
    }
  }

  f.function(
    'saveEmailIntegration',
    {
      input: {
        workspace_id: z.string(),
        sender_name: text,
        sender_address: text.toLowerCase().pipe(z.union([z.literal(''), z.email()])),
        smtp_host: text.toLowerCase(),
        smtp_port: text.regex(/^\d{0,5}$/),
        smtp_user: text,
        smtp_password: z.string().max(1000).optional(),
      },
      access: owner,
    },
    async ({ workspace_id: workspace, smtp_password, ...config }, c) => {
      const { smtp_host: host, smtp_port: port, smtp_user: user, sender_name: name, sender_address: address } = config
      let password = ''
      if (host) {
        if (!name || !address || !Number(port)) throw wrongInput('Enter the sender, the server and its port.')
        const [before] = await c.asSystem.list('WorkspaceEmailConfig', { limit: 1 })
        // A password that was entered for one place is never sent to another.
        const isSame = before?.smtp_host === host && before.smtp_port === port && before.smtp_user === user
        const kept = isSame ? await readSecret(c.queries, settings, before.id) : undefined
        password = smtp_password || kept || ''
        if (user && !password) throw wrongInput('Enter the password of the mail server.')
        await countAttempt(c.queries, `mail server of ${workspace}`, c.origin.address)
        await ask({ host, port: Number(port), user, password, from: { name, address } }, ({ check }) => check())
      }
      return c.change(async c => {
        const status = host ? 'connected' : 'disconnected'
        const saved = await saveWorkspaceRecord(c, 'WorkspaceEmailConfig', () => ({
          ...config,
          status,
          refused_at: null,
        }))
        await saveSecret(c.queries, settings, saved.id, password)
        return saved
      })
    },
  )

  f.function('sendTestEmail', { input: { workspace_id: z.string() }, access: owner }, async (_, c) => {
    const { workspace } = c.caller
    const server = await findMailServer(c, settings, workspace, { isTest: true })
    if (!server) throw noMailServer()
    const { email, language_preference } = await readAccount(c.queries, c.caller.account)
    const { name } = await c.asSystem.get('Workspace', workspace)
    await countAttempt(c.queries, `test mails of ${workspace}`, c.origin.address)
    const language = language_preference ?? 'en'
    const t = textIn(language)
    const mail: Mail = {
      to: email,
      language,
      subject: t('A test from {0}', name),
      text: t('Mails of this workspace reach you from this address.'),
    }
    await ask(server, ({ send }) => send(mail))
    await c.change(async c => {
      const [config] = await c.asSystem.list('WorkspaceEmailConfig', { limit: 1 })
      if (config?.refused_at) await c.asSystem.update('WorkspaceEmailConfig', config.id, { refused_at: null })
    })
    return { recipient: email }
  })
}
