import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import type { QuotationDocument, QuotationRecurrence } from '#common/crm/commercial/records.ts'
import type { createCrmFormatters } from '#common/crm/foundation/display.ts'

type Texts = readonly [english: string, persian: string, turkish: string]

const frequencies: Readonly<Record<QuotationRecurrence['frequency'], Texts>> = {
  MONTHLY: ['Monthly', 'ماهانه', 'Aylık'],
  QUARTERLY: ['Quarterly', 'سه‌ماهه', 'Üç aylık'],
  ANNUAL: ['Annually', 'سالانه', 'Yıllık'],
}
export const recurrenceLabel = (frequency: QuotationRecurrence['frequency'], language: Language) =>
  pickLanguageText(language, ...frequencies[frequency])

/** What a customer agrees to beside the sums: how often it repeats, and what it changes. Each with its name, on screen and on paper. */
export function agreementRows(
  { recurrence, amends }: Pick<QuotationDocument, 'recurrence' | 'amends'>,
  language: Language,
  { decimal, dateOnly }: Pick<ReturnType<typeof createCrmFormatters>, 'decimal' | 'dateOnly'>,
) {
  const say = (texts: Texts, ...values: string[]) =>
    values.reduce((text, value, at) => text.replace(`{${at}}`, value), pickLanguageText(language, ...texts))
  const rows: { part: 'recurrence' | 'amends'; name: string; text: string }[] = []
  if (recurrence) {
    const { frequency, startDate, cycles } = recurrence
    rows.push({
      part: 'recurrence',
      name: say(['Recurrence', 'تکرار', 'Düzenli ödeme']),
      text: say(
        [
          '{0}, {1} times from {2}; the total is that of one cycle',
          '{0}، {1} بار از {2}؛ جمع کل برای یک نوبت است',
          '{0}, {2} tarihinden başlayarak {1} kez; toplam, bir dönemin tutarıdır',
        ],
        recurrenceLabel(frequency, language),
        decimal(String(cycles)),
        dateOnly(startDate),
      ),
    })
  }
  if (amends)
    rows.push({
      part: 'amends',
      // Older ones say so only of what they name: all else stayed agreed beside them.
      name: amends.replaces
        ? say(['Takes the place of', 'جایگزینِ', 'Şunun yerine geçer'])
        : say(['Amendment of', 'الحاقیه به', 'Şunun değişikliği']),
      text: say(
        ['{0}, version {1}', '{0}، نسخهٔ {1}', '{0}, {1}. sürüm'],
        `\u2068${amends.name}\u2069`, // whatever its letters are
        decimal(String(amends.version)),
      ),
    })
  return rows
}
