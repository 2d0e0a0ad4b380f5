// The few words that controls say by themselves. All others come from the screen.

const words = {
  Cancel: { fa: 'لغو', tr: 'İptal' },
  Clear: { fa: 'پاک کردن', tr: 'Temizle' },
  Close: { fa: 'بستن', tr: 'Kapat' },
  'Next month': { fa: 'ماه بعد', tr: 'Sonraki ay' },
  'Previous month': { fa: 'ماه قبل', tr: 'Önceki ay' },
} as const

/** The language of the page: "en", "fa" or "tr". */
export function pageLanguage() {
  const language = document.documentElement.lang.slice(0, 2)
  return language === 'fa' || language === 'tr' ? language : 'en'
}

/** For controls that answer arrow keys and have to know which way the line runs. */
export const pageDirection = () => (document.documentElement.dir === 'rtl' ? 'rtl' : 'ltr')

export function word(english: keyof typeof words) {
  const language = pageLanguage()
  return language === 'en' ? english : words[english][language]
}
