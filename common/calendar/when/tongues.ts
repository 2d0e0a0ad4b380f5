/*
 * Holds the tables from which `openTongue` in `findTimes.ts` builds its readers when it is loaded.
 * A name in braces means a list here, such as {weekday}, or a reader built there, such as {time},
 * which is put together from `clock`; a name that nobody reads throws at once. Places in
 * `weekday`, `near`, `unit`, `part` and `half` mean the same in each language that has them,
 * because `meanings.ts` calculates with them: unit 2 is days, part 4 is night. Within `says`, the
 * phrase that reaches furthest wins, and of equally long ones the first.
 */
import type { Language } from '#common/core/text/language.ts'

// How people name times, in each language: first the words, whose place in a list is their value, then what people make of
// them. `grammar.ts` says how a phrase is read, and `meanings.ts` what comes of it, by the name on the left.

type Phrases = Record<string, string[]>

/**
 * Another name for the same value goes behind "|", since a new entry in between would shift the
 * values of those that follow. `numbers`, `tens`, `before` and `after` are split at spaces, so a
 * name of two words needs "_" there. Without `and`, ones follow tens directly.
 */
export interface Tongue {
  /** From one on. */
  numbers: string
  /** From ten on. */
  tens: string
  /**
   * Only {count} reads these, not {number} or an hour. "in half an hour" is 0.5 * 60 = 30 minutes,
   * but half a week is 3.5 days, no whole number, and so unclear.
   */
  otherNumbers: Record<string, number>
  /** Between tens and ones. */
  and?: string
  /** After the number of a day: "5th". */
  ordinal: string[]
  /** What may be added to a word that names a time. An apostrophe stands for itself and all that follows. */
  endings: string[]
  /** From Sunday on. */
  weekday: string[]
  /** Mean something else, too, and need another time beside them. */
  shortWeekday?: string[]
  /** "Mondays" */
  everyWeekday: string[]
  /**
   * In the order of the language's own calendar. `dateIn` adds one to the place: "may" stands at 4
   * and is looked for as month 5.
   */
  month: string[]
  /** Of the Gregorian calendar, where the language has another one. */
  otherMonth?: string[]
  /** From today on. */
  near: string[]
  /** Minutes, hours, days, weeks and months. */
  unit: string[]
  /** Morning, noon, afternoon, evening and night. */
  part: string[]
  /** "am" and "pm", at the same places. */
  half?: string[]
  /** Stands before a time or after it, and belongs to it. */
  before: string
  /**
   * As many of these as follow are taken in. A word from `before` or `after` also settles what is
   * loose without it: "pazar" alone is loose, "pazar günü" is not.
   */
  after: string
  /** How a clock is read out. */
  clock: Phrases
  /**
   * Each name needs a function in `meanings`, which takes the values by their names in the braces
   * and must ask for each that matters. A missing function would show only once such a phrase is
   * met in a text.
   */
  says: Phrases
}

/**
 * Leaves no value, so `distant` does not learn which one was said; it is unclear in any case.
 */
const place = 'first|second|third|fourth|last|final'
/**
 * Makes two endings, since one slot of a phrase holds either words or braces and can not offer
 * {unit} or {month}. `distant` joins each with three beginnings to six phrases, which fit "the
 * last friday of next month". Where {unit} stands twice, one value replaces the other, but
 * `distant` looks at neither.
 */
const ofMonthEnglish = ['{unit}', '{month}'].map(month => `of|in the|this|next? ${month}`)

/**
 * "at 5" fits `time` and `unclear` equally well, and `time` wins because it comes first; "at 50"
 * is no hour, so only `unclear` is left. In the same way "3 to 5 pm" is a range before it is three
 * minutes to five. Without "from" or "between", a range needs {half2} or two colons, so "3 to 5"
 * is none. "am" and "pm" have the places of morning and afternoon, 0 and 2, so "3 pm" becomes (3 +
 * 12) * 60 = 900 minutes, 15:00.
 */
const english: Tongue = {
  numbers:
    'one two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen sixteen seventeen eighteen nineteen',
  tens: 'ten twenty thirty forty fifty',
  otherNumbers: { a: 1, an: 1, half_an: 0.5, half_a: 0.5, a_couple_of: 2 },
  ordinal: ['th', 'st', 'nd', 'rd'],
  endings: [],
  weekday: [
    'sunday',
    'monday|mon',
    'tuesday|tue|tues',
    'wednesday',
    'thursday|thu|thur|thurs',
    'friday|fri',
    'saturday',
  ],
  shortWeekday: ['sun', '', '', 'wed', '', '', 'sat'],
  everyWeekday: ['sundays', 'mondays', 'tuesdays', 'wednesdays', 'thursdays', 'fridays', 'saturdays'],
  month: [
    'january|jan',
    'february|feb',
    'march|mar',
    'april|apr',
    'may',
    'june|jun',
    'july|jul',
    'august|aug',
    'september|sep|sept',
    'october|oct',
    'november|nov',
    'december|dec',
  ],
  near: ['today', 'tomorrow|tmrw|tmr|tomorow|tommorow|tommorrow', 'the_day_after_tomorrow|day_after_tomorrow'],
  unit: ['minute|minutes|min|mins', 'hour|hours|hr|hrs|h', 'day|days', 'week|weeks', 'month|months'],
  part: ['morning', 'lunchtime', 'afternoon', 'evening', 'night'],
  half: ['am|a.m|a.m.', '', 'pm|p.m|p.m.'],
  before: 'by on until till before for due this starting',
  after: '',
  clock: {
    hour: ['{hour}'],
    full: ["{hour} o'clock|oclock"],
    half: ['half_past {hour}'],
    quarterPast: ['a? quarter_past {hour}'],
    quarterTo: ['a? quarter_to {hour}'],
    past: ['{count} minutes? past {hour}'],
    to: ['{count} minutes? to {hour}'],
  },
  says: {
    range: [
      'from|between {time} {part}? to|until|till|and|- {time2} in_the|at? {part2}?',
      'from|between {time} {half}? to|until|till|and|- {time2} {half2}',
      '{time} {half}? -|to|until|till {time2} {half2}',
      '{colon} -|to|until|till {colon2}',
    ],
    time: [
      'at|around|at_around|at_about? {time} ish',
      'around|at_around|at_about {time} {half}?',
      'at|@ {time} {half}',
      'at|@ {time} in_the|at? {part}?',
      '{time} {half}',
      '{time} in_the|at {part}',
      '{colon}',
      '{spoken}',
    ],
    timeTonight: ['at? {time} tonight'],
    noon: ['at? noon|midday'],
    midnight: ['at? midnight'],
    part: ['in_the {part}', 'at {part}'],
    partToday: ['this {part}'],
    loosePart: ['{part}'],
    tonight: ['tonight'],
    near: ['{near}'],
    weekday: ['{weekday}'],
    shortWeekday: ['{shortWeekday}'],
    nextWeekday: ['next {weekday}', 'next {shortWeekday}', '{weekday} next_week'],
    date: ['{month} {date} {year}?', 'the? {date} of? {month} {year}?'],
    written: ['{written}'],
    ofMonth: ['the? {ordinal}'],
    weekend: ['at? the|this? weekend'],
    later: ['in {count} {unit}', '{count} {unit} from_now|later'],
    halfLater: ['in {count} {unit} and_a_half', 'in {count} and_a_half {unit}'],
    next: ['next {unit}'],
    monthEnd: ['at? the? end|last_day of_the|of_this|of month'],
    lasts: ['for {count} {unit}'],
    halfLasts: ['for {count} {unit} and_a_half', 'for {count} and_a_half {unit}'],
    everyWeekday: ['every|each {weekday}', 'on? {everyWeekday}'],
    every: ['every|each {unit}'],
    everyPart: ['every|each {part}'],
    weekdays: ['every|each weekday', 'on? weekdays'],
    unclear: [
      'at {number} {half}?',
      '{number} {half}',
      'in a_few|few|some {unit}',
      'next year|time|quarter',
      'in|next {month}',
      'every {count} {unit}',
      '{weekday} after_next',
      'the week|month after_next',
      'every|each other|second|third {unit}',
      'every|each other|second|third {weekday}',
      '{count} {unit} before|after',
      'the? {unit} before|after {weekday}',
    ],
    distant: ofMonthEnglish.flatMap(ofMonth => [
      `the? ${place} working|business? {unit} ${ofMonth}`,
      `the? ${place} {weekday} ${ofMonth}`,
      `at|by? the? beginning|start|middle|end ${ofMonth}`,
    ]),
    vague: [
      'by|before|until {number}',
      'later',
      'soon',
      'sometime',
      'eod',
      'end_of_day',
      'after lunch|work|dinner|breakfast',
      'in_a_bit|in_a_while',
    ],
  },
}

/**
 * «یکشنبه» is listed in one word and in two: without the second, «یک شنبه» would be read from its
 * second word on as «شنبه», 6 instead of 0. `month` is looked for in the Persian calendar and
 * `otherMonth`, by way of `otherDate`, in the Gregorian one. «آینده» right after a weekday means
 * the next day of that name, with «هفته» in between the day in next week, while «بعد» right after
 * it is unclear.
 */
const persian: Tongue = {
  numbers: 'یک دو سه چهار پنج شش هفت هشت نه ده یازده دوازده سیزده چهارده پانزده شانزده هفده هجده نوزده',
  tens: 'ده بیست سی چهل پنجاه',
  otherNumbers: { یه: 1, نیم: 0.5, پونزده: 15 },
  and: 'و',
  ordinal: ['م', 'ام'],
  endings: ['ی'],
  weekday: [
    'یکشنبه|یک_شنبه',
    'دوشنبه|دو_شنبه',
    'سه‌شنبه|سه_شنبه',
    'چهارشنبه|چهار_شنبه',
    'پنجشنبه|پنج_شنبه',
    'جمعه',
    'شنبه',
  ],
  everyWeekday: ['یکشنبه‌ها', 'دوشنبه‌ها', 'سه‌شنبه‌ها', 'چهارشنبه‌ها', 'پنجشنبه‌ها', 'جمعه‌ها', 'شنبه‌ها'],
  month: ['فروردین', 'اردیبهشت', 'خرداد', 'تیر', 'مرداد', 'شهریور', 'مهر', 'آبان', 'آذر', 'دی', 'بهمن', 'اسفند'],
  otherMonth: [
    'ژانویه',
    'فوریه',
    'مارس',
    'آوریل',
    'مه',
    'ژوئن',
    'ژوئیه|جولای',
    'اوت|آگوست',
    'سپتامبر',
    'اکتبر',
    'نوامبر',
    'دسامبر',
  ],
  near: ['امروز', 'فردا', 'پس‌فردا|پس_فردا'],
  unit: ['دقیقه', 'ساعت', 'روز', 'هفته', 'ماه'],
  part: ['صبح', 'ظهر', 'بعدازظهر|بعد_از_ظهر|بعد_ازظهر', 'عصر|غروب', 'شب'],
  before: 'حدود حدودای تا برای واسه در روز سر راس از این همین',
  after: '',
  clock: {
    hour: ['{hour}'],
    half: ['{hour} و_نیم'],
    quarterPast: ['{hour} و_ربع'],
    quarterTo: ['یه|یک? ربع به {hour}'],
    past: ['{hour} و {count} دقیقه?'],
    to: ['{count} دقیقه? به {hour}'],
  },
  says: {
    range: [
      'از ساعت? {time} {part}? تا ساعت? {time2} {part2}?',
      'ساعت {time} {part}? تا ساعت? {time2} {part2}?',
      'بین ساعت? {time} و|تا {time2} {part2}?',
    ],
    time: ['{part}? ساعت {time} {part}?', '{time} {part}', '{colon}'],
    loosePart: ['{part}'],
    tonight: ['امشب'],
    near: ['{near}'],
    weekday: ['{weekday}'],
    comingWeekday: ['{weekday} آینده'],
    nextWeekday: ['{weekday} هفته بعد|آینده|دیگه|دیگر', 'هفته بعد|آینده|دیگه {weekday}'],
    date: ['{date} {month} ماه? {year}?'],
    otherDate: ['{date} {otherMonth} {year}?'],
    written: ['{written}'],
    ofMonth: ['{ordinal} ماه|این_ماه?'],
    later: ['{count} {unit} دیگر|دیگه|بعد'],
    halfLater: ['{count} {unit} و_نیم دیگر|دیگه|بعد', '{count} و_نیم {unit} دیگر|دیگه|بعد'],
    quarterLater: ['یه|یک ربع دیگر|دیگه|بعد'],
    next: ['{unit} آینده|بعد|بعدی|دیگه|دیگر'],
    monthEnd: ['آخر|پایان|آخرین_روز ماه|این_ماه'],
    lasts: ['به_مدت {count} {unit}'],
    halfLasts: ['به_مدت {count} {unit} و_نیم'],
    everyWeekday: ['هر {weekday}', '{everyWeekday}'],
    every: ['هر {unit}'],
    everyPart: ['هر روز? {part}'],
    unclear: [
      'ساعت {number}',
      '{weekday} بعد|بعدی|دیگه',
      'چند {unit} دیگر|دیگه|بعد',
      'هر {count} {unit}',
      'سال بعد|آینده|دیگه',
      'یک|یه {unit} در_میان|در_میون',
      '{count} {unit} قبل_از|پیش_از',
      '{unit} قبل_از|پیش_از|بعد_از {weekday}',
    ],
    distant: [
      'اولین|دومین|سومین|چهارمین|آخرین {unit} کاری? هفته|ماه بعد|آینده|دیگه?',
      'اولین|دومین|سومین|چهارمین|آخرین {weekday} ماه بعد|آینده|دیگه?',
      'اولین|دومین|سومین|چهارمین|آخرین {unit} کاری? {month}',
      'اولین|دومین|سومین|چهارمین|آخرین {weekday} {month}',
      'اول|اوایل|وسط|اواسط|اواخر هفته|ماه بعد|آینده|دیگه?',
      'اوایل|وسط|اواسط|اواخر|آخر {month}',
    ],
    vague: ['بعدا', 'آخر هفته', 'به_زودی', 'بعد_از ناهار|شام|کار'],
  },
}

/**
 * `numbers` ends at nine, because "on iki" is put together as 10 + 2 = 12. The endings add shorter
 * keys and keep the whole word: "beşte" is also looked up as "beş", while {timeAt} still finds the
 * "te" at its end. As "bir buçuk" counts as 1.5, "bir buçuk saat sonra" is 90 minutes from now.
 * English texts are searched with these phrases, too, so a new one must not fit plain English
 * words: "on" is 10 here.
 */
const turkish: Tongue = {
  numbers: 'bir iki üç dört beş altı yedi sekiz dokuz',
  tens: 'on yirmi otuz kırk elli',
  otherNumbers: { yarım: 0.5, bir_buçuk: 1.5, iki_buçuk: 2.5 },
  ordinal: [],
  endings: "' a e i u ya ye yi yu si su da de ta te dan den tan ten na ne nda nde".split(' '),
  weekday: ['pazar', 'pazartesi', 'salı', 'çarşamba', 'perşembe', 'cuma', 'cumartesi'],
  everyWeekday: ['pazarları', 'pazartesileri', 'salıları', 'çarşambaları', 'perşembeleri', 'cumaları', 'cumartesileri'],
  month: [
    'ocak',
    'şubat',
    'mart',
    'nisan',
    'mayıs',
    'haziran',
    'temmuz',
    'ağustos',
    'eylül',
    'ekim',
    'kasım',
    'aralık',
  ],
  near: ['bugün', 'yarın', 'öbür_gün|ertesi_gün'],
  unit: ['dakika|dk', 'saat', 'gün', 'hafta', 'ay'],
  part: ['sabah', 'öğlen|öğle|öğleyin', 'öğleden_sonra', 'akşam|akşamüstü', 'gece'],
  before: 'bu',
  after: 'kadar için günü gününe gün',
  clock: {
    hour: ['{hour}'],
    half: ['{hour} buçuk'],
    quarterPast: ['{hour} çeyrek geçe'],
    quarterTo: ['{hour} çeyrek var|kala'],
    past: ['{hour} {count} geçe'],
    to: ['{hour} {count} var|kala'],
  },
  says: {
    range: [
      'saat? {timeFrom} {time2} kadar?',
      '{part}? saat? {time} -|ile {time2} arası|arasında',
      '{colon} - {colon2}',
    ],
    time: ['{part}? saat {time} da|de|ta|te?', '{part} {timeAt}', '{colon}', '{spoken}'],
    timeAt: ['{timeAt}'],
    loosePart: ['{part}'],
    partToday: ['bu {part}'],
    near: ['{near}'],
    weekday: ['{weekday}'],
    comingWeekday: ['önümüzdeki {weekday}'],
    nextWeekday: ['gelecek|haftaya {weekday}', 'gelecek|önümüzdeki hafta {weekday}'],
    date: ['{date} {month} {year}?'],
    written: ['{written}'],
    ofMonthClearly: ['ayın {date}'],
    weekend: ['hafta_sonu'],
    later: ['{count} {unit} sonra|içinde'],
    next: ['gelecek|önümüzdeki {unit}'],
    nextWeek: ['haftaya'],
    monthEnd: ['ay_sonu|ayın_sonu|ayın_son_günü'],
    lasts: ['{count} {unit} boyunca'],
    everyWeekday: ['her {weekday}', '{everyWeekday}'],
    every: ['her {unit}'],
    everyPart: ['her {part}', 'her_gün {part}'],
    unclear: [
      'saat {number}',
      'birkaç {unit} sonra',
      'her {count} {unit}',
      'gelecek|önümüzdeki yıl|sene',
      'gün aşırı',
      '{count} {unit} önce',
      '{weekday} önceki|sonraki {unit}',
    ],
    distant: [
      'ayın|haftanın ilk|ikinci|üçüncü|son iş? {unit}',
      'ayın ilk|ikinci|üçüncü|son {weekday}',
      '{month} ilk|ikinci|üçüncü|son iş? {unit}',
      '{month} ilk|ikinci|üçüncü|son {weekday}',
      'ay|hafta|ayın|haftanın başı|ortası',
      '{month} başı|ortası|sonu',
    ],
    vague: ['sonra', 'birazdan', 'yakında'],
  },
}

/**
 * The order counts: of an English and a Turkish phrase of the same length the English one wins,
 * because it is tried first. `findTimes` moves Persian to the front itself.
 */
export const tongues: Record<Language, Tongue> = { en: english, fa: persian, tr: turkish }
