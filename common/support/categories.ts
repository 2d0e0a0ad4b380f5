import type { OperatorRole } from '#common/access/operators.ts'
import type { Language } from '#common/core/text/language.ts'

type Names = readonly [english: string, persian: string, turkish: string]

/** What every case can be about, in the order in which people choose. */
const SUPPORT_CATEGORY_NAMES: Readonly<Record<string, Names>> = {
  question: ['Question', 'پرسش', 'Soru'],
  bug: ['Bug', 'خطا', 'Hata'],
  technical: ['Technical issue', 'مشکل فنی', 'Teknik sorun'],
  billing: ['Billing', 'مالی', 'Faturalandırma'],
  account: ['Account', 'حساب کاربری', 'Hesap'],
  security: ['Security', 'امنیت', 'Güvenlik'],
  feature: ['Feature request', 'پیشنهاد قابلیت', 'Özellik talebi'],
  general: ['General', 'عمومی', 'Genel'],
}

export interface SupportCategoryDefinition {
  id: string
  /** Nobody chooses it for a new case any more. */
  retired: boolean
  /** Of those that staff have added. */
  names?: Record<Language, string>
}

export const DEFAULT_SUPPORT_CATEGORIES: readonly SupportCategoryDefinition[] = Object.keys(SUPPORT_CATEGORY_NAMES).map(
  id => ({ id, retired: false }),
)

/** These are always there. */
export const PROTECTED_SUPPORT_CATEGORIES: readonly string[] = ['general', 'billing', 'account', 'security']

/** What the id of an added category looks like behind "custom-". */
export const CATEGORY_IDENTIFIER = '[a-z0-9]+(?:-[a-z0-9]+)*'

/** The name of a category in each language. One that nobody knows any more is called by its id. */
export function supportCategoryName(id: string, definitions: readonly SupportCategoryDefinition[] = []): Names {
  const names = definitions.find(definition => definition.id === id)?.names
  if (names) return [names.en, names.fa, names.tr]
  return Object.hasOwn(SUPPORT_CATEGORY_NAMES, id) ? SUPPORT_CATEGORY_NAMES[id]! : [id, id, id]
}

const specialists: Readonly<Record<string, readonly OperatorRole[]>> = {
  billing: ['billing'],
  account: ['support', 'security'],
  security: ['security'],
}

/** Who may open the cases of a category. */
export const supportAudience = (category: string): OperatorRole[] => [
  'owner',
  'operator',
  ...(specialists[category] ?? ['support']),
]
