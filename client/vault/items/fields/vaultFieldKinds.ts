import { getFieldTypeLabel } from '#client/ui/fields/customFieldTypes.ts'
import { detectTextDirection } from '#client/ui/text/textDirection.ts'
import { type Copying, textIn } from '#client/vault/items/fields/copy.ts'
import type { VaultCustomField } from '#client/vault/items/itemForm.ts'
import { textOf } from '#client/vault/items/vaultFields.ts'
import { isRecord } from '#common/core/isRecord.ts'
import { formatDate } from '#common/core/text/dates.ts'
import type { Language } from '#common/core/text/language.ts'
import type { Signature } from '#common/fields/fieldValues.ts'

/** What people can add to an item, the most used first. Others that an item has already are shown and changed, too. */
export const offeredKinds = [
  'secret',
  'text',
  'multiline',
  'url',
  'email',
  'phone',
  'number',
  'date',
  'files',
  'checkbox',
  'dropdown',
  'labels',
  'money',
  'people',
  'rating',
  'signature',
  'button',
]

const longKinds = new Set(['textarea', 'multiline', 'summary', 'progress_updates', 'action_items', 'translation'])
export const isLongKind = (type: string) => longKinds.has(type)

const leftToRight = new Set(['secret', 'email', 'phone', 'number', 'money', 'date', 'url', 'website'])
export const isLeftToRightKind = (type: string) => leftToRight.has(type)

export const needsOptions = (type: string) => ['dropdown', 'custom_dropdown', 'categorize', 'labels'].includes(type)

export const vaultCurrencies = ['TOMAN', 'RIAL', 'USD', 'EUR', 'GBP', 'JPY']

export function emptyCustomFieldValue(type: string): unknown {
  switch (type) {
    case 'checkbox':
      return false
    case 'labels':
    case 'files':
      return []
    case 'rating':
    case 'progress_manual':
    case 'progress_auto':
      return 0
    case 'money':
      return { amount: '', currency: 'TOMAN' }
    case 'voting':
      return { up: 0, down: 0 }
    default:
      return ''
  }
}

const ownKinds = { secret: 'Secret', url: 'Web address', multiline: 'Long text' } as const

export const vaultKindLabel = (type: string, t: Copying) =>
  Object.hasOwn(ownKinds, type) ? t(ownKinds[type as keyof typeof ownKinds]) : getFieldTypeLabel(type)

/** The kind of the workspace's fields whose sign it has. */
export const kindWithIcon = (type: string) => (type === 'url' ? 'website' : type === 'multiline' ? 'textarea' : type)

export const optionsOf = ({ options = [] }: Pick<VaultCustomField, 'options'>) =>
  (Array.isArray(options) ? options.map(textOf) : textOf(options).split('\n'))
    .map(option => option.trim())
    .filter(Boolean)

const countOf = (value: unknown) => Math.max(Number(value) || 0, 0)
export const votesOf = (value: unknown) => {
  const { up, down } = isRecord(value) ? value : {}
  return { up: countOf(up), down: countOf(down) }
}

/** Only a picture is shown as one: another address could tell somebody that it was opened. */
export function signatureOf(value: unknown): Signature {
  if (!isRecord(value)) return { typedName: textOf(value) }
  const { type, typedName, imageDataUrl } = value as Signature
  const image = textOf(imageDataUrl)
  return { type, typedName: textOf(typedName), imageDataUrl: image.startsWith('data:image/') ? image : '' }
}

export const starsOf = (value: unknown) => Math.min(Math.round(countOf(value)), 5)

/** Somebody has pressed a button at this moment. */
export const momentText = (value: unknown, language: Language) =>
  typeof value === 'number' ? formatDate(value, language, { dateStyle: 'medium', timeStyle: 'short' }) : textOf(value)

const nameOf = (entry: unknown) => (isRecord(entry) ? textOf(entry.name) || textOf(entry.file_name) : textOf(entry))

/** The value of an added field as one text. */
export function vaultCustomFieldText({ type, value }: VaultCustomField, language: Language): string {
  const t = textIn(language)
  if (value === '' || value === null || value === undefined) return ''
  switch (type) {
    case 'checkbox':
      return value ? t('Yes') : t('No')
    case 'progress_manual':
    case 'progress_auto':
      return `${textOf(value)}%`
    case 'money':
      return isRecord(value) ? `${textOf(value.amount)} ${textOf(value.currency)}`.trim() : textOf(value)
    case 'rating':
      return '★'.repeat(starsOf(value)) + '☆'.repeat(5 - starsOf(value))
    case 'voting': {
      const { up, down } = votesOf(value)
      return `${t('Up')}: ${up} · ${t('Down')}: ${down}`
    }
    case 'signature': {
      const { typedName, imageDataUrl } = signatureOf(value)
      return typedName || (imageDataUrl ? t('Signature saved') : '')
    }
    case 'button':
      return momentText(value, language)
    default:
      return Array.isArray(value) ? value.map(nameOf).filter(Boolean).join(', ') : textOf(value)
  }
}

/** Which way a value runs. */
export const directionOfValue = (text: string, language: string) =>
  detectTextDirection(text, { fallback: language === 'fa' ? 'rtl' : 'ltr' })
