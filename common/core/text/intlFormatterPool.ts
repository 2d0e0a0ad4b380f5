import { setWithLimit } from '#common/core/setWithLimit.ts'

/** Making a formatter takes the browser longer than formatting a hundred values with it. */
function pool<Options, Formatter>(make: (locale: string, options: Options) => Formatter) {
  const kept = new Map<string, Formatter>()
  return (locale: string, options: Options) => {
    const key = JSON.stringify([locale, options])
    let formatter = kept.get(key)
    if (!formatter) {
      formatter = make(locale, options)
      setWithLimit(kept, key, formatter, 64)
    }
    return formatter
  }
}

/** Formatters that all share. One that the platform refuses throws, for a time zone that does not exist for example. */
export const intlFormatterPool = {
  dateTimeFormatter: pool((locale, options: Intl.DateTimeFormatOptions) => new Intl.DateTimeFormat(locale, options)),
  relativeTimeFormatter: pool(
    (locale, options: Intl.RelativeTimeFormatOptions) => new Intl.RelativeTimeFormat(locale, options),
  ),
  numberFormatter: pool((locale, options: Intl.NumberFormatOptions) => new Intl.NumberFormat(locale, options)),
}

/** Whether the platform knows a time zone of this name. */
export function isTimeZone(name: string) {
  try {
    return !!intlFormatterPool.dateTimeFormatter('en', { timeZone: name })
  } catch {
    return false
  }
}
