import type { CSSProperties } from 'react'
import { RiridaCreditCard } from '#client/ui/icons/RiridaCreditCard.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'
import { RiridaRoles } from '#client/ui/icons/RiridaRoles.ts'
import { RiridaStickyNote } from '#client/ui/icons/RiridaStickyNote.ts'
import type { VaultItemRow } from '#client/vault/shared/vaultState.ts'

/** How each type of item is recognised. */
export const typeLooks = {
  ACCOUNT: { icon: RiridaRoles, tone: 'primary', label: 'Account' },
  CARD: { icon: RiridaCreditCard, tone: 'automation', label: 'Card' },
  SECURE_NOTE: { icon: RiridaStickyNote, tone: 'success', label: 'Secure note' },
  PHONE_NUMBER: { icon: RiridaPhone, tone: 'info', label: 'Phone number' },
} as const

/** The sign of an item before its name. */
export function VaultMark({ item, isLarge }: { item: Pick<VaultItemRow, 'type' | 'isUnreadable'>; isLarge?: boolean }) {
  const { icon: Icon, tone } = item.isUnreadable ? { icon: RiridaLock, tone: 'neutral' } : typeLooks[item.type]
  return (
    <span aria-hidden className={`vault-mark rd-tone-${tone}`} data-large={isLarge || undefined}>
      <Icon size={isLarge ? 20 : 14} />
    </span>
  )
}

export const FolderMark = ({ color }: { color: string }) => (
  <span aria-hidden className="vault-mark vault-mark--folder rd-tone-own" style={{ '--tone': color } as CSSProperties}>
    <RiridaFolder size={16} />
  </span>
)
