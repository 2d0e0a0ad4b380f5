import type { Records } from '#common/core/records.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'

type Category = Records['TaskTemplate']['category']

const categories: Record<Category, [english: string, persian: string, turkish: string]> = {
  general: ['General', 'عمومی', 'Genel'],
  marketing: ['Marketing', 'بازاریابی', 'Pazarlama'],
  development: ['Development', 'توسعه', 'Geliştirme'],
  design: ['Design', 'طراحی', 'Tasarım'],
  sales: ['Sales', 'فروش', 'Satış'],
  hr: ['People and hiring', 'منابع انسانی', 'İnsan kaynakları'],
  operations: ['Operations', 'عملیات', 'Operasyon'],
}

export const categoryLabel = (category: Category, language: Language) =>
  pickLanguageText(language, ...categories[category])
