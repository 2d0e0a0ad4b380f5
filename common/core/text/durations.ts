import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import { formatNumber, toPersianDigits } from '#common/core/text/numbers.ts'

const lengths = { day: 1440, hour: 60, minute: 1 }
type Unit = keyof typeof lengths
const words: Record<Language, Record<Unit, string>> = {
  en: { day: 'day', hour: 'hour', minute: 'minute' },
  fa: { day: 'روز', hour: 'ساعت', minute: 'دقیقه' },
  tr: { day: 'gün', hour: 'saat', minute: 'dakika' },
}

interface Writing {
  /** Without them, a day is 24 hours. */
  withDays?: boolean
  /** What stands between the parts. */
  between?: string
}

/** [[1, 'hour'], [5, 'minute']]: what is none of them is left out. */
function split(minutes: number, withDays = false) {
  const parts: [count: number, unit: Unit][] = []
  let left = Math.round(minutes)
  for (const unit of ['day', 'hour', 'minute'] as const) {
    if (unit === 'day' && !withDays) continue
    const count = Math.floor(left / lengths[unit])
    left %= lengths[unit]
    if (count || (unit === 'minute' && !parts.length)) parts.push([count, unit])
  }
  return parts
}

/** "1 hour 5 minutes". */
export function sayDuration(minutes: number, language: Language, { withDays, between }: Writing = {}) {
  const text = split(minutes, withDays)
    .map(([count, unit]) => `${count} ${words[language][unit]}${language === 'en' && count !== 1 ? 's' : ''}`)
    .join(between ?? (language === 'fa' ? ' و ' : ' '))
  return language === 'fa' ? toPersianDigits(text) : text
}

/** "1 hr 5 min", for tables and menus. */
export const sayShortly = (minutes: number, language: Language) =>
  split(minutes)
    .map(([count, unit]) => formatNumber(count, language, { style: 'unit', unit }))
    .join(' ')

const signs: Record<Unit, readonly [english: string, persian: string, turkish: string]> = {
  day: ['d', ' روز', ' gün'],
  hour: ['h', ' ساعت', ' saat'],
  minute: ['m', ' دقیقه', ' dk'],
}
const inSigns = (count: number, unit: Unit, language: Language) =>
  formatNumber(count, language) + pickLanguageText(language, ...signs[unit])

/** "1d 2h 5m", for where there is hardly room. */
export const sayInSigns = (minutes: number, language: Language, { withDays, between = ' ' }: Writing = {}) =>
  split(minutes, withDays)
    .map(([count, unit]) => inSigns(count, unit, language))
    .join(between)

/** "1h 5m" or "2h 0m", for columns of hours. The seconds that are left over do not show. */
export function formatTrackedDuration(seconds: number, language: Language = 'en') {
  const minutes = Math.floor(seconds / 60)
  if (language === 'fa') return sayDuration(minutes, language)
  const rest = inSigns(minutes % 60, 'minute', language)
  return minutes < 60 ? rest : `${inSigns(Math.floor(minutes / 60), 'hour', language)} ${rest}`
}

/** "4 min" or "3 h": how long ago something was, today. */
export const sayAge = (minutes: number, language: Language) =>
  minutes < 60
    ? `${formatNumber(minutes, language)} ${pickLanguageText(language, 'min', 'دقیقه', 'dk')}`
    : `${formatNumber(Math.floor(minutes / 60), language)} ${pickLanguageText(language, 'h', 'ساعت', 'sa')}`
