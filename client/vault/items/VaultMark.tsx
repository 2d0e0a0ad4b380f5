/*
 * Draws the small sign before an item or folder. An account can show the icon of its website,
 * fetched from the source that the vault context names; otherwise the icon of its type is used,
 * and a lock if the item can not be read. The table of type looks also serves other components for
 * labels and icons.
 */
import { type CSSProperties, use, useState } from 'react'
import { RiridaCreditCard } from '#client/ui/icons/RiridaCreditCard.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'
import { RiridaRoles } from '#client/ui/icons/RiridaRoles.ts'
import { RiridaStickyNote } from '#client/ui/icons/RiridaStickyNote.ts'
import { VaultContext } from '#client/vault/items/VaultContext.ts'
import { textOf, websiteAddress } from '#client/vault/items/vaultFields.ts'
import type { VaultItemRow } from '#client/vault/shared/vaultState.ts'

/** How each type of item is recognised. */
export const typeLooks = {
  ACCOUNT: { icon: RiridaRoles, tone: 'primary', label: 'Account' },
  CARD: { icon: RiridaCreditCard, tone: 'automation', label: 'Card' },
  SECURE_NOTE: { icon: RiridaStickyNote, tone: 'success', label: 'Secure note' },
  PHONE_NUMBER: { icon: RiridaPhone, tone: 'info', label: 'Phone number' },
} as const

/** Where the icon of an account's website is, if somebody may be asked for it. */
function siteIconOf({ type, payload }: VaultItemRow, source: string | null | undefined) {
  // Stops at the first thing missing: another type, no icon source, or a website without a host.
  const host = type === 'ACCOUNT' && source && websiteAddress(textOf(payload.website) || ':')?.hostname
  if (!host) return
  // The leading slash replaces any path of the source, so only its origin counts.
  const icon = new URL('/s2/favicons', source)
  icon.search = String(new URLSearchParams({ domain: host.replace(/^www\./i, ''), sz: '64' }))
  return icon.href
}

/** The sign of an item before its name. */
export function VaultMark({ item, isLarge }: { item: VaultItemRow; isLarge?: boolean }) {
  // Outside the vault's context there is no source, and the mark falls back to the type's icon.
  const site = siteIconOf(item, use(VaultContext)?.siteIcons)
  // Keeps the address that failed rather than a flag, so a changed website gets a new try.
  const [missing, setMissing] = useState<string>()
  const { icon: Icon, tone } = item.isUnreadable ? { icon: RiridaLock, tone: 'neutral' } : typeLooks[item.type]
  return (
    <span aria-hidden className={`vault-mark rd-tone-${tone}`} data-large={isLarge || undefined}>
      {site && site !== missing ? (
        <img src={site} alt="" loading="lazy" referrerPolicy="no-referrer" onError={() => setMissing(site)} />
      ) : (
        <Icon size={isLarge ? 20 : 14} />
      )}
    </span>
  )
}

/**
 * The folder's own color reaches the stylesheet through the custom property --tone.
 */
export const FolderMark = ({ color }: { color: string }) => (
  <span aria-hidden className="vault-mark vault-mark--folder rd-tone-own" style={{ '--tone': color } as CSSProperties}>
    <RiridaFolder size={16} />
  </span>
)
