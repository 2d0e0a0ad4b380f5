import type { VaultItemRow, VaultPayload } from '#client/vault/shared/vaultState.ts'
import type { VaultItemType } from '#common/vault/vault.ts'

/** What an item of each type says besides its title, in the order in which people fill it in. */
export const fieldsOfType = {
  ACCOUNT: ['username', 'password', 'website', 'notes'],
  CARD: ['cardholderName', 'cardNumber', 'expiryMonth', 'expiryYear', 'cvv', 'pin', 'notes'],
  SECURE_NOTE: ['noteBody'],
  PHONE_NUMBER: ['phoneNumber', 'contactName', 'carrier', 'notes'],
} as const satisfies Record<VaultItemType, readonly string[]>

export type VaultField = (typeof fieldsOfType)[VaultItemType][number]

/** The same as people read it: a card ends in one month, and an item lies in a folder. */
export const detailsOfType = {
  ACCOUNT: ['username', 'password', 'website', 'folder', 'notes'],
  CARD: ['cardholderName', 'cardNumber', 'expiry', 'cvv', 'pin', 'folder', 'notes'],
  SECURE_NOTE: ['noteBody', 'folder'],
  PHONE_NUMBER: ['contactName', 'phoneNumber', 'carrier', 'folder', 'notes'],
} as const satisfies Record<VaultItemType, readonly string[]>

export type VaultDetail = (typeof detailsOfType)[VaultItemType][number]

export const vaultFieldLabels = {
  title: 'Title',
  username: 'Username',
  password: 'Password',
  website: 'Website',
  notes: 'Notes',
  cardholderName: 'Cardholder name',
  cardNumber: 'Card number',
  expiryMonth: 'Expiry month',
  expiryYear: 'Expiry year',
  expiry: 'Expiry',
  cvv: 'CVV',
  pin: 'PIN',
  noteBody: 'Note',
  phoneNumber: 'Phone number',
  contactName: 'Contact name',
  carrier: 'Carrier',
  folder: 'Folder',
} as const satisfies Record<VaultField | VaultDetail | 'title', string>

const secret = new Set<string>(['password', 'cardNumber', 'cvv', 'pin', 'noteBody'])
export const isSecretField = (field: string) => secret.has(field)

const leftToRight = new Set(['website', 'password', 'cardNumber', 'cvv', 'pin', 'phoneNumber', 'expiry'])
/** Codes, numbers and addresses are written from left to right in every language. */
export const isLeftToRight = (field: string) => leftToRight.has(field)

export const isLongField = (field: string) => field === 'notes' || field === 'noteBody'

export const textOf = (value: unknown) =>
  typeof value === 'string' ? value : typeof value === 'number' ? String(value) : ''

/** "04/29", or as much of it as somebody has filled in. */
function expiryOf({ expiryMonth, expiryYear }: VaultPayload) {
  const month = textOf(expiryMonth).trim()
  return [month && month.padStart(2, '0'), textOf(expiryYear).trim()].filter(Boolean).join('/')
}

export function detailText({ payload, folderName }: Pick<VaultItemRow, 'payload' | 'folderName'>, field: VaultDetail) {
  if (field === 'folder') return folderName ?? ''
  return field === 'expiry' ? expiryOf(payload) : textOf(payload[field])
}

/** What people mostly want from an item: its row and its page copy this with one press. */
export function quickCopyOf({ type, payload }: Pick<VaultItemRow, 'type' | 'payload'>) {
  const fields = {
    ACCOUNT: ['password', 'username'],
    CARD: ['cardNumber'],
    PHONE_NUMBER: ['phoneNumber'],
    SECURE_NOTE: ['noteBody'],
  } as const
  const field = fields[type].find(name => textOf(payload[name]))
  return field && { field, value: textOf(payload[field]) }
}

/** Where a website leads. Nothing for what is no address of the web: another one could run something on this page. */
export function websiteAddress(typed: string) {
  const text = typed.trim()
  try {
    const address = new URL(/^[a-z][a-z\d+.-]*:\/\//i.test(text) ? text : `https://${text}`)
    return /^https?:$/.test(address.protocol) ? address : undefined
  } catch {
    return undefined
  }
}
