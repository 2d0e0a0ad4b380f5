import type { Day } from '#common/core/days.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { foldLetters } from '#common/core/words.ts'

/** "in 2 hours", "بیست و پنج دقیقه دیگر", "yarım saat sonra" */
const soon =
  /(?:^|\s)(?:in (half an|(?:(?:twenty|thirty|forty|fifty)[ -])?\p{L}+|\d+) (hour|min)\p{L}*|((?:(?:یک|بیست|سی|چهل|پنجاه) و )?\p{L}+|[\d۰-۹]+) (ساعت|دقیقه) (?:دیگر|دیگه|بعد)|((?:(?:on|yirmi|otuz|kırk|elli) )?\p{L}+|\d+) (saat|dakika) sonra)(?!\p{L})/iu
/** Numbers as `foldLetters` has them. */
const numbers = new Map([
  ...[
    'one two three four five six seven eight nine ten eleven twelve',
    'یک دو سه چهار پنج شش هفت هشت نه ده یازده دوازده',
    'bir iki uc dort bes alti yedi sekiz dokuz on',
  ].flatMap(words => words.split(' ').map((word, at) => [word, at + 1] as const)),
  ...['twenty thirty forty fifty', 'بیست سی چهل پنجاه', 'yirmi otuz kirk elli'].flatMap(words =>
    words.split(' ').map((word, at) => [word, (at + 2) * 10] as const),
  ),
  ...['half an', 'نیم', 'yarim'].map(word => [word, 0.5] as const),
  ...['a', 'an', 'یه'].map(word => [word, 1] as const),
  ...['fifteen', 'پانزده'].map(word => [word, 15] as const),
])

/** "at 3 pm", "15:30", "ساعت ۸ شب", "saat 15.30'da", "9'da" */
const clock =
  /(?:^|\s)(?:(?:at|saat|ساعت) ?([\d۰-۹]{1,2})(?:[:.]([\d۰-۹]{2}))?|([\d۰-۹]{1,2})(?::([\d۰-۹]{2})|(?= ?[ap]m\b)|(?=['’][dt][ae](?!\p{L}))))(?: ?(am|pm|صبح|ظهر|بعد[ \u200c]?از[ \u200c]?ظهر|عصر|شب)(?!\p{L}))?(?:['’]\p{L}+)?/iu
/** "tomorrow evening", "فردا صبح", "bu akşam" */
const partOfDay =
  /(?<!\p{L})(tomorrow|today|this|\p{L}+day|فردا|امروز|\p{L}*شنبه|جمعه|yarın|bugün|bu) (morning|noon|afternoon|evening|night|صبح|ظهر|بعد[ \u200c]?از[ \u200c]?ظهر|عصر|شب|sabah|öğlen|akşam|gece)(?!\p{L})/iu
const tonight = /(?<!\p{L})(?:tonight|امشب)(?!\p{L})/iu
/** When people mean by them, if they name no hour. */
const parts: [time: string, names: RegExp][] = [
  ['09:00', /^(?:am|morning|صبح|sabah)$/i],
  ['12:00', /^(?:noon|ظهر|öğlen)$/i],
  ['15:00', /^(?:pm|afternoon|بعد.*)$/i],
  ['18:00', /^(?:evening|عصر|akşam)$/i],
  ['20:00', /^(?:night|شب|gece)$/i],
]

interface Read {
  /** Without what was understood. */
  text: string
  time?: string
  /** For what begins so soon that it may be on another day. */
  day?: Day
}

function readSoon(text: string, timeZone: string): Read | undefined {
  const [whole = '', ...found] = soon.exec(text) ?? []
  const [amount = '', unit = ''] = found.filter(Boolean)
  const folded = foldLetters(amount)
  const count =
    numbers.get(folded) ?? folded.split(/ و |[ -]/).reduce((sum, word) => sum + (numbers.get(word) ?? Number(word)), 0)
  if (!count) return
  const minutes = /^(?:hour|ساعت|saat)/i.test(unit) ? 60 * count : count
  // A minute that has begun is over.
  const { day, time } = clockIn(timeZone, new Date(Math.ceil(Date.now() / 60_000 + minutes) * 60_000))
  return { text: text.replace(whole, ' ').trim(), day, time }
}

function readClock(said: string): Read {
  let part = tonight.test(said) ? 'night' : ''
  const text = said.replace(partOfDay, (_, day: string, name: string) => {
    part = name
    return /^(?:this|bu)$/i.test(day) ? 'today' : day
  })
  const usual = parts.find(([, names]) => names.test(part))?.[0]
  const found = clock.exec(text)
  const [whole = '', hour, minute, otherHour, otherMinute, half = part] = found ?? []
  const [hours = 0, minutes = 0] = [hour ?? otherHour, minute ?? otherMinute ?? '0'].map(digits =>
    Number(foldLetters(digits ?? '-')),
  )
  if (!found || !(hours < 24 && minutes < 60)) return { text, time: usual }
  const [named] = parts.find(([, names]) => names.test(half)) ?? []
  // Nobody who says "at 3" means the night, unless they say so.
  const isNight = named === '20:00' && (hours === 12 || hours < 5)
  const isAfternoon = named ? named > '09:00' && !isNight : !(minute ?? otherMinute) && hours > 0 && hours < 7
  const turned = hours <= 12 && (named || isAfternoon) ? (hours % 12) + (isAfternoon ? 12 : 0) : hours
  const time = [turned, minutes].map(digits => String(digits).padStart(2, '0')).join(':')
  return { text: text.replace(whole, ' ').trim(), time }
}

/** The time that a text names, in any of the languages. */
export const readTime = (text: string, timeZone: string) => readSoon(text, timeZone) ?? readClock(text)
