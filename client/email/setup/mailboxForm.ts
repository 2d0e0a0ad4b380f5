/*
 * Holds the rules of the mailbox form as plain functions without state. A stored mailbox, or none,
 * becomes text values to edit; blanks in them can be filled with guessed servers; each step can be
 * tested for completeness; and at the end the form becomes the draft for the server. Text is
 * trimmed and ports become numbers only in that last step, so the form keeps exactly what was
 * typed.
 */
import type { RecordOf } from '#common/core/records.ts'
import { isEmailAddress } from '#common/email/compose/parseRecipients.ts'
import type { SendingPurpose } from '#common/email/records.ts'
import type { MailboxDraft } from '#common/email/setup/functions.ts'

type Mailbox = RecordOf<'MailboxConnection'>

interface Server {
  host: string
  port: string
  username: string
  password: string
}

/** What people enter about a mailbox. */
export interface MailboxForm {
  name: string
  address: string
  kind: 'PERSONAL' | 'SHARED'
  /** Its servers and passwords are entered anew. */
  rotate: boolean
  imap: Server
  smtp: Server
  /** Sending has a name and a password of its own. */
  isSendingApart: boolean
  allowedUserIds: string[]
  allowedTeamIds: string[]
  allowedPurposes: SendingPurpose[]
}

const usualPorts = { imap: '993', smtp: '587' }

/** What the form begins with. A password never comes back from the server. */
export function connectionFormValues(mailbox?: Mailbox): MailboxForm {
  const { endpoints } = mailbox ?? {}
  const serverOf = (kind: 'imap' | 'smtp') => ({
    host: endpoints?.[kind].host ?? '',
    port: endpoints ? String(endpoints[kind].port) : usualPorts[kind],
    username: endpoints?.[kind].username ?? '',
    password: '',
  })
  const [imap, smtp] = [serverOf('imap'), serverOf('smtp')]
  // Both passwords are blank here, so differing user names are what marks sending as apart. A new
  // mailbox begins with its servers to be entered, and so does a disconnected one whose provider
  // is SERVER.
  return {
    name: mailbox?.name ?? '',
    address: mailbox?.address ?? '',
    kind: mailbox?.kind ?? 'PERSONAL',
    rotate: !mailbox || (!!mailbox.disconnectedAt && mailbox.provider === 'SERVER'),
    imap,
    smtp,
    isSendingApart: imap.username !== smtp.username,
    allowedUserIds: mailbox?.allowedUserIds ?? [],
    allowedTeamIds: mailbox?.allowedTeamIds ?? [],
    allowedPurposes: mailbox?.allowedPurposes ?? ['CORRESPONDENCE'],
  }
}

/** Most providers call their servers so. What people have entered stays. */
export function withUsualServers(form: MailboxForm): MailboxForm {
  const { address, imap, smtp } = form
  const domain = address.trim().toLowerCase().split('@')[1] ?? ''
  return {
    ...form,
    imap: { ...imap, host: imap.host || `imap.${domain}`, username: imap.username || address.trim() },
    smtp: { ...smtp, host: smtp.host || `smtp.${domain}` },
  }
}

/**
 * A blank port counts as 0 and fails; 1 to 65535 pass.
 */
const isServer = ({ host, port }: Server) => !!host.trim() && Number(port) > 0 && Number(port) < 65536
/**
 * The password is not trimmed, because spaces may belong to it.
 */
const opens = ({ username, password }: Server) => !!username.trim() && !!password

/** Whether all is there that a step of the form asks for. */
export function isComplete(form: MailboxForm, step: 'account' | 'connection') {
  const { name, address, kind, imap, smtp, isSendingApart } = form
  if (step === 'connection')
    return !form.rotate || (isServer(imap) && opens(imap) && isServer(smtp) && (!isSendingApart || opens(smtp)))
  const hasPeople = kind === 'PERSONAL' || form.allowedUserIds.length + form.allowedTeamIds.length > 0
  return !!name.trim() && isEmailAddress(address.trim()) && hasPeople
}

const toEndpoint = ({ host, port, username, password }: Server) => ({
  host: host.trim(),
  port: Number(port),
  username: username.trim(),
  password,
})

export function toDraft(form: MailboxForm, mailbox?: Mailbox): MailboxDraft {
  const { name, address, kind, rotate, imap, smtp, isSendingApart } = form
  // Unless sending is apart, SMTP gets the IMAP name and password, and whatever was typed for SMTP
  // sign-in is ignored.
  const { username, password } = isSendingApart ? smtp : imap
  return {
    ...(mailbox && { id: mailbox.id, revision: mailbox.revision }),
    name: name.trim(),
    kind,
    ...(rotate && {
      account: {
        address: address.trim(),
        imap: toEndpoint(imap),
        smtp: toEndpoint({ ...smtp, username, password }),
      },
    }),
    allowedUserIds: form.allowedUserIds,
    allowedTeamIds: form.allowedTeamIds,
    allowedPurposes: form.allowedPurposes,
  }
}
