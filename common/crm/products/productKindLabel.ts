import type { Language } from '#common/core/text/language.ts'
import { sayWords, type Words } from '#common/core/text/words.ts'

const labels = new Map<string | null | undefined, Words>([
  ['GOODS', ['Goods', 'کالا', 'Mal']],
  ['SERVICE', ['Service', 'خدمات', 'Hizmet']],
])
const none: Words = ['Unclassified', 'دسته‌بندی‌نشده', 'Belirtilmedi']

/** What people call a product by what it is, also where nobody has said that yet. */
export const productKindLabel = (kind: string | null | undefined, language: Language) =>
  sayWords(labels.get(kind) ?? none, language)
