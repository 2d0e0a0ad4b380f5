import type { AskedMail } from '#common/account/session.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import type { InviteHours } from '#common/crm/portal/lifetimes.ts'

export interface NewInvite {
  customer_id: string
  email: string
  label: string
  hours: InviteHours
}
/** The token opens the link. Nobody can read it a second time. */
export const invitePortalCustomer = change<(input: NewInvite) => { id: string; token?: string }>({ cooldownMs: 0 })
/** Ends an invitation, and what somebody has got by it. */
export const revokePortalInvite = change<(input: { invite_id: string }) => RecordOf<'PortalInvite'>>()
export const revokePortalAccess = change<(input: { principal_id: string }) => RecordOf<'PortalPrincipal'>>()

/** What the link of an invitation tells whoever holds it. */
export const previewPortalInvite = read<
  (input: { workspace_id: string; token: string }) => { name: string; email: string }
>({
  isAccountWide: true,
  staleIfError: false,
})
/** Mails the invited address a link by which its owner makes an account, also where nobody else can. */
export const askForPortalAccount =
  change<(input: { workspace_id: string; token: string; language: Language }) => AskedMail>()

/** One customer for whom somebody has joined. Every function of the portal is asked with this. */
export interface PortalPlace {
  workspace_id: string
  principal_id: string
}

export interface PortalEntry {
  /** Of the workspace. Empty for whoever neither has joined nor was invited. */
  name: string
  joined: { id: string; label: string }[]
  /** Those for the address of the account, once it is verified. */
  invites: { id: string; label: string }[]
  /** The account has to show that its address is its own. */
  isUnverified: boolean
}
/** What the signed-in person can open at this workspace. */
export const enterPortal = read<(input: { workspace_id: string }) => PortalEntry>({
  isAccountWide: true,
  staleIfError: false,
})
/** A workspace whose customer somebody is. */
export interface OwnPortal {
  id: string
  name: string
}
/** Those at which `enterPortal` opens something to the signed-in person. */
export const listOwnPortals = read<(input: object) => OwnPortal[]>({ isAccountWide: true, staleIfError: false })
export const joinPortal = change<(input: { workspace_id: string; invite_id: string }) => { principal_id: string }>()
